// The page on which a story is written, act by act: the comics before it, before its end and after it, the chosen panel, live, and all that
// can be chosen for it.
#pragma once
#include "game/MissionsEngine/WritersToolScene.h"
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/tools/panel_editor/WritersToolPanelEditor.h"
#include "game/tools/writers/QuenorWritersToolSceneItemDropdown.h"
#include "game/ui/UIScreenBase.h"

namespace engine { class TextField; }
class WriterToolEditorUI;
class WritersToolSceneStrip;

class QuenorWritersToolStoryUI : public UIOverlayScreenBase {
public:
    void Show() override;
    void Hide() override;
    void Back() override;                      // to all stories; asks when this one isn't saved
    void Undo();
    void Redo();
    void SaveSeries();                         // what couldn't be saved, at once
    void PreviewScene();                       // as the player sees it
    void PlayAct();                            // and all that comes after it
    void SwitchToActorsView();                 // what it is about, in place of the act's panels
    void SwitchToStoryView();                  // and back
    void ExportSequence();                     // the same comic as pictures
    void ShowKind(const std::string& kind);    // of what can be chosen: "Panel", "Hero"
    void CycleBackground(int by);              // 1: the panel's next place, -1: the one before

private:
    using Panels = std::vector<WritersToolScenePanel>;
    void Started() override;
    void Step(float) override;
    void Refresh();
    void EnableStoryPanel(bool enable);
    void RefreshHead();
    void OpenPanel(int comic, int number);
    void OnPanelTool(int comic, int number, const std::string& what);
    void OnWords(WritersToolPanelEditor::Line line);
    void OnOwnWords(int column, int row, std::string hero);
    void OnChoice(std::string id);
    void TakeComic(const std::string& id);
    void OnVariant(std::string id);
    void OnStrength(float strength);
    void OnBubble(int column, int row);
    void OnTail(int column, int row, WritersToolBubbleTail tail);
    void OnPanelSaved(std::string problem);
    void OnCharacterButton(int slot);
    void OnPreviewOver();

    WritersToolSceneType Scene(int comic) const;
    int PanelCount(int comic) const;
    WritersToolScenePanel CurrentPanel() const;
    int ChosenSlot() const { return mKind == SceneItemDropdownType::SpeechBubble ? mBubble : mSlot; }
    Tarnwick::MissionSystem::ComicPanelSequence CurrentComic() const;
    void ChangePanels(int comic, const std::function<void(Panels&)>& how);
    void ChangePanel(const std::function<void(WritersToolScenePanel&)>& how);

    List<Ref<WritersToolSceneStrip>> Strips_;  // one for each comic of the act
    Ref<WritersToolPanelEditor> PanelEditor_;
    Ref<QuenorWritersToolSceneItemDropdown> SceneItemDropdown_;
    Ref<PanelPhotographer> Photographer_;
    Ref<WriterToolEditorUI> About_;
    Ref<Object> AboutTab_;
    List<Ref<Object>> PanelPage_;       // what is there in its place
    Ref<TextField> Title_;
    Ref<Object> Acts_, Undo_, Redo_, Saved_, Player_, Cycle_;
    int mComic = 0;                            // of the act: before it, before its end, after it
    int mNumber = 0, mSlot = 0;                // of the chosen panel, and of who is chosen in it
    int mBubble = -1;                          // likewise: SceneItemKind::BubbleAt; -1: none
    bool mIsStale = false;                     // something has changed, and isn't shown yet
    int mToSave = 0;                           // so many pictures are on their way
    std::string mNews;                         // in place of "Saved", until the next change
    SceneItemDropdownType mKind{};
    DESCRIBED(QuenorWritersToolStoryUI);
};
