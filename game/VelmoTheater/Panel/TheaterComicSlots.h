// The places of a comic panel where characters and things stand. A strip names by their order who stands in which.
#pragma once
#include "game/Game.h"

class TheaterComicPanelCharacterBase;

class TheaterComicCharacterSlot : public Component {
public:
    // They stand in this slot from now on, unseen until they are posed. None: it is empty.
    void AssignCharacter(Ref<TheaterComicPanelCharacterBase> character);
    Ref<TheaterComicPanelCharacterBase> AssignedCharacter() const { return mAssignedCharacter; }
    std::string AssignedCharacterUniqueId() const;

    int SlotId_ = 0;

private:
    Ref<TheaterComicPanelCharacterBase> mAssignedCharacter;
    DESCRIBED(TheaterComicCharacterSlot);
};

class TheaterComicPropSlot : public Component {
public:
    void SetProp(Ref<Object> prop);            // in place of what is there
    bool HasProp() const { return mHasProp; }
    void Reset();

    // Nothing reaches further to the left; 0: what stands on the right leaves the hero's head free
    float leftmost = 0;
    // Where it stands when somebody has its place, and how large it is; 0: there is room for both
    Vector3 beside;

private:
    void Created() override { if (!mHasProp) Reset(); }
    bool mHasProp = false;
    DESCRIBED(TheaterComicPropSlot);
};
