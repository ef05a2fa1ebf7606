// An older, simpler front end, which still works: a title with all stories, and a choice of two heroes. No way of the game leads here;
// it is a mode of its own, for whoever wants to get into a story in two touches: ./play development OlderFrontEnd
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

// Knows the screens below it, and shows one of them.
class FrontEndManager : public VelmoSingleton<FrontEndManager> {
public:
    void EnableScreen(FrontEndScreens screen);
    Ref<IFrontEndScreen> GetFrontEndScreen(FrontEndScreens screen) const;      // or none
    Guid ChosenSeries;

private:
    void Created() override;
    Map<FrontEndScreens, Ref<IFrontEndScreen>> mScreensCollection = EMPTY;
    Ref<IFrontEndScreen> mCurrentActive;
    DESCRIBED(FrontEndManager);
};

class FrontEndTitleScreen : public Component, public IFrontEndScreen {
public:
    void Show() override;                      // with a button for each story
    void Hide() override { object().setActive(false); }
    FrontEndScreens GetScreenId() const override { return FrontEndScreens::Title; }

private:
    Ref<Object> IssueButton, IssueButtonParent;                // a template; where its copies go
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
    void OnPressNext();                        // into the city
    void OnPressBack() { FrontEndManager::Get()->EnableScreen(FrontEndScreens::Title); }

private:
    void Created() override;
    Ref<Button> NextButton;
    Ref<Label> MindScore, BodyScore, SpiritScore;              // of the chosen hero
    DESCRIBED(FrontEndCharacterSelectScreen);
};
