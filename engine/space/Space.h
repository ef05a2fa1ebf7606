// Finds colliders that a ray hits, and detects which colliders enter and leave zones.
#pragma once
#include "engine/core/List.h"
#include "engine/space/Collider.h"
#include <memory>
#include <optional>
#include <vector>

namespace engine {

using Layers = List<std::string>;              // layers that rays hit; empty: all colliders except zones and those with `canMove`

class Space : public Target {
public:
    explicit Space(World&);
    ~Space() override;

    struct Hit { Ref<Collider> collider; Vector3 point; float distance; };
    std::optional<Hit> hit(Vector3 from, Vector3 direction, float reach = 100, const Layers& = {}) const;      // returns the nearest hit
    // Returns all hits, the nearest one first.
    std::vector<Hit> hits(Vector3 from, Vector3 direction, float reach = 100, const Layers& = {}) const;
    // Returns the nearest collider that the main camera sees at a point of the screen.
    std::optional<Hit> hitUnder(Vector2 screenPoint, float reach = 100, const Layers& = {}) const;

private:
    friend class Collider;
    void add(Collider&);
    void remove(Collider&);
    struct Bodies;
    std::unique_ptr<Bodies> mBodies;
};

Space& space();                                // the current world's instance

}
