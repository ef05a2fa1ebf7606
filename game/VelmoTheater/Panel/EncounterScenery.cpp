#include "game/VelmoTheater/Panel/EncounterScenery.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Image.h"
#include "engine/screen/Puppet.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/View/World/EventSettings.h"
#include "game/VelmoTheater/Panel/Acting.h"
#include "game/VelmoTheater/Panel/PanelMarks.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <sstream>

using namespace Tarnwick::NASPickACard;
using GamePlay::StreetProp;

DESCRIBE(SceneryInPanel, MEMBER(with), MEMBER(without), MEMBER(keepsPlace))

const Type& describe(Tag<SceneryItem>) {
    static const Type type = record<SceneryItem>("SceneryItem", {}, [](void* to, std::string_view text) {
        auto& item = *static_cast<SceneryItem*>(to);
        std::istringstream words{std::string(text)};
        if (!(words >> item.count)) words.clear();             // no number: there is one
        item.count = std::max(item.count, 1);
        if (!(words >> item.name)) return false;
        if (words >> item.scale) return true;
        words.clear();
        if (words >> item.pose) words >> item.face >> item.held;
        if (!(words >> item.scale)) item.scale = 1;            // the scale of what the person holds
        return true;
    });
    return type;
}

namespace {

constexpr Vector2 sizeOfPerson{150, 300};
constexpr float scaleInStreet = 0.0021f;       // metres for each unit of a drawing

std::shared_ptr<const Drawing> drawingOf(const std::string& thing) {
    return hasResource("Things/" + thing, ".drawing") ? Drawing::load("Things/" + thing) : nullptr;
}

// Finds places on the ground of a panel that its characters and things don't hide.
class FreeGround {
public:
    explicit FreeGround(const Object& cast) {
        for (auto& slot : cast.children()) {
            if (!slot->isSwitchedOn()) continue;
            constexpr float person = 300, heroWithArms = 420, heroWhoShrugs = 560;
            auto thing = slot->get<TheaterComicPropSlot>();
            auto& room = slot->transform;
            float width = thing && thing->HasProp() ? room.size().x : person;
            float middle = room.position().x + (0.5f - room.pivot().x) * width;
            float widthOfHero = heroWithArms;
            if (auto hero = mTaken.empty() ? slot->get<Acting>() : nullptr) {
                if (hero->farHand.isSet()) width = 2 * heroWithArms;
                if (hero->pose == "Shrug") widthOfHero = heroWhoShrugs;
                if (hero->pose == "Talk") middle += 70;        // one arm points at the target
            }
            Take(middle, mTaken.empty() ? std::max(width, widthOfHero) : width);
        }
    }
    struct Place { float middle, hidden; };    // hidden: how much of the width is hidden or cut off
    // Finds the place where the least of this width is hidden.
    Place Best(float width) const {
        Place best{0, 1e9f};
        for (float x = -660; x <= 660; x += 30) {
            constexpr float edge = 720;        // half the width of the part of the picture that all windows show
            float hidden = std::max(0.f, std::abs(x) + width / 2 - edge) * 2 + std::abs(x) / 50;
            for (auto& [left, right] : mTaken) hidden += std::max(0.f, std::min(x + width / 2, right) - std::max(x - width / 2, left));
            if (hidden < best.hidden) best = {x, hidden};
        }
        return best;
    }
    // Returns the middle of this place, and takes it.
    float Find(float width) {
        float middle = Best(width).middle;
        Take(middle, width);
        return middle;
    }

    void Take(float middle, float width) { mTaken.push_back({middle - width / 2, middle + width / 2}); }

private:
    struct Span { float left, right; };
    std::vector<Span> mTaken;
};

class Scenery {
public:
    Scenery(const Object& panel, const Object& cast, Object& place) : mPanel(panel), mPlace(place), mGround(cast) {}

