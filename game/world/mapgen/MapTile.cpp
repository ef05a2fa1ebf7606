#include "game/world/mapgen/MapTile.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"

namespace Tarnwick::MapGenerator {

DESCRIBE(MapObject, MEMBER_AS(Type_, "Type"), MEMBER_AS(Range_, "Range"))
DESCRIBE(MapTile, MEMBER_AS(StartPoint_, "StartPoint"), MEMBER_AS(Cliffs_, "Cliffs"), MEMBER_AS(PropLocations_, "PropLocations"))

namespace {

// Returns a random prop. Props are numbered from 1: "Prop_01". Returns null if there is no prop with the chosen number; then the place
// stays empty.
Ref<Object> GetProp(const std::string& folder, Vector2 numbers) {
    int number = int(engine::host().chance.real(numbers.x, numbers.y));
    auto path = "Props/" + folder + "/Prop_" + (number < 10 ? "0" : "") + std::to_string(number);
    return engine::hasResource(path, ".xml") ? engine::loadTemplate(path) : nullptr;
}

}

void MapTile::SetUpTile(const MapPiece& piece) {
    mIsEntrance = piece.IsEntrance;
    mIsExit = piece.IsExit;
    mUnusedPropLocations.assign(PropLocations_.begin(), PropLocations_.end());
}

void MapTile::SpawnProps(int amount, const std::string& folder) {
    for (int i = 0; i < amount && !mUnusedPropLocations.empty(); ++i) {
        auto at = mUnusedPropLocations.begin() + engine::host().chance.between(0, std::max(1, int(mUnusedPropLocations.size()) - 1));
        if (auto prop = GetProp(folder, (*at)->PropRange())) engine::instantiate(prop, Ref<Object>(&(*at)->object()))->setActive(true);
        mUnusedPropLocations.erase(at);
    }
}

}
