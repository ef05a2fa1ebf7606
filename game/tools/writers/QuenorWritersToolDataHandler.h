// Manages the story that is being written. The story is stored in resources/Stories/NAME.xml. Each change is saved immediately, in this
// file and in the files that are generated from it. So nothing is lost, and the tool shows exactly what the game plays.
//
//   auto story = QuenorWritersToolDataHandler::Get();
//   story->Change([](Series& series) { series.Synopsis = "Whose is it?"; });
//   story->Undo();
//
// Comics can name roles in place of persons, such as "Mastermind". While a story is open, these roles are filled by its cast. New stories
// and copies are drafts, which players don't see.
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

    bool SequenceEditOnly = false;             // true while things are only tried out: then changes aren't written into any file

    static constexpr auto DefaultTitle = "Enter Title...";     // placeholder for a title that is still missing
    static bool IsUntitled(const std::string& title);

    // Writes changes that couldn't be saved earlier into the stories' files. Then reads all these files, and updates what is generated from
    // them.
    void ReadStories();
    // Opens a story. Returns false if this story no longer exists, or if the story that was open can't be left (see Leave).
    bool LoadSeries(Guid uniqueID);
    void CreateNewSeries(const std::string& title);            // the new story has three acts, and can be played immediately
    // Saves the story. Change, Undo and Redo call it. `newText` is the whole new text of the story's file. If `newText` is empty, or if
    // somebody else has changed the file, only the changes are written into the text that the file has now.
    void SaveCurrentSeries(const std::string& newText = {});
    void SaveCurrentSeriesAsNew();                             // makes a copy of the open story, and opens the copy
    void DeleteCurrentSeries();
    void RestoreSeries();                                      // restores the last deleted story; the next call restores the one before it
    std::string DeletedTitle() const;
    bool Leave();                              // saves the story, in the data folder if its file can't be written; false if both fail
    bool IsSaved() const { return mSeries == mSaved && mCovers == mSavedCovers; }
    void ForgetChanges();                      // gives up the changes that can't be saved

    const Record& CurrentSeries() const { return mSeries; }    // null if no story is open. Never modified: a change makes a new Series
    const SeriesPictures& Covers() const { return *mCovers; }  // covers of the story and its acts, with the titles of the acts
    const SeriesIssue& CurrentIssue() const { return mSeries->Issues.at(std::size_t(mAct)); }
    std::string ActTitle(int act) const { return mCovers->Issues.at(std::size_t(act)).Title; }

    // Makes a change that can be undone. If the change would make the stories invalid, does nothing, and Problem() says why.
    void Change(const std::function<void(Series&, SeriesPictures&)>& how);
    void Change(const std::function<void(Series&)>& how) { Change([&](Series& series, SeriesPictures&) { how(series); }); }
    void UpdateCurrentIssueTitle(const std::string& newTitle) { Change([&](Series& series) { series.Title = newTitle; }); }
    void UpdateCurrentIssueSynopsis(const std::string& newSynopsis) { Change([&](Series& series) { series.Synopsis = newSynopsis; }); }
    // Gives the role to another person. A hero can have their own person in a role. If the current hero has one in this role, only this
    // person is replaced. Otherwise, the role changes for all heroes who don't have their own person in it.
    void UpdateCurrentIssue(const StoryRole& role, const std::string& who);
    // Changes the place and the time of an act. Its general events and the panels that show the old place change with it.
    void MoveAct(int act, const std::string& place, const std::string& time);
    int ActCount() const { return int(mSeries->Issues.size()); }
    void SwapActs(int act, int other);
    // Adds an act, copied from the template for new stories.
    void AddAct() { SetAct(ActCount(), StoryText(contentOf("Makers/NewStory")).Act(ActCount() + 1)); }
    void RemoveAct(int act) { SetAct(act, ""); }
    void TakeAct(int act, const Record& from, int number);     // replaces the act with a copy of an act from another story
    // AddRoom adds an almost empty event to the act, and returns the event's id. If that fails, Problem() says why. Players can play the
    // event after the next build of the game.
    enum class NewEvent { Room, Street, End };
    std::string AddRoom(int act, NewEvent kind = NewEvent::Room);
    void Undo() { GoBack(mUndoSteps, mRedoSteps); }
    void Redo() { GoBack(mRedoSteps, mUndoSteps); }
    // True if the writer can choose another last room for the act. This isn't possible if the room is written in the story's own file.
    bool CanChooseEnd(int act) const { return !StoryText(mText).LastRoom(act + 1).empty(); }
    bool CanUndo() const { return !mUndoSteps.empty(); }
    bool CanRedo() const { return !mRedoSteps.empty(); }
    const std::string& Problem() const { return mProblem; }    // why the last attempt to save failed; empty if it succeeded

    int CurrentAct() const { return mAct; }                    // index of the open act; the first act has the index 0
    void SwitchAct(int act);
    void SwitchHero(const std::string& heroId);                // shows the story as players with this hero see it
    std::vector<std::shared_ptr<const Hero>> Players() const;  // heroes with whom the story can be played

    // Returns the comic that the current hero sees: the hero's own, or the one for all heroes.
    const WritersToolScene& Scene(WritersToolSceneType type) const { return sceneFor(*mSeries, type, mHero); }

    Event<> IssueLoad, IssueSave, ActChanged;                  // IssueSave: raised after each change, undo and redo
    Event<> IssueCreated, IssueDelete;                         // IssueDelete: also raised when a story is restored

    static std::vector<std::string> HomesOf(const std::string& who);           // places where this person often is
    // Returns the ids of the act's own events. Leaves out the act's last event, and events that only follow another one.
    std::vector<std::string> OwnEvents(int act) const;

    // Returns events that fit a place, because the place has a suitable spot for them: general events of the city, or themed events of all
    // stories.
    static std::vector<std::shared_ptr<const Tarnwick::NAS::EventData>> GetEventsForIssue(
        const std::string& place, QuenorWritersToolEventType type = QuenorWritersToolEventType::General);
    static std::vector<std::shared_ptr<const Tarnwick::NAS::EventData>> Endings();         // events that can be the last one of an act

    static WritersToolScenePanel ConvertToScenePanel(const TheaterPanelOverride&);
    static std::string ThingIn(const WritersToolScenePanel&);
    // Makes the thing with this id the panel's only thing, in the slot that this kind of panel has for things. If the id is empty, removes
    // the panel's thing.
    static void PutThing(WritersToolScenePanel&, const std::string& id);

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
    using CoversRecord = std::shared_ptr<const SeriesPictures>;
    void Step(float) override;
    void Destroyed() override;
    // A state of the story for undo and redo. `act` is the open act. `text` is the text of the story's file; it is empty if the story
    // wasn't saved, or if somebody else had changed the file. `changesWholeActs` is true if the step has changed whole acts: these can only
    // be restored from `text`.
    struct State { Record series; CoversRecord covers; int act; std::string text; bool changesWholeActs = false; };
    void Read(const Guid& uniqueID);           // reads the files that were generated from the story, and the text of its own file
    void ReadAgain();                          // reads the story's file again; keeps the current act and hero, but loses the undo steps
    void SetAct(int act, const std::string& text);
    void ChangeText(const std::function<void(StoryText&)>& how);
    bool GoTo(const State&);
    void GoBack(std::vector<State>& from, std::vector<State>& to);
    bool IsSavedInFile() const;                // true if the story is saved, and its file exists
    bool IsFileUnchanged() const;
    State CurrentState() const { return {mSeries, mCovers, mAct, IsSaved() && IsFileUnchanged() ? mText : ""}; }
    void RemoveUnsavedCopy();
    std::string TextWithChanges();
    void WriteStorySettings(StoryText& text) const;
    void WriteActSettings(StoryText& text, int number) const;  // `number` is the index of the act, from 0
    void AddSeries(const StoryText& text, const std::string& title);
    bool Try(const std::function<void()>& what);               // if `what` throws, sets mProblem and returns false
    bool TryToWrite(const std::function<void()>& what);        // like Try, but always fails if SequenceEditOnly is set

    std::string mFile;                         // resource path, such as "Stories/TheVeryBigLeftShoe"
    std::string mHero = "tovira", mProblem;
    Record mSeries, mSaved;                    // the story, and how it was last saved
    CoversRecord mCovers, mSavedCovers;
    std::string mText;                         // the file's text when it was last read or written
    std::vector<State> mUndoSteps, mRedoSteps;
    struct KeptHistory;                        // keeps the undo steps while an act of the story is tried out in the game
    int mAct = 0;
    float mSecondsSinceSave = 0;               // time that Step() has waited before it tries again to save
    bool mIsRefused = false;                   // true if the last change was refused, because it would have made the stories invalid
    bool mHasUnsavedCopy = false;              // true if the data folder has a copy of the story, with changes that couldn't be saved
    bool mHasMergedPanels = false;             // true if somebody else has added or removed panels in a comic that the writer has changed
    DESCRIBED(QuenorWritersToolDataHandler);
};

inline Ref<QuenorWritersToolDataHandler> EditedStory() { return QuenorWritersToolDataHandler::Get(); }
