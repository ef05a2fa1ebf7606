#include "game/VelmoTheater/Panel/PanelVariety.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "game/VelmoTheater/Panel/Acting.h"
#include "game/VelmoTheater/Panel/EncounterScenery.h"
#include "game/VelmoTheater/Panel/PanelDecals.h"
#include "game/VelmoTheater/Panel/PanelMarks.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include <algorithm>
#include <cmath>
#include <utility>

DESCRIBE(PlaceVariety, MEMBER(ambience), MEMBER(drift), MEMBER(shuffles), MEMBER(floats), MEMBER(tide), MEMBER(skies), MEMBER(extras),
    MEMBER(landmarks), MEMBER(hasShadows))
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
    auto panel = object().findAbove<TheaterActiveComicPanel>();
    if (panel && !hasShadows)
        for (auto& image : panel->object().findAllBelow<Image>(Find::All)) if (image->object().name == "Shadow") image->setEnabled(false);
    int placeBehindPeople = int(object().childCount());
    bool hasScenery = panel && SceneryInPanel::Show(*panel, object(), eventId);
    for (auto& landmark : landmarks) if (landmark) landmark->setActive(!IsInPanel(landmark->name));
    if (!extras) return;
    if (auto ground = hasScenery ? nullptr : extras->find("Ground")) {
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
        auto countBefore = object().childCount();
        Add(choices->child(std::size_t(choice)), at);
        // Otherwise lights and leaves would lie on people's faces.
        if (object().childCount() > countBefore) object().child(countBefore).setSiblingIndex(placeBehindPeople);
    }
}

bool PlaceVariety::IsInPanel(const std::string& thing) const {
    auto panel = object().findAbove<TheaterActiveComicPanel>();
    auto path = "Things/" + thing;
    if (!panel || thing.empty() || !hasResource(path, ".drawing")) return false;
    auto drawing = Drawing::load(path);
    return std::ranges::any_of(panel->object().findAllBelow<Image>(Find::All), [&](auto& image) { return image->drawing == drawing; });
}

void PlaceVariety::Add(const Object& original, Vector2 at) {
    auto panel = object().findAbove<TheaterActiveComicPanel>();
    auto scenery = panel ? panel->object().get<SceneryInPanel>() : nullptr;
    if (IsInPanel(original.name) || (scenery && std::ranges::count(scenery->without, original.name))) return;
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
