// The page on which the comics of a story are written, act by act. Each act has a comic before it and one after it, and can have one before
// its last event. Shows the chosen panel as players will see it, and lists everything that can be chosen for this panel.
#pragma once
#include "engine/core/Guid.h"
#include "game/MissionsEngine/WritersToolScene.h"
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/tools/panel_editor/WritersToolPanelEditor.h"
#include "game/tools/writers/QuenorWritersToolSceneItemDropdown.h"
#include "game/ui/UIScreenBase.h"
#include <optional>

namespace engine { class TextField; }
class WriterToolEditorUI;
class WritersToolSceneStrip;

class QuenorWritersToolStoryUI : public UIOverlayScreenBase {
public:
    void Show() override;
    void Hide() override;
    void Back() override;                      // goes back to the list of stories; asks first if the open story isn't saved
    void Undo();
    void Redo();
    void SaveSeries();                         // tries again to save changes that couldn't be saved
    void PreviewScene();                       // plays the current comic, as the player sees it
    void PlayAct();                            // starts the game at the beginning of the current act
    void SwitchToActorsView();                 // shows the page "About" in place of the panels
    void SwitchToStoryView();                  // shows the panels again
    void ExportSequence();                     // saves the panels of the current comic as pictures
    void ShowKind(const std::string& kind);    // lists the choices of this kind, such as "Panel" or "Hero"
    void CycleBackground(int by);              // gives the panel the next place of the list (1), or the previous one (-1)

private:
    void Started() override;
    void Step(float) override;
    void Refresh();
    void EnableStoryPanel(bool enable);
    void RefreshHeader();
    void OpenPanel(int comic, int number);
    void OnPanelTool(int comic, int number, const std::string& tool);
    void OnWords(WritersToolPanelEditor::Line line);
    void OnOwnWords(int column, int row, std::string hero);
    void OnChoice(std::string id);
    void TakeComic(const std::string& id);
    void OnVariant(std::string id);
    void OnStrength(float strength);
    void OnBubble(int column, int row);
    void OnTail(int column, int row, WritersToolBubbleTail tail);
    void OnPanelSaved(std::string problem);
    void ShowSlot(SceneItemDropdownType kind, int slot);
    void OnPreviewOver();

    WritersToolSceneType Scene(int comic) const;
    int PanelCount(int comic) const;
    WritersToolScenePanel CurrentPanel() const;
    int ChosenSlot() const { return mKind == SceneItemDropdownType::SpeechBubble ? mBubble : mSlot; }
    Tarnwick::MissionSystem::ComicPanelSequence CurrentComic() const;
    void ChangePanel(const std::function<void(WritersToolScenePanel&)>& how);

    List<Ref<WritersToolSceneStrip>> Strips_;  // one for each comic of the act, and one for the comic after the story
    Ref<WritersToolPanelEditor> PanelEditor_;
    Ref<QuenorWritersToolSceneItemDropdown> SceneItemDropdown_;
    Ref<PanelPhotographer> Photographer_;
    Ref<WriterToolEditorUI> About_;
    Ref<Object> AboutTab_;
    List<Ref<Object>> PanelPage_;              // objects that are hidden while About_ is visible
    Ref<TextField> Title_;
    Ref<Object> Acts_, Undo_, Redo_, Saved_, Player_;
    Ref<Object> PlaceArrows_;                  // buttons for the previous and the next background
    std::optional<Guid> mShownStory;
    int mComic = 0;                            // index of the current comic: before the act, before its end, after it, after the story
    int mNumber = 0, mSlot = 0;                // index of the chosen panel; number of its chosen character or thing
    int mBubble = -1;                          // number of the chosen speech bubble, from SceneItemKind::BubbleAt; -1: no bubble
    bool mIsStale = false;                     // true if something has changed that the page doesn't show yet
    int mUnsavedPictures = 0;
    std::string mStatus;                       // message that the page shows in place of "Saved" until the next change
    SceneItemDropdownType mKind{};
    DESCRIBED(QuenorWritersToolStoryUI);
};
