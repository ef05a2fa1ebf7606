// Two pages of the front end that hold pages of cards: the hero's own, with their levels, and all words that the player has met, with
// a key for each letter.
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
    struct Differences {
        bool showsLevels;
        Tab firstPage;
        OnBoardingEventUniqueId tutorial;
        const char *narrator, *event;
    };
    virtual const Differences& differences() const = 0;
    virtual void OnPageShown() {}

    Ref<Page> mActiveScreen;

private:
    void InitialOnBoarding();
    void Initialize();
    void ShowPageOf(Tab tabId);
    void ForceCheckNewLabelState(Tab tabId);
    void OnTutorialRead();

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
    const Differences& differences() const override;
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
    const Differences& differences() const override;
    void OnPageShown() override;
    Ref<Tarnwick::NASPickACard::View::HeroDeckDictionaryKey> Dictionary_;
    DESCRIBED(FrontEndHeroDeckDictionaryScreen);
};
