// The progress bars on the screen of the city. In a story, a bar shows the story's progress. On walks without a story (free roam), it shows
// how near the player is to unlocking the hero's own action.
#pragma once
#include "engine/screen/Drawing.h"
#include "game/Game.h"

namespace engine { class Image; class Label; class Puppet; class Slider; }

class ProgressSlider : public Component {
public:
    Ref<Slider> Slider_;
    Ref<Label> ProgressNumberText_;
    Ref<Label> ObjectiveText_;                 // the hero's current goal
    void SetObjective(const Text& objective);
    void UpdateSlider(int value, int maxValue);                // sets the bar without animation
    // Moves the bar from `prevValue` to `value`, after the loading screen has gone.
    void AnimateSlider(int value, int prevValue, int maxValue);
    bool IsAnimating() const { return mIsAnimating; }

private:
    void Step(float seconds) override;
    void ShowNumber(int value, int maxValue);
    float mTarget = 0;
    bool mIsAnimating = false;
    DESCRIBED(ProgressSlider);
};

class GameProgressSlider : public ProgressSlider {
public:
    Ref<Image> AlterEgoImage_, StoryIconImage_;
    void SetProgressionType(bool isAlterEgo);                  // selects the visible icon: the alter ego's or the story's
    void SetAlterEgoSprite(std::shared_ptr<const Drawing>);
    void SetAlterEgoFace(Ref<Object> face); // shows a copy of this template in place of the alter ego's icon; null: keeps the icon
    void SetStoryIconSprite(std::shared_ptr<const Drawing>);
    // Call this when the bar gets full. When its animation has ended, the icon pulses, because the event for the hero's alter ego is in the
    // city now.
    void PulseAlterEgoQuest();

private:
    Routine IEnuPulse();
    DESCRIBED(GameProgressSlider);
};

class HeroActionUnlockSlider : public ProgressSlider {
public:
    Ref<Puppet> HeroImage_;
    Ref<Label> ComicsFoundText_, InfoComicsToFindText_;
    Text PiecesToFindTextPlural_, PiecesToFindTextSingular_;
    Ref<Object> Covers_;                       // shows how many pieces of comic covers can be found in the city today
    Ref<Object> Party_;                        // decoration that is shown for a few seconds when the bar is full
    void SetHero(const std::string& heroId);
    void Celebrate();
    void SetComicCoverAmount(int pieces);

private:
    Routine IEnuCelebrate();
    DESCRIBED(HeroActionUnlockSlider);
};
