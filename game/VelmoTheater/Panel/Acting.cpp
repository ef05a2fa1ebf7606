#include "game/VelmoTheater/Panel/Acting.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Puppet.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include <algorithm>
#include <cmath>

DESCRIBE(Acting, MEMBER(firstPose), MEMBER(firstFace), MEMBER(at), MEMBER(pose), MEMBER(face), MEMBER(others), MEMBER(isMirrored),
    MEMBER(isFromBehind), MEMBER(isInAir), MEMBER(isPlacedByHead), MEMBER(ceiling))
DESCRIBE(AttachedToCharacter, MEMBER(character), MEMBER(bodyPart), MEMBER(offset), MEMBER(isTurned), MEMBER(uncoveredFace))

void Acting::Play() {
    mTime = 0;
    mIsDone = false;
    Apply(firstPose.empty() ? pose : firstPose, firstFace.empty() ? face : firstFace);
}

void Acting::SkipToEnd() {
    mIsDone = true;
    Apply(pose, face);
}

void Acting::SetFinalPose(const std::string& newPose, const std::string& newFace) {
    if (!newPose.empty()) pose = newPose;
    if (!newFace.empty()) face = newFace;
    if (mIsDone) SkipToEnd();
    else Apply(firstPose.empty() ? pose : firstPose, firstFace.empty() ? face : firstFace);
}

void Acting::ChooseAlternative(int number) {
    if (number <= 0 || number > int(others.size())) return;
    auto& names = others[std::size_t(number) - 1];
    auto space = names.find(' ');
    SetFinalPose(names.substr(0, space), space == names.npos ? "" : names.substr(space + 1));
}

void Acting::Step(float seconds) {
    if (!mIsDone && (mTime += seconds) >= at) SkipToEnd();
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
    for (auto& image : object().findAllBelow<Image>(Find::All))
        if (image->object().name == "Face") image->drawing = Drawing::load("VelmoTheater/Props/Faces/" + newFace);
}

void Acting::LateStep(float) { AlignHead(); }

void Acting::AlignHead() {
    auto puppet = FigureIn(object());
    auto head = puppet ? puppet->object().find("Head") : nullptr;
    if (!head || !object().parent()) return;
    auto& rig = object().child(0).transform;
    if (isPlacedByHead) {
        Vector3 at = transform().toLocal(head->transform.worldPosition());
        // Ignores tiny movements: otherwise the character would tremble, and the panel would be drawn again in every frame.
        if (at.xy().length() > 0.05f) rig.setPosition(rig.position().xy() - at.xy());
    } else if (ceiling < 1000) {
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
