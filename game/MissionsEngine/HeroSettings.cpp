#include "game/MissionsEngine/HeroSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"

DESCRIBE(HeroSettings, MEMBER(HeroID), MEMBER(UIColour), MEMBER(DarkUIColour), MEMBER(AltUIColour), MEMBER(OverrideIntroMusic),
    MEMBER(OverrideTraversalMusic), MEMBER(CharacterModelPath_), MEMBER(CharacterAlterEgoModel_), MEMBER(CharacterBioActive_),
    MEMBER(CharacterBioInactive_), MEMBER(CharacterPopUpSlot_), MEMBER(ConversationAdverbDeck), MEMBER(UtilityAdverbDeck),
    MEMBER(PhysicalAdverbDeck), MEMBER(CharacterSpriteType_), MEMBER(HP))

namespace {

Ref<Object> model(const Text& path) { return path.empty() ? nullptr : loadTemplate(path); }
HeroSettings::Sprite sprite(const Text& path) { return path.empty() ? nullptr : engine::Drawing::load(path); }

}

Ref<Object> HeroSettings::CharacterModel() const { return model(CharacterModelPath_); }
Ref<Object> HeroSettings::CharacterAlterEgoModel() const { return model(CharacterAlterEgoModel_); }
HeroSettings::Sprite HeroSettings::CharacterBioActive() const { return sprite(CharacterBioActive_); }
HeroSettings::Sprite HeroSettings::CharacterBioInactive() const { return sprite(CharacterBioInactive_); }
HeroSettings::Sprite HeroSettings::PopUpSlot() const { return sprite(CharacterPopUpSlot_); }
