#include "game/frontend/map/FrontEndMapDataManager.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Puppet.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/frontend/map/FrontEndMapScreenButton.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/VelmoUtils.h"

using Quenor_2_0::PlayerData::Controller::CardGameProgress;
using Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager;

static const std::string Icons = "Prefabs/UI/PickACard/Icons/";

static const Tarnwick::NASPickACard::Model::HeroUnlockProgression* Rule(QuenorHeroID hero) {
    return PickACardDesignerDataManager::Get()->PlayerProgressionCollection.HeroUnlockingData.find(hero);
}

bool FrontEndMapDataManager::IsHeroUnlocked(QuenorHeroID hero) { return CardGameProgress().HeroUnlockedStatus[hero]; }

Ref<Object> FrontEndMapDataManager::GetHeroIcon(QuenorHeroID hero) {
    auto icon = loadTemplate(Icons + "HeroIcons/" + std::string(nameOf(hero)));
    if (!icon) logError(std::string(nameOf(hero)) + " icon does not exist in resources");
    return icon;
}

Ref<Object> FrontEndMapDataManager::GetRunIconTemplate(const std::string& runID) {
    auto own = hasResource(Icons + "RunIcons/" + runID, ".xml") ? loadTemplate(Icons + "RunIcons/" + runID) : nullptr;
    return own ? own : loadTemplate(Icons + "RunIcons/GenericMapIcon Variant");
}

Ref<Object> FrontEndMapDataManager::GetRunFace(const Tarnwick::NASPickACard::Model::NASPickACardRunBase& run) {
    auto own = GetRunIconTemplate(run.RunUniqueId)->get<FrontEndMapScreenButton>()->EventIcon();
    if (own->childCount() > 0) return &own->child(0);
    if (run.EventIds.empty()) return nullptr;
    auto event = PickACardDesignerDataManager::Get()->EventCollection.GetEventById(run.EventIds.back());
    return event && !event->TargetIds.empty() ? loadTemplate(Icons + "TargetIcons/" + event->TargetIds.front().TargetId) : nullptr;
}

Ref<Object> FrontEndMapDataManager::GetMastermindFace(Tarnwick::NASPickACard::Model::MastermindId mastermind) {
    return loadTemplate(Icons + "TargetIcons/Target_" + std::string(nameOf(mastermind)));
}

QuenorHeroID FrontEndMapDataManager::CheckNextHeroToUnlock() {
    for (auto& [hero, rule] : PickACardDesignerDataManager::Get()->PlayerProgressionCollection.HeroUnlockingData)
        if (!IsHeroUnlocked(hero)) return hero;
    return QuenorHeroID::tovira;
}

int FrontEndMapDataManager::MissingMasterminds(QuenorHeroID hero) {
    auto* rule = Rule(hero);
    return (rule ? rule->pointRequired : 0) - CardGameProgress().MastermindFinished;
}

bool FrontEndMapDataManager::ComesWithMasterminds(QuenorHeroID hero) { return Rule(hero); }
bool FrontEndMapDataManager::CheckHeroUnlock(QuenorHeroID hero) { return Rule(hero) && MissingMasterminds(hero) <= 0; }

bool FrontEndMapDataManager::CanJoinNow(QuenorHeroID hero) {
    if (IsHeroUnlocked(hero) || hero != CheckNextHeroToUnlock()) return false;
    bool hasFinishedRun = CardGameProgress().StoryProgressionStep > 0;
    return CheckHeroUnlock(hero) || (hero == QuenorHeroID::kestro && hasFinishedRun);          // one run is enough for Kestro
}

void ShowPicture(Ref<Object> frame, Ref<Object> original) {
    ClearChildObjectsImmidiate(*frame);
    if (original) instantiate(original, frame);
}

void ShowHeroIcon(Ref<Object> frame, QuenorHeroID hero, bool isGrey) {
    ShowPicture(frame, FrontEndMapDataManager::GetHeroIcon(hero));
    if (!isGrey || frame->childCount() == 0) return;
    frame->child(0).get<Graphic>()->colour = Colour::of("lilac");
    if (auto figure = frame->findBelow<Puppet>(Find::All)) figure->colour = Colour::of("#9a8fc0");
}
