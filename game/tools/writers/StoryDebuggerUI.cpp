#include "game/tools/writers/StoryDebuggerUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Parts.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "engine/screen/ScrollList.h"
#include "engine/system/Files.h"
#include "game/kernel/HiddenCopy.h"
#include <ctime>

DESCRIBE(StoryDebuggerUI, REQUIRED(ActText), REQUIRED(StoryTitleText), REQUIRED(HeroText), REQUIRED(MastermindText), REQUIRED(VillainsText),
    REQUIRED(HenchmenText), REQUIRED(LocationText), REQUIRED(EventsCompletedText), REQUIRED(QuestsCompletedText), REQUIRED(CurrentTaskText),
    REQUIRED(StoryPointsText), REQUIRED(ButtonParent), REQUIRED(ButtonTemplate), REQUIRED(LogParent), REQUIRED(LogTemplate),
    REQUIRED(ScrollRect), OPERATION(ScrollDown), OPERATION(OnClickNew), OPERATION(ExportStoryAsTextFile))

namespace {

// Removes tags such as <b> from the text. A "<" without a ">" in the same line isn't a tag, as in "3 < 4".
std::string WithoutTags(std::string text) {
    for (std::size_t from = 0; (from = text.find('<', from)) != text.npos;) {
        auto to = text.find_first_of(">\n", from);
        if (to != text.npos && text[to] == '>') text.erase(from, to + 1 - from);
        else ++from;
    }
    return text;
}

}

void StoryDebuggerUI::SetHero(const std::string& name) { HeroText->text = name; }
void StoryDebuggerUI::SetStory(const std::string& title) { StoryTitleText->text = title; }
void StoryDebuggerUI::SetMastermind(const std::string& name) { MastermindText->text = name; }
void StoryDebuggerUI::SetLocation(const std::string& name) { LocationText->text = name; }
void StoryDebuggerUI::SetAct(const std::string& act) { ActText->text = act; }
void StoryDebuggerUI::UpdateCurrentTask(const std::string& task) { CurrentTaskText->text = task; }
void StoryDebuggerUI::SetVillains(const std::vector<std::string>& names) { VillainsText->text = listed(names); }
void StoryDebuggerUI::SetHenchmen(const std::vector<std::string>& names) { HenchmenText->text = listed(names); }
void StoryDebuggerUI::UpdateCompletedEvents(int numberOfCompletedEvents) {
    EventsCompletedText->text = std::to_string(numberOfCompletedEvents);
}
void StoryDebuggerUI::UpdateCompletedStoryBeats(int numberOfCompletedQuests) {
    QuestsCompletedText->text = std::to_string(numberOfCompletedQuests);
}
void StoryDebuggerUI::UpdateStoryPoints(int storyPoints) { StoryPointsText->text = std::to_string(storyPoints); }

void StoryDebuggerUI::UpdateToStoryLog(const std::string& log) {
    Show(log);
    mStoryLog += "\r\n\r\n" + log;
}

void StoryDebuggerUI::Show(const std::string& text) {
    auto entry = copyHidden(LogTemplate, LogParent);
    entry->findBelow<Label>(Find::All)->text = text;
    entry->setActive(true);
    ScrollDown();
}

Routine StoryDebuggerUI::DelayScrollDown() {
    co_await seconds(0.2);
    ScrollRect->setPosition({});
}

void StoryDebuggerUI::UpdateButtonChoices(const std::vector<std::string>& buttonChoices) {
    while (mCurrentButtons.size() < buttonChoices.size()) {
        int number = int(mCurrentButtons.size());
        auto button = copyHidden(ButtonTemplate, ButtonParent);
        button->get<Button>()->OnClick.add(this, [this, number] { OnClickButton(number); });
        mCurrentButtons.push_back(button);
    }
    for (std::size_t i = 0; i < mCurrentButtons.size(); ++i) {
        bool isOffered = i < buttonChoices.size();
        if (isOffered) mCurrentButtons[i]->findBelow<Label>(Find::All)->text = buttonChoices[i];
        mCurrentButtons[i]->setActive(isOffered);
    }
}

void StoryDebuggerUI::OnClickNew() { mStoryLog.clear(); }

void StoryDebuggerUI::ExportStoryAsTextFile() {
    mStoryLog = WithoutTags(mStoryLog);
    auto now = host().clock.local();
    char name[64];
    std::strftime(name, sizeof name, "Story_%m_%d_%H_%M_%S.txt", &now);
    try {
        replaceFile(host().dataFile(name), mStoryLog);
        Show("This log is in " + host().dataFile(name).string());
    } catch (std::exception& e) {
        Show(std::string("It can't be saved: ") + e.what());
    }
}
