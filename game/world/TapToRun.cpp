#include "game/world/TapToRun.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Input.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Specks.h"
#include "engine/space/Agent.h"
#include "engine/space/Space.h"
#include <algorithm>
#include <cmath>

namespace {

// How obstacles are crossed, by their tag.
struct Feat { std::string_view tag, pose; float height; };
constexpr Feat feats[] = {{"Slide", "Slide", 0}, {"JumpOver", "Vault", 1.25f}, {"RooftopJump", "Jump", 1.3f}, {"SuperJump", "Fly", 2.6f}, {"SuperSwing", "Swing", 0.8f}, {"Tube", "Fly", -0.2f}};
const Feat* featFor(const Object& zone) {
    auto* found = std::find_if(std::begin(feats), std::end(feats), [&](auto& f) { return f.tag == zone.tag; });
    return found == std::end(feats) ? nullptr : found;
}

constexpr float fallSeconds = 0.4f, landingSeconds = 1.5f, fallHeight = 9;

}

void TapToRun::Started() {
    mAgent = object().get<Agent>();
    auto points = scenes().find("SpawnPoints");
    if (!points || points->childCount() == 0) return;
    auto& start = points->child(std::size_t(host().chance.between(0, int(points->childCount()))));
    transform().setWorldRotation(start.transform.worldRotation());
    mAgent->warp(start.transform.worldPosition());
    Land();
}

void TapToRun::Follow(Vector2 finger) {
    auto ground = space().under(finger, 100, Layers_);
    if (!ground || !mAgent->setDestination(ground->point) || !Marker_) return;
    Marker_->transform.setWorldPosition(ground->point + Vector3(0, 0.03f, 0));
}

void TapToRun::Step(float seconds) {
    auto& finger = input();
    if (!mObstacle && mLanding < 0 && finger.isDown() && !finger.isOverElement()) Follow(finger.position());
    if (Marker_) Marker_->setActive(!mAgent->hasArrived());
    FaceViewer(seconds);
    if (!Figure_) return;
    if (mLanding >= 0) return Figure_->transform().setPosition(Vector2{0, Fall(seconds)});
    bool runs = mAgent->velocity().length() > 0.1f;
    Figure_->pose = mObstacle ? featFor(mObstacle->object())->pose : runs ? "Run" : "Idle";
    Figure_->face = mObstacle ? "Determined" : "Happy";
    Figure_->transform().setPosition(Vector2{0, Leap()});
    if (Dust_) Dust_->rate = runs && !mObstacle ? 9 : 0;
    HoldRope();
}

void TapToRun::Land() {
    mLanding = 0;
    if (Figure_) Figure_->pose = "HeroLanding";
}

float TapToRun::Fall(float seconds) {
    bool wasInAir = mLanding < fallSeconds;
    mLanding += seconds;
    float left = std::max(0.f, 1 - mLanding / fallSeconds);
    if (wasInAir && left == 0 && Landing_) for (auto& specks : Landing_->object().findAllBelow<Specks>()) specks->burst(16);
    if (mLanding >= landingSeconds) mLanding = -1;
    return fallHeight * left;
}

// It hangs down from its object's place when nobody swings on it.
void TapToRun::HoldRope() const {
    auto around = mObstacle && mObstacle->object().tag == "SuperSwing" ? mObstacle->object().parent() : nullptr;
    auto rope = around ? around->find("Rope") : nullptr;
    if (!rope) return;
    constexpr float hands = 1.75f;
    Vector3 way = Figure_->transform().worldPosition() + Vector3(0, hands, 0) - rope->transform.worldPosition();
    rope->transform.setRotation(Quaternion::euler({0, 0, std::atan2(-way.x, way.y) * 57.29578f}));
    rope->transform.setScale({1, Vector3(way.x, way.y, 0).length(), 1});
}

// Nobody likes to look at a back for long.
void TapToRun::FaceViewer(float seconds) {
    mStoodFor = mAgent->hasArrived() ? mStoodFor + seconds : 0;
    auto camera = screen().mainCamera();
    constexpr float patience = 0.5f;
    if (!camera || mStoodFor < patience || mStoodFor - seconds >= patience) return;
    Vector3 right = camera->transform().worldRotation() * Vector3(1, 0, 0);
    bool looksRight = dot(transform().worldRotation() * Vector3(0, 0, 1), right) >= 0;
    transform().setWorldRotation(Quaternion::look(looksRight ? right : -right));
}

float TapToRun::Leap() const {
    if (!mObstacle) return 0;
    float half = mObstacle->box().size.x / 2 + 0.4f, along = std::clamp(mObstacle->transform().toLocal(transform().worldPosition()).x / half, -1.f, 1.f);
    float arc = 1 - along * along;
    if (mObstacle->object().tag == "SuperSwing") return 1.9f * (1 - std::pow(along, 6.f)) - 1.1f * arc;        // up to the rope, and through below
    return featFor(mObstacle->object())->height * arc;
}

// Once begun, it goes on to the other side.
void TapToRun::ZoneEntered(Collider& zone) {
    if (!featFor(zone.object())) return;
    mObstacle = &zone;
    Vector3 here = zone.transform().toLocal(transform().worldPosition());
    float beyond = zone.box().size.x / 2 + 1.2f;
    Vector3 end = zone.transform().toWorld({here.x < 0 ? beyond : -beyond, here.y, here.z});
    if (dot(mAgent->destination() - end, end - transform().worldPosition()) < 0) mAgent->setDestination(end);
}

void TapToRun::ZoneLeft(Collider& zone) { if (mObstacle == &zone) mObstacle = nullptr; }

DESCRIBE(TapToRun, MEMBER(Figure_), MEMBER(Marker_), MEMBER(Layers_), MEMBER(Dust_), MEMBER(Landing_))
