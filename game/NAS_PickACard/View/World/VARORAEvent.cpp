#include "game/NAS_PickACard/View/World/VARORAEvent.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Puppet.h"
#include "engine/space/Cutout.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/NAS_PickACard/View/World/EventSettings.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include <algorithm>

namespace Tarnwick::NASPickACard::GamePlay {

DESCRIBE(VARORAEventAudioManager)
DESCRIBE(VARORAEvent, MEMBER(UniqueEventId_), MEMBER(EventEdgeTrigger_), MEMBER(TargetsRoot_), MEMBER(DefaultStandPoint_), MEMBER(Targets_),
    MEMBER(SecondaryHeroes_))
DESCRIBE(PacEventLocationHandler, MEMBER(Location_), MEMBER(ComicPlace_))
DESCRIBE(NASPreEventTrigger, MEMBER(EventNumber_))

namespace {

bool isHero(const Collider& collider) { return collider.object().tag == "Player"; }

// Shows the dialogs one after the other. They are asides, which don't stop the player. Each dialog waits until the previous one is over,
// because a new aside would replace it.
void ShowPreIntroDialogs(const Designed<NASPickACardEvent>& event, std::size_t next) {
    if (next >= event->PreIntroDialogs.size()) return;
    Narrate(ReplaceHeroSpeaker(event->PreIntroDialogs[next]),
        {.location = NarratorLocation::Left_Bottom, .onHide = [event, next] { ShowPreIntroDialogs(event, next + 1); }, .isAside = true});
}

}

// ---- an encounter in the street

void VARORAEvent::Created() {
    if (Targets_.empty()) SetUpFromRecord();
    InitializeCamera();
    if (!EventEdgeTrigger_) return logError("The event " + UniqueEventId_.str() + " has no zone that starts it");
    EventEdgeTrigger_->SetUp({this, &VARORAEvent::OnEnterEvent}, {this, &VARORAEvent::OnExitEvent});
}

void VARORAEvent::InitializeCamera() {
    auto handler = object().get<VARORAEventCameraHandler>();
    if (!handler) return;
    std::vector<TargetShots> shots;
    for (auto& target : Targets_)
        shots.push_back(target && target->TargetCameraPoints() ? target->TargetCameraPoints()->Shots() : TargetShots());
    Map<QuenorHeroID, Ref<Object>> heroes;
    for (auto& hero : SecondaryHeroes_) if (hero) heroes[hero->HeroId_] = hero->HeroDefaultCamera_;
    handler->RegisterEventCameraConfigs(std::move(shots), std::move(heroes));
}

void VARORAEvent::StartEvent() {
    auto encounters = VARORAEventManager::Get();
    if (!encounters) return;
    if (auto course = object().findAbove<PacEventLocationHandler>()) course->PlayComicsAt(object().parent());
    VARORAEventManager::WorldObjects worldObjects{object().get<VARORAEventCameraHandler>(), DefaultStandPoint_, {}};
    for (auto& target : Targets_) if (target) worldObjects.targets.push_back(target);
    encounters->StartEvent(UniqueEventId_, worldObjects, [event = Ref<VARORAEvent>(this)] { if (event) event->OnEnterEvent(); });
    auto music = object().get<VARORAEventAudioManager>();
    if (music && IsOnboardingDone(OnBoardingEventUniqueId::CoreGamePlay)) music->PlayEventAudio();
    if (auto view = manager<ITraversalView>()) view->SetBackButton(false);
}

void VARORAEvent::ExitEvent() { if (auto view = manager<ITraversalView>()) view->SetBackButton(true); }

// ---- events with the general template: targets side by side; behind them the character who asks for help, and other things

namespace {

constexpr float drawingScale = 0.21f;          // scale of things, which are drawings; makes their size fit the people
constexpr float rowCentre = 2.1f, minRowStart = -0.5f, targetGap = 0.3f, personWidth = 1.4f;

float widthOf(const TargetLook& look) {
    if (!look.figure.empty()) return personWidth;
    auto drawing = Drawing::load("Things/" + look.id.str());
    return drawing ? drawing->size.x / 100 * drawingScale * look.scale : 1;
}

void showThing(Object& object, const std::string& drawingName, float scale, float height) {
    auto picture = object.get<Cutout>();
    picture->drawing = Drawing::load("Things/" + drawingName);
    if (!picture->drawing) logWarning("There is no drawing Things/" + drawingName);
    object.transform.setScale(Vector3(1, 1, 1) * (drawingScale * scale));
    object.transform.setPosition(object.transform.position() + Vector3(0, height, 0));
}

// Creates the event's targets, side by side. `drawing` is what things show instead of their own drawing; it can be empty.
List<Ref<VARORAEventTarget>> placeTargets(const Model::NASPickACardEvent& event, const std::vector<TargetLook>& targetLooks,
    const Text& drawing, Ref<Object> prefab, Ref<Object> root) {
    List<Ref<VARORAEventTarget>> targets;
    float totalWidth = -targetGap;
    for (auto& look : targetLooks) totalWidth += widthOf(look) + targetGap;
    float x = std::max(minRowStart, rowCentre - totalWidth / 2);
    for (std::size_t i = 0; i < targetLooks.size(); ++i) {
        auto& look = targetLooks[i];
        auto targetObject = instantiate(prefab, root);
        targetObject->name = look.id;
        targetObject->transform.setPosition(Vector3(x + widthOf(look) / 2, 0, 0));
        x += widthOf(look) + targetGap;
        bool isPerson = !look.figure.empty();
        targetObject->find("Body/Figure")->setActive(isPerson);
        targetObject->find("Body/Thing")->setActive(!isPerson);
        if (isPerson) targetObject->find("Body/Figure")->get<Puppet>()->figure = look.figure;
        else showThing(*targetObject->find("Body/Thing"), drawing.empty() ? look.id : drawing, look.scale, look.height);
        auto target = targetObject->get<VARORAEventTarget>();
        target->TargetId_ = event.TargetIds[i].TargetId;
        target->TargetIndex_ = int(i);
        target->StartingAnimation_ = look.idle;
        target->ResetTarget();
        targets.push_back(target);
    }
    return targets;
}
}

void VARORAEvent::SetUpFromRecord() {
    auto event = Controller::PickACardDesignerDataManager::Get()->EventCollection.GetEventById(UniqueEventId_);
    auto looks = TargetLooks::Get();
    auto settings = EventSettings::Get();
    auto targetPrefab = loadTemplate("Prefabs/Street/EventTarget"), thingPrefab = loadTemplate("Prefabs/Street/EventThing");
    if (!event || !looks || !settings || !targetPrefab || !thingPrefab || !TargetsRoot_) return;

    std::vector<TargetLook> targetLooks;
    for (auto& target : event->TargetIds) targetLooks.push_back(looks->LookOf(target.TargetId));
    auto* setting = settings->SettingOf(UniqueEventId_);
    auto drawing = setting ? setting->shows : Text();
    for (auto& target : placeTargets(*event, targetLooks, drawing, targetPrefab, TargetsRoot_)) Targets_.push_back(target);
    if (setting)
        for (auto& thing : setting->things) {
            if (!hasResource("Things/" + thing.name, ".drawing")) {
                if (auto person = AddBystander(thing.name, "Idle"))
                    person->transform.setPosition(Vector3(thing.position.x, 0, thing.position.y));
                continue;
            }
            auto thingObject = instantiate(thingPrefab, Ref<Object>(&object()));
            thingObject->name = thing.name;
            thingObject->transform.setPosition(Vector3(thing.position.x, 0, thing.position.y));
            showThing(*thingObject, thing.name, thing.scale, thing.height);
        }
    // The character who asks for help stands nearby, and so do friends who can take the hero's place.
    std::string speaker = event->IntroDialogs.empty() ? "" : ReplaceHeroSpeaker(event->IntroDialogs[0]).SpeakerId.str();
    bool isTarget = std::ranges::any_of(targetLooks, [&](auto& look) { return look.id == speaker || look.figure == speaker; });
    if (!speaker.empty() && !isTarget) AddBystander(speaker, "Talking");
    for (auto& trigger : event->EventTriggers)
        for (auto& action : trigger.TriggerActions) {
            auto* heroSwitch = dynamic_cast<const EventTriggerActionSwitchHeroAndLoadDeck*>(action.get());
            if (heroSwitch && heroSwitch->HeroId != VARORARunManager::Get()->ActiveHeroId) AddSecondaryHero(heroSwitch->HeroId);
        }
}

// Adds a friend who can take the hero's place. While the friend is active, the camera is a little closer.
void VARORAEvent::AddSecondaryHero(QuenorHeroID id) {
    auto bystander = AddBystander(std::string(nameOf(id)), "Proud");
    auto shots = object().get<VARORAEventCameraHandler>();
    if (!bystander || !shots || !shots->DefaultCamera_) return;
    auto hero = bystander->add<VARORAEventSecondaryHero>();
    hero->HeroId_ = id;
    hero->HeroDefaultCamera_ = instantiate(shots->DefaultCamera_, Ref<Object>(&object()));
    hero->HeroDefaultCamera_->transform.setPosition(shots->DefaultCamera_->transform.position() + Vector3(-0.3f, 0.1f, 0.3f));
    SecondaryHeroes_.push_back(hero);
}

Ref<Object> VARORAEvent::AddBystander(const std::string& figure, const std::string& pose) {
    auto prefab = loadTemplate("Prefabs/Street/Person");
    if (!prefab) return nullptr;
    auto person = instantiate(prefab, Ref<Object>(&object()));
    person->name = figure;
    person->transform.setPosition(Vector3(-0.7f, 0, 1.6f));
    person->transform.setRotation(Quaternion::euler({0, 90, 0}));
    auto puppet = person->findBelow<Puppet>();
    puppet->figure = figure;
    puppet->pose = pose;
    return person;
}

// ---- music of an encounter

void VARORAEventAudioManager::PlayEventAudio() {
    auto audio = GameAudio();
    if (!audio) return logWarning("AudioController.Get is null ignore if you playing game from a playground scene.");
    auto run = GlobalData::Get()->ActiveRun;
    switch (run ? run->GetRunType() : RunType::General) {
        case RunType::General: audio->PlayRandomGeneralRunEventMusic(); break;
        case RunType::Emergency: audio->PlayEmergencyEventMusic(); break;
        case RunType::Mastermind: audio->PlayerMastermindEventMusic(run->mastermindId); break;
        case RunType::Story:
            for (auto story : {"Vantor", "Cadrel"})
                if (run->RunUniqueId.str().find(story) != std::string::npos) audio->PlayerStoryEventMusic(story);
    }
    audio->PauseTraversalMusic();
}

// ---- the places for encounters in the street

void PacEventLocationHandler::PlayComicsAt(Ref<Object> location) const {
    auto number = std::size_t(std::ranges::find(Location_, location) - Location_.begin());
    if (!ComicPlace_.empty()) VARORARunManager::Get()->ComicPlace = ComicPlace_[std::min(number, ComicPlace_.size() - 1)];
}

void PacEventLocationHandler::Created() {
    auto runs = VARORARunManager::Get();
    if (runs) runs->ComicPlace = ComicPlace_.empty() ? Text() : ComicPlace_[0];
    if (runs && runs->ActiveRun) runs->SetEventLocations({Location_.begin(), Location_.end()});
}

void NASPreEventTrigger::ZoneEntered(Collider& collider) {
    if (!isHero(collider) || std::exchange(mTriggered, true)) return;
    ShowEventPreIntroText();
}

void NASPreEventTrigger::ShowEventPreIntroText() const {
    auto runs = VARORARunManager::Get();
    auto data = Controller::PickACardDesignerDataManager::Get();
    bool isInRun = runs && runs->ActiveRun && EventNumber_ >= 1 && EventNumber_ <= int(runs->ActiveRun->EventIds.size());
    auto event = isInRun ? data->EventCollection.GetEventById(runs->ActiveRun->EventIds[std::size_t(EventNumber_ - 1)]) : nullptr;
    if (event) ShowPreIntroDialogs(event, 0);
}

}
