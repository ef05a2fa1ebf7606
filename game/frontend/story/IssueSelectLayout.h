// The order of the series on the shelf of the stories. Developers define it in XML/UI/IssueScreenLayout: a list of slots, from left to
// right. Series without their own slot are in the slot SeriesCollection. If there is no such slot, they come last. So a new story can be
// played without a change of that file.
#pragma once
#include "engine/core/Own.h"
#include "game/MissionsEngine/Series.h"

namespace FrontEndIssueScreen::Data {

ENUM(LayOutSlotType, OneIssueSeries, MultiIssueSeries, SeriesCollection, ComingSoonGeneric, Tutorial, FreeRoam)

struct UITemplate {
    // Templates of a tile. LargeTemplatePath is used if it isn't empty, otherwise TemplatePath. If both are empty, the default tile is
    // used.
    Text TemplatePath = "", LargeTemplatePath = "";
    DESCRIBED(UITemplate);
};

struct LayOutSlotBase {
    virtual ~LayOutSlotBase() = default;
    virtual LayOutSlotType GetLayOutSlotType() const = 0;
    // HeaderText is the title of a series, or the text on a tile without a series. DevelopersCommentText is a note for developers.
    Text HeaderText, DevelopersCommentText;
    UITemplate LayOutTemplate;
    DESCRIBED(LayOutSlotBase);
};

template<LayOutSlotType type> struct LayOutSlot : LayOutSlotBase { LayOutSlotType GetLayOutSlotType() const override { return type; } };

struct OneIssueSeriesLayOutSlot : LayOutSlot<LayOutSlotType::OneIssueSeries> { DESCRIBED(OneIssueSeriesLayOutSlot); };
struct MultiIssueSeriesLayOutSlot : LayOutSlot<LayOutSlotType::MultiIssueSeries> { DESCRIBED(MultiIssueSeriesLayOutSlot); };
// The slot for all series that don't have their own slot.
struct SeriesCollectionLayOutSlot : LayOutSlot<LayOutSlotType::SeriesCollection> {
    List<UITemplate> SeriesInCollection;                   // templates of the first tiles, in order; further tiles use LayOutTemplate
    DESCRIBED(SeriesCollectionLayOutSlot);
};
struct SeriesComingSoonGeneric : LayOutSlot<LayOutSlotType::ComingSoonGeneric> { DESCRIBED(SeriesComingSoonGeneric); };
struct TutorialIssueLayOutSlot : LayOutSlot<LayOutSlotType::Tutorial> { DESCRIBED(TutorialIssueLayOutSlot); };
// The slot for walks through the city without a story.
struct FreeRoamIssueLayOutSlot : LayOutSlot<LayOutSlotType::FreeRoam> { DESCRIBED(FreeRoamIssueLayOutSlot); };

struct FrontEndIssueSelectLayOut {
    static constexpr auto Path = "XML/UI/IssueScreenLayout";
    List<Own<LayOutSlotBase>> CurrentLayoutSlots;
    DESCRIBED(FrontEndIssueSelectLayOut);
};

// Creates a slot of the given type. If the type is unknown, CreateSlot logs an error and returns null.
struct LayOutSlotAbstractFactory { static Own<LayOutSlotBase> CreateSlot(LayOutSlotType type); };

struct PlaceOnShelf {
    std::shared_ptr<const Series> series;      // null if this is the tutorial, or a placeholder for a future story
    LayOutSlotType type{};
    Text words;                                // text on a tile without a series
    std::string design;                        // template of the tile; empty: the default template
};
// Returns the places on the shelf for this hero; empty if the hero has no stories.
std::vector<PlaceOnShelf> ArrangeShelf(const FrontEndIssueSelectLayOut& layout, const std::string& heroId);
std::vector<PlaceOnShelf> ArrangeShelf(const std::string& heroId);             // in the order that XML/UI/IssueScreenLayout defines

}
