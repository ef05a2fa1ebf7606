#include "game/tools/mission_editor/OutlineScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/kernel/HiddenCopy.h"
#include "game/tools/mission_editor/EditorTiles.h"
#include <algorithm>

using Tarnwick::MissionSystem::MissionManager;

DESCRIBE(OutlineScreen, BASE(UIOverlayScreenBase), REQUIRED(Outline_), REQUIRED(Heroes_), REQUIRED(Comics_), REQUIRED(Cast_),
    REQUIRED(Choices_), REQUIRED(Choice_), REQUIRED(Points_), REQUIRED(NoComic_), REQUIRED(Act_), REQUIRED(Count_), REQUIRED(OutlineText_))

namespace {

std::vector<EditorOption> optionsOf(EditorPanel panel, const std::vector<std::string>& ids) {
    std::vector<EditorOption> options;
    for (auto& id : ids) options.push_back(TableOf(panel).OptionOf(id));
    return options;
}

int indexOf(const std::vector<std::string>& all, const std::string& id) { return int(std::ranges::find(all, id) - all.begin()); }

}

void OutlineScreen::Started() {
    Heroes_->OnPress.add(this, [this](const std::string& id) { ChooseHero(id); });
    Comics_->OnPress.add(this, [this](const std::string& id) { ChooseComic(id); });
}

// When the page opens for the first time, chooses the hero of the first planned comic. Later, the last chosen hero stays chosen.
void OutlineScreen::Show() {
    UIOverlayScreenBase::Show();
    auto tables = MissionEngineDataManager::Get();
    tables->ReadAgain();
    auto heroes = tables->HeroData->GetHeroDataIds();
    auto comics = tables->ComicBookData->GetComicIssues();
    bool isThere = std::ranges::count(heroes, mHero) > 0;
    if (!isThere && !heroes.empty())
        mHero = comics.empty() || !std::ranges::count(heroes, comics[0].HeroId.str()) ? heroes[0] : comics[0].HeroId.str();
    if (!heroes.empty()) ChooseHero(mHero);
}

void OutlineScreen::ChooseHero(const std::string& id) {
    mHero = id;
    mComic.clear();
    Begin();
}

void OutlineScreen::ChooseComic(const std::string& id) {
    mComic = id;
    Begin();
}

void OutlineScreen::Begin() {
    mOutlineText.clear();
    mCast.clear();
    Outline_->StartNewMission();
    Outline_->SetHero(indexOf(Outline_->GetHeroSelection(), mHero));
    auto comics = Outline_->GetIssueSelection();
    if (!std::ranges::count(comics, mComic)) mComic = comics.empty() ? "" : comics[0];
    if (!comics.empty()) {
        Outline_->SetStory(indexOf(comics, mComic));
        Outline_->StartMission();
        Outline_->SetUpVillainPool();
        ChooseCast();
    }
    Refresh();
}

void OutlineScreen::ChooseCast() {
    using enum IMissionEngineDataEditorRightHandPanelIds;
    auto& mission = Outline_->ActiveMission();
    bool isFirst = mission.CurrentActNumber == 0;
    auto villain = isFirst && !mission.Villains.empty() ? mission.Villains[0] : Outline_->GetRandomVillain();
    auto henchman = isFirst && !mission.Henchmen.empty() ? mission.Henchmen[0] : Outline_->GetRandomHenchmen();
    mCast.clear();
    auto add = [this](EditorPanel panel, const std::string& id) {
        bool isNew = std::ranges::none_of(mCast, [&](auto& other) { return other.id == id; });
        if (!id.empty() && isNew) mCast.push_back(TableOf(panel).OptionOf(id));
    };
    add(HeroAddOrModifyData, mission.Hero);
    add(MasterMindAddOrModifyData, mission.MasterMindOld);
    add(VillainAddOrModifyData, villain);
    add(HenchmenAddOrModifyData, henchman);
    add(BystandersAddOrModifyData, Outline_->GetBystander());
}

// ---- display

void OutlineScreen::Refresh() {
    using enum IMissionEngineDataEditorRightHandPanelIds;
    Heroes_->Show(optionsOf(HeroAddOrModifyData, Outline_->GetHeroSelection()), [this](const std::string& id) { return id == mHero; });
    Comics_->Show(
        optionsOf(ComicBookAddOeModifyData, Outline_->GetIssueSelection()), [this](const std::string& id) { return id == mComic; });
    Cast_->Show(mCast, [](const std::string&) { return false; });
    NoComic_->setActive(mComic.empty());
    auto& mission = Outline_->ActiveMission();
    auto* act = Outline_->GetActByID(mission.CurrentActID);
    Act_->text = mComic.empty()       ? ""
        : Outline_->AreActsComplete() ? "The end"
                                      : "Act " + std::to_string(mission.CurrentActNumber + 1) + (act ? ": " + act->Title.str() : "");
    int points = std::min(Outline_->CurrentStoryPoints(), MissionManager::NUMBER_OF_POINTS_PER_ACT);
    Count_->text = mComic.empty()
        ? ""
        : std::to_string(Outline_->CurrentStoryPoints()) + " of " + std::to_string(MissionManager::NUMBER_OF_POINTS_PER_ACT) + " points";
    Points_->transform.setAnchorMax({float(points) / MissionManager::NUMBER_OF_POINTS_PER_ACT, 1});
    OutlineText_->text = mOutlineText.empty() ? "Choose what happens next. It is told here." : mOutlineText;
    ShowChoices();
}

void OutlineScreen::ShowChoices() {
    struct Shown { std::string title, about, theme; };
    std::vector<Shown> choices;
    if (!Outline_->AreActsComplete() && !mComic.empty()) {
        if (Outline_->ShouldSpawnStoryBeat()) {
            Outline_->SetStoryBeatAsSpawned();
            choices.push_back({"The story beat", "There are points enough: the act can end.", "Now, or after one more"});
        }
        for (auto& event : Outline_->ActiveMission().CurrentPlotEvents) {
            auto* themed = dynamic_cast<const Tarnwick::MissionSystem::ThemedEvent*>(event.PlotEvent.get());
            choices.push_back({event.PlotEvent->Title, event.PlotEvent->Description, themed ? themed->Theme.str() : ""});
        }
    }
    int number = 0;
    fill(Choices_, Choice_, choices, [&](Object& card, const Shown& shown) {
        card.name = "Choice" + std::to_string(number);
        card.find("Title")->get<Label>()->text = shown.title;
        card.find("About")->get<Label>()->text = shown.about;
        card.find("Theme")->get<Label>()->text = shown.theme;
        card.get<Button>()->OnClick.add(this, [this, number] { Press(number); });
        ++number;
    });
}

void OutlineScreen::Press(int choice) {
    // Time in seconds. Ignores the second click of a double click, because it would hit a new choice, which the user hasn't read yet.
    constexpr double doubleClick = 0.3;
    if (host().clock.realNow() - std::exchange(mLastPress, host().clock.realNow()) < doubleClick) return;
    auto title = Choices_->children().at(std::size_t(choice))->find("Title")->get<Label>()->text;
    bool isBeat = Outline_->GetEventInformation(choice).empty();
    mOutlineText += (mOutlineText.empty() ? "" : "\n\n")
        + (isBeat ? Act_->text + " ends." : title + "\n" + Outline_->GetEventDescription(choice));
    Outline_->SetEvent(choice);
    if (Outline_->ShouldProgress()) {
        Outline_->NextAct();
        if (!Outline_->AreActsComplete()) ChooseCast();
    }
    Refresh();
}
