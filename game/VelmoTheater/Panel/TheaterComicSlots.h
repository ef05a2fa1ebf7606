// The places of a comic panel where characters and things stand. A strip names by their order who stands in which.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/TheaterPropSizes.h"

class TheaterComicPanelCharacterBase;

Rectangle RoomOf(const Object& thing, const Transform& stage, Find = Find::All);       // that all fills there which is seen of it

class TheaterComicCharacterSlot : public Component {
public:
    // They stand in this slot from now on, unseen until they are posed, and whoever stood there goes. None: it is empty.
    void AssignCharacter(Ref<TheaterComicPanelCharacterBase> character);
    Ref<TheaterComicPanelCharacterBase> AssignedCharacter() const;
    std::string AssignedCharacterUniqueId() const;
    void SetActiveGenericTalkingSign(bool isShown);
    bool TakesPose() const { return !IsNeverOverriden_ || NonActionBase_; }    // the panel's; otherwise they stay as the template has them

    int SlotId_ = 0;
    bool IsNeverOverriden_ = false;            // somebody of the template's own stands here, whoever a strip names
    bool NonActionBase_ = false;               // and takes part in what happens
    float CharacterScale_ = 1;                 // of those who come

private:
    Ref<Object> GenericTalkingSprite_;         // beside them, while a subtitle has their words; may be none
    Ref<TheaterComicPanelCharacterBase> mAssignedCharacter;
    DESCRIBED(TheaterComicCharacterSlot);
};

class TheaterComicPropSlot : public Component {
public:
    void SetProp(Ref<Object> prop);            // in place of what is there
    bool HasProp() const { return mHasProp; }
    void Reset();

    // What is meant for this place. Makers see a box of that size there, under F1
    TheaterPropFootprint PropFootprint{};
    TheaterPropHeight PropHeight{};
    // Nothing reaches further to the left; 0: what stands on the right leaves the hero's head free
    float leftmost = 0;
    // Where it stands when somebody has its place, and how large it is; 0: there is room for both
    Vector3 beside;

private:
    void Created() override { if (!mHasProp) Reset(); }
    bool mHasProp = false;
    DESCRIBED(TheaterComicPropSlot);
};
