// An older, simpler front end: a title screen with all stories, and a choice between two heroes. Players never see it. It is a separate
// mode for developers, who can start a story there with three touches. To open it: ./play development OlderFrontEnd
#pragma once
#include "engine/core/Guid.h"
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Button; class Label; }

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
    void EnableScreen(FrontEndScreens screen);
    Ref<IFrontEndScreen> GetFrontEndScreen(FrontEndScreens screen) const;      // null if there is no such screen
    Guid ChosenSeries;

private:
    void Created() override;
    Map<FrontEndScreens, Ref<IFrontEndScreen>> mScreensCollection;
    Ref<IFrontEndScreen> mCurrentActive;
    DESCRIBED(FrontEndManager);
};

class FrontEndTitleScreen : public Component, public IFrontEndScreen {
public:
    void Show() override;                      // creates a button for each story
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
    void SelectHero(std::string heroId);
    void OnPressNext();                        // starts the story in the city
    void OnPressBack() { FrontEndManager::Get()->EnableScreen(FrontEndScreens::Title); }

private:
    void Created() override;
    Ref<Button> NextButton;
    Ref<Label> MindScore, BodyScore, SpiritScore;              // scores of the chosen hero
    DESCRIBED(FrontEndCharacterSelectScreen);
};
