#include "game/VelmoTheater/Panel/Acting.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "engine/screen/PuppetAim.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "game/ui/Fidget.h"
#include <algorithm>
#include <cmath>

DESCRIBE(Acting, MEMBER(firstPose), MEMBER(firstFace), MEMBER(at), MEMBER(pose), MEMBER(face), MEMBER(others), MEMBER(isMirrored),
    MEMBER(isFromBehind), MEMBER(isInAir), MEMBER(isPlacedByHead), MEMBER(ceiling), MEMBER(nearHand), MEMBER(farHand), MEMBER(handsAt),
    MEMBER(inFront), MEMBER(looksAt))
DESCRIBE(AttachedToCharacter, MEMBER(character), MEMBER(bodyPart), MEMBER(offset), MEMBER(isTurned), MEMBER(uncoveredFace))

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
    for (auto& image : object().findAllBelow<Image>(Find::All))
        if (image->object().name == "Face") image->drawing = Drawing::load("VelmoTheater/Props/Faces/" + newFace);
}

void Acting::LateStep(float) {
    AlignHead();
    ReachAndLook();
}

void Acting::ReachAndLook() {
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

void Acting::AlignHead() {
    auto puppet = FigureIn(object());
    auto head = puppet ? puppet->object().find("Head") : nullptr;
    if (!head || !object().parent() || (!isPlacedByHead && ceiling >= 1000)) return;
    auto& rig = object().child(0).transform;
    // Some people fidget in their room. Here, this would move them back to where they were before their head was aligned.
    if (auto fidget = object().child(0).get<Fidget>()) fidget->setEnabled(false);
    if (isPlacedByHead) {
        Vector3 at = transform().toLocal(head->transform.worldPosition());
        // Ignores tiny movements: otherwise the character would tremble, and the panel would be drawn again in every frame.
        if (at.xy().length() > 0.05f) rig.setPosition(rig.position().xy() - at.xy());
    } else {
        rig.setPosition(Vector2{});
        float excess = object().parent()->transform.toLocal(head->transform.worldPosition()).y - ceiling;
        if (excess > 0) rig.setPosition(Vector2{0, -excess / transform().scale().y});
    }
}

// Radius of a face, and of the part of it that stays visible while the character eats. Both are fractions of the figure's height.
constexpr float faceRadius = 0.12f, cheekRadius = 0.05f;

void AttachedToCharacter::LateStep(float) {
    auto figure = character ? FigureIn(*character) : nullptr;
    auto part = figure ? figure->object().find(bodyPart) : nullptr;
    if (!part) return;
    transform().setWorldPosition(part->transform.toWorld(Vector3(offset)));
    if (isTurned) transform().setWorldRotation(part->transform.worldRotation());
    if (!uncoveredFace) return;
    auto other = FigureIn(*uncoveredFace);     // null if the slot contains a thing instead of a character
    if (other && uncoveredFace != character) FitBetween(*figure, *other);
    else MoveToTheRightOf(*figure, uncoveredFace == character ? cheekRadius : faceRadius);
}

// Returns a circle around the figure's face, on the stage. `radius` is a fraction of the figure's height.
AttachedToCharacter::Face AttachedToCharacter::FaceOf(const Puppet& figure, float radius) const {
    auto& stage = object().parent()->transform;
    auto head = figure.object().find("Head");
    auto& faceTransform = head ? head->transform : figure.transform();
    Vector2 middle = stage.toLocal(faceTransform.worldPosition()).xy();
    Vector2 edge = stage.toLocal(faceTransform.toWorld(Vector3(0, figure.transform().rectangle().size.y * radius, 0))).xy();
    return {middle, (edge - middle).length()};
}

// Moves the object to the right until it doesn't cover the circle around the face (see FaceOf).
void AttachedToCharacter::MoveToTheRightOf(const Puppet& figure, float radius) {
    auto face = FaceOf(figure, radius);
    auto bounds = BoundsOf(object(), object().parent()->transform, Find::Active);
    if (bounds.max().y <= face.middle.y - face.radius) return;
    transform().setPosition(transform().position() + Vector3(std::max(0.f, face.middle.x + face.radius - bounds.min.x), 0, 0));
}

// Moves the object so that it covers neither the other character's face on its right, nor the face of the character who holds it. If there
// isn't enough room between them, makes the object smaller.
void AttachedToCharacter::FitBetween(const Puppet& holder, const Puppet& other) {
    auto left = FaceOf(holder, faceRadius), right = FaceOf(other, faceRadius);
    auto& stage = object().parent()->transform;
    auto bounds = BoundsOf(object(), stage, Find::Active);
    if (bounds.max().y <= std::min(left.middle.y - left.radius, right.middle.y - right.radius)) return;
    float leftLimit = left.middle.x + left.radius, rightLimit = right.middle.x - right.radius;
    constexpr float minScale = 0.2f, tolerance = 0.02f;        // the tolerance ignores small movements, such as breathing
    float wantedScale = std::clamp((rightLimit - leftLimit) * mScale / bounds.size.x, minScale, 1.f), resize = wantedScale / mScale;
    if (std::abs(resize - 1) < tolerance) resize = 1;
    mScale *= resize;
    transform().setScale(transform().scale() * Vector3(resize, resize, 1));
    float x = stage.toLocal(transform().worldPosition()).x;
    float from = x + (bounds.min.x - x) * resize, to = x + (bounds.max().x - x) * resize;
    float shift = to > rightLimit ? rightLimit - to : std::max(0.f, leftLimit - from);
    transform().setPosition(transform().position() + Vector3(shift, 0, 0));
}
