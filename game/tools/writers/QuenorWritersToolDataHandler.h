// The story that is being written. Its one truth is its file, resources/Stories/NAME.xml: it is read as the game plays it, and every change
// goes back into that text and into all that the game makes of it, at once. So nothing is lost, and what is shown is what is played.
//
//   auto story = QuenorWritersToolDataHandler::Get();
//   story->Change([](Series& series) { series.Synopsis = "Whose is it?"; });
//   story->Undo();
//
// While it is open, its cast fills the roles in comics.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/IStoryInPlay.h"
#include <functional>

class QuenorWritersToolDataHandler : public VelmoSingleton<QuenorWritersToolDataHandler>, public IStoryInPlay {
public:
    using Record = std::shared_ptr<const Series>;

    void LoadSeries(const Guid& uniqueID);
    const Record& CurrentSeries() const { return mSeries; }   // none before one is loaded. A change makes a new one, so it can be kept
    const SeriesIssue& CurrentIssue() const { return mSeries->Issues.at(std::size_t(mAct)); }
    std::string ActTitle(int act) const;

    void Change(const std::function<void(Series&)>& how);      // a step that can be undone; nothing when it changes nothing
    void Undo() { GoBack(mDone, mUndone); }
    void Redo() { GoBack(mUndone, mDone); }
    bool CanUndo() const { return !mDone.empty(); }
    bool CanRedo() const { return !mUndone.empty(); }
    const std::string& Problem() const { return mProblem; }    // why it isn't saved; usually empty

    int CurrentAct() const { return mAct; }                    // from 0
    void SwitchAct(int act);
    void TryHero(const std::string& heroId);                   // who plays it for now

    Event<> IssueLoad, IssueSave, ActChanged;                  // IssueSave: after each change, undone ones too

    static WritersToolScenePanel ConvertToScenePanel(const TheaterPanelOverride&);
    static std::string ThingIn(const WritersToolScenePanel&);
    static void PutThing(WritersToolScenePanel&, const std::string& id);       // where this kind of panel shows one; empty: none

    // ---- IStoryInPlay
    std::shared_ptr<const Series> ActiveSeries() const override { return mSeries; }
    int ActiveIssueNumber() const override { return mAct; }
    std::string ActiveHeroId() const override { return mHero; }
    std::string MacGuffinId() const override { return mSeries ? mSeries->MacGuffin.str() : ""; }
    bool IsSandboxModeOn() const override { return true; }
    bool IsPlayingEvent() const override { return false; }
    std::shared_ptr<const Tarnwick::NAS::EventData> ActiveEvent() const override { return nullptr; }
    void CompleteActiveEvent(EventExitResult, int) override {}

private:
    struct Step { Record series; int act; std::string text; }; // as it was, where one looked, and its file; empty: it wasn't saved
    void GoBack(std::vector<Step>& from, std::vector<Step>& to);
    Step Now() const { return {mSeries, mAct, mSeries == mSaved ? mText : ""}; }
    void SaveCurrentSeries(const std::string& text = {});      // none: the file's, changed
    std::string Told(const Series& now) const;                 // the file's, with what differs from what it holds

    std::string mFile;                         // "Stories/TheVeryBigLeftShoe"
    std::string mHero = "tovira", mProblem;
    Record mSeries, mSaved;                    // and as the file has it
    std::string mText;                         // that the file was left with
    std::vector<Step> mDone, mUndone;
    int mAct = 0;
    DESCRIBED(QuenorWritersToolDataHandler);
};
