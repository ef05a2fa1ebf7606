// The slots for characters and things in a comic panel. A strip lists the characters and the things in the order of their slots.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/TheaterPropSizes.h"

class TheaterComicPanelCharacterBase;

class TheaterComicCharacterSlot : public Component {
public:
    // Puts a character into this slot, and removes the previous one. The new one is hidden until it is posed. If `character` is null, only
    // removes a character that was put here before. If IsNeverOverriden_ is set, the new character is destroyed instead.
    void AssignCharacter(Ref<TheaterComicPanelCharacterBase> character);
    Ref<TheaterComicPanelCharacterBase> AssignedCharacter() const;
    std::string AssignedCharacterUniqueId() const;
    void SetActiveGenericTalkingSign(bool isShown);
    bool TakesPose() const { return !IsNeverOverriden_ || NonActionBase_; }    // false: the character keeps the pose of the template

    int SlotId_ = 0;
    bool IsNeverOverriden_ = false;            // true: the slot keeps the character of the template, even if a strip names another one
    bool NonActionBase_ = false;               // true: a character of the template also takes the pose that the panel's design demands
    float CharacterScale_ = 1;                 // scale of characters that a strip puts here

private:
    Ref<Object> GenericTalkingSprite_;         // sign beside the character while a subtitle shows the character's words; can be null
    Ref<TheaterComicPanelCharacterBase> mAssignedCharacter;
    DESCRIBED(TheaterComicCharacterSlot);
};

class TheaterComicPropSlot : public Component {
public:
    void SetProp(Ref<Object> prop);            // puts this thing into the slot, instead of the current one
    bool HasProp() const { return mHasProp; }
    void Reset();

    // Size of the things that fit here. The developer panels (F1) can show a box of that size.
    TheaterPropFootprint PropFootprint{};
    TheaterPropHeight PropHeight{};

private:
    void Created() override { if (!mHasProp) Reset(); }
    bool mHasProp = false;
    DESCRIBED(TheaterComicPropSlot);
};
