// Somebody in a comic panel: the root of every character's template.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"

namespace engine { class Puppet; }

class TheaterComicPanelCharacterBase : public Component {
public:
    std::string UniqueCharacterId;             // the template's name

    virtual void ShowCharacter();
    virtual void HideCharacter();
    virtual void SetUpPose(const std::string& trigger, int subStateId) = 0;        // "Trigger_Throw": how they end; shows them
    virtual void SetUpBlendShapes(const List<BlendShapeSetting>&) = 0;             // the last one counts
    virtual void SetUpBlendShapes(const BlendShapeSetting&) = 0;                   // this expression, and no other
    virtual TheaterCharacterType GetCharacterType() const = 0;
    virtual void SetScale(float factor) = 0;   // of what it is now; 0 changes nothing

    DESCRIBED(TheaterComicPanelCharacterBase);
};

// A paper figure. When its slot has an Acting, pose and face are those in which the figure ends.
class TheaterComicPanelCharacterHumanoid : public TheaterComicPanelCharacterBase {
public:
    void SetUpPose(const std::string& trigger, int subStateId) override;
    void SetUpBlendShapes(const List<BlendShapeSetting>&) override;
    void SetUpBlendShapes(const BlendShapeSetting&) override;
    TheaterCharacterType GetCharacterType() const override { return TheaterCharacterType::NormalHumanoidRig; }
    void SetScale(float factor) override;

    Ref<Puppet> CharacterAnimator() const;     // also its face
    void SetAnimator(Ref<Puppet> puppet);

private:
    Ref<Puppet> Animator_;                     // none: the one below
    DESCRIBED(TheaterComicPanelCharacterHumanoid);
};
