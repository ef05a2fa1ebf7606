// The panels of one comic, side by side. The chosen one has the buttons that move, copy and delete it.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/WritersToolScene.h"

class PanelPhotographer;

class WritersToolSceneStrip : public Component {
public:
    void PopulateSceneStrip(const WritersToolScene& scene);    // pictures that are still right stay
    void Select(int number);                   // -1: none
    int Count() const { return int(mPanels.size()); }

    Event<int> OnPanelEditorOpen;              // its number
    Event<int, std::string> OnPanelTool;       // the number, and what to do: Left, Right, Copy, Delete
    Event<> OnNewPanel;

private:
    void Started() override;
    void AddPanel();
    Ref<Object> ScenePanelsRoot_, ScenePanelTemplate_, NewPanel_;
    Ref<PanelPhotographer> Photographer_;
    std::vector<Ref<Object>> mPanels;
    int mSelected = -1;
    DESCRIBED(WritersToolSceneStrip);
};
