// Manages the story that is being written: the file resources/Stories/NAME.xml. A change edits the elements of this file, and is saved
// immediately. The tool shows what the game's generator makes of the file (generators/Storybook.h): exactly what the game plays.
//
//   auto story = QuenorWritersToolDataHandler::Get();
//   story->Change([](pugi::xml_node story) { setSetting(story, "about", "Whose is it?"); });
//   story->Undo();
//
// Comics can name roles in place of persons, such as "Mastermind". While a story is open, these roles are filled by its cast. New stories
// and copies are drafts, which players don't see.
#pragma once
#include "game/MissionsEngine/IMissions.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/EventData.h"
#include "game/tools/writers/StoryComics.h"
#include "game/tools/writers/StoryFiles.h"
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

class QuenorWritersToolDataHandler : public VelmoSingleton<QuenorWritersToolDataHandler>, public IMissions {
public:
    using Record = std::shared_ptr<const Series>;

    bool SequenceEditOnly = false;             // true while things are only tried out: then changes aren't written into any file

    static constexpr auto DefaultTitle = "Enter Title...";     // placeholder for a title that is still missing
    static bool IsUntitled(const std::string& title);

    void ReadStories();                        // reads the files of all stories again, and updates what is generated from them
    // Opens a story. Returns false if this story no longer exists or contains mistakes, or if the story that was open can't be left (see
    // Leave).
    bool LoadSeries(Guid uniqueID);
    void CreateNewSeries(const std::string& title);            // the new story has three acts, and can be played immediately
    void SaveCurrentSeries();                  // only needed after a failure, because each change is saved
    void SaveCurrentSeriesAsNew();                             // makes a copy of the open story, and opens the copy
    void DeleteCurrentSeries();
    void RestoreSeries();                                      // restores the last deleted story; the next call restores the one before it
    // GiveSeries writes a file with the story and everything that belongs to it, for somebody who has another copy of the game. There,
    // TakeGivenSeries adds the story as a draft. It takes all such files that were copied to resources/Stories/, and deletes them.
    void GiveSeries(const Guid& uniqueID);
    void TakeGivenSeries();
    const std::string& News() const { return mNews; }          // says what GiveSeries or TakeGivenSeries have done, until the next change
    std::string DeletedTitle() const;
    bool Leave();                              // saves the story; returns false if that fails
    bool IsSaved() const { return mIsSaved; }
    void ForgetChanges() { mIsSaved = true; }  // gives up the changes that can't be saved; call it before the story is closed

    const Record& CurrentSeries() const { return mSeries; }    // null if no story is open. Never modified: a change makes a new Series
    const SeriesPictures& Covers() const { return *mCovers; }  // covers of the story and its acts, with the titles of the acts
    const SeriesIssue& CurrentIssue() const { return mSeries->Issues.at(std::size_t(mAct)); }
    std::string ActTitle(int act) const { return mCovers->Issues.at(std::size_t(act)).Title; }

    // Makes a change that can be undone: `how` edits the <story> (docs/stories.md). If the change would make the stories invalid, does
    // nothing, and Problem() says why. Also if somebody else has changed the file: then shows the new version. If there are unsaved
    // changes, it doesn't, because they would be lost.
    void Change(const std::function<void(pugi::xml_node story)>& how);
    void ChangeAct(int act, const std::function<void(pugi::xml_node act)>& how);
    // Changes the comic that the current hero sees. A comic without panels is removed.
    void ChangeComic(WritersToolSceneType type, const std::function<void(pugi::xml_node comic)>& how);
    void ChangePanel(WritersToolSceneType type, int number, const std::function<void(WritersToolScenePanel&)>& how);
    void UpdateCurrentIssueTitle(const std::string& newTitle);
    void UpdateCurrentIssueSynopsis(const std::string& newSynopsis);
    // Gives the role to another person. A hero can have their own person in a role. If the current hero has one in this role, only this
    // person is replaced. Otherwise, the role changes for all heroes who don't have their own person in it.
    void UpdateCurrentIssue(const StoryRole& role, const std::string& who);
    // Changes the place and the time of an act. Its general events and the panels that show the old place change with it.
    void MoveAct(int act, const std::string& place, const std::string& time);
    int ActCount() const { return int(mSeries->Issues.size()); }
    void SwapActs(int act, int other);
    void AddAct();                             // adds an act, copied from the template for new stories
    void RemoveAct(int act);
    void TakeAct(int act, const Record& from, int number);     // replaces the act with a copy of an act from another story
    // AddRoom adds an almost empty event to the act, and returns the event's id. If that fails, Problem() says why. Players can play the
    // event after the next build of the game.
    enum class NewEvent { Room, Street, End };
    std::string AddRoom(int act, NewEvent kind = NewEvent::Room);
    void Undo() { GoBack(mUndoSteps, mRedoSteps); }
    void Redo() { GoBack(mRedoSteps, mUndoSteps); }
    // Returns the ids of last events that are written in the act itself, also of those that the writer has replaced by another one.
    std::vector<std::string> OwnEnds(int act) const;
    // True if the act's last event is one that all stories can use. Then a new room can replace it.
    bool HasSharedEnd(int act) const;
    bool CanUndo() const { return !mUndoSteps.empty(); }
    bool CanRedo() const { return !mRedoSteps.empty(); }
    const std::string& Problem() const { return mProblem; }    // why the last attempt to save failed; empty if it succeeded