    // Adds things that keep the arrangement that they have in the street: a duck on the bus stays there.
    void AddGroup(std::vector<StreetProp> things) {
        constexpr std::array needWater{"Sea", "Wave", "SailingBoat"};
        bool isAfloat = mPlace.find("Shore")
            && std::ranges::any_of(things, [&](auto& thing) { return std::ranges::count(needWater, thing.name); });
        float water = isAfloat ? 50 : 0;       // how far the near edge of the pond is above the ground where things stand
        std::erase_if(things, [&](auto& thing) { return !drawingOf(thing.name); });
        if (things.empty()) return;
        std::ranges::stable_sort(things, std::greater(), [](auto& thing) { return thing.position.y; });        // far things first
        auto sizeOf = [](auto& thing) { return drawingOf(thing.name)->size * (scaleInStreet * thing.scale); };
        float left = 1e9f, right = -1e9f;
        for (auto& thing : things) {
            left = std::min(left, thing.position.x - sizeOf(thing).x / 2);
            right = std::max(right, thing.position.x + sizeOf(thing).x / 2);
        }
        constexpr float usualMetre = 230, widest = 620;        // in units of the picture
        float metre = std::min(usualMetre, widest / (right - left));
        float smallest = 0.7f * metre;         // if people would hide a part of the things, they become smaller
        while (metre > smallest && mGround.Best((right - left) * metre).hidden > 0.1f * (right - left) * metre) metre *= 0.9f;
        float start = mGround.Find((right - left) * metre) - (left + right) / 2 * metre;
        for (auto& thing : things) {
            auto copy = std::make_unique<Object>(thing.name);
            copy->add<Image>()->drawing = drawingOf(thing.name);
            Add(std::move(copy), {start + thing.position.x * metre, water + thing.height * metre}, sizeOf(thing) * metre);
        }
    }

    void Add(const SceneryItem& item) {
        if (auto drawing = drawingOf(item.name)) {
            std::vector<StreetProp> row(std::size_t(item.count), StreetProp{item.name, {}, item.scale});
            float distance = drawing->size.x * scaleInStreet * item.scale * 0.85f;             // they overlap a little
            for (std::size_t i = 0; i < row.size(); ++i) row[i].position.x = float(i) * distance;
            return AddGroup(std::move(row));
        }
        if (IsPersonInPanel(item.name)) Pose(item);
        else AddPerson(item, FindPlaceForPerson());
    }

    float FindPlaceForPerson() { return mGround.Find(sizeOfPerson.x); }

    // Keeps the place free where somebody who takes part in the panel holds a thing, which would hide the faces behind it.
    void KeepFreeFor(const SceneryItem& holder) {
        auto person = holder.held.empty() ? nullptr : ShownInPanel(mPanel, holder.name);
        auto acting = person ? person->findAbove<Acting>() : nullptr;
        constexpr float distance = 200, width = 220;
        if (acting) mGround.Take(acting->object().transform.position().x + (acting->isMirrored ? -distance : distance), width);
    }

    void AddPerson(const SceneryItem& item, float x) {
        auto person = std::make_unique<Object>(item.name);
        auto puppet = person->add<Puppet>();
        puppet->figure = item.name;
        puppet->pose = item.pose;
        puppet->face = item.face;
        puppet->isMirrored = x > 0;            // everybody looks at the middle
        Add(std::move(person), {x, 0}, sizeOfPerson);
        auto held = drawingOf(item.held);
        if (!held) return;
        float scale = 0.36f * item.scale;
        Vector2 size = held->size * scale, hands{x > 0 ? x - 30 : x + 30, 110};
        bool isHeldBelow = size.y > 1.3f * size.x;             // such as a balloon, by its string
        auto thing = std::make_unique<Object>(item.held);
        thing->add<Image>()->drawing = held;
        Add(std::move(thing), hands - Vector2(0, isHeldBelow ? 0 : size.y / 2), size);
    }

    // True if the panel shows this thing already, perhaps with another look: the target "Cake_CakeForTwo" is a cake, too.
    bool IsInPanel(const std::string& thing) const {
        auto& targets = mPanel.get<TheaterActiveComicPanel>()->PanelData().Props;
        if (std::ranges::any_of(targets, [&](auto& prop) { return (prop.str() + "_").starts_with(thing + "_"); })) return true;
        auto drawing = drawingOf(thing);
        return std::ranges::any_of(mPanel.findAllBelow<Image>(Find::All), [&](auto& image) { return image->drawing == drawing; });
    }
    bool IsPersonInPanel(const std::string& id) const {
        return std::ranges::any_of(mPanel.findAllBelow<Puppet>(Find::All), [&](auto& puppet) { return puppet->figure == id; });
    }

private:
    // Changes the pose and the face of somebody who takes part in the panel, and puts the thing into the person's hand.
    void Pose(const SceneryItem& item) {
        auto person = ShownInPanel(mPanel, item.name);
        auto acting = person ? person->findAbove<Acting>() : nullptr;
        auto front = mPanel.find("Stage/Front");
        if (!acting) return;
        acting->others.clear();
        acting->SetFinalPose(item.pose, item.face);
        auto held = drawingOf(item.held);
        if (!held || !front) return;
        constexpr float partOfHeight = 0.0012f;                // a thing's size, compared with the height of the person who holds it
        constexpr float largestPart = 0.36f;   // a larger thing would hide the person's face
        auto thing = std::make_unique<Object>(item.held);
        thing->add<Image>()->drawing = held;
        thing->transform.setPivot({0.5f, 0.3f});
        float scale = item.scale * std::min(partOfHeight, largestPart / std::max(held->size.x, held->size.y));
        thing->transform.setSize(held->size * (scale * PanelShape::Of(*person, person->parent()->transform).bounds.size.y));
        auto pin = thing->add<PinnedInPanel>();
        pin->at = PanelSpot::Read(item.name + " farHand");
        pin->isTurned = false;
        World::current().adopt(*front, std::move(thing));
    }
    void Add(std::unique_ptr<Object> thing, Vector2 at, Vector2 size) {
        constexpr float ground = 206;          // height of the ground in all places
        auto& transform = thing->transform;
        for (auto set : {&Transform::setAnchorMin, &Transform::setAnchorMax, &Transform::setPivot}) (transform.*set)({0.5f, 0});
        transform.setSize(size);
        transform.setPosition(Vector2{at.x - mPlace.transform.position().x, ground + at.y});
        World::current().adopt(mPlace, std::move(thing));
    }

