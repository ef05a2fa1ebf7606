// The look, music and abilities of a hero, except in the card game. Each hero has a resource in Data/Hero/.
#pragma once
#include "engine/core/Vector.h"
#include "engine/screen/Drawing.h"
#include "game/Game.h"
#include <memory>

ENUM(CharacterSpriteTypeInBio, Normal, UpSideDown)

struct HeroSettings {
    using Sprite = std::shared_ptr<const engine::Drawing>;

    Text HeroID;
    // UIColour: for tinted elements; DarkUIColour: a darker shade; AltUIColour: a third colour, for example for outlines
    Colour UIColour, DarkUIColour, AltUIColour;
    Text OverrideIntroMusic, OverrideTraversalMusic;           // names of the hero's own music; empty: the same music as for all heroes
    Text CharacterModelPath_, CharacterAlterEgoModel_;         // templates of the hero and the alter ego in the street
    Text CharacterBioActive_, CharacterBioInactive_, CharacterPopUpSlot_;      // names of drawings
    Text ConversationAdverbDeck, UtilityAdverbDeck, PhysicalAdverbDeck;
    CharacterSpriteTypeInBio CharacterSpriteType_{};
    int HP = 0;

    // These functions load a template or a drawing when they are called. They return null if the hero has no such template or drawing.
    Ref<Object> CharacterModel() const;
    Ref<Object> CharacterAlterEgoModel() const;
    Sprite CharacterBioActive() const;
    Sprite CharacterBioInactive() const;
    Sprite PopUpSlot() const;
    DESCRIBED(HeroSettings);
};
