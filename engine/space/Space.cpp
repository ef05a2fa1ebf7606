#include "engine/space/Space.h"
#include "engine/core/World.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Screen.h"
#include <algorithm>
#include <LinearMath/btAabbUtil2.h>
#include <btBulletCollisionCommon.h>
#include <map>

namespace engine {
namespace {

btVector3 toBullet(Vector3 v) { return {v.x, v.y, v.z}; }
Vector3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

// A collider's counterpart in Bullet, the physics library. Bodies::updateBodies() updates it before rays and zones are checked.
struct Entry {
    Collider* collider;
    btBoxShape shape{btVector3(1, 1, 1)};
    btCollisionObject object;
    int version = -1;
    Collider::Box box;
    int group = 0;
};

// Bullet only compares zones with colliders that can move. Rays ignore this filter, and use Ray::needsCollision().
struct Filter { int group, mask; };            // bits: the groups that a collider belongs to, and those that it is compared with
Filter filterOf(const Collider& c) {
    constexpr int any = 1, zone = 2, mover = 4;
    Filter filter{any, 0};
    if (c.kind == ColliderKind::Zone) filter = {filter.group | zone, filter.mask | mover};
    if (c.canMove) filter = {filter.group | mover, filter.mask | zone};
    return filter;
}

struct Ray : btCollisionWorld::AllHitsRayResultCallback {
    Ray(Vector3 from, Vector3 to, const Layers& layers) : AllHitsRayResultCallback(toBullet(from), toBullet(to)), layers(layers) {}
    bool needsCollision(btBroadphaseProxy* proxy) const override {
        auto& c = *static_cast<Entry*>(static_cast<btCollisionObject*>(proxy->m_clientObject)->getUserPointer())->collider;
        if (layers.empty()) return c.kind != ColliderKind::Zone && !c.canMove;
        return std::find(layers.begin(), layers.end(), c.layerName()) != layers.end();
    }
    // Bullet's hit point isn't exact: it is some millimetres off in the middle of a street, and centimetres at the edge of a pavement. All
    // colliders are boxes, so the exact point can be computed.
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& found, bool isInWorld) override {
        auto toBox = found.m_collisionObject->getWorldTransform().inverse();
        auto half = static_cast<const btBoxShape*>(found.m_collisionObject->getCollisionShape())->getHalfExtentsWithMargin();
        btScalar part = 1;
        btVector3 side;
        if (!btRayAabb(toBox * m_rayFromWorld, toBox * m_rayToWorld, -half, half, part, side)) return m_closestHitFraction;
        found.m_hitFraction = part;
        return AllHitsRayResultCallback::addSingleResult(found, isInWorld);
    }
    const Layers& layers;
};

// Calls ZoneEntered or ZoneLeft on the collider's object. A handler may destroy other handlers, or one of the colliders.
void callHandlers(Collider& collider, Ref<Collider> other, void (ZoneHandler::*function)(Collider&)) {
    std::vector<Ref<ZoneHandler>> handlers;
    for (auto& c : collider.object().components())
        if (c->isActive())
            if (auto* handler = dynamic_cast<ZoneHandler*>(c.get())) handlers.push_back(handler);
    auto path = collider.object().path();
    for (auto& handler : handlers) if (handler && other) guarded("a zone at " + path, [&] { ((*handler).*function)(*other); });
}

// Reserves memory for 64 contacts; more is allocated when needed. Bullet's default, for thousands, would take 4 MB.
btDefaultCollisionConstructionInfo smallPools() {
    btDefaultCollisionConstructionInfo info;
    info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 64;
    return info;
}

}

struct Space::Bodies {
    btDefaultCollisionConfiguration configuration{smallPools()};
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase pairs;
    btCollisionWorld world{&dispatcher, &pairs, &configuration};
    std::map<Collider*, std::unique_ptr<Entry>> all;
    using Pair = std::pair<Ref<Collider>, Ref<Collider>>;
    std::map<std::pair<Collider*, Collider*>, Pair> touchingPairs;     // pairs of a zone and a moving collider that overlap

