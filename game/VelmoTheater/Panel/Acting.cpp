#include "game/VelmoTheater/Panel/Acting.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "engine/screen/PuppetAim.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include <algorithm>
#include <cmath>

DESCRIBE(Acting, MEMBER(firstPose), MEMBER(firstFace), MEMBER(at), MEMBER(pose), MEMBER(face), MEMBER(others), MEMBER(isMirrored),
    MEMBER(isFromBehind), MEMBER(isInAir), MEMBER(nearHand), MEMBER(farHand), MEMBER(handsAt),
    MEMBER(inFront), MEMBER(looksAt))

void Acting::Play() {
    mTime = 0;
    mIsDone = false;
    Apply(firstPose.empty() ? pose : firstPose, firstFace.empty() ? face : firstFace);
}

void Acting::SkipToEnd() {
    mTime = std::max(mTime, std::max(at, handsAt) + 1);
    mIsDone = true;
    Apply(pose, face);
}

void Acting::SetFinalPose(const std::string& newPose, const std::string& newFace) {
    if (!newPose.empty()) pose = newPose;
    if (!newFace.empty()) face = newFace;
    if (mIsDone) Apply(pose, face);
    else Apply(firstPose.empty() ? pose : firstPose, firstFace.empty() ? face : firstFace);
}

void Acting::ChooseAlternative(int number) {
    if (number <= 0 || number > int(others.size())) return;
    auto& names = others[std::size_t(number) - 1];
    auto space = names.find(' ');
    SetFinalPose(names.substr(0, space), space == names.npos ? "" : names.substr(space + 1));
}

void Acting::Step(float seconds) {
    mTime += seconds;
    if (mIsDone || mTime < at) return;
    mIsDone = true;
    Apply(pose, face);
}

void Acting::Apply(const std::string& newPose, const std::string& newFace) {
    if (newPose.empty()) return;
    if (object().childCount() > 0) {
        auto& prop = object().child(0);
        if (auto shadow = prop.find("Shadow")) shadow->setActive(!isInAir);
        for (auto& part : prop.children()) if (part->name == "SaidAsleep") part->setActive(newFace == "Asleep");
    }
    if (auto puppet = FigureIn(object(), Find::All)) {
        puppet->pose = newPose;
        puppet->face = newFace;
        puppet->isMirrored = isMirrored;
        puppet->isFromBehind = isFromBehind;
        return;
    }
    // What stands beside the main thing of a room isn't a single thing with a face. Its faces are as its picture says.
    if (object().childCount() == 0 || !object().child(0).find("Face")) return;
    const std::string faces = "VelmoTheater/Props/Faces/";
    bool isKnown = hasResource(faces + newFace, ".drawing");   // things have fewer faces than people
    for (auto& image : object().findAllBelow<Image>(Find::All))
        if (image->object().name == "Face") image->drawing = Drawing::load(faces + (isKnown ? newFace : "Rest"));
}

void Acting::LateStep(float) {
    auto figure = FigureIn(object());
    if (looksAt.isSet())
        if (auto point = looksAt.Find(object())) {
            if (figure) AimOf(figure->object())->lookAt(*point);
            else TurnEyes(*point);
        }
    if (!figure) return;
    constexpr float reachSeconds = 0.18f;
    float part = handsAt > 0 ? std::clamp((mTime - handsAt) / reachSeconds, 0.f, 1.f) : 1;
    auto reach = [&](PuppetArm arm, const PanelSpot& spot) {
        if (auto point = spot.isSet() ? spot.Find(object()) : std::nullopt) AimOf(figure->object())->reach(arm, *point, part);
    };
    reach(PuppetArm::Near, nearHand);
    reach(PuppetArm::Far, farHand);
    if (!inFront.empty() && !mCopyInFront) DrawInFront(figure);
}

void Acting::DrawInFront(Ref<Puppet> figure) {
    auto cast = object().parent();
    auto front = cast && cast->parent() ? cast->parent()->find("Front") : nullptr;
    PuppetPart part;
    if (!front || !valueOf(inFront, part)) return;
    auto& copy = world().adopt(*front, std::make_unique<Object>(object().name + "InFront"));
    copy.setSiblingIndex(0);
    mCopyInFront = &copy;
    auto drawn = copy.add<PuppetCopy>();
    drawn->original = AimOf(figure->object());
    drawn->part = part;
}

// Draws the eyes of a thing again, with pupils that look at the point. Faces whose eyes are closed have no drawing of empty eyes.
void Acting::TurnEyes(Vector3 point) {
    auto thing = object().childCount() > 0 ? Ref<Object>(&object().child(0)) : nullptr;
    auto image = thing && thing->find("Face") ? thing->find("Face")->get<Image>() : nullptr;
    if (!image || !image->object().isActive()) return;
    auto& room = image->transform();
    auto eyes = image->object().find("Eyes");
    auto& shownFace = mIsDone || firstFace.empty() ? face : firstFace;
    if (auto key = shownFace + (mIsDone ? " at the end" : ""); mFaceWithPupils != key) {
        mFaceWithPupils = key;
        auto path = "VelmoTheater/Props/Faces/Looking/" + shownFace;
        if (eyes) eyes->destroyNow();
        eyes = nullptr;
        if (!hasResource(path, ".drawing")) return;
        image->drawing = Drawing::load(path);
        auto& made = world().adopt(image->object(), std::make_unique<Object>("Eyes"));
        made.transform.setSize(room.rectangle().size);
        made.add<Image>()->drawing = Drawing::load("VelmoTheater/Props/Faces/Pupils/" + shownFace);
        eyes = &made;
    }
    if (!eyes) return;
    constexpr float farAway = 150, maxX = 10.f / 180, maxY = 9.f / 180;        // as fractions of the face's width
    Vector2 way = room.toLocal(point).xy() - room.rectangle().centre();
    way = way * (1 / std::max(way.length(), farAway)) * Vector2{maxX, maxY} * room.rectangle().size.x;
    if ((way - eyes->transform.position().xy()).length() > 0.5f) eyes->transform.setPosition(way);
}
