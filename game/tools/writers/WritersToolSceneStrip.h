// The panels of one comic, side by side. Each panel can be dragged to another place. The chosen panel has buttons to move, copy and delete
// it.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/WritersToolScene.h"

class PanelPhotographer;

class WritersToolSceneStrip : public Component {
public:
    // Shows the panels of this comic. `owners` are the heroes who have their own comic in its place. Pictures of unchanged panels are kept.
    void PopulateSceneStrip(const WritersToolScene& scene, const std::vector<std::string>& owners);
    void Select(int number);                   // marks the panel with this number as chosen, and scrolls to it; -1: no panel
    int Count() const { return int(mPanels.size()); }
    bool CanBeEmpty() const { return CanBeEmpty_; }            // true if an act doesn't need this comic

    Event<int> OnPanelEditorOpen;              // raised when a panel is chosen, with its number
    // Raised with a panel's number and the pressed tool, such as "Copy"; the tools "Play" and "Take" are for the whole comic.
    Event<int, std::string> OnPanelTool;
    Event<int, int> OnPanelMoved;              // raised with the old and the new number of a panel that was dragged
    Event<> OnNewPanel;
    Event<std::string> OnHero;                 // raised with the hero whose head was pressed, in the WritersToolOwners of this comic

private:
    void Started() override;
    void Step(float seconds) override;
    void AddPanel();
    void Drag(int number, Vector2 pointer);
    void Drop(int number);
    Ref<Object> ScenePanelsRoot_, ScenePanelTemplate_, NewPanel_;
    Ref<PanelPhotographer> Photographer_;
    bool CanBeEmpty_ = false;
    std::vector<Ref<Object>> mPanels;
    int mSelected = -1;
    int mFramesInSight = 0;                    // since the list has scrolled to the chosen panel
    // Number of the last dragged panel; the place where it would be dropped now, or -1 if no panel is being dragged.
    int mDraggedPanel = -1, mDropIndex = -1;
    Vector2 mPointer;
    DESCRIBED(WritersToolSceneStrip);
};
