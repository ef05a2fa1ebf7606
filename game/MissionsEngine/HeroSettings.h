// How a hero looks and sounds outside of the cards: one resource each in Data/Hero/.
#pragma once
#include "engine/core/Vector.h"
#include "engine/screen/Drawing.h"
#include "game/Game.h"
#include <memory>

ENUM(CharacterSpriteTypeInBio, Normal, UpSideDown)

struct HeroSettings {
    using Sprite = std::shared_ptr<const engine::Drawing>;

    Text HeroID;
    Colour UIColour, DarkUIColour, AltUIColour;        // of what is tinted for the hero; its shade; its outline
    Text OverrideIntroMusic, OverrideTraversalMusic;           // empty: everybody's
    Text CharacterModelPath_, CharacterAlterEgoModel_;         // templates for the street
    Text CharacterBioActive_, CharacterBioInactive_, CharacterPopUpSlot_;      // drawings
    Text ConversationAdverbDeck, UtilityAdverbDeck, PhysicalAdverbDeck;
    CharacterSpriteTypeInBio CharacterSpriteType_{};
    int HP = 0;

    // Loaded when asked for; none when there is none.
    Ref<Object> CharacterModel() const;
    Ref<Object> CharacterAlterEgoModel() const;
    Sprite CharacterBioActive() const;
    Sprite CharacterBioInactive() const;
    Sprite PopUpSlot() const;
    DESCRIBED(HeroSettings);
};
