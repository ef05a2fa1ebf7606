#include "engine/space/Collider.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/space/Solid.h"
#include "engine/space/Space.h"

namespace engine {

Collider::Box Collider::box() const {
    auto solid = size == Vector3() ? object().get<Solid>() : nullptr;
    if (!solid) return {centre, size};
    return {solid->bounds().centre() + centre, solid->bounds().size()};
}

void Collider::Enabled() { space().add(*this); }
void Collider::Disabled() { space().remove(*this); }

DESCRIBE(Collider, MEMBER(kind), MEMBER(size), MEMBER(centre), MEMBER(canMove), MEMBER(layer), MEMBER(area))

}
