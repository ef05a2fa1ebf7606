// The screen that is shown while the hero walks through the city: coin counter, progress of the story, words, and the button that starts an
// event.
#pragma once
#include "game/ui/UIScreenBase.h"
#include "game/world/view/ProgressSliders.h"

namespace engine { class Animator; class Image; }

class VelmoTraversalScreen : public UIOverlayScreenBase {
public:
    Ref<Label> TokenText_;
    Ref<Image> TokenImage_;
    Ref<Animator> TokenAnimator_;
    Ref<Object> TokenTransform_, FlyingToken_, DictionaryButton_;
    Ref<::GameProgressSlider> GameProgressSlider_;
    Ref<::HeroActionUnlockSlider> HeroPowerUnlockSlider_;
    bool DisableUI = false;

    static Ref<VelmoTraversalScreen> Current();                        // screen of the open view; null if it has no such screen
    static inline Event<> OnTapTokenButton; // raised when a tap on the coin counter opens the word game, just before it opens

    EnumName GetScreenId() const override;
    void Construct(Ref<UIViewBase> view) override;
    void Show() override;
    Ref<::GameProgressSlider> GameProgressSlider() const { return GameProgressSlider_; }
    Ref<::HeroActionUnlockSlider> HeroActionUnlockSlider() const { return HeroPowerUnlockSlider_; }

    void UpdateTokenValue(int value);
    void ShowFlyingToken();                    // shows a coin that flies from FlyingToken_'s position to the coin counter
    void CollectToken();
    void OnClickToken();                       // opens the word game, or explains coins (see OpensWordGame)
    void OnTapLetsGoButton();
    void Back() override;                      // the back button: asks whether the player wants to leave the city
    void LeaveCity();                          // returns to the front end; the story's progress is saved
    void HideGameProgressSlider() { SetShown(GameProgressSlider_, false); }
    void ShowGameProgressSlider() { SetShown(GameProgressSlider_, true); }
    void HideHeroUnlockSlider() { SetShown(HeroPowerUnlockSlider_, false); }
    void ShowHeroUnlockSlider() { SetShown(HeroPowerUnlockSlider_, true); }
    void HideDictionaryButton() { if (DictionaryButton_) DictionaryButton_->setActive(false); }
    void ShowDictionaryButton() { if (DictionaryButton_) DictionaryButton_->setActive(true); }

protected:
    virtual bool OpensWordGame() const;        // true: the token button opens the word game; false: it explains coins

private:
    void Step(float seconds) override;
    void FlyToken(float seconds);
    void ShowTokenColour();
    static void SetShown(Ref<Component> part, bool isShown) { if (part) part->object().setActive(isShown); }

    bool mIsTokenFlying = false;
    float mTokenLock = 0;                      // seconds until the token button works again after an obstacle
    DESCRIBED(VelmoTraversalScreen);
};
