#include "game/NAS_PickACard/View/World/VARORAEvent.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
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

bool isHero(const Collider& who) { return who.object().tag == "Player"; }

// One after the other: an aside isn't heard while somebody speaks.
void SayOnTheWay(const Designed<NASPickACardEvent>& event, std::size_t next) {
    if (next >= event->PreIntroDialogs.size()) return;
    Narrate(AskedFor(event->PreIntroDialogs[next]), {.onHide = [event, next] { SayOnTheWay(event, next + 1); }, .isAside = true});
}

}

// ---- the event

void VARORAEvent::Created() {
    if (Targets_.empty()) SetUpByRule();
    InitializeCamera();
    if (!EventEdgeTrigger_) return logError("The event " + UniqueEventId_.str() + " has no zone that starts it");
    EventEdgeTrigger_->SetUp({this, &VARORAEvent::OnEnterEvent}, {this, &VARORAEvent::OnExitEvent});
}

void VARORAEvent::InitializeCamera() {
    auto handler = object().get<VARORAEventCameraHandler>();
    if (!handler) return;
    std::vector<TargetShots> shots;
    for (auto& target : Targets_)
        shots.push_back(target && target->TargetCameraPoints() ? target->TargetCameraPoints()->Shots() : TargetShots(EMPTY));
    Map<QuenorHeroID, Ref<Object>> heroes = EMPTY;
    for (auto& hero : SecondaryHeroes_) if (hero) heroes[hero->HeroId_] = hero->HeroDefaultCamera_;
    handler->RegisterEventCameraConfigs(std::move(shots), std::move(heroes));
}

void VARORAEvent::StartEvent() {
    auto encounters = VARORAEventManager::Get();
    if (!encounters) return;
    if (auto course = object().findAbove<PacEventLocationHandler>()) course->PlayComicsAt(object().parent());
    VARORAEventManager::Place place{object().get<VARORAEventCameraHandler>(), DefaultStandPoint_, {}};
    for (auto& target : Targets_) if (target) place.targets.push_back(target);
    encounters->StartEvent(UniqueEventId_, place, [event = Ref<VARORAEvent>(this)] { if (event) event->OnEnterEvent(); });
    auto music = object().get<VARORAEventAudioManager>();
    if (music && IsOnboardingDone(OnBoardingEventUniqueId::CoreGamePlay)) music->PlayEventAudio();
    if (auto view = manager<ITraversalView>()) view->SetBackButton(false);
}

void VARORAEvent::ExitEvent() { if (auto view = manager<ITraversalView>()) view->SetBackButton(true); }

// ---- set up by rule: targets stand side by side, opposite the hero; behind them who asked for help, and what it is about

namespace {

constexpr float unit = 0.21f;                  // of a drawing beside people, when a cutout's own size is 1
constexpr float middle = 2.1f, leftmost = -0.5f, gap = 0.3f, personWidth = 1.4f;

float widthOf(const TargetLook& look) {
    if (!look.figure.empty()) return personWidth;
    auto drawing = Drawing::load("Things/" + look.id.str());
    return drawing ? drawing->size.x / 100 * unit * look.scale : 1;
}

void showThing(Object& place, const std::string& what, float scale, float height) {
    auto picture = place.get<Cutout>();
    picture->drawing = Drawing::load("Things/" + what);
    if (!picture->drawing) logWarning("There is no drawing Things/" + what);
    place.transform.setScale(Vector3(1, 1, 1) * (unit * scale));
    place.transform.setPosition(place.transform.position() + Vector3(0, height, 0));
}

// People and things that the event is about, side by side.
List<Ref<VARORAEventTarget>> placeTargets(
    const Model::NASPickACardEvent& event, const std::vector<TargetLook>& looks, Ref<Object> design, Ref<Object> root) {
    List<Ref<VARORAEventTarget>> targets = EMPTY;
    float all = -gap;
    for (auto& look : looks) all += widthOf(look) + gap;
    float x = std::max(leftmost, middle - all / 2);
    for (std::size_t i = 0; i < looks.size(); ++i) {
        auto& look = looks[i];
        auto place = instantiate(design, root);
        place->name = look.id;
        place->transform.setPosition(Vector3(x + widthOf(look) / 2, 0, 0));
        x += widthOf(look) + gap;
        bool isPerson = !look.figure.empty();
        place->find("Body/Figure")->setActive(isPerson);
        place->find("Body/Thing")->setActive(!isPerson);
        if (isPerson) place->find("Body/Figure")->get<Puppet>()->figure = look.figure;
        else showThing(*place->find("Body/Thing"), look.id, look.scale, look.height);
        auto target = place->get<VARORAEventTarget>();
        target->TargetId_ = event.TargetIds[i].TargetId;
        target->TargetIndex_ = int(i);
        target->StartingAnimation_ = look.waits;
        target->ResetTarget();
        targets.push_back(target);
    }
    return targets;
}
}

