#include "game/VelmoTheater/Panel/PanelVariety.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "engine/screen/Puppet.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/View/World/EventSettings.h"
#include "game/VelmoTheater/Panel/Acting.h"
#include "game/VelmoTheater/Panel/PanelDecals.h"
#include "game/VelmoTheater/Panel/PanelMarks.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include <algorithm>
#include <cmath>
#include <utility>

DESCRIBE(PlaceVariety, MEMBER(ambience), MEMBER(drift), MEMBER(shuffles), MEMBER(floats), MEMBER(tide), MEMBER(skies), MEMBER(extras))
DESCRIBE(Manner, MEMBER(words), MEMBER(face))

void PlaceVariety::BecomeNight() {
    auto dark = object().find("Dark");
    auto night = dark ? dark->get<PlaceVariety>() : nullptr;
    if (std::exchange(mIsNight, bool(night)) || !night) return;
    for (auto& item : floats) if (item) item->setActive(false);                // hides the sun and the clouds
    for (auto& item : night->floats) if (item->isSwitchedOn()) floats.push_back(item);
    skies = night->skies;
    if (auto sky = object().find("Sky")) sky->get<Image>()->colour = skies[0];
}

void PlaceVariety::Vary(Chance& chance, const std::string& eventId) {
    BecomeNight();
    transform().setPosition(transform().position() + Vector3(chance.real(-drift, drift), 0, 0));
    if (shuffles) {
        auto shuffled = shuffles->children();
        std::vector<Vector3> positions;
        for (auto& item : shuffled) positions.push_back(item->transform.position());
        chance.shuffle(positions);
        for (std::size_t i = 0; i < shuffled.size(); ++i) shuffled[i]->transform.setPosition(positions[i]);
    }
    for (auto& item : floats) {
        if (!item) continue;
        float size = chance.real(0.75f, 1.25f);
        item->transform.setPosition(item->transform.position() + Vector3(chance.real(-300, 300), chance.real(-50, 40), 0));
        item->transform.setScale({size, size, 1});
    }
    if (tide) tide->transform.setPosition(tide->transform.position() + Vector3(0, chance.real(-50, 40), 0));
    auto sky = object().find("Sky");
    if (sky && !skies.empty()) sky->get<Image>()->colour = skies[std::size_t(chance.between(0, int(skies.size())))];
    bool showsEncounter = ShowEncounter(eventId);
    if (!extras) return;
    if (auto ground = showsEncounter ? nullptr : extras->find("Ground")) {
        std::vector<float> places{-640, -230, 190, 600};       // x positions that the characters don't hide
        auto things = ground->children();
        chance.shuffle(places);
        chance.shuffle(things);
        for (int i = chance.between(0, 4); i-- > 0 && i < int(things.size());) {
            Vector2 at{places[std::size_t(i)] + chance.real(-70, 70) - transform().position().x, chance.real(-6, 10)};
            Add(*things[std::size_t(i)], at);
        }
    }
    for (auto* group : {"Air", "Weather"}) {
        auto choices = extras->find(group);
        int choice = choices ? chance.between(0, int(choices->childCount()) + 2) : 0;     // the 2 makes it possible that no object is added
        if (!choices || choice >= int(choices->childCount())) continue;
        Vector2 at;
        if (group == std::string("Air")) {     // places the object beside the caption, not behind it
            float side = chance.real(-1, 1);
            at = {std::copysign(450 + 170 * std::abs(side), side) - transform().position().x, chance.real(-60, 40)};
        }
        Add(choices->child(std::size_t(choice)), at);
    }
}

