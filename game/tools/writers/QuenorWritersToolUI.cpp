#include "game/tools/writers/QuenorWritersToolUI.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/Series.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/kernel/HiddenCopy.h"
#include "game/tools/writers/PanelPhotographer.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "game/tools/writers/QuenorWritersToolSceneItemDropdown.h"

DESCRIBE(QuenorWritersToolSeriesList, BASE(UIOverlayScreenBase), REQUIRED(ListRoot_), REQUIRED(ListItemTemplate_), REQUIRED(Photographer_))

void QuenorWritersToolSeriesList::Show() {
    UIOverlayScreenBase::Show();
    PopulateSeriesList();
}

void QuenorWritersToolSeriesList::PopulateSeriesList() {
    std::vector<std::shared_ptr<const Series>> stories;
    for (auto& [id, series] : SeriesCollection::Library()->Series) if (!series->IsFreeRoam) stories.push_back(series);         // a walk has no comics to write
    fill(ListRoot_, ListItemTemplate_, stories, [this](Object& item, auto& series) {
        item.name = series->Title;
        dressSeriesCover(*item.find("Cover"), series->Title, series->Hero);
        item.find("Title")->get<Label>()->text = series->Title;
        item.find("About")->get<Label>()->text = series->Synopsis;
        const Text* cast[] = {&series->Hero, &series->SelectedMastermind, &series->SelectedHenchmen};
        for (std::size_t i = 0; i < std::size(cast); ++i) Photographer_->ShowHead(CastMember(*cast[i]).figure, item.find("Cast")->child(i).find("Head")->get<Image>());
        item.get<Button>()->OnClick.add(this, [this, id = series->UniqueID] {
            QuenorWritersToolDataHandler::Get()->LoadSeries(id);
            mViewBaseContainer->ShowScreen(EnumName("Story"));
        });
    });
}
