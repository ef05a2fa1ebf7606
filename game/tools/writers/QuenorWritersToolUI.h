// The writers' tool: all stories, and the page on which one is written (QuenorWritersToolStoryUI).
#pragma once
#include "game/ui/UIScreenBase.h"
#include "game/ui/UIViewBase.h"

class PanelPhotographer;

// All stories, each with its cover, what it is about and who plays in it. Pressing one opens it.
class QuenorWritersToolSeriesList : public UIOverlayScreenBase {
public:
    void Show() override;

private:
    void PopulateSeriesList();
    Ref<Object> ListRoot_, ListItemTemplate_;
    Ref<PanelPhotographer> Photographer_;
    DESCRIBED(QuenorWritersToolSeriesList);
};
