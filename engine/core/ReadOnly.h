// Marks a member that the developer view (F1) shows but doesn't let you edit, for example because the game itself sets it.
//
//   DESCRIBE(NASStateController, ReadOnlyAttribute(MEMBER(mCurrentState)))
//
// ShowOnlyAttribute does the same. Neither of them affects files or copies.
#pragma once
#include "engine/core/Type.h"

namespace engine {

// This function is never called. ReadOnlyAttribute stores its address in a member's Row, which marks the member as read-only. Other members
// have no function there.
inline void* isReadOnlyMember(void*, const void*) { return nullptr; }

inline Row ReadOnlyAttribute(Row member) {
    member.function = isReadOnlyMember;
    return member;
}
inline Row ShowOnlyAttribute(Row member) { return ReadOnlyAttribute(member); }

}
