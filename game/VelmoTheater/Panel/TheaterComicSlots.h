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
    void SetActiveGenericTalkingSign(bool isShown);

    Ref<TheaterComicPanelCharacterBase> DummyCharacter() const { return AssignedDummyCharacter_; }
    void AssignDummyCharacterReference(Ref<TheaterComicPanelCharacterBase> character) { AssignedDummyCharacter_ = character; }
    bool IsNeverOverridden() const { return IsNeverOverriden_; }
    bool NoneActionBase() const { return NonActionBase_; }
    float CharacterScale() const { return CharacterScale_; }

    int SlotId_ = 0;

private:
    void Created() override;

    Ref<Object> GenericTalkingSprite_;         // shows that somebody speaks
    Ref<TheaterComicPanelCharacterBase> AssignedDummyCharacter_;               // the template's own
    bool IsNeverOverriden_ = false;            // the template's own character always stands here
    bool NonActionBase_ = false;               // and takes the panel's designed pose
    float CharacterScale_ = 1;
    Ref<TheaterComicPanelCharacterBase> mAssignedCharacter;
    DESCRIBED(TheaterComicCharacterSlot);
};

class TheaterComicPropSlot : public Component {
public:
    void SetProp(Ref<Object> prop);            // in place of what is there
    bool HasProp() const { return mHasProp; }
    void Reset();

private:
    void Created() override { if (!mHasProp) Reset(); }
    bool mHasProp = false;
    DESCRIBED(TheaterComicPropSlot);
};
