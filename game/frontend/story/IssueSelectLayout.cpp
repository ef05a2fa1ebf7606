#include "game/frontend/story/IssueSelectLayout.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/persistence/Serialization.h"
#include <algorithm>

namespace FrontEndIssueScreen::Data {

DESCRIBE(UITemplate, MEMBER(TemplatePath), MEMBER(LargeTemplatePath))
DESCRIBE(LayOutSlotBase, MEMBER(HeaderText), MEMBER(DevelopersCommentText), MEMBER(LayOutTemplate), DERIVED(OneIssueSeriesLayOutSlot),
    DERIVED(MultiIssueSeriesLayOutSlot), DERIVED(SeriesCollectionLayOutSlot), DERIVED(SeriesComingSoonGeneric),
    DERIVED(TutorialIssueLayOutSlot), DERIVED(FreeRoamIssueLayOutSlot))
DESCRIBE(OneIssueSeriesLayOutSlot, BASE(LayOutSlotBase))
DESCRIBE(MultiIssueSeriesLayOutSlot, BASE(LayOutSlotBase))
DESCRIBE(SeriesCollectionLayOutSlot, BASE(LayOutSlotBase), MEMBER(SeriesInCollection))
DESCRIBE(SeriesComingSoonGeneric, BASE(LayOutSlotBase))
DESCRIBE(TutorialIssueLayOutSlot, BASE(LayOutSlotBase))
DESCRIBE(FreeRoamIssueLayOutSlot, BASE(LayOutSlotBase))
DESCRIBE(FrontEndIssueSelectLayOut, MEMBER(CurrentLayoutSlots))

using enum LayOutSlotType;

Own<LayOutSlotBase> LayOutSlotAbstractFactory::CreateSlot(LayOutSlotType type) {
    switch (type) {
    case OneIssueSeries: return own<OneIssueSeriesLayOutSlot>();
    case MultiIssueSeries: return own<MultiIssueSeriesLayOutSlot>();
    case LayOutSlotType::SeriesCollection: return own<SeriesCollectionLayOutSlot>();
    case ComingSoonGeneric: return own<SeriesComingSoonGeneric>();
    case Tutorial: return own<TutorialIssueLayOutSlot>();
    case FreeRoam: return own<FreeRoamIssueLayOutSlot>();
    }
    logError("Missing switch case");
    return {};
}

static bool IsOwnSlot(const LayOutSlotBase& slot, const Series& series) {
    auto type = slot.GetLayOutSlotType();
    return type == FreeRoam ? series.IsFreeRoam : (type == OneIssueSeries || type == MultiIssueSeries) && slot.HeaderText == series.Title;
}

// Returns the template of a tile. In a collection, each series can have its own template.
static std::string DesignOf(const LayOutSlotBase& slot, std::size_t number) {
    auto* collection = dynamic_cast<const SeriesCollectionLayOutSlot*>(&slot);
    auto& tile = collection && number < collection->SeriesInCollection.size() ? collection->SeriesInCollection[number]
                                                                              : slot.LayOutTemplate;
    return tile.LargeTemplatePath.empty() ? tile.TemplatePath : tile.LargeTemplatePath;
}

std::vector<PlaceOnShelf> ArrangeShelf(const FrontEndIssueSelectLayOut& layout, const std::string& heroId) {
    std::vector<std::shared_ptr<const Series>> todo;
    for (auto& id : ::SeriesCollection::Library()->GetIssueIdsWhereHeroAvailable(heroId))
        todo.push_back(*::SeriesCollection::Library()->Series.find(id));
    if (todo.empty()) return {};

    auto& slots = layout.CurrentLayoutSlots;
    auto hasOwnSlot = [&](auto& series) { return std::ranges::any_of(slots, [&](auto& slot) { return IsOwnSlot(*slot, *series); }); };
    std::vector<PlaceOnShelf> shelf;
    for (auto& slot : slots) {
        auto type = slot->GetLayOutSlotType();
        if (type == Tutorial || type == ComingSoonGeneric) {
            shelf.push_back({nullptr, type, slot->HeaderText, DesignOf(*slot, 0)});
            continue;
        }
        auto rest = std::ranges::stable_partition(
            todo, [&](auto& series) { return type == LayOutSlotType::SeriesCollection ? !hasOwnSlot(series) : IsOwnSlot(*slot, *series); });
        std::size_t number = 0;
        for (auto i = todo.begin(); i != rest.begin(); ++i) shelf.push_back({*i, type, "", DesignOf(*slot, number++)});
        todo.erase(todo.begin(), rest.begin());
    }
    for (auto& series : todo) shelf.push_back({series, MultiIssueSeries, "", ""});
    return shelf;
}

std::vector<PlaceOnShelf> ArrangeShelf(const std::string& heroId) {
    auto layout = SerializationResources::ReadFileFromXML<FrontEndIssueSelectLayOut>(FrontEndIssueSelectLayOut::Path);
    return ArrangeShelf(layout.value_or(FrontEndIssueSelectLayOut()), heroId);
}

}
