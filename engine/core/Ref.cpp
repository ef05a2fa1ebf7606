#include "engine/core/Ref.h"
#include "engine/core/Log.h"
#include <vector>

namespace engine {
namespace {

// Each Ref stores its target's index and generation. The generation is a number that grows when the target is destroyed. A Ref with the old
// number is then null. Targets are only used on the main thread.
struct Targets {
    std::vector<std::uint32_t> generations{0};
    std::vector<std::uint32_t> freeIndices;
};
Targets& targets() {
    static Targets* t = new Targets;   // never freed, because static targets need it until the program ends
    return *t;
}

}

Target::Target() {
    auto& t = targets();
    if (t.freeIndices.empty()) {
        mIndex = std::uint32_t(t.generations.size());
        t.generations.push_back(1);
    } else {
        mIndex = t.freeIndices.back();
        t.freeIndices.pop_back();
    }
}

Target::~Target() {
    endReferences();
    targets().freeIndices.push_back(mIndex);
}

std::uint32_t Target::generation() const { return targets().generations[mIndex]; }
bool Target::isAlive(std::uint32_t index, std::uint32_t generation) { return targets().generations[index] == generation; }
void Target::endReferences() { ++targets().generations[mIndex]; }

void throwGone(const std::type_info& type) {
    throw GoneError("a Ref to " + className(type) + " is null: it was never set, or its target was destroyed");
}

}
