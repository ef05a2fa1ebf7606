// Shows developers what happens in a story while they play it: the cast, the progress, and a log of all events. StoryTeller calls the
// functions of this class.
//
//   ./play development StoryDebugger          also starts a story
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
    void UpdateAct(const std::string& act) { SetAct(act); }   // called when the next act begins
    void UpdateCurrentTask(const std::string& task);
    void SetVillains(const std::vector<std::string>& names);
    void SetHenchmen(const std::vector<std::string>& names);
    void UpdateCompletedEvents(int numberOfCompletedEvents);
    void UpdateCompletedStoryBeats(int numberOfCompletedQuests);
    void UpdateStoryPoints(int storyPoints);

    void UpdateToStoryLog(const std::string& log);
    void UpdateButtonChoices(const std::vector<std::string>& buttonChoices);
    Event<int> OnClickButton;                  // raised after a press on one of the buttons, with the button's number

    void ScrollDown() { start(DelayScrollDown()); }            // scrolls to the log's end
    void OnClickNew();                         // begins a new log; the old lines stay on the screen, but are no longer exported
    void ExportStoryAsTextFile();              // saves the log as "Story_12_24_16_30_00.txt" in the data folder, without markup
    const std::string& StoryLog() const { return mStoryLog; }

private:
    void Show(const std::string& text);        // shows a line without adding it to the log
    Routine DelayScrollDown();

    Ref<Label> ActText, StoryTitleText, HeroText, MastermindText, VillainsText, HenchmenText, LocationText, EventsCompletedText,
        QuestsCompletedText, CurrentTaskText, StoryPointsText;
    Ref<Object> ButtonParent, ButtonTemplate, LogParent, LogTemplate;
    engine::Ref<engine::ScrollList> ScrollRect;
    std::vector<Ref<Object>> mCurrentButtons;
    std::string mStoryLog;
    DESCRIBED(StoryDebuggerUI);
};
