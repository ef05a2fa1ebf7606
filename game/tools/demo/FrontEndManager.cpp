#include "game/tools/demo/FrontEndManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/Series.h"
#include "game/audio/GameSFX.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/HiddenCopy.h"
#include "game/minigames/crafting/DemoDataHandler.h"
#include <stdexcept>

DESCRIBE(FrontEndManager)
DESCRIBE(FrontEndTitleScreen, REQUIRED(IssueButton), REQUIRED(IssueButtonParent))
DESCRIBE(FrontEndCharacterSlot, MEMBER(AssignedCharacter), REQUIRED(SelectedSpaotLight))
DESCRIBE(FrontEndCharacterSelectScreen, REQUIRED(NextButton), REQUIRED(MindScore), REQUIRED(BodyScore), REQUIRED(SpiritScore),
    OPERATION_WITH(SelectHero, std::string), OPERATION(OnPressNext), OPERATION(OnPressBack))

// ---- changing between the screens

void FrontEndManager::Created() {
    VelmoSingleton::Created();
    for (auto& screen : object().findAllBelow<IFrontEndScreen>(Find::All)) {
        if (mScreensCollection.contains(screen->GetScreenId()))
            throw std::invalid_argument("FrontEndManager has two screens with the id " + std::string(nameOf(screen->GetScreenId())));
        mScreensCollection[screen->GetScreenId()] = screen;
        screen->Hide();
    }
    EnableScreen(FrontEndScreens::Title);
}

Ref<IFrontEndScreen> FrontEndManager::GetFrontEndScreen(FrontEndScreens screen) const {
    auto* found = mScreensCollection.find(screen);
    return found ? *found : nullptr;
}

void FrontEndManager::EnableScreen(FrontEndScreens id) {
    auto screen = GetFrontEndScreen(id);
    if (!screen) return logError("Null reference error at EnableScreen()");
    if (mCurrentActive) mCurrentActive->Hide();
    screen->Show();
    mCurrentActive = screen;
}

// ---- the title screen

void FrontEndTitleScreen::Show() {
    object().setActive(true);
    fill(IssueButtonParent, IssueButton, SeriesCollection::Library()->Series, [this](Object& button, auto& story) {
        auto& [id, series] = story;
        button.findBelow<Label>(Find::All)->text = series->Title;
        button.get<Button>()->OnClick.add(this, [id = id] {
            FrontEndManager::Get()->ChosenSeries = id;
            FrontEndManager::Get()->EnableScreen(FrontEndScreens::CharacterSelection);
        });
    });
}

// ---- the choice of the hero

void FrontEndCharacterSelectScreen::Created() {
    NextButton->isInteractable = false;
    for (auto& score : {MindScore, BodyScore, SpiritScore}) score->text = "0";
}

void FrontEndCharacterSelectScreen::SelectHero(std::string heroId) {
    PlayFX(GameSFX::SFX::BUTTON_CLICK);
    DemoDataHandler::Get()->SetHeroID(heroId);
    for (auto& slot : object().findAllBelow<FrontEndCharacterSlot>(Find::All))
        slot->SetSelectCharacterSlot(slot->AssignedCharacter == heroId);
    NextButton->isInteractable = true;
    const std::tuple<Ref<Label>, const char*, const char*> scores[] = {
        {MindScore, "Intellect", "Skill"}, {BodyScore, "Strength", "Speed"}, {SpiritScore, "Charisma", "Agility"}};
    auto hero = DemoDataHandler::Get()->GetActiveHero();
    for (auto& [label, one, other] : scores) {
        int score = 0;
        if (hero) for (auto& stat : hero->HeroStats) if (stat.Category == one || stat.Category == other) score += stat.Level;
        label->text = std::to_string(score);
    }
}

void FrontEndCharacterSelectScreen::OnPressNext() {
    PlayFX(GameSFX::SFX::BUTTON_CLICK);
    StartStoryWithoutIntro(FrontEndManager::Get()->ChosenSeries, 0, DemoDataHandler::Get()->GetHeroID());
}
