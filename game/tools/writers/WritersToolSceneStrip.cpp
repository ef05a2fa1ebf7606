#include "game/tools/writers/WritersToolSceneStrip.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "engine/screen/Screen.h"
#include "engine/screen/ScrollList.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/kernel/HiddenCopy.h"
#include "game/tools/writers/PanelPhotographer.h"
#include "game/tools/writers/WritersToolHandle.h"
#include "game/tools/writers/WritersToolOwners.h"
#include <algorithm>
#include <cmath>

DESCRIBE(WritersToolSceneStrip, REQUIRED(ScenePanelsRoot_), REQUIRED(ScenePanelTemplate_), REQUIRED(NewPanel_), REQUIRED(Photographer_),
    MEMBER(CanBeEmpty_))

void WritersToolSceneStrip::Started() {
    NewPanel_->get<Button>()->OnClick.add(this, [this] { OnNewPanel(); });
    object().find("Heading")->findBelow<WritersToolOwners>(Find::All)->OnHero.add(this, [this](std::string hero) { OnHero(hero); });
    object().find("Heading/PlayComic")->get<Button>()->OnClick.add(this, [this] { OnPanelTool(0, "Play"); });
    object().find("Heading/TakeComic")->get<Button>()->OnClick.add(this, [this] { OnPanelTool(0, "Take"); });
}

void WritersToolSceneStrip::AddPanel() {
    int number = Count();
    auto panel = copyHidden(ScenePanelTemplate_, ScenePanelsRoot_);
    panel->name = "Panel" + std::to_string(number + 1);
    panel->find("Number")->findBelow<Label>(Find::All)->text = std::to_string(number + 1);
    auto handle = panel->get<WritersToolHandle>();
    panel->get<Button>()->OnClick.add(this, [this, number, handle] {
        OnPanelEditorOpen(number);
        handle->Clicked({}); // passes the click on to the handle, which has to notice double clicks, but gets no clicks itself
    });
    handle->OnMove.add(this, [this, number](Vector2 pointer) { Drag(number, pointer); });
    handle->OnRelease.add(this, [this, number] { Drop(number); });
    handle->OnDoubleClick.add(this, [this, number] { OnPanelTool(number, "Library"); });
    for (auto& tool : panel->find("Tools")->children())
        tool->get<Button>()->OnClick.add(this, [this, number, what = tool->name] { OnPanelTool(number, what); });
    panel->setActive(true);
    mPanels.push_back(panel);
    NewPanel_->setSiblingIndex(int(ScenePanelsRoot_->childCount()));
}

// Moves the panel to the place under the mouse. The other panels move aside immediately.
void WritersToolSceneStrip::Drag(int number, Vector2 pointer) {
    auto at = screen().toWorld(*ScenePanelsRoot_, pointer);
    if (!at || number >= Count()) return;
    auto& panel = *mPanels[std::size_t(number)];
    float width = panel.transform.rectangle().size.x + ScenePanelsRoot_->get<HorizontalLayout>()->spacing;
    float x = ScenePanelsRoot_->transform.toLocal(*at).x - ScenePanelsRoot_->transform.rectangle().min.x;
    mDropIndex = std::clamp(int(std::floor(x / width)), 0, Count() - 1);
    mDraggedPanel = number;
    mPointer = pointer;
    panel.setSiblingIndex(mDropIndex);
    panel.find("Tools")->setActive(false);
    panel.find("Chosen")->setActive(true);
}

// Scrolls the list to a newly chosen panel, and while a panel is dragged near the edge of the screen.
void WritersToolSceneStrip::Step(float seconds) {
    constexpr float edge = 140, pace = 8;
    constexpr int enough = 3;                  // a new panel needs some frames to reach its place
    if (mSelected >= 0 && mSelected < Count() && mFramesInSight < enough) {
        bool isInSight = object().findAbove<ScrollList>()->bringIntoSight(*mPanels[std::size_t(mSelected)], seconds);
        mFramesInSight = isInSight ? mFramesInSight + 1 : 0;
    }
    auto list = mDropIndex >= 0 ? object().findAbove<ScrollList>() : nullptr;
    float pull = std::min(0.f, mPointer.x - edge) + std::max(0.f, mPointer.x - screen().size().x + edge);
    if (!list || pull == 0 || !list->canScroll()) return;
    float room = list->content->transform.rectangle().size.x - list->transform().rectangle().size.x;
    list->setPosition({std::clamp(list->position().x + pull * pace * seconds / room, 0.f, 1.f), 0});
    Drag(mDraggedPanel, mPointer);
}

void WritersToolSceneStrip::Drop(int number) {
    int newIndex = std::exchange(mDropIndex, -1);
    if (newIndex < 0 || number >= Count()) return;
    mPanels[std::size_t(number)]->setSiblingIndex(number);
    Select(mSelected);
    if (newIndex != number) OnPanelMoved(number, newIndex);
}

void WritersToolSceneStrip::PopulateSceneStrip(const WritersToolScene& scene, const std::vector<std::string>& owners) {
    while (mPanels.size() > scene.ScenePanels.size()) {
        mPanels.back()->destroy();
        mPanels.pop_back();
    }
    while (mPanels.size() < scene.ScenePanels.size()) AddPanel();
    for (auto* tool : {"Heading/PlayComic", "Heading/TakeComic"}) object().find(tool)->setActive(Count() > 0);
    auto heads = object().find("Heading")->findBelow<WritersToolOwners>(Find::All);
    heads->Show(owners, "comic");
    heads->object().setActive(Count() > 0 || !owners.empty());
    std::size_t i = 0;
    for (auto& [number, panel] : scene.ScenePanels)
        Photographer_->Show(SequenceCreator::GetComicPanel(panel), mPanels[i++]->find("Picture")->get<Image>());
    Select(mSelected);
}

void WritersToolSceneStrip::Select(int number) {
    if (std::exchange(mSelected, number) != number) mFramesInSight = 0;
    for (int i = 0; i < Count(); ++i) {
        auto& panel = *mPanels[std::size_t(i)];
        panel.find("Chosen")->setActive(i == number);
        panel.find("Tools")->setActive(i == number);
        panel.find("Tools/Left")->get<Button>()->isInteractable = i > 0;
        panel.find("Tools/Right")->get<Button>()->isInteractable = i + 1 < Count();
        panel.find("Tools/Delete")->get<Button>()->isInteractable = CanBeEmpty_ || Count() > 1;
    }
}
