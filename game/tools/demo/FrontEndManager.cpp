// An older, simpler front end: a title screen with all stories, and a choice between two heroes. Players never see it. It is a separate
// mode for developers, who can start a story there with three touches. To open it: ./play development OlderFrontEnd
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

ENUM(FrontEndScreens, Title, CharacterSelection, IssueSelection, Achievements)

struct IFrontEndScreen {
    virtual ~IFrontEndScreen() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual FrontEndScreens GetScreenId() const = 0;
};

// Finds the screens among the descendants of its object, and shows one of them.
class FrontEndManager : public VelmoSingleton<FrontEndManager> {
public:
    void EnableScreen(FrontEndScreens id) {
        auto screen = GetFrontEndScreen(id);
        if (!screen) return logError("Null reference error at EnableScreen()");
        if (mCurrentActive) mCurrentActive->Hide();
        screen->Show();
        mCurrentActive = screen;
    }

    // Returns null if there is no such screen.
    Ref<IFrontEndScreen> GetFrontEndScreen(FrontEndScreens screen) const {
        auto* found = mScreensCollection.find(screen);
        return found ? *found : nullptr;
    }
    Guid ChosenSeries;

private:
    void Created() override {
        VelmoSingleton::Created();
        for (auto& screen : object().findAllBelow<IFrontEndScreen>(Find::All)) {
            if (mScreensCollection.contains(screen->GetScreenId()))
                throw std::invalid_argument("FrontEndManager has two screens with the id " + std::string(nameOf(screen->GetScreenId())));
            mScreensCollection[screen->GetScreenId()] = screen;
            screen->Hide();
        }
        EnableScreen(FrontEndScreens::Title);
    }
    Map<FrontEndScreens, Ref<IFrontEndScreen>> mScreensCollection;
    Ref<IFrontEndScreen> mCurrentActive;
    DESCRIBED(FrontEndManager);
};

class FrontEndTitleScreen : public Component, public IFrontEndScreen {
public:
    // Creates a button for each story.
    void Show() override {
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
    void Hide() override { object().setActive(false); }
    FrontEndScreens GetScreenId() const override { return FrontEndScreens::Title; }

private:
    Ref<Object> IssueButton, IssueButtonParent;                // IssueButton is the template of the buttons, IssueButtonParent their parent
    DESCRIBED(FrontEndTitleScreen);
};

class FrontEndCharacterSlot : public Component {
public:
    std::string AssignedCharacter;
    void SetSelectCharacterSlot(bool isOn) { SelectedSpaotLight->setActive(isOn); }

private:
    Ref<Object> SelectedSpaotLight;
    DESCRIBED(FrontEndCharacterSlot);
};

class FrontEndCharacterSelectScreen : public Component, public IFrontEndScreen {
public:
    void Show() override { object().setActive(true); }
    void Hide() override { object().setActive(false); }
    FrontEndScreens GetScreenId() const override { return FrontEndScreens::CharacterSelection; }
    void SelectHero(std::string heroId) {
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

    // Starts the story in the city.
    void OnPressNext() {
        PlayFX(GameSFX::SFX::BUTTON_CLICK);
        StartStoryWithoutIntro(FrontEndManager::Get()->ChosenSeries, 0, DemoDataHandler::Get()->GetHeroID());
    }
    void OnPressBack() { FrontEndManager::Get()->EnableScreen(FrontEndScreens::Title); }

private:
    void Created() override {
        NextButton->isInteractable = false;
        for (auto& score : {MindScore, BodyScore, SpiritScore}) score->text = "0";
    }
    Ref<Button> NextButton;
    Ref<Label> MindScore, BodyScore, SpiritScore;              // scores of the chosen hero
    DESCRIBED(FrontEndCharacterSelectScreen);
};

DESCRIBE(FrontEndManager)
DESCRIBE(FrontEndTitleScreen, REQUIRED(IssueButton), REQUIRED(IssueButtonParent))
DESCRIBE(FrontEndCharacterSlot, MEMBER(AssignedCharacter), REQUIRED(SelectedSpaotLight))
DESCRIBE(FrontEndCharacterSelectScreen, REQUIRED(NextButton), REQUIRED(MindScore), REQUIRED(BodyScore), REQUIRED(SpiritScore),
    OPERATION_WITH(SelectHero, std::string), OPERATION(OnPressNext), OPERATION(OnPressBack))
