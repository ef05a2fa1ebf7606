// The first page of the writers' tool. Stories are written on another page (QuenorWritersToolStoryUI).
#pragma once
#include "engine/core/Guid.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/UIViewBase.h"

namespace engine { class Button; class Label; class TextField; }
class PanelPhotographer;
struct WritersToolError;

// Lists all stories, each with its cover, a summary, and its cast. A press on a story opens it. To begin a new story, the writer only has
// to type a title. Drafts can be deleted, and restored. Other stories can't be deleted, because players may have saved games in them.
class QuenorWritersToolUI : public UIOverlayScreenBase {
public:
    void Show() override;

private:
    void Started() override;
    void PopulateSeriesList();
    void ShowError(const WritersToolError& error);             // shows the error until the list is refreshed
    void OpenStory(const Guid& id);
    Ref<Object> ListRoot_, ListItemTemplate_;
    Ref<PanelPhotographer> Photographer_;
    Ref<TextField> NewTitle_;
    Ref<Button> NewStory_, Restore_;
    Ref<Label> Deleted_;
    DESCRIBED(QuenorWritersToolUI);
};
