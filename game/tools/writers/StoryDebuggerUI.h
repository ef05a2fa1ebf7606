// Reads out a story while it is played: who is in it, how far it is, and line by line what became of it. It only shows; StoryTeller tells
// it.
//
//   ./play development StoryDebugger          begins one beside it
#pragma once
#include "game/Game.h"
#include <vector>

namespace engine { class Label; class ScrollList; }

class StoryDebuggerUI : public Component {
public:
    void SetHero(const std::string& name);
    void SetStory(const std::string& title);
    void SetMastermind(const std::string& name);
    void SetLocation(const std::string& name);
    void SetAct(const std::string& act);
    void UpdateAct(const std::string& act) { SetAct(act); }   // the next one
    void UpdateCurrentTask(const std::string& task);
    void SetVillains(const std::vector<std::string>& names);
    void SetHenchmen(const std::vector<std::string>& names);
    void UpdateCompletedEvents(int numberOfCompletedEvents);
    void UpdateCompletedStoryBeats(int numberOfCompletedQuests);
    void UpdateStoryPoints(int storyPoints);

    void UpdateToStoryLog(const std::string& log);
    void UpdateButtonChoices(const std::vector<std::string>& buttonChoices);
    Event<int> OnClickButton;                  // its number

    void ScrollDown() { start(DelayScrollDown()); }            // to the log's end
    void OnClickNew();                         // a new log; what is on the screen stays to be read
    void ExportStoryAsTextFile();              // "Story_12_24_16_30_00.txt" in the data folder, without markup
    const std::string& StoryLog() const { return mStoryLog; }

private:
    void Show(const std::string& text);        // apart from the log
    Routine DelayScrollDown();

    Ref<Label> ActText, StoryTitleText, HeroText, MastermindText, VillainsText, HenchmenText, LocationText, EventsCompletedText,
        QuestsCompletedText, CurrentTaskText, StoryPointsText;
    Ref<Object> ButtonParent, ButtonTemplate, LogParent, LogTemplate;
    engine::Ref<engine::ScrollList> ScrollRect;
    std::vector<Ref<Object>> mCurrentButtons;
    std::string mStoryLog;
    DESCRIBED(StoryDebuggerUI);
};
