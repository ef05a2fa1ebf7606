// The writers' tool: all stories, and the page on which one is written (QuenorWritersToolStoryUI).
#pragma once
#include "engine/core/Guid.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/UIViewBase.h"

namespace engine { class Button; class Label; class TextField; }
class PanelPhotographer;
struct WritersToolError;

// All stories, each with its cover, what it is about and who plays in it. Pressing one opens it. New ones begin with their title. Drafts
// can be deleted, and come back when that was wrong; what players know can't, as their saved games go on in it.
class QuenorWritersToolUI : public UIOverlayScreenBase {
public:
    void Show() override;

private:
    void Started() override;
    void PopulateSeriesList();
    void ShowError(const WritersToolError& error);             // until the list is filled anew
    void OpenStory(const Guid& id);
    Ref<Object> ListRoot_, ListItemTemplate_;
    Ref<PanelPhotographer> Photographer_;
    Ref<TextField> NewTitle_;
    Ref<Button> NewStory_, Restore_;
    Ref<Label> Deleted_;
    DESCRIBED(QuenorWritersToolUI);
};
