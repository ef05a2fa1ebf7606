// A box in space that rays hit. Agents walk on it or around it, or it is a zone that detects colliders that can move.
//
//   <Collider/>                                       as large as the Solid on the same object
//   <Collider kind="Ground" size="40 0.2 8"/>         agents walk on it
//   <Collider kind="Zone" size="6 2 6" centre="0 1 0"/>
//
// When a collider with `canMove` enters or leaves a zone, the ZoneHandler components on both objects are called. They aren't called when a
// collider is disabled or destroyed. When it is enabled again and still overlaps the other collider, ZoneEntered is called again.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"

namespace engine {

class Collider;

struct ZoneHandler {
    virtual ~ZoneHandler() = default;
    virtual void ZoneEntered(Collider& other) = 0;             // `other`: the zone, or the collider that entered the zone
    virtual void ZoneLeft(Collider& other) = 0;
};

ENUM(ColliderKind, Solid, Ground, Zone)

class Collider : public Component {
public:
    ColliderKind kind = ColliderKind::Solid;
    Vector3 size, centre;                      // size 0 0 0: as large as the Solid on the same object
    bool canMove = false;                      // true: zones detect it, agents don't avoid it, and rays hit it only if they name its layer
    std::string layer;                         // name by which rays can select colliders; empty: the name of `kind`
    int area = 0;                              // for Ground: area number, 0 to 15; agents can avoid some areas

    struct Box { Vector3 centre, size; };
    Box box() const;                           // the collider's box in its object's coordinates
    std::string_view layerName() const { return layer.empty() ? nameOf(kind) : std::string_view(layer); }

private:
    void Enabled() override;
    void Disabled() override;
    DESCRIBED(Collider);
};

}
