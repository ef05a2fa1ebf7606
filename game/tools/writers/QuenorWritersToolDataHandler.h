// The story that is being written. Its one truth is its file, resources/Stories/NAME.xml: it is read as the game plays it, and every change
// goes back into that text and into all that the game makes of it, at once. So nothing is lost, and what is shown is what is played.
//
//   auto story = QuenorWritersToolDataHandler::Get();
//   story->Change([](Series& series) { series.Synopsis = "Whose is it?"; });
//   story->Undo();
//
// While it is open, its cast fills the roles in comics. New stories and copies are drafts: only their makers can play them.
#pragma once
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/EventData.h"
#include "game/nas/IStoryInPlay.h"
#include "game/tools/writers/StoryComics.h"
#include "game/tools/writers/StoryFiles.h"
#include "game/tools/writers/StoryText.h"
#include <functional>

struct Hero;
struct StoryRole;
ENUM(QuenorWritersToolEventType, General, Themed)

struct WritersToolError {
    const char *ErrorTitle, *ErrorDetails, *ErrorSolution;
};
struct WritersToolErrors {
    static constexpr WritersToolError NoTitleOnPreviewError{
        "No Title Set", "The issue has the default title", "Please add a title before previewing a scene"};
};

class QuenorWritersToolDataHandler : public VelmoSingleton<QuenorWritersToolDataHandler>, public IStoryInPlay {
public:
    using Record = std::shared_ptr<const Series>;

    bool SequenceEditOnly = false;             // to try things out: no story file is written

    static constexpr auto DefaultTitle = "Enter Title...";     // whoever calls a story that hasn't called it anything yet
    static bool IsUntitled(const std::string& title);

    void ReadStories();                        // as their files are now, whoever wrote into them
    bool LoadSeries(Guid uniqueID);            // likewise. False: somebody has taken it away, or the last one can't be left
    void CreateNewSeries(const std::string& title);            // three acts with a first panel each, and an end: it can be played at once
    // Each change does it by itself. The text: all that the file says from now on; none: what it says, changed
    void SaveCurrentSeries(const std::string& text = {});
    void SaveCurrentSeriesAsNew();                             // a copy, which is the current one from now on
    void DeleteCurrentSeries();
    void RestoreSeries();                                      // the one that was deleted last, then the one before it
    std::string DeletedTitle() const;
    bool Leave();                              // false: something isn't saved yet, and can be kept nowhere else
    bool IsSaved() const { return mSeries == mSaved && mCovers == mSavedCovers; }
    void ForgetChanges();                      // that can't be saved

    const Record& CurrentSeries() const { return mSeries; }   // none before one is loaded. A change makes a new one, so it can be kept
    const SeriesPictures& Covers() const { return *mCovers; }  // and the titles of its acts
    const SeriesIssue& CurrentIssue() const { return mSeries->Issues.at(std::size_t(mAct)); }
    std::string ActTitle(int act) const { return mCovers->Issues.at(std::size_t(act)).Title; }

    // A step that can be undone; nothing when it changes nothing, or when the stories can't be told with it: Problem says why.
    void Change(const std::function<void(Series&, SeriesPictures&)>& how);
    void Change(const std::function<void(Series&)>& how) { Change([&](Series& series, SeriesPictures&) { how(series); }); }
    void UpdateCurrentIssueTitle(const std::string& newTitle) { Change([&](Series& series) { series.Title = newTitle; }); }
    void UpdateCurrentIssueSynopsis(const std::string& newSynopsis) { Change([&](Series& series) { series.Synopsis = newSynopsis; }); }
    // Somebody else plays it: with who plays the story now, if they have somebody of their own there, or with all
    void UpdateCurrentIssue(const StoryRole& role, const std::string& who);
    void MoveAct(int act, const std::string& place, const std::string& time);  // with its comics, and with events that can happen there
    int ActCount() const { return int(mSeries->Issues.size()); }
    void SwapActs(int act, int other);
    void AddAct() { SetAct(ActCount(), StoryText(contentOf("Makers/NewStory")).Act(ActCount() + 1)); }         // as a new story has it
    void RemoveAct(int act) { SetAct(act, ""); }
    void TakeAct(int act, const Record& from, int number);     // of another story, with its rooms
    // With next to nothing in it; its event. It can be played once the game is built again
    enum class NewEvent { Room, Street, End };
    std::string AddRoom(int act, NewEvent kind = NewEvent::Room);
    void Undo() { GoBack(mDone, mUndone); }
    void Redo() { GoBack(mUndone, mDone); }
    // It has no room of its own for that
    bool CanChooseEnd(int act) const { return !StoryText(mText).LastRoom(act + 1).empty(); }
    bool CanUndo() const { return !mDone.empty(); }
    bool CanRedo() const { return !mUndone.empty(); }
    const std::string& Problem() const { return mProblem; }    // why it isn't saved; usually empty. It is tried again and again