    void update(Entry& e) {
        auto filter = filterOf(*e.collider);
        auto box = e.collider->box();
        int version = e.collider->transform().version();
        if (e.version == version && e.group == filter.group && e.box.size == box.size && e.box.centre == box.centre) return;
        auto& t = e.collider->transform();
        Vector3 scale = t.worldScale();
        auto half = toBullet(box.size * scale * 0.5f).absolute();
        e.shape.setImplicitShapeDimensions(half - btVector3(1, 1, 1) * std::min(e.shape.getMargin(), half[half.minAxis()]));
        auto rotation = t.worldRotation();
        e.object.setWorldTransform(
            btTransform(btQuaternion(rotation.x, rotation.y, rotation.z, rotation.w), toBullet(t.toWorld(box.centre))));
        if (e.group != filter.group) {
            if (e.group) world.removeCollisionObject(&e.object);
            world.addCollisionObject(&e.object, filter.group, filter.mask);
        }
        world.updateSingleAabb(&e.object);
        e.version = version;
        e.box = box;
        e.group = filter.group;
    }
    void updateBodies() { for (auto& [collider, entry] : all) update(*entry); }

    void updateZones() {
        updateBodies();
        world.performDiscreteCollisionDetection();
        decltype(touchingPairs) now;
        for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
            auto* manifold = dispatcher.getManifoldByIndexInternal(i);
            bool touches = false;
            for (int p = 0; p < manifold->getNumContacts(); ++p) touches = touches || manifold->getContactPoint(p).getDistance() <= 0;
            if (!touches) continue;
            auto colliderOf = [](const btCollisionObject* o) { return static_cast<Entry*>(o->getUserPointer())->collider; };
            auto *a = colliderOf(manifold->getBody0()), *b = colliderOf(manifold->getBody1());
            if (b < a) std::swap(a, b);
            now[{a, b}] = {a, b};
        }
        auto before = std::exchange(touchingPairs, now);
        auto callBoth = [](const Pair& pair, auto function) {
            if (pair.first && pair.second) callHandlers(*pair.first, pair.second, function);
            if (pair.first && pair.second) callHandlers(*pair.second, pair.first, function);
        };
        for (auto& [key, pair] : before) if (!now.contains(key)) callBoth(pair, &ZoneHandler::ZoneLeft);
        for (auto& [key, pair] : now) if (!before.contains(key)) callBoth(pair, &ZoneHandler::ZoneEntered);
    }
};

Space& space() { return World::current().part<Space>(); }

Space::Space(World& world) : mBodies(std::make_unique<Bodies>()) {
    world.at(Phase::LateSteps, [this](float) { mBodies->updateZones(); });
}
Space::~Space() = default;

void Space::add(Collider& c) {
    auto& entry = mBodies->all[&c];
    entry = std::make_unique<Entry>();
    entry->collider = &c;
    entry->object.setCollisionShape(&entry->shape);
    entry->object.setUserPointer(entry.get());
}

void Space::remove(Collider& c) {
    auto found = mBodies->all.find(&c);
    if (found == mBodies->all.end()) return;
    if (found->second->group) mBodies->world.removeCollisionObject(&found->second->object);
    mBodies->all.erase(found);
    std::erase_if(mBodies->touchingPairs, [&](auto& entry) { return entry.first.first == &c || entry.first.second == &c; });
}

std::vector<Space::Hit> Space::hits(Vector3 from, Vector3 direction, float reach, const Layers& layers) const {
    mBodies->updateBodies();
    Ray ray(from, from + direction.normalized() * reach, layers);
    mBodies->world.rayTest(ray.m_rayFromWorld, ray.m_rayToWorld, ray);
    std::vector<Hit> all;
    for (int i = 0; i < ray.m_collisionObjects.size(); ++i)
        all.push_back({static_cast<Entry*>(ray.m_collisionObjects[i]->getUserPointer())->collider, fromBullet(ray.m_hitPointWorld[i]),
            ray.m_hitFractions[i] * reach});
    std::sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.distance < b.distance; });
    return all;
}

std::optional<Space::Hit> Space::hit(Vector3 from, Vector3 direction, float reach, const Layers& layers) const {
    auto all = hits(from, direction, reach, layers);
    return all.empty() ? std::nullopt : std::optional(all.front());
}

std::optional<Space::Hit> Space::hitUnder(Vector2 point, float reach, const Layers& layers) const {
    auto camera = screen().mainCamera();
    if (!camera) return std::nullopt;
    Vector3 from = camera->toWorld(point, camera->nearest);
    return hit(from, camera->toWorld(point, camera->nearest + 1) - from, reach, layers);
}

}
