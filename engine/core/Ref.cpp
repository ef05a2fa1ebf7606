#include "engine/core/Ref.h"
#include "engine/core/Log.h"
#include <string>
#include <vector>

namespace engine {
namespace {

// One number a target, which grows when it goes. Targets live on the main thread.
struct Lives {
    std::vector<std::uint32_t> life{0};
    std::vector<std::uint32_t> freed;
};
Lives& lives() {
    static Lives* l = new Lives;       // outlives every static target
    return *l;
}

}

Target::Target() {
    auto& l = lives();
    if (l.freed.empty()) {
        mPlace = std::uint32_t(l.life.size());
        l.life.push_back(1);
    } else {
        mPlace = l.freed.back();
        l.freed.pop_back();
    }
}

Target::~Target() {
    endReferences();
    lives().freed.push_back(mPlace);
}

std::uint32_t Target::life() const { return lives().life[mPlace]; }
bool Target::isAlive(std::uint32_t place, std::uint32_t life) { return lives().life[place] == life; }
void Target::endReferences() { ++lives().life[mPlace]; }

void throwGone(const std::type_info& type) { throw GoneError("there is no " + className(type) + " any more, or there never was"); }

}
