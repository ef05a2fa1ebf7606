#include "game/VelmoTheater/Panel/Acting.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Puppet.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"

DESCRIBE(Acting, MEMBER(firstPose), MEMBER(firstFace), MEMBER(at), MEMBER(pose), MEMBER(face), MEMBER(others), MEMBER(isMirrored),
    MEMBER(isFromBehind), MEMBER(isInAir), MEMBER(isHeadHere), MEMBER(ceiling))
DESCRIBE(Held, MEMBER(by), MEMBER(hand), MEMBER(offset), MEMBER(isTurned), MEMBER(spares))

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
    if (auto puppet = object().findBelow<Puppet>(Find::All)) {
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
    auto puppet = object().findBelow<Puppet>();
    auto head = puppet ? puppet->object().find("Head") : nullptr;
    if (!head || !object().parent()) return;
    auto& rig = object().child(0).transform;
    if (isHeadHere) {
        Vector3 at = transform().toLocal(head->transform.worldPosition());
        // Ignore tiny moves: they would jitter and redraw the panel in every frame.
        if (at.xy().length() > 0.05f) rig.setPosition(rig.position().xy() - at.xy());
    } else if (ceiling < 1000) {
        rig.setPosition(Vector2{});
        float excess = object().parent()->transform.toLocal(head->transform.worldPosition()).y - ceiling;
        if (excess > 0) rig.setPosition(Vector2{0, -excess / transform().scale().y});
    }
}

void Held::LateStep(float) {
    auto puppet = by ? by->findBelow<Puppet>() : nullptr;
    auto at = puppet ? puppet->object().find(hand) : nullptr;
    if (!at) return;
    transform().setWorldPosition(at->transform.toWorld(Vector3(offset)));
    if (isTurned) transform().setWorldRotation(at->transform.worldRotation());
    auto other = spares ? spares->findBelow<Puppet>() : nullptr;
    // Fractions of a character's height. `cheekRadius` is for a character who eats the thing.
    constexpr float faceRadius = 0.12f, cheekRadius = 0.05f;
    bool isOwn = spares == by;
    if (auto head = other ? other->object().find("Head") : nullptr)
        MoveBesideFace(*head, other->transform().rectangle().size.y * (isOwn ? cheekRadius : faceRadius), isOwn);
}

// Moves the thing beside the face: to the left, where the hand of the giver is, or to the right if the character itself eats the thing.
void Held::MoveBesideFace(Object& head, float radius, bool isToTheRight) {
    auto& stage = object().parent()->transform;
    Vector2 face = stage.toLocal(head.transform.worldPosition()).xy();
    float size = (stage.toLocal(head.transform.toWorld(Vector3(0, radius, 0))).xy() - face).length();
    auto bounds = BoundsOf(object(), stage, Find::Active);
    if (bounds.max().y <= face.y - size) return;
    float shift = isToTheRight ? std::max(0.f, face.x + size - bounds.min.x) : std::min(0.f, face.x - size - bounds.max().x);
    transform().setPosition(transform().position() + Vector3(shift, 0, 0));
}
