#include "game/kernel/VelmoUtils.h"
#include "engine/core/Describe.h"

DESCRIBE(VelmoUtils)

Object& ClearChildObjects(Object& parent) {
    for (auto& child : parent.children()) child->destroy();
    return parent;
}

Object& ClearChildObjectsImmidiate(Object& parent) {
    for (auto& child : parent.children()) if (child) child->destroyNow();
    return parent;
}
