// The panels of one comic, side by side. Each can be dragged to another place; the chosen one has buttons that move, copy and delete it.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/WritersToolScene.h"

class PanelPhotographer;

class WritersToolSceneStrip : public Component {
public:
    // Pictures that are still right stay
    void PopulateSceneStrip(const WritersToolScene& scene, const std::vector<std::string>& owners);
    void Select(int number);                   // -1: none
    int Count() const { return int(mPanels.size()); }
    bool CanBeEmpty() const { return CanBeEmpty_; }            // not every act has such a comic

    Event<int> OnPanelEditorOpen;              // its number
    Event<int, std::string> OnPanelTool;       // which, and what to do: Left, Right, Copy, Delete, Library; Play the comic, Take another
    Event<int, int> OnPanelMoved;              // from, to
    Event<> OnNewPanel;
    Event<std::string> OnHero;                 // one of the heads beside it: who has a comic of their own, or could have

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
    int mDragged = -1, mPlace = -1;            // which one, and where it would go; -1: none is
    Vector2 mPointer;
    DESCRIBED(WritersToolSceneStrip);
};
