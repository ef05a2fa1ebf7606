// Plays comic strips, panel by panel. A tap shows the panel's next speech bubble or, after the last bubble, the next panel. Taps are
// ignored while a panel appears. After the last panel, OnFinishEvents is called once, also for an empty strip. If the last panel has
// UseReadyToCloseTrigger, OnReadyToCloseEvent is called instead, and the panel stays visible.
//
//   co_await scenes->LoadSceneAdditivelyAsync(VelmoSceneManager::VelmoTheatre);
//   TheaterManager::Get()->OnFinishEvents.add(this, &Story::Continue);
//   TheaterManager::Get()->LoadTheater(strip, false);
//
// This manager exists as long as its scene. TheaterSession does these three steps for its callers.
//
// Three panels are loaded at a time: the visible one and the next two.
#pragma once
#include "game/VelmoTheater/Assembly/PACPanelSequence.h"
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Camera; }
class ComicPage;
class TheaterActiveComicPanel;
class TheaterComicPanelCharacterBase;

class TheaterManager : public VelmoSingleton<TheaterManager> {
public:
    using ComicPanel = Tarnwick::MissionSystem::ComicPanel;
    using ComicPanelSequence = Tarnwick::MissionSystem::ComicPanelSequence;
    using PACPanelSequence = Tarnwick::MissionSystem::PACPanelSequence;
    using Strip = std::shared_ptr<ComicPanelSequence>;         // shared with the caller, who can add panels while the strip plays

    void LoadTheater(Strip sequence, bool isSkippable);
    // Plays a round of the card game. If several panels have the same id, only the first one is played. In the strip's first panel, all
    // speech bubbles appear at the same time.
    void LoadPACTheater(const PACPanelSequence& sequence);
    void StartDemo();                          // for developers: plays a single panel that shows what comics can contain
    void CleanTheater();
    void ClearAllActivePanels();

    Event<> OnStartTheater, OnNextPanelEvent, OnFinishEvents, OnReadyToCloseEvent;
    Event<> OnDisplayAllDialogEvent;           // never raised

    void OnUserClick();                        // handles one tap
    void GoOn();                               // leaves the visible panel: shows the next one or, after the last one, ends the comic
    void ForceSkipPanel() { OnUserClick(); }
    void ForceMoveToNextPanel() { ShowNextPanel(); }           // in fact shows the current panel again, from its first bubble
    void SkipTheater() { OnFinishEvents(); }
    void OnClickExitButton() { SkipTheater(); }
    void PauseTheater() { mPause = true; }
    void UnpauseTheater() { mPause = false; }
    void ActivateUserInput();
    void DeactivateUserInput() { mAllowInput = false; }

    void AddAdditionalPanelInRuntime(const ComicPanel& panel);
    void AddAdditionalPanelsInRuntime(const ComicPanelSequence& panels);

    std::string ActivePanelID() const;
    float ReadingSeconds() const;              // how long a child needs to read the newest text, or an adult to read it aloud
    Ref<TheaterActiveComicPanel> ActivePanel() const { return mCurrentlyActivePanel; }
    std::size_t LoadedPanels() const { return mLoadedPanels.size(); }
    std::shared_ptr<const TheaterComicPanelDesignDataCollection> TheaterPanelDesignerData() const;

    // These functions load a template. The new object is hidden, and not yet part of a panel. If there is no such template, an error is
    // logged, and null is returned.
    static Ref<TheaterComicPanelCharacterBase> LoadCharacterFromResource(const std::string& id);
    static Ref<Object> LoadPropFromResource(const std::string& id);
    static Ref<Object> LoadBackground3DFromResource(const std::string& id);

    bool EditorAutoRunMode = false;            // true: simulates taps, so that comics play by themselves
    bool UseLocalizedText() const { return UseLocalizedText_; } // true if texts in TheaterComicPanelDialogs.h are translation keys

private:
    static constexpr int mNumPanels = 3;
    static constexpr float autoRuntimeGap = 0.2f;

    void Created() override;
    void Enabled() override { ClearAllActivePanels(); }
    void Started() override;
    void Step(float seconds) override;

    void Begin(Strip sequence);
    void ShowFirstPanel();
    void ShowLoadedPanel();
    void SetWorldVisible(bool isVisible);
    Routine FinishEmptyStrip();
    void RefillLoadedPanelList();
    void HideCurrentPanel() { mPanelChange = start(ReplaceCurrentPanel()); }
    Routine ReplaceCurrentPanel();
    void UnloadCurrentPanel();
    void ShowNextPanel();
    bool IsLastPanel() const;

    Ref<Object> ActivePanelsRoot_, ExitButton_;
    Ref<Camera> Camera_;
    Ref<Object> TapHint_;                      // tells the player to tap; visible after some time without a tap; can be null
    Ref<ComicPage> Page_;                      // shows pictures of the panels that were read; can be null

    Strip mActiveSequence;
    std::vector<Ref<TheaterActiveComicPanel>> mLoadedPanels;   // the current panel and the next ones
    Ref<TheaterActiveComicPanel> mCurrentlyActivePanel;
    Ref<Run> mPanelChange;                     // the routine that replaces the current panel by the next one
    int mCurrentlyActivePanelIndex = 0;        // index of the visible panel; while the panel changes, index of the next one
    bool UseLocalizedText_ = false;
    bool mAllowInput = false, mPause = false, mIsPACStrip = false;
    float autoRunTimeCount = 0, mIdleSeconds = 0;              // seconds since the latest simulated tap, and seconds without a tap
    DESCRIBED(TheaterManager);
};
