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
    Take(firstPose.empty() ? pose : firstPose, firstFace.empty() ? face : firstFace);
}

void Acting::Rest() {
    mIsDone = true;
    Take(pose, face);
}

void Acting::EndWith(const std::string& newPose, const std::string& newFace) {
    if (!newPose.empty()) pose = newPose;
    if (!newFace.empty()) face = newFace;
    if (mIsDone) Rest();
    else Take(firstPose.empty() ? pose : firstPose, firstFace.empty() ? face : firstFace);
}

void Acting::Vary(int way) {
    if (way <= 0 || way > int(others.size())) return;
    auto& words = others[std::size_t(way) - 1];
    auto space = words.find(' ');
    EndWith(words.substr(0, space), space == words.npos ? "" : words.substr(space + 1));
}

void Acting::Step(float seconds) {
    if (!mIsDone && (mTime += seconds) >= at) Rest();
}

void Acting::Take(const std::string& newPose, const std::string& newFace) {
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

void Acting::LateStep(float) { Place(); }

void Acting::Place() {
    auto puppet = object().findBelow<Puppet>();
    auto head = puppet ? puppet->object().find("Head") : nullptr;
    if (!head || !object().parent()) return;
    auto& rig = object().child(0).transform;
    if (isHeadHere) {
        Vector3 at = transform().toLocal(head->transform.worldPosition());
        // Or it would tremble, and be drawn in each frame
        if (at.xy().length() > 0.05f) rig.setPosition(rig.position().xy() - at.xy());
    } else if (ceiling < 1000) {
        rig.setPosition(Vector2{});
        float over = object().parent()->transform.toLocal(head->transform.worldPosition()).y - ceiling;
        if (over > 0) rig.setPosition(Vector2{0, -over / transform().scale().y});
    }
}

void Held::LateStep(float) {
    auto puppet = by ? by->findBelow<Puppet>() : nullptr;
    auto at = puppet ? puppet->object().find(hand) : nullptr;
    if (!at) return;
    transform().setWorldPosition(at->transform.toWorld(Vector3(offset)));
    if (isTurned) transform().setWorldRotation(at->transform.worldRotation());
    auto other = spares ? spares->findBelow<Puppet>() : nullptr;
    constexpr float face = 0.12f, cheek = 0.05f;               // of their height: who eats has it at the mouth
    bool isOwn = spares == by;
    if (auto head = other ? other->object().find("Head") : nullptr)
        MakeWay(*head, other->transform().rectangle().size.y * (isOwn ? cheek : face), isOwn);
}

// To the left, where the hand is that gives it; who eats holds it on the right.
void Held::MakeWay(Object& head, float radius, bool isToTheRight) {
    auto& stage = object().parent()->transform;
    Vector2 face = stage.toLocal(head.transform.worldPosition()).xy();
    float size = (stage.toLocal(head.transform.toWorld(Vector3(0, radius, 0))).xy() - face).length();
    auto room = RoomOf(object(), stage, Find::Active);
    if (room.max().y <= face.y - size) return;
    float aside = isToTheRight ? std::max(0.f, face.x + size - room.min.x) : std::min(0.f, face.x - size - room.max().x);
    transform().setPosition(transform().position() + Vector3(aside, 0, 0));
}
