// Marks a member that the settings under F1 show, and nobody can change there: the game sets it itself.
//
//   DESCRIBE(NASStateController, ReadOnlyAttribute(MEMBER(mCurrentState)))
//
// Some call it ShowOnlyAttribute; it is the same mark. Files and copies know nothing of it.
#pragma once
#include "engine/core/Type.h"

namespace engine {

// A member's row has nothing to call, so this is its mark.
inline void* isReadOnlyMember(void*, const void*) { return nullptr; }

inline Row ReadOnlyAttribute(Row member) {
    member.use = isReadOnlyMember;
    return member;
}
inline Row ShowOnlyAttribute(Row member) { return ReadOnlyAttribute(member); }

}
