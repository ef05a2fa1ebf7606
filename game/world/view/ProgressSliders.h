// How far the hero has come, over the city: with the story, or in free roam with the own action that is still to be unlocked.
#pragma once
#include "engine/screen/Drawing.h"
#include "game/Game.h"

namespace engine { class Image; class Label; class Puppet; class Slider; }

class ProgressSlider : public Component {
public:
    Ref<Slider> Slider_;
    Ref<Label> ProgressNumberText_;
    Ref<Label> ObjectiveText_;                 // what the hero is to do now
    void SetObjective(const Text& objective);
    void UpdateSlider(int value, int maxValue);                // at once
    void AnimateSlider(int value, int prevValue, int maxValue);                // as soon as it is seen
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
    void SetProgressionType(bool isAlterEgo);                  // which of the two icons is seen
    void SetAlterEgoSprite(std::shared_ptr<const Drawing>);
    void SetAlterEgoFace(Ref<Object> face);                    // a template, over the icon; none leaves it as it is
    void SetStoryIconSprite(std::shared_ptr<const Drawing>);
    void PulseAlterEgoQuest();                                 // the hero's day without a cape waits. Once the bar is full

private:
    Routine IEnuPulse();
    DESCRIBED(GameProgressSlider);
};

class HeroActionUnlockSlider : public ProgressSlider {
public:
    Ref<Puppet> HeroImage_;
    Ref<Label> ComicsFoundText_, InfoComicsToFindText_;
    Text PiecesToFindTextPlural_, PiecesToFindTextSingular_;
    Ref<Object> Covers_;                       // what tells of them
    Ref<Object> Party_;                        // for a moment, when the bar is full
    void SetHero(const std::string& heroId);
    void Celebrate();
    void SetComicCoverAmount(int collected);

private:
    Routine IEnuCelebrate();
    DESCRIBED(HeroActionUnlockSlider);
};