void VARORAEvent::SetUpByRule() {
    auto data = Controller::PickACardDesignerDataManager::Get();
    auto event = data ? data->EventCollection.GetEventById(UniqueEventId_) : nullptr;
    auto settings = EventSettings::Get();
    auto targetDesign = loadTemplate("Prefabs/Street/EventTarget"), thingDesign = loadTemplate("Prefabs/Street/EventThing");
    if (!event || !settings || !targetDesign || !thingDesign || !TargetsRoot_) return;

    std::vector<TargetLook> looks;
    for (auto& target : event->TargetIds) looks.push_back(settings->LookOf(target.TargetId));
    for (auto& target : placeTargets(*event, looks, targetDesign, TargetsRoot_)) Targets_.push_back(target);
    if (auto* setting = settings->SettingOf(UniqueEventId_))
        for (auto& thing : setting->with) {
            auto place = instantiate(thingDesign, Ref<Object>(&object()));
            place->name = thing.what;
            place->transform.setPosition(Vector3(thing.at.x, 0, thing.at.y));
            showThing(*place, thing.what, thing.scale, thing.height);
        }
    // Who asks for help stands by, and so does a friend who will take over.
    std::string speaker = event->IntroDialogs.empty() ? "" : AskedFor(event->IntroDialogs[0]).SpeakerId.str();
    bool isTarget = std::ranges::any_of(looks, [&](auto& look) { return look.id == speaker || look.figure == speaker; });
    if (!speaker.empty() && !isTarget) StandBy(speaker, "Talking");
    auto runs = VARORARunManager::Get();
    for (auto& trigger : event->EventTriggers)
        for (auto& action : trigger.TriggerActions) {
            auto* change = dynamic_cast<const EventTriggerActionSwitchHeroAndLoadDeck*>(action.get());
            bool isPlayed = change && runs && runs->ActiveHeroId == change->HeroId;
            auto waiting = change && !isPlayed ? StandBy(std::string(nameOf(change->HeroId)), "Proud") : nullptr;
            auto shots = object().get<VARORAEventCameraHandler>();
            if (!waiting || !shots || !shots->DefaultCamera_) continue;
            auto hero = waiting->add<VARORAEventSecondaryHero>();
            hero->HeroId_ = change->HeroId;
            hero->HeroDefaultCamera_ = instantiate(shots->DefaultCamera_, Ref<Object>(&object()));
            hero->HeroDefaultCamera_->transform.setPosition(shots->DefaultCamera_->transform.position() + Vector3(-0.3f, 0.1f, 0.3f));
            SecondaryHeroes_.push_back(hero);
        }
}

Ref<Object> VARORAEvent::StandBy(const std::string& figure, const std::string& pose) {
    auto design = loadTemplate("Prefabs/Street/Person");
    if (!design) return nullptr;
    auto person = instantiate(design, Ref<Object>(&object()));
    person->name = figure;
    person->transform.setPosition(Vector3(-0.7f, 0, 1.6f));
    person->transform.setRotation(Quaternion::euler({0, 90, 0}));
    auto puppet = person->findBelow<Puppet>();
    puppet->figure = figure;
    puppet->pose = pose;
    return person;
}

// ---- music

void VARORAEventAudioManager::PlayEventAudio() {
    auto audio = GameAudio();
    if (!audio) return logWarning("AudioController.Get is null ignore if you playing game from a playground scene.");
    auto data = GlobalData::Get();
    auto run = data ? data->ActiveRun : nullptr;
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

// ---- the street's side

void PacEventLocationHandler::PlayComicsAt(Ref<Object> location) const {
    auto runs = VARORARunManager::Get();
    auto number = std::size_t(std::ranges::find(Location_, location) - Location_.begin());
    if (runs && !ComicPlace_.empty()) runs->ComicPlace = ComicPlace_[std::min(number, ComicPlace_.size() - 1)];
}

void PacEventLocationHandler::Created() {
    auto runs = VARORARunManager::Get();
    if (runs) runs->ComicPlace = ComicPlace_.empty() ? Text() : ComicPlace_[0];
    if (runs && runs->ActiveRun) runs->SetEventLocations({Location_.begin(), Location_.end()});
}

void NASPreEventTrigger::ZoneEntered(Collider& who) {
    if (!isHero(who) || std::exchange(mTriggered, true)) return;
    ShowEventPreIntroText();
}

void NASPreEventTrigger::ShowEventPreIntroText() const {
    auto runs = VARORARunManager::Get();
    auto data = Controller::PickACardDesignerDataManager::Get();
    bool isThere = runs && data && runs->ActiveRun && EventNumber_ >= 1 && EventNumber_ <= int(runs->ActiveRun->EventIds.size());
    auto event = isThere ? data->EventCollection.GetEventById(runs->ActiveRun->EventIds[std::size_t(EventNumber_ - 1)]) : nullptr;
    if (event) SayOnTheWay(event, 0);
}

}
