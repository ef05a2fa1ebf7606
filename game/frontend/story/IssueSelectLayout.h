// What stands where on the shelf of the stories. Makers say it in XML/UI/IssueScreenLayout, from left to right; what no slot names comes
// behind the last one, so a new story needs no line there.
#pragma once
#include "engine/core/Own.h"
#include "game/MissionsEngine/Series.h"

namespace FrontEndIssueScreen::Data {

ENUM(LayOutSlotType, OneIssueSeries, MultiIssueSeries, SeriesCollection, ComingSoonGeneric, Tutorial, FreeRoam)

struct UITemplate {
    Text TemplatePath = "", LargeTemplatePath = "";        // of a tile; the large one is taken where there is one. Neither: the usual tile
    DESCRIBED(UITemplate);
};

struct LayOutSlotBase {
    virtual ~LayOutSlotBase() = default;
    virtual LayOutSlotType GetLayOutSlotType() const = 0;
    Text HeaderText, DevelopersCommentText;                // a series' title, or what is written on the tile; a note
    UITemplate LayOutTemplate;
    DESCRIBED(LayOutSlotBase);
};

template<LayOutSlotType type> struct LayOutSlot : LayOutSlotBase { LayOutSlotType GetLayOutSlotType() const override { return type; } };

struct OneIssueSeriesLayOutSlot : LayOutSlot<LayOutSlotType::OneIssueSeries> { DESCRIBED(OneIssueSeriesLayOutSlot); };
struct MultiIssueSeriesLayOutSlot : LayOutSlot<LayOutSlotType::MultiIssueSeries> { DESCRIBED(MultiIssueSeriesLayOutSlot); };
struct SeriesCollectionLayOutSlot : LayOutSlot<LayOutSlotType::SeriesCollection> {         // all series that have no slot of their own
    List<UITemplate> SeriesInCollection = EMPTY;           // their tiles, in turn; none: the usual one
    DESCRIBED(SeriesCollectionLayOutSlot);
};
struct SeriesComingSoonGeneric : LayOutSlot<LayOutSlotType::ComingSoonGeneric> { DESCRIBED(SeriesComingSoonGeneric); };
struct TutorialIssueLayOutSlot : LayOutSlot<LayOutSlotType::Tutorial> { DESCRIBED(TutorialIssueLayOutSlot); };
// Walks without a story
struct FreeRoamIssueLayOutSlot : LayOutSlot<LayOutSlotType::FreeRoam> { DESCRIBED(FreeRoamIssueLayOutSlot); };

struct FrontEndIssueSelectLayOut {
    static constexpr auto Path = "XML/UI/IssueScreenLayout";
    List<Own<LayOutSlotBase>> CurrentLayoutSlots = EMPTY;
    DESCRIBED(FrontEndIssueSelectLayOut);
};

// None, and reported: there is no such type
struct LayOutSlotAbstractFactory { static Own<LayOutSlotBase> CreateSlot(LayOutSlotType type); };

struct PlaceOnShelf {
    std::shared_ptr<const Series> series;      // none: the first steps, or something to come
    LayOutSlotType type{};
    Text words;                                // on a tile that stands for no series
    std::string design;                        // the tile's template; empty: the usual one
};
// Nothing for a hero without stories
std::vector<PlaceOnShelf> ArrangeShelf(const FrontEndIssueSelectLayOut& layout, const std::string& heroId);

}