    int CurrentAct() const { return mAct; }                    // from 0
    void SwitchAct(int act);
    void TryHero(const std::string& heroId);                   // who plays it for now
    std::vector<std::shared_ptr<const Hero>> Players() const;  // who can

    // The comic as who plays it sees it: their own, or everybody's.
    const WritersToolScene& Scene(WritersToolSceneType type) const { return sceneFor(*mSeries, type, mHero); }

    Event<> IssueLoad, IssueSave, ActChanged;                  // IssueSave: after each change, undone ones too
    Event<> IssueCreated, IssueDelete;                         // IssueDelete: when one comes back, too

    static std::vector<std::string> HomesOf(const std::string& who);           // the places where they often are
    std::vector<std::string> OwnEvents(int act) const;         // what only this story has, without the act's end

    // Events that can happen in a place, where there is a spot for their kind: the city's own, or those of all stories.
    static std::vector<std::shared_ptr<const Tarnwick::NAS::EventData>> GetEventsForIssue(
        const std::string& place, QuenorWritersToolEventType type = QuenorWritersToolEventType::General);
    static std::vector<std::shared_ptr<const Tarnwick::NAS::EventData>> Endings();         // rooms that end an act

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
    using Covered = std::shared_ptr<const SeriesPictures>;
    void Step(float) override;
    void Destroyed() override;
    // As it was, where one looked, and its file; empty: it wasn't saved, or somebody else had written into it. Whole acts stand there alone
    struct State { Record series; Covered covers; int act; std::string text; bool isOfText = false; };
    void Read(const Guid& uniqueID);           // what its file tells
    void ReadAgain();                          // staying where one looked
    void SetAct(int act, const std::string& text);
    void ChangeText(const std::function<void(StoryText&)>& how);
    bool GoTo(const State&);
    void GoBack(std::vector<State>& from, std::vector<State>& to);
    bool IsThere() const;                      // saved, and nobody has taken its file away
    bool IsAsLeft() const;                     // or somebody else has written into its file
    State Now() const { return {mSeries, mCovers, mAct, IsSaved() && IsAsLeft() ? mText : ""}; }
    void RemoveCopy();
    std::string Told();                        // the file's, with what differs from what it holds
    void TellStory(StoryText& text) const;
    void TellAct(StoryText& text, int number) const;           // from 0
    void AddSeries(const StoryText& text, const std::string& title);
    bool Try(const std::function<void()>& what);               // false, and a problem, when that can't be
    bool TryToWrite(const std::function<void()>& what);        // nor where things are only tried out

    std::string mFile;                         // "Stories/TheVeryBigLeftShoe"
    std::string mHero = "tovira", mProblem;
    Record mSeries, mSaved;                    // and as the file has it
    Covered mCovers, mSavedCovers;
    std::string mText;                         // that the file was left with
    std::vector<State> mDone, mUndone;
    struct Kept;                               // of the last story, while an act of it is tried out
    int mAct = 0;
    float mWaited = 0;                         // since it was tried to save last
    bool mIsRefused = false;                   // the last change: nothing can be told with it
    bool mHasCopy = false;                     // of what couldn't be saved, in the data folder
    bool mHasMore = false;                     // others have added panels to a comic that was changed here
    DESCRIBED(QuenorWritersToolDataHandler);
};