bool PlaceVariety::ShowEncounter(const std::string& eventId) {
    using namespace Tarnwick::NASPickACard;
    auto data = Controller::PickACardDesignerDataManager::Get();
    auto event = data ? data->EventCollection.GetEventById(eventId) : nullptr;
    auto looks = GamePlay::TargetLooks::Get();
    auto settings = GamePlay::EventSettings::Get();
    auto panel = object().findAbove<TheaterActiveComicPanel>();
    auto cast = panel ? panel->object().find("Stage/Cast") : nullptr;
    if (!event || !looks || !settings || !cast) return false;

    struct Span { float left, right; };
    std::vector<Span> taken;                   // by the characters and things in front
    for (auto& slot : cast->children()) {
        if (!slot->isSwitchedOn()) continue;
        bool isThing = slot->get<TheaterComicPropSlot>() && slot->get<TheaterComicPropSlot>()->HasProp();
        auto& room = slot->transform;
        float width = isThing ? room.size().x : 300, middle = room.position().x + (0.5f - room.pivot().x) * width;
        if (taken.empty()) width = 420;        // the hero's arms
        taken.push_back({middle - width / 2, middle + width / 2});
    }
    // Returns the place where the least of the width is hidden.
    auto placeFor = [&](float width) {
        float best = 0, least = 1e9f;
        for (float x = -660; x <= 660; x += 30) {
            float hidden = std::max(0.f, std::abs(x) + width / 2 - 720) * 2 + std::abs(x) / 50;
            for (auto& each : taken) hidden += std::max(0.f, std::min(x + width / 2, each.right) - std::max(x - width / 2, each.left));
            if (hidden < least) best = x, least = hidden;
        }
        taken.push_back({best - width / 2, best + width / 2});
        return best;
    };

    auto speaker = event->IntroDialogs.empty() ? "" : event->IntroDialogs[0].SpeakerId.str();
    auto puppets = panel->object().findAllBelow<Puppet>(Find::All);
    bool isSpeakerMissing = !speaker.empty() && std::ranges::none_of(puppets, [&](auto& puppet) { return puppet->figure == speaker; });
    constexpr Vector2 sizeOfPerson{150, 300};
    float placeOfSpeaker = isSpeakerMissing ? placeFor(sizeOfPerson.x) : 0;

    // Things keep the arrangement that they have in the street, on both sides of the targets: a duck on the bus stays there.
    List<GamePlay::StreetProp> targets, left, right;
    for (auto& target : event->TargetIds)
        if (auto look = looks->LookOf(target.TargetId); look.figure.empty()) targets.push_back({look.id, {}, look.scale, look.height});
    if (auto* setting = settings->SettingOf(eventId))
        for (auto& thing : setting->things) (thing.position.x > 2 ? right : left).push_back(thing);
    constexpr float metre = 230, widest = 620, scaleInStreet = 0.0021f;        // a metre is 230 units of the picture, or less
    for (auto* group : {&targets, &right, &left}) {
        std::erase_if(*group, [&](auto& thing) { return IsInPanel(thing.name) || !Drawing::load("Things/" + thing.name); });
        if (group->empty()) continue;
        std::ranges::stable_sort(*group, std::greater(), [](auto& thing) { return thing.position.y; });            // far things first
        auto sizeOf = [&](auto& thing) { return Drawing::load("Things/" + thing.name)->size * (scaleInStreet * thing.scale); };
        Span room{1e9f, -1e9f};
        for (auto& thing : *group) {
            float half = sizeOf(thing).x / 2;
            room = {std::min(room.left, thing.position.x - half), std::max(room.right, thing.position.x + half)};
        }
        float width = room.right - room.left, unit = std::min(metre, widest / width), start = placeFor(width * unit) - width * unit / 2;
        for (auto& thing : *group) {
            auto copy = std::make_unique<Object>(thing.name);
            copy->add<Image>()->drawing = Drawing::load("Things/" + thing.name);
            AddToGround(std::move(copy), start + (thing.position.x - room.left) * unit, thing.height * unit, sizeOf(thing) * unit);
        }
    }
    if (isSpeakerMissing) {                    // stands in front of the things
        auto person = std::make_unique<Object>(speaker);
        person->add<Puppet>()->figure = speaker;
        AddToGround(std::move(person), placeOfSpeaker, 0, sizeOfPerson);
    }
    return true;
}

// The ground of all places is 206 units above their lower edge.
void PlaceVariety::AddToGround(std::unique_ptr<Object> thing, float x, float height, Vector2 size) {
    auto& place = thing->transform;
    for (auto set : {&Transform::setAnchorMin, &Transform::setAnchorMax, &Transform::setPivot}) (place.*set)({0.5f, 0});
    place.setSize(size);
    place.setPosition(Vector2{x - transform().position().x, 206 + height});
    world().adopt(object(), std::move(thing));
}

