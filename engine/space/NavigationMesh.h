// The area where agents can walk: on the Ground colliders of the mesh's scene, and around the Solid colliders. Built when the scene loads.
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

    float radius = 0.45f, height = 1.8f;       // size of an agent
    float step = 0.3f;                         // highest step that an agent can climb

    void bake() const;                         // rebuilds the mesh; needed after obstacles were added, moved or removed

    // Returns the nearest point of the mesh, if there is one nearby. `areas` is a bit mask of the ground areas to search, see
    // Collider::area.
    std::optional<Vector3> nearest(Vector3 point, int areas, float reach = 2) const;
    // Returns the corners of the path, without its start. If `to` can't be reached, the path ends as near as possible. Empty if there is no
    // path, or if `from` or `to` is too far from the mesh.
    std::vector<Vector3> findPath(Vector3 from, Vector3 to, int areas) const;

    static Ref<NavigationMesh> current();      // the active mesh that was loaded last; null: agents can't walk

private:
    void Started() override { mesh(); }
    struct Mesh;
    const Mesh* mesh() const;
    mutable std::unique_ptr<Mesh> mMesh;
    DESCRIBED(NavigationMesh);
};

}
