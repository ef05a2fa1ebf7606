#include "game/ui/EnumName.h"
#include "engine/core/Describe.h"

const engine::Type& describe(engine::Tag<EnumName>) {
    static const engine::Type type = engine::record<EnumName>("EnumName", {}, [](void* name, std::string_view text) {
        *static_cast<EnumName*>(name) = EnumName(text);
        return true;
    });
    return type;
}