    const Object& mPanel;
    Object& mPlace;
    FreeGround mGround;
};

}

bool SceneryInPanel::Show(const TheaterActiveComicPanel& panel, Object& place, const std::string& eventId) {
    auto own = panel.object().get<SceneryInPanel>();
    auto data = Controller::PickACardDesignerDataManager::Get();
    auto event = data ? data->EventCollection.GetEventById(eventId) : nullptr;
    auto cast = panel.object().find("Stage/Cast");
    if ((!event && !own) || !cast) return false;
    Scenery scenery(panel.object(), *cast, place);
    auto isLeftOut = [&](const std::string& name) { return own && std::ranges::count(own->without, name); };
    // The person who asks for help stands in front of the things, and gets the best place.
    SceneryItem speaker{.name = event && !event->IntroDialogs.empty() ? event->IntroDialogs[0].SpeakerId.str() : ""};
    auto hero = cast->find("Hero");
    auto acting = hero ? hero->get<Acting>() : nullptr;
    if (acting && acting->face == "Joy") speaker.face = "Joy";                 // the problem is solved
    if (own) for (auto& item : own->with) if (item.name == speaker.name) speaker = item;       // with another pose or face
    if (own) for (auto& item : own->with) scenery.KeepFreeFor(item);
    bool showsSpeaker = !speaker.name.empty() && !isLeftOut(speaker.name) && !scenery.IsPersonInPanel(speaker.name);
    float placeOfSpeaker = showsSpeaker ? scenery.FindPlaceForPerson() : 0;

    if (event) {
        std::vector<StreetProp> targets, left, right;
        for (auto& target : event->TargetIds)
            if (auto look = GamePlay::TargetLooks::Get()->LookOf(target.TargetId); look.figure.empty())
                targets.push_back({look.id, {}, look.scale, look.height});
        auto* setting = GamePlay::EventSettings::Get()->SettingOf(eventId);
        std::vector<StreetProp> onTarget;      // things that stand on the target in the street, such as a hat on a balloon
        if (setting) {
            constexpr float middle = 2;        // metres along the street
            const Vector2 target{1.25f, -2};
            for (auto& thing : setting->things) {
                auto fromTarget = thing.position - target;
                if (std::abs(fromTarget.x) < 0.7f && std::abs(fromTarget.y) < 0.3f)
                    onTarget.push_back({thing.name, fromTarget, thing.scale, thing.height});
                else (thing.position.x > middle ? right : left).push_back(thing);
            }
        }
        auto removeShown = [&](std::vector<StreetProp>& group) {
            std::erase_if(group, [&](auto& thing) { return isLeftOut(thing.name) || scenery.IsInPanel(thing.name); });
        };
        removeShown(targets);
        if (setting && !setting->shows.empty()) for (auto& target : targets) target.name = setting->shows.str();
        if (!targets.empty()) targets.insert(targets.end(), onTarget.begin(), onTarget.end());
        for (auto* group : {&targets, &right, &left}) {
            if (group != &targets) removeShown(*group);
            scenery.AddGroup(*group);
        }
    }
    if (own) for (auto& item : own->with) if (item.name != speaker.name || !showsSpeaker) scenery.Add(item);
    if (showsSpeaker) scenery.AddPerson(speaker, placeOfSpeaker);
    return true;
}
