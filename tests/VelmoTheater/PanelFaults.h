// Finds faults in the picture of a comic panel: a face or a sign is cut off or covered, a speech bubble leaves the picture or covers another one, or
// a text doesn't fit. Or a thing has a white rectangle instead of a face.
//
//   auto panel = showAtRest(world, comicPanel);
//   EXPECT_THAT(faultsOf(*panel), IsEmpty());
#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "tests/engine/screen/TestScreen.h"

namespace panel_faults {

struct Face { std::string name; Vector2 at; float radius; bool isPartOfThing; };

inline Rectangle onStage(const Transform& stage, const Transform& from, const Rectangle& room) {
    Vector2 a = room.min, b = room.max(), low = stage.toLocal(from.toWorld(a)).xy(), high = low;
    for (auto corner : {Vector2{a.x, b.y}, b, Vector2{b.x, a.y}}) {
        auto at = stage.toLocal(from.toWorld(corner)).xy();
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low, high - low};
}

inline float distance(const Rectangle& room, Vector2 point) {
    Vector2 nearest{std::clamp(point.x, room.min.x, room.max().x), std::clamp(point.y, room.min.y, room.max().y)};
    return (point - nearest).length();
}

inline bool isPartOfThing(const Puppet& puppet) {
    auto slot = puppet.object().findAbove<TheaterComicPropSlot>();
    return slot && slot->HasProp();
}

// The part of a panel that is visible on all screens, whatever their aspect ratio.
inline constexpr Rectangle picture{{-720, -540}, {1440, 1080}};

inline std::vector<std::string> faultsOf(TheaterActiveComicPanel& panel) {
    std::vector<std::string> faults;
    auto& stage = panel.object().find("Stage")->transform;
    std::vector<Face> faces;
    for (auto& puppet : panel.object().findAllBelow<Puppet>()) {
        auto head = puppet->object().find("Head");
        if (!head || puppet->isFromBehind) continue;           // only the hair is visible, not the face
        auto& headTransform = head->transform;
        float height = puppet->transform().rectangle().size.y;
        Vector2 at = stage.toLocal(headTransform.worldPosition()).xy();
        float radius = (stage.toLocal(headTransform.toWorld(Vector3(0, height * 0.12f, 0))).xy() - at).length();
        faces.push_back({puppet->figure, at, radius, isPartOfThing(*puppet)});
        Rectangle inside{picture.min + Vector2{radius, radius} * 0.8f, picture.size - Vector2{radius, radius} * 1.6f};
        if (distance(inside, at) > 0) faults.push_back("the face of " + puppet->figure + " is cut off");
    }
    for (auto& slot : panel.PropsSlot())
        if (slot->HasProp()) for (auto& image : slot->object().findAllBelow<Image>()) {
            auto room = onStage(stage, image->transform(), image->transform().rectangle());
            // Ignores the edges of the image, because a drawing doesn't fill the corners of its rectangle.
            Rectangle seen{room.min + room.size * 0.12f, room.size * 0.76f};
            for (auto& face : faces)
                if (!face.isPartOfThing && distance(seen, face.at) < face.radius * 0.3f)
                    faults.push_back(slot->object().child(0).name + " hides the face of " + face.name);
        }
    for (auto& slot : panel.PropsSlot())       // things can have faces, too
        for (auto& thing : slot->object().children()) if (auto face = thing->find("Face"); face && face->isActive()) {
            auto room = onStage(stage, face->transform, face->transform.rectangle());
            faces.push_back({thing->name, room.centre(), room.size.y * 0.3f, true});
            if (room.size.y > 0 && !picture.contains(room.centre())) faults.push_back("the face of " + thing->name + " is cut off");
            if (!face->get<Image>()->drawing) faults.push_back("the face of " + thing->name + " has no drawing");
        }
    struct Sign { std::string words; Rectangle room; };
    std::vector<Sign> signs;                   // words that belong to the picture of a thing or a person, such as "zzz"
    for (auto& slot : panel.PropsSlot()) for (auto& label : slot->object().findAllBelow<Label>()) {
        if (label->object().findAbove<TheaterPanelSpeechBubble>()) continue;
        auto room = label->transform().rectangle();
        Vector2 size = label->naturalSize(room.size.x);
        size = {std::min(size.x, room.size.x), std::min(size.y, room.size.y)};
        signs.push_back({label->text, onStage(stage, label->transform(), {room.centre() - size * 0.5f, size})});
    }
    std::vector<Rectangle> bodies;
    for (auto& bubble : panel.object().findAllBelow<TheaterPanelSpeechBubble>()) {
        auto body = onStage(stage, bubble->transform(), bubble->Body());
        auto label = bubble->object().findBelow<Label>();
        std::string words = label ? "\"" + label->text + "\"" : "the picture in a bubble";
        if (!picture.contains(body.min) || !picture.contains(body.max())) faults.push_back(words + " leaves the picture");
        for (auto& face : faces)
            if (distance(body, face.at) < face.radius * 0.9f) faults.push_back(words + " covers the face of " + face.name);
        for (auto& sign : signs)
            if (std::min(body.max().x, sign.room.max().x) - std::max(body.min.x, sign.room.min.x) > sign.room.size.x * 0.2f
                && std::min(body.max().y, sign.room.max().y) - std::max(body.min.y, sign.room.min.y) > sign.room.size.y * 0.2f)
                faults.push_back(words + " covers the words \"" + sign.words + "\"");
        for (auto& other : bodies)
            if (std::min(body.max().x, other.max().x) - std::max(body.min.x, other.min.x) > 12
                && std::min(body.max().y, other.max().y) - std::max(body.min.y, other.min.y) > 12)
                faults.push_back(words + " overlaps another bubble");
        bodies.push_back(body);
        if (!label) continue;
        auto room = label->transform().rectangle().size;
        Vector2 needed = label->naturalSize(room.x);
        if (needed.x > room.x + 2 || needed.y > room.y + 2) faults.push_back(words + " doesn't fit");
    }
    return faults;
}

// Shows the end of the panel's animation.
inline void rest(TestScreen& world, TheaterActiveComicPanel& panel) {
    for (int i = 0; i < 2; ++i) {
        panel.SkipToEnd();
        world.frames(3);
    }
}

// Shows a panel with all its speech bubbles, as it looks when all animations have ended. `picture` is the seed of its random
// details; if it is 0, they depend on what the panel shows.
inline Ref<TheaterActiveComicPanel> showAtRest(
    TestScreen& world, const Tarnwick::MissionSystem::ComicPanel& of, unsigned picture = 0, bool isCardGames = false) {
    auto panel = TheaterActiveComicPanel::Load(of, nullptr, isCardGames, picture);
    panel->object().setActive(true);
    panel->RefreshPanelWritersTool();
    panel->GetDialogHandler().ShowAllDialogue();
    rest(world, *panel);
    return panel;
}
}

using panel_faults::faultsOf, panel_faults::rest, panel_faults::showAtRest;