    int CurrentAct() const { return mAct; }                    // index of the open act; the first act has the index 0
    void SwitchAct(int act);
    void SwitchHero(const std::string& heroId);                // shows the story as players with this hero see it
    std::vector<std::shared_ptr<const Hero>> Players() const;  // heroes with whom the story can be played

    // Returns the comic that the current hero sees: the hero's own, or the one for all heroes.
    const WritersToolScene& Scene(WritersToolSceneType type) const;

    Event<> IssueLoad, IssueSave, ActChanged;                  // IssueSave: raised after each change, undo and redo
    Event<> IssueCreated, IssueDelete;                         // IssueDelete: also raised when a story is restored

    static std::vector<std::string> HomesOf(const std::string& who);           // places where this person often is
    // Returns the ids of the act's own events. Leaves out the act's last event, and events that only follow another one.
    std::vector<std::string> OwnEvents(int act) const;

    // Returns events that fit a place, because the place has a suitable spot for them: general events of the city, or themed events of all
    // stories.
    static std::vector<std::shared_ptr<const Tarnwick::NAS::EventData>> GetEventsForIssue(
        const std::string& place, QuenorWritersToolEventType type = QuenorWritersToolEventType::General);
    std::vector<std::shared_ptr<const Tarnwick::NAS::EventData>> Endings(int act) const;   // events that can be the act's last one

    static WritersToolScenePanel ConvertToScenePanel(const TheaterPanelOverride&);
    static std::vector<std::string> ThingsIn(const WritersToolScenePanel&);
    // Puts these things into the slots that this kind of panel has for things. Leaves out those for which there is no room.
    static void PutThings(WritersToolScenePanel&, std::vector<std::string> things);

    // ---- IMissions: the story that is open in the tool
    std::shared_ptr<const Series> ActiveSeries() const override { return mSeries; }
    int ActiveIssueNumber() const override { return mAct; }
    std::string ActiveHeroId() const override { return mHero; }
    std::string MacGuffinId() const override { return mSeries ? mSeries->MacGuffin.str() : ""; }
    bool IsSandboxModeOn() const override { return true; }

private:
    void Step(float) override;
    void Destroyed() override;
    struct State { std::string text; int act; };               // the text of the story's file, and the open act
    bool Show(const State&);                   // switches to another state of the story, and saves it; returns false if it isn't valid
    void Read(const Guid& uniqueID, const Texts& generated = {});
    void ReadAgain();
    void Save(const Texts& generated);
    bool IsFileUnchanged() const;
    bool HasNewVersion() const;
    void GoBack(std::vector<State>& from, std::vector<State>& to);
    void AddSeries(pugi::xml_document& story, const std::string& title);
    bool Try(const std::function<void()>& what);               // if `what` throws, sets mProblem and returns false
    bool TryToWrite(const std::function<void()>& what);        // like Try, but always fails if SequenceEditOnly is set

    std::string mFile;                         // resource path, such as "Stories/TheVeryBigLeftShoe"
    std::string mText, mFileText;              // the story as it is now, and its file as it was last read or written
    std::string mHero = "tovira", mProblem, mNews;
    Record mSeries;                            // this record and the next one are generated from mText
    std::shared_ptr<const SeriesPictures> mCovers;
    std::vector<State> mUndoSteps, mRedoSteps;
    struct KeptHistory;                        // keeps the undo steps while an act of the story is tried out in the game
    int mAct = 0;
    bool mIsSaved = true;
    float mSecondsSinceSave = 0;               // time that Step() has waited before it tries again to save
    DESCRIBED(QuenorWritersToolDataHandler);
};

inline Ref<QuenorWritersToolDataHandler> EditedStory() { return QuenorWritersToolDataHandler::Get(); }
