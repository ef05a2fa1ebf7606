#include "game/minigames/MeaningPicture.h"
#include "engine/core/Letters.h"
#include "engine/core/Template.h"
#include "engine/screen/Puppet.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"

Ref<Object> PictureOfVerb(const std::string& id) { return loadTemplate("Prefabs/UI/NAS/Verbs")->find(id); }

namespace {

Ref<CardPicture> pictureOf(const CoreWord& word) {
    bool isVerb = word.Type == Tarnwick::NAS::SynonymType::Verb;
    auto original = isVerb ? PictureOfVerb(word.ID)
                           : loadTemplate("Prefabs/UI/PickACard/CardDecks/AdverbMultiplier/adverb_" + lowerCase(word.ID));
    return original ? original->get<CardPicture>() : nullptr;
}

std::string playersHero() {
    auto heroes = HeroSettingsManager::Get();
    return heroes && heroes->GetActiveHero() ? heroes->GetActiveHeroID() : std::string(HeroSettingsManager::DefaultHeroID);
}

}

void ShowMeaning(CardPicture& picture, const CoreWord& word, float raised) {
    auto original = pictureOf(word);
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
    auto original = pictureOf(word);
    if (!original) return;
    figure.setPose(original->pose);
    figure.setFace(original->face);
}
