// The city walk's screen: tokens, how far the story is, words, and the button that starts an event.
#pragma once
#include "game/ui/UIScreenBase.h"
#include "game/world/view/ProgressSliders.h"

namespace engine { class Animator; class Image; }

// What the city asks of the missions above it.
struct ITraversalMissions {
    virtual ~ITraversalMissions() = default;
    virtual void StartActiveEvent() = 0;
    virtual void ClearMission() = 0;
    virtual bool IsSandboxModeOn() const = 0;
    virtual bool HasStory() const { return true; }             // false: the hero walks about without one
    virtual bool IsNewNAS() const { return false; }
    virtual bool IsAlterEgo() const { return false; }          // how the hero is dressed
    virtual bool HaveNextIssue() const { return false; }       // that this hero can go on with
    virtual void PlayNextIssue() {}
    virtual void StayInCity() {}                               // after the end
    virtual bool GoOnToNextIssue() { return false; }           // from the comic that had to be read first; false: nobody wanted to
};

class VelmoTraversalScreen : public UIOverlayScreenBase {
public:
    Ref<Label> TokenText_;
    Ref<Image> TokenImage_;
    Ref<Animator> TokenAnimator_;
    Ref<Object> TokenTransform_, FlyingToken_, DictionaryButton_;
    Ref<::GameProgressSlider> GameProgressSlider_;
    Ref<::HeroActionUnlockSlider> HeroPowerUnlockSlider_;
    bool DisableUI = false;

    static Ref<VelmoTraversalScreen> Current();                        // of the view that is open, or none
    static inline Event<> OnTapTokenButton;                            // it leads to the word game

    EnumName GetScreenId() const override;
    void Construct(Ref<UIViewBase> view) override;
    void Show() override;
    Ref<::GameProgressSlider> GameProgressSlider() const { return GameProgressSlider_; }
    Ref<::HeroActionUnlockSlider> HeroActionUnlockSlider() const { return HeroPowerUnlockSlider_; }

    void UpdateTokenValue(int value);
    void ShowFlyingToken();                    // from where its object is, to the counter
    void CollectToken();
    void OnClickToken();                       // to the word game; before the first one, it tells what they are for
    void OnTapLetsGoButton();
    void Back() override;                      // asks first
    void LeaveCity();                          // the story is saved as it is
    void HideGameProgressSlider() { SetShown(GameProgressSlider_, false); }
    void ShowGameProgressSlider() { SetShown(GameProgressSlider_, true); }
    void HideHeroUnlockSlider() { SetShown(HeroPowerUnlockSlider_, false); }
    void ShowHeroUnlockSlider() { SetShown(HeroPowerUnlockSlider_, true); }
    void HideDictionaryButton() { if (DictionaryButton_) DictionaryButton_->setActive(false); }
    void ShowDictionaryButton() { if (DictionaryButton_) DictionaryButton_->setActive(true); }

protected:
    virtual bool LeadsToWords() const;         // the token button; else it explains itself

private:
    void Step(float seconds) override;
    void FlyToken(float seconds);
    void ShowTokenColour();
    static void SetShown(Ref<Component> part, bool isShown) { if (part) part->object().setActive(isShown); }

    bool mIsTokenFlying = false;
    float mTokenLock = 0;                      // seconds until the button works again after an obstacle
    DESCRIBED(VelmoTraversalScreen);
};
