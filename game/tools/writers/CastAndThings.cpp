#include "game/tools/writers/CastAndThings.h"
#include "engine/core/Letters.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/VelmoTheater/Panel/Entrance.h"
#include "game/VelmoTheater/Panel/PanelSpot.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/VelmoUtils.h"
#include "game/nas/room/RoomThing.h"
#include "game/ui/Fidget.h"
#include <algorithm>
#include <cctype>
#include <cmath>

std::string readable(const std::string& id) {
    std::string text;
    for (std::size_t i = 0; i < id.size(); ++i) {
        bool startsWord = i > 0 && std::isupper(static_cast<unsigned char>(id[i])) && std::islower(static_cast<unsigned char>(id[i - 1]));
        if (startsWord) text += ' ';
        text += id[i] == '_' ? ' ' : i == 0 ? id[i] : lowerCase(id[i]);
    }
    return text;
}

// ---- things

std::shared_ptr<const Drawing> drawingOf(const std::string& thing) {
    auto prop = thing.empty() ? nullptr : loadTemplate("VelmoTheater/Props/" + thing);
    auto body = prop ? prop->find("Body") : nullptr;
    auto look = body ? body->findBelow<Image>(Find::All) : nullptr;
    return look ? look->drawing : nullptr;
}

template<class Part> static void switchOff(const Object& in) {
    for (auto& part : in.findAllBelow<Part>(Find::All)) part->setEnabled(false);
}

void drawThing(const std::string& id, Ref<Image> where) {
    ClearChildObjects(where->object());
    where->setEnabled(false);
    if (!drawingOf(id)) return;
    auto prop = copyHidden(loadTemplate("VelmoTheater/Props/" + id), &where->object());
    if (auto shadow = prop->find("Shadow")) shadow->destroyNow();
    switchOff<Entrance>(*prop);                // without this, the thing would appear with animations, and people would react to it
    switchOff<Fidget>(*prop);
    switchOff<RoomReaction>(*prop);
    // Makes labels only as wide as their words. Otherwise they would lie over the names of other things, and take their touches.
    for (auto& label : prop->findAllBelow<Label>(Find::All)) {
        float width = label->transform().rectangle().size.x, needed = std::ceil(label->naturalSize(width).x);
        label->transform().setSize(label->transform().size() - Vector2{std::max(width - needed, 0.f), 0});
    }
    // In panels, the "zzz" of a sleeping thing needs no space, because the thing may wake up. Here it stays, so it is measured, too.
    for (auto& part : prop->children()) if (part->name == "SaidAsleep") part->name = "Said";
    for (auto& figure : prop->findAllBelow<Puppet>(Find::All)) figure->settle();               // moves what the figure holds to its place
    auto bounds = WithWordsOf(*prop, PanelShape::Of(*prop, prop->transform).bounds, prop->transform);
    auto room = where->transform().rectangle().size;
    float scale = std::min(room.x / bounds.size.x, room.y / bounds.size.y);
    auto& transform = prop->transform;
    transform.setAnchorMin({0.5f, 0.5f});
    transform.setAnchorMax({0.5f, 0.5f});
    transform.setScale({scale, scale, 1});
    transform.setPosition(bounds.centre() * -scale);
    prop->setActive(true);
}

// ---- people

const std::vector<CastRole>& castRoles() {
    static const std::vector<CastRole> all{{"HERO", "Hero"}, {"Ally", "Ally"}, {"Mastermind", "Mastermind"}, {"Henchmen", "Helper"},
        {"Villains", "Villain"}, {"AlterEgo", "By day"}};
    return all;
}

CastMember::CastMember(const std::string& id) : name("Nobody") {
    if (id.empty()) return;
    figure = SequenceCreator::FigureOf(id);
    auto role = std::ranges::find(castRoles(), id, [](auto& each) { return std::string(each.id); });
    name = role == castRoles().end() ? heroName(id) : role->text;
}
