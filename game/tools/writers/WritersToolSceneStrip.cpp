#include "game/tools/writers/WritersToolSceneStrip.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/kernel/HiddenCopy.h"
#include "game/tools/writers/PanelPhotographer.h"

DESCRIBE(WritersToolSceneStrip, REQUIRED(ScenePanelsRoot_), REQUIRED(ScenePanelTemplate_), REQUIRED(NewPanel_), REQUIRED(Photographer_))

void WritersToolSceneStrip::Started() { NewPanel_->get<Button>()->OnClick.add(this, [this] { OnNewPanel(); }); }

void WritersToolSceneStrip::AddPanel() {
    int number = Count();
    auto panel = copyHidden(ScenePanelTemplate_, ScenePanelsRoot_);
    panel->name = "Panel" + std::to_string(number + 1);
    panel->find("Number")->findBelow<Label>(Find::All)->text = std::to_string(number + 1);
    panel->get<Button>()->OnClick.add(this, [this, number] { OnPanelEditorOpen(number); });
    for (auto& tool : panel->find("Tools")->children())
        tool->get<Button>()->OnClick.add(this, [this, number, what = tool->name] { OnPanelTool(number, what); });
    panel->setActive(true);
    mPanels.push_back(panel);
    NewPanel_->setSiblingIndex(int(ScenePanelsRoot_->childCount()));
}

void WritersToolSceneStrip::PopulateSceneStrip(const WritersToolScene& scene) {
    while (mPanels.size() > scene.ScenePanels.size()) {
        mPanels.back()->destroy();
        mPanels.pop_back();
    }
    while (mPanels.size() < scene.ScenePanels.size()) AddPanel();
    std::size_t i = 0;
    for (auto& [number, panel] : scene.ScenePanels) Photographer_->Show(SequenceCreator::GetComicPanel(panel), mPanels[i++]->find("Picture")->get<Image>());
    Select(mSelected);
}

void WritersToolSceneStrip::Select(int number) {
    mSelected = number;
    for (int i = 0; i < Count(); ++i) {
        auto& panel = *mPanels[std::size_t(i)];
        panel.find("Chosen")->setActive(i == number);
        panel.find("Tools")->setActive(i == number);
        panel.find("Tools/Left")->get<Button>()->isInteractable = i > 0;
        panel.find("Tools/Right")->get<Button>()->isInteractable = i + 1 < Count();
        panel.find("Tools/Delete")->get<Button>()->isInteractable = Count() > 1;
    }
}
