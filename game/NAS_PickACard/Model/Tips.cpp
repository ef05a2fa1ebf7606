#include "game/NAS_PickACard/Model/Tips.h"
#include "engine/core/Describe.h"
#include "game/kernel/ListExtensions.h"
#include <algorithm>

namespace Tarnwick::NASPickACard::Model {

DESCRIBE(LoadingScreenTip, MEMBER(Header), MEMBER(Body))
DESCRIBE(LoadingScreenTipCollection, MEMBER(DataCollection))

bool LoadingScreenTipCollection::IsValidData(std::string& error) const {
    error.clear();
    return std::ranges::all_of(DataCollection, [&](auto& tip) { return tip.IsValidData(error); });
}

LoadingScreenTip LoadingScreenTipCollection::GetRandomTip() const {
    if (DataCollection.isNone()) return {"no data", "no data"};
    return FreshItem(DataCollection, [](auto& tip) { return tip.Body.str(); });
}

}
