// Where agents can walk: on the Ground colliders of its scene, around the solid ones. Made when the scene loads.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include <memory>
#include <optional>
#include <vector>

namespace engine {

class NavigationMesh : public Component {
public:
    NavigationMesh();
    ~NavigationMesh() override;

    float radius = 0.45f, height = 1.8f;       // the room that an agent needs
    float step = 0.3f;                         // that it can climb

    void bake() const;                         // again, after something was built or moved away

    // `areas` has a bit for each area of ground that counts.
    std::optional<Vector3> nearest(Vector3 point, int areas, float reach = 2) const;
    // Corner after corner, without the start; as near to the end as can be. Empty when there is no way.
    std::vector<Vector3> way(Vector3 from, Vector3 to, int areas) const;

    static Ref<NavigationMesh> current();      // the one that was loaded last; none: nobody can walk

private:
    void Started() override { mesh(); }
    struct Mesh;
    const Mesh* mesh() const;
    mutable std::unique_ptr<Mesh> mMesh;
    DESCRIBED(NavigationMesh);
};

}
