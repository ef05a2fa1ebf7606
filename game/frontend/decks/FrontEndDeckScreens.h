// Two pages of the front end that show cards. FrontEndHeroDeckScreen shows the cards of the current hero, with their levels.
// FrontEndHeroDeckDictionaryScreen shows all words that the player has met, and has a button for each letter of the alphabet.
#pragma once
#include "game/NAS_PickACard/Model/Enums.h"
#include "game/frontend/hub/HubScreen.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"

namespace Tarnwick::NASPickACard::View {
class HeroDeckCardInfo;
class HeroDeckDictionaryKey;
class HeroDeckSubScreenBase;
class HeroDeckTabHandler;
}
namespace engine { class Label; }

class FrontEndDeckScreenBase : public HubScreen {
public:
    using Tab = Tarnwick::NASPickACard::Model::HesoDecksScreenTab;
    using Page = Tarnwick::NASPickACard::View::HeroDeckSubScreenBase;

    void Show() override;
    void Back() override;
    void OnUserSelectTabAction(Tab tabId);

protected:
    struct PageSettings {
        bool showsLevels;
        Tab firstPage;
        OnBoardingEventUniqueId tutorial;
        const char *narrator, *event;
    };
    virtual const PageSettings& Settings() const = 0;
    virtual void OnPageShown() {}

    Ref<Page> mActiveScreen;

private:
    void InitialOnBoarding();
    void Initialize();
    void ShowPageOf(Tab tabId);
    void ForceCheckNewLabelState(Tab tabId);

    Ref<Tarnwick::NASPickACard::View::HeroDeckTabHandler> TabHandler_;
    Ref<Tarnwick::NASPickACard::View::HeroDeckCardInfo> HeroDeckInfo_;
    std::vector<Ref<Page>> mSubScreens;
    DESCRIBED(FrontEndDeckScreenBase);
};

class FrontEndHeroDeckScreen : public FrontEndDeckScreenBase {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::PACHeroDecksScreen; }
    void Show() override;
    void Back() override;
    void SetHeroPanel(const std::string& heroID, int heroDeckLevel);

private:
    const PageSettings& Settings() const override;
    Ref<Object> HeroIcon_;
    Ref<Label> HeroID_, HeroDeckLevel_;
    DESCRIBED(FrontEndHeroDeckScreen);
};

class FrontEndHeroDeckDictionaryScreen : public FrontEndDeckScreenBase {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::PACHeroDeckDictionaryScreen; }
    void Show() override;
    void SnapTo(std::string key);

private:
    const PageSettings& Settings() const override;
    void OnPageShown() override;
    Ref<Tarnwick::NASPickACard::View::HeroDeckDictionaryKey> Dictionary_;
    DESCRIBED(FrontEndHeroDeckDictionaryScreen);
};
