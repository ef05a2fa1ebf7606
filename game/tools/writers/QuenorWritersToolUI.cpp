// The first page of the writers' tool. Stories are written on another page (QuenorWritersToolStoryUI).
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/TextField.h"
#include "game/MissionsEngine/Series.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/StringExtensions.h"
#include "game/tools/writers/CastAndThings.h"
#include "game/tools/writers/PanelPhotographer.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "game/tools/writers/Tryout.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/UIViewBase.h"
#include <algorithm>

static bool isDraft(const std::shared_ptr<const Series>& series) { return series->Availability != Availability::Available; }

// Lists all stories, each with its cover, a summary, and its cast. A press on a story opens it. To begin a new story, the writer only has
// to type a title. Drafts can be deleted, and restored. Other stories can't be deleted, because players may have saved games in them.
class QuenorWritersToolUI : public UIOverlayScreenBase {
public:
    void Show() override {
        UIOverlayScreenBase::Show();
        EditedStory()->ReadStories();
        EditedStory()->TakeGivenSeries();
        PopulateSeriesList();
        if (auto id = Tryout::TakeTriedOutStory()) OpenStory(*id);
    }

private:
    void Started() override {
        NewStory_->OnClick.add(this, [this] {
            auto title = NewTitle_->text();
            if (EditedStory()->IsUntitled(title)) {
                ShowError(WritersToolErrors::NoTitleOnPreviewError);
                return NewTitle_->select();
            }
            EditedStory()->CreateNewSeries(title);
            if (!EditedStory()->Problem().empty()) PopulateSeriesList();
        });
        NewTitle_->OnSubmit.add(this, [this](const std::string&) { NewStory_->OnClick(); });
        Restore_->OnClick.add(this, [] { EditedStory()->RestoreSeries(); });
        EditedStory()->IssueDelete.add(this, &QuenorWritersToolUI::PopulateSeriesList);
        EditedStory()->IssueCreated.add(this, [this] {
            NewTitle_->setQuietly("");
            mViewBaseContainer->ShowScreen(EnumName("Story"));
        });
    }

    void PopulateSeriesList() {
        auto deleted = EditedStory()->DeletedTitle(), problem = EditedStory()->Problem(), news = EditedStory()->News();
        auto message = !news.empty() ? news
            : deleted.empty() ? "Select an Issue to edit or create a new one" : "\"" + deleted + "\" is deleted.";
        Deleted_->text = problem.empty() ? message : problem;
        Deleted_->colour = Colour::of(problem.empty() ? "#6a5c86" : "rust");
        Restore_->object().setActive(!deleted.empty());
        std::vector<std::shared_ptr<const Series>> stories;
        // Leaves out free roam, because the tool can't open these walks through the city.
        for (auto& [id, series] : SeriesCollection::Library()->Series) if (!series->IsFreeRoam) stories.push_back(series);
        std::ranges::stable_partition(stories, isDraft);       // drafts come first
        fill(ListRoot_, ListItemTemplate_, stories, [this](Object& item, auto& series) {
            item.name = series->Title;
            dressSeriesCover(*item.find("Cover"), series->Title, series->Hero);
            item.find("Title")->get<Label>()->text = series->Title;
            item.find("About")->get<Label>()->text = series->Synopsis;
            const Text* cast[] = {&series->Hero, &series->SelectedMastermind, &series->SelectedHenchmen};
            for (std::size_t i = 0; i < std::size(cast); ++i)
                Photographer_->ShowHead(CastMember(*cast[i]).figure, item.find("Cast")->child(i).find("Head")->get<Image>());
            item.find("Draft")->setActive(isDraft(series));
            item.find("Tools/Delete")->setActive(isDraft(series));
            item.get<Button>()->OnClick.add(this, [this, id = series->UniqueID] { OpenStory(id); });
            item.find("Tools/Copy")->get<Button>()->OnClick.add(this, [this, id = series->UniqueID] {
                if (!EditedStory()->LoadSeries(id)) return PopulateSeriesList();
                EditedStory()->SaveCurrentSeriesAsNew();
                if (!EditedStory()->Problem().empty()) PopulateSeriesList();
            });
            item.find("Tools/Give")->get<Button>()->OnClick.add(this, [this, id = series->UniqueID] {
                EditedStory()->GiveSeries(id);
                PopulateSeriesList();
            });
            item.find("Tools/Delete")->get<Button>()->OnClick.add(this, [this, id = series->UniqueID] {
                if (!EditedStory()->LoadSeries(id)) return PopulateSeriesList();
                EditedStory()->DeleteCurrentSeries();
                if (!EditedStory()->Problem().empty()) PopulateSeriesList();
            });
        });
    }

    // Shows the error until the list is refreshed.
    void ShowError(const WritersToolError& error) {
        Deleted_->text = StringExtensions::ToUpper(error.ErrorTitle) + "\n" + error.ErrorDetails + ". " + error.ErrorSolution;
        Deleted_->colour = Colour::of("rust");
    }
    void OpenStory(const Guid& id) {
        if (!EditedStory()->LoadSeries(id)) return PopulateSeriesList();
        mViewBaseContainer->ShowScreen(EnumName("Story"));
    }
    Ref<Object> ListRoot_, ListItemTemplate_;
    Ref<PanelPhotographer> Photographer_;
    Ref<TextField> NewTitle_;
    Ref<Button> NewStory_, Restore_;
    Ref<Label> Deleted_;
    DESCRIBED(QuenorWritersToolUI);
};

DESCRIBE(QuenorWritersToolUI, BASE(UIOverlayScreenBase), REQUIRED(ListRoot_), REQUIRED(ListItemTemplate_), REQUIRED(Photographer_),
    REQUIRED(NewTitle_), REQUIRED(NewStory_), REQUIRED(Restore_), REQUIRED(Deleted_))
