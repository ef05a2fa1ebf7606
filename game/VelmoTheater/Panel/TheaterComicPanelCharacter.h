// A character in a comic panel. Every character's template has this component at its root.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"

namespace engine { class Puppet; }

class TheaterComicPanelCharacterBase : public Component {
public:
    std::string UniqueCharacterId;             // the template's name

    virtual void ShowCharacter();
    virtual void HideCharacter();
    // Shows the character, and sets its final pose; for "Trigger_Throw", this is the pose Throw
    virtual void SetUpPose(const std::string& trigger, int subStateId) = 0;
    virtual void SetUpBlendShapes(const List<BlendShapeSetting>&) = 0;             // shows only the last of these expressions
    virtual void SetUpBlendShapes(const BlendShapeSetting&) = 0;                   // shows only this expression
    virtual TheaterCharacterType GetCharacterType() const = 0;
    virtual void SetScale(float factor) = 0;   // multiplies the current scale; 0 changes nothing

    DESCRIBED(TheaterComicPanelCharacterBase);
};

// A character that is drawn as a Puppet. If the character's slot has an Acting, SetUpPose and SetUpBlendShapes set the pose and the face at
// the end of its animation.
class TheaterComicPanelCharacterHumanoid : public TheaterComicPanelCharacterBase {
public:
    void SetUpPose(const std::string& trigger, int subStateId) override;
    void SetUpBlendShapes(const List<BlendShapeSetting>&) override;
    void SetUpBlendShapes(const BlendShapeSetting&) override;
    TheaterCharacterType GetCharacterType() const override { return TheaterCharacterType::NormalHumanoidRig; }
    void SetScale(float factor) override;

    Ref<Puppet> CharacterAnimator() const;     // the puppet that shows pose and face
    void SetAnimator(Ref<Puppet> puppet);

private:
    Ref<Puppet> Animator_;                     // null: uses the first Puppet among this object's descendants
    DESCRIBED(TheaterComicPanelCharacterHumanoid);
};

// Returns the figure of the character in a slot. Null for things, even if somebody is in their picture: a passenger on a bus. The character's
// template can contain other figures, such as a friend behind it: these are only returned if the character's own figure is hidden.
Ref<Puppet> FigureIn(const Object& slot, Find which = Find::Active);
