#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Puppet.h"
#include "game/VelmoTheater/Panel/Acting.h"
#include "game/VelmoTheater/Panel/PanelSpot.h"
#include <algorithm>

DESCRIBE(TheaterComicPanelCharacterBase, MEMBER(UniqueCharacterId))
DESCRIBE(TheaterComicPanelCharacterHumanoid, BASE(TheaterComicPanelCharacterBase), MEMBER(Animator_))

void TheaterComicPanelCharacterBase::ShowCharacter() { object().setActive(true); }
void TheaterComicPanelCharacterBase::HideCharacter() { object().setActive(false); }

Ref<Puppet> TheaterComicPanelCharacterHumanoid::CharacterAnimator() const {
    return Animator_ ? Animator_ : object().findBelow<Puppet>(Find::All);
}
void TheaterComicPanelCharacterHumanoid::SetAnimator(Ref<Puppet> puppet) { Animator_ = puppet; }

// From the second variant on, the name of a pose ends with the variant's number.
void TheaterComicPanelCharacterHumanoid::SetUpPose(const std::string& trigger, int subStateId) {
    ShowCharacter();
    std::string pose = trigger;
    if (auto prefix = std::string_view(TheaterCharacter::cAnimationTriggerNamePrefix); pose.starts_with(prefix))
        pose.erase(0, prefix.size());
    if (subStateId > 1) pose += std::to_string(subStateId);
    if (pose.empty()) return;
    if (auto acting = object().findAbove<Acting>()) acting->SetFinalPose(pose, {});
    else if (auto puppet = CharacterAnimator()) puppet->pose = pose;
}

void TheaterComicPanelCharacterHumanoid::SetUpBlendShapes(const List<BlendShapeSetting>& settings) {
    for (auto& setting : settings) SetUpBlendShapes(setting);
}

void TheaterComicPanelCharacterHumanoid::SetUpBlendShapes(const BlendShapeSetting& setting) {
    auto puppet = CharacterAnimator();
    if (!puppet) return logWarning("No skinned mesh renderer attached");
    std::string face = setting.Value > 0 ? std::string(nameOf(setting.CharacterBlendShape)) : "Rest";
    if (setting.CharacterBlendShape == CharacterBlendShape::Blink) face = setting.Value > 0 ? "Asleep" : "Rest";
    // The highest strength of an expression in stories and in the writers tool. Larger values are percentages.
    constexpr float maxStrength = 1.5f;
    float strength = setting.Value > maxStrength ? std::min(1.f, setting.Value / 100) : setting.Value;
    if (strength > 0) puppet->setFaceStrength(strength);
    if (auto acting = object().findAbove<Acting>()) acting->SetFinalPose({}, face);
    else puppet->face = face;
}

void TheaterComicPanelCharacterHumanoid::SetScale(float factor) {
    if (factor != 0) object().transform.setScale(object().transform.scale() * factor);
}

Ref<Puppet> FigureIn(const Object& slot, Find which) {
    auto character = slot.findBelow<TheaterComicPanelCharacterHumanoid>(which);
    auto figure = character ? character->CharacterAnimator() : nullptr;
    if (figure && (which == Find::All || figure->object().isActive())) return figure;
    bool isPerson = character || PersonIn(slot) || (slot.childCount() > 0 && PersonIn(slot.child(0)));
    return isPerson ? slot.findBelow<Puppet>(which) : nullptr;
}
