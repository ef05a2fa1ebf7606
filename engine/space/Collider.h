// A box in space that rays hit, that agents walk on or around, or that notices who comes.
//
//   <Collider/>                                       as large as the solid thing on its object
//   <Collider kind="Ground" size="40 0.2 8"/>         agents walk on it
//   <Collider kind="Zone" size="6 2 6" centre="0 1 0"/>
//
// Zones and what `moves` through them tell each other: the components on both objects that are ZoneHandlers. Switching one off, or
// destroying it, tells nothing; switching it on again around something tells of it anew.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"

namespace engine {

class Collider;

struct ZoneHandler {
    virtual ~ZoneHandler() = default;
    virtual void ZoneEntered(Collider& other) = 0;             // the zone, or who came
    virtual void ZoneLeft(Collider& other) = 0;
};

ENUM(ColliderKind, Solid, Ground, Zone)

class Collider : public Component {
public:
    ColliderKind kind = ColliderKind::Solid;
    Vector3 size, centre;                      // no size: the solid thing's
    bool moves = false;                        // zones notice it
    std::string layer;                         // that rays can be kept to; none: named as its kind
    int area = 0;                              // of ground: 0 to 15; agents can keep off some

    struct Box { Vector3 centre, size; };
    Box box() const;                           // in its object's coordinates
    std::string_view layerName() const { return layer.empty() ? nameOf(kind) : std::string_view(layer); }

private:
    void Enabled() override;
    void Disabled() override;
    DESCRIBED(Collider);
};

}
