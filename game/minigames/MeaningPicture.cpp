#include "game/minigames/MeaningPicture.h"
#include "engine/core/Letters.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Puppet.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "game/VelmoTheater/Rig.h"
#include "game/minigames/VerbPictures.h"

using Tarnwick::NAS::SynonymType;

namespace {

Ref<CardPicture> pictureOfAdverb(const std::string& adverb) {
    auto card = "Prefabs/UI/PickACard/CardDecks/AdverbMultiplier/adverb_" + lowerCase(adverb);
    return hasResource(card, ".xml") ? loadTemplate(card)->get<CardPicture>() : nullptr;
}

// Returns the figure of the player's hero, or of the alter ego during its event.
std::string playersHero() { return characterOfRig(HeroSettingsManager::Get()->GetHeroTheatreID()); }

}

void ShowMeaning(CardPicture& picture, const CoreWord& word, float raised) {
    if (word.Type == SynonymType::Verb) {
        VerbPictures::Get()->Show(word.ID, playersHero(), &picture);
        return;
    }
    auto original = pictureOfAdverb(word.ID);
    if (!original) return;
    picture.CopySettingsFrom(*original);
    picture.shift.y += raised;
    if (picture.figure == "hero") picture.figure = playersHero();
    picture.Show();
}

void ShowHero(Puppet& figure) {
    figure.figure = playersHero();
    figure.setPose("Idle");
    figure.setFace("Happy");
}

void ActOut(Puppet& figure, const CoreWord& word) {
    auto pose = word.Type == SynonymType::Verb ? loadTemplate("Prefabs/UI/NAS/Verbs")->find(word.ID) : nullptr;
    auto original = pose ? pose->get<CardPicture>() : pictureOfAdverb(word.ID);
    if (!original) return;
    figure.setPose(original->pose);
    figure.setFace(original->face);
}