bool PlaceVariety::IsInPanel(const std::string& thing) const {
    auto panel = object().findAbove<TheaterActiveComicPanel>();
    auto path = "Things/" + thing;
    if (!panel || thing.empty() || !hasResource(path, ".drawing")) return false;
    auto drawing = Drawing::load(path);
    return std::ranges::any_of(panel->object().findAllBelow<Image>(Find::All), [&](auto& image) { return image->drawing == drawing; });
}

void PlaceVariety::Add(const Object& original, Vector2 at) {
    if (IsInPanel(original.name)) return;
    auto copy = copyObject(original);
    copy->transform.setPosition(copy->transform.position() + Vector3(at));
    world().adopt(object(), std::move(copy));
}

// ---- how a picture shows the sentence's adverb

Ref<Object> Manner::Find(const std::string& word) {
    static constexpr auto folder = "VelmoTheater/Manners";
    auto name = word.substr(0, word.find("_Success"));
    name = name.substr(0, name.find("_Failure"));
    if (name.starts_with("adverb_")) name.erase(0, 7);
    if (name.empty()) return nullptr;
    for (auto& path : resourcesIn(folder, ".xml")) {
        auto original = loadTemplate(path);
        auto manner = original ? original->get<Manner>() : nullptr;
        if (manner && (original->name == name || std::ranges::count(manner->words, name))) return original;
    }
    return nullptr;
}

void PanelVariety::ShowManner(TheaterActiveComicPanel& panel, const std::string& word) {
    auto original = Manner::Find(word);
    auto slots = panel.CharacterSlots();
    auto behind = panel.object().find("Stage/Behind");
    if (!original || slots.empty() || !behind) return;
    auto& hero = slots.front()->object();
    auto acting = hero.get<Acting>();
    auto& face = original->get<Manner>()->face;
    if (acting && !face.empty()) {
        acting->firstFace = face;
        bool isKind = acting->face == "Happy" && face == "Determined"; // keeps a friendly face, for example when a present is given bravely
        if (!isKind && (acting->face == "Happy" || acting->face == "Joy" || acting->face == "Determined")) acting->face = face;
    }
    auto copy = copyObject(*original);
    auto pin = copy->add<PinnedInPanel>();
    pin->at = PanelSpot::Read("Hero face");
    pin->isTurned = false;
    panel.world().adopt(*behind, std::move(copy));
}

// ---- varying a whole panel

namespace {
constexpr float maxScale = 1.05f, minScale = 0.95f, lowerEdge = -540;
}

void PanelVariety::VaryPlace(TheaterActiveComicPanel& panel, unsigned seed) {
    Chance chance(seed);
    auto& name = panel.PanelData().OverriddenBackgroundId.str();               // in the card game: "Market:Event_CakeForTwo"
    auto colon = name.find(':');
    if (auto place = panel.object().findBelow<PlaceVariety>(Find::All))
        place->Vary(chance, colon == name.npos ? "" : name.substr(colon + 1));
}

void PanelVariety::VaryStage(TheaterActiveComicPanel& panel, Chance& chance) {
    auto stage = panel.object().find("Stage");
    if (!stage) return;
    float size = chance.real(minScale, maxScale);
    for (auto* group : {"Behind", "Cast", "Front"}) {
        auto layer = stage->find(group);
        if (!layer) continue;
        layer->transform.setScale(layer->transform.scale() * size);
        layer->transform.setPosition(Vector3(0, lowerEdge * (1 - size), 0) + layer->transform.position());
    }
    for (auto& decal : stage->findAllBelow<ChangeDecalMaterialColour>(Find::All)) decal->Change(chance);
}

void PanelVariety::VaryPoses(TheaterActiveComicPanel& panel, Chance& chance) {
    for (auto& acting : panel.object().findAllBelow<Acting>(Find::All))
        acting->ChooseAlternative(chance.between(0, int(acting->others.size()) + 1));
}
