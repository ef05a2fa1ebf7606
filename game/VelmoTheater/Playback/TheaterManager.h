// Plays comic strips, panel by panel. A tap shows the panel's next speech bubble, and after the last one the next panel; while that one
// comes in, taps don't count. After the last panel OnFinishEvents is raised, once; also when a strip had nothing to show.
//
//   co_await scenes->LoadSceneAdditivelyAsync(VelmoSceneManager::VelmoTheatre);
//   TheaterManager::Get()->OnFinishEvents.add(this, &Story::GoOn);
//   TheaterManager::Get()->LoadTheater(strip, false);
//
// It lives as long as its scene. Most callers use TheaterSession, which does all of that.
//
// Three panels are ready at a time: the one on the screen and the two after it.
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
    using Strip = std::shared_ptr<ComicPanelSequence>;         // the caller's own: what is added in play is added to it

    void LoadTheater(Strip sequence, bool isSkippable);
    // Of panels with the same id only the first plays; its first panel speaks all at once
    void LoadPACTheater(const PACPanelSequence& sequence);
    void StartDemo();                          // one panel, for makers: it shows what a comic is made of
    void CleanTheater();
    void ClearAllActivePanels();

    Event<> OnStartTheater, OnNextPanelEvent, OnFinishEvents, OnReadyToCloseEvent;
    Event<> OnDisplayAllDialogEvent;           // for the writers tool

    void OnUserClick();                        // one tap
    void ForceSkipPanel() { OnUserClick(); }
    void ForceMoveToNextPanel() { ShowNextPanel(); }           // shows the current one again, with its next bubble
    void SkipTheater() { OnFinishEvents(); }
    void OnClickExitButton() { SkipTheater(); }
    void PauseTheater() { mPause = true; }
    void UnpauseTheater() { mPause = false; }
    void ActivateUserInput();
    void DeactivateUserInput() { mAllowInput = false; }

    void AddAdditionalPanelInRuntime(const ComicPanel& panel);
    void AddAdditionalPanelsInRuntime(const ComicPanelSequence& panels);

    std::string ActivePanelID() const;
    Ref<TheaterActiveComicPanel> ActivePanel() const { return mCurrentlyActivePanel; }
    std::size_t LoadedPanels() const { return mLoadedPanels.size(); }
    std::shared_ptr<const TheaterComicPanelDesignDataCollection> TheaterPanelDesignerData() const;

    // Hidden, in no panel yet; none, with an error, when there is no such template.
    static Ref<TheaterComicPanelCharacterBase> LoadCharacterFromResource(const std::string& id);
    static Ref<Object> LoadPropFromResource(const std::string& id);
    static Ref<Object> LoadBackground3DFromResource(const std::string& id);

    bool EditorAutoRunMode = false;            // taps by itself
    bool UseLocalizedText() const { return UseLocalizedText_; }                // what TheaterComicPanelDialogs.h shows are keys

private:
    static constexpr int mNumPanels = 3;
    static constexpr float autoRuntimeGap = 0.2f;

    void Created() override;
    void Enabled() override { ClearAllActivePanels(); }
    void Started() override;
    void Step(float seconds) override;

    void Begin(Strip sequence);
    void ShowFirstPanel();
    void ComeIn();
    void SetWorldVisible(bool isVisible);
    Routine FinishEmptyStrip();
    void RefillLoadedPanelList();
    void HideCurrentPanel();
    void UnloadCurrentPanel();
    void ShowNextPanel();
    bool IsLastPanel() const;

    Ref<Object> ActivePanelsRoot_, ExitButton_;
    Ref<Camera> Camera_;
    Ref<Object> TapHint_;                      // seen when nobody has touched the comic for a while; may be none
    Ref<ComicPage> Page_;                      // keeps pictures of the panels that were read; may be none

    Strip mActiveSequence;
    std::vector<Ref<TheaterActiveComicPanel>> mLoadedPanels;   // from the current one on
    Ref<TheaterActiveComicPanel> mCurrentlyActivePanel;
    int mCurrentlyActivePanelIndex = 0;        // of the one on the screen, or of the one that comes
    bool UseLocalizedText_ = false;
    bool mAllowInput = false, mPause = false, mIsPACStrip = false;
    float autoRunTimeCount = 0, mUntouched = 0;                // seconds
    DESCRIBED(TheaterManager);
};
