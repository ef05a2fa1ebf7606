#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "game/VelmoTheater/Panel/ComicPage.h"
#include "game/VelmoTheater/Panel/DialogLocation.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelDialogs.h"
#include "game/VelmoTheater/Playback/TheaterUserInputHandler.h"
#include "game/VelmoTheater/Playback/TheatreCameraTransitions.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/VelmoTheater/Rig.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/VelmoUtils.h"
#include "game/world/camera/CameraManager.h"
#include <algorithm>

using namespace Tarnwick::MissionSystem;

DESCRIBE(TheaterUserInputHandler)
DESCRIBE(TheaterManager, MEMBER(ActivePanelsRoot_), MEMBER(ExitButton_), MEMBER(Camera_), MEMBER(Page_), MEMBER(TapHint_),
    MEMBER(EditorAutoRunMode), MEMBER(UseLocalizedText_), OPERATION(OnClickExitButton))

namespace {

Ref<Object> loadHidden(const std::string& path) {
    auto original = hasResource(path, ".xml") ? loadTemplate(path) : nullptr;
    if (!original) {
        logError("The comic theater has no template " + path);
        return nullptr;
    }
    return copyHidden(original);
}

ComicPanelSequence toStrip(const PACPanelSequence& from) {
    ComicPanelSequence strip;
    for (auto& panel : from.Panels) {
        if (std::ranges::any_of(strip.ComicPanels, [&](auto& known) { return known.TypeOfPanel == panel.TypeOfPanel; })) continue;
        auto& copy = strip.ComicPanels.emplace_back();
        copy.TypeOfPanel = panel.TypeOfPanel;
        for (auto& id : panel.Characters) copy.Characters.push_back(id);
        for (auto& id : panel.Props) copy.Props.push_back(id);
        copy.Background = panel.BackGroundID;
        copy.OverriddenBackgroundId = panel.PlaceId;
        for (auto& line : panel.PanelDialogs) copy.ComicPanelDialogCollection.push_back({line.RowId, line.SetId, line.Text, line.Type});
    }
    return strip;
}

}

void TheaterUserInputHandler::Step(float seconds) {
    mTimtCount -= seconds;
    if (input().wentDown()) mIsTouched = !LoadingScreen::IsCovering();
    if (mTimtCount > 0 || !input().wentUp() || !std::exchange(mIsTouched, false)) return;
    mTimtCount = TimeLimit;
    OnClickMouseButton();
}

// ---- loading the contents of panels

Ref<TheaterComicPanelCharacterBase> TheaterManager::LoadCharacterFromResource(const std::string& id) {
    auto object = loadHidden("VelmoTheater/Characters/" + id);
    auto character = object ? object->get<TheaterComicPanelCharacterBase>() : nullptr;
    if (character) character->UniqueCharacterId = id;
    else if (object) object->destroy();
    return character;
}
Ref<Object> TheaterManager::LoadPropFromResource(const std::string& id) { return loadHidden("VelmoTheater/Props/" + id); }
Ref<Object> TheaterManager::LoadBackground3DFromResource(const std::string& id) { return loadHidden("VelmoTheater/Backgrounds/3D/" + id); }

std::shared_ptr<const TheaterComicPanelDesignDataCollection> TheaterManager::TheaterPanelDesignerData() const {
    return ResourceContainer::GetPanelDesignData();
}

// ---- starting a comic

void TheaterManager::Created() {
    VelmoSingleton::Created();
    if (ExitButton_) ExitButton_->setActive(false);
}

void TheaterManager::Started() {
    if (auto taps = object().get<TheaterUserInputHandler>()) taps->OnClickMouseButton.add(this, &TheaterManager::OnUserClick);
}

void TheaterManager::LoadTheater(Strip sequence, bool isSkippable) {
    if (ExitButton_) ExitButton_->setActive(isSkippable);
    if (Camera_) Camera_->setEnabled(true);
    mIsPACStrip = false;
    Begin(std::move(sequence));
    ShowFirstPanel();
}

void TheaterManager::LoadPACTheater(const PACPanelSequence& sequence) {
    mIsPACStrip = true;
    Begin(std::make_shared<ComicPanelSequence>(toStrip(sequence)));
    ShowFirstPanel();
}

void TheaterManager::StartDemo() {
    auto strip = std::make_shared<ComicPanelSequence>();
    auto& panel = strip->ComicPanels.emplace_back();
    panel.TypeOfPanel = "ComicPanel_Trip";
    panel.TimeOfDay = PartOfTheDay::Evening;
    panel.Characters = {rigOf("tovira")};
    panel.OverriddenBackgroundId = "StreetEvening";
    panel.EnterTransition = own<ComicPanelTransition>(CameraTransition::LetterBox, TransitionDirection::Right);
    panel.ExitTransition = own<ComicPanelTransition>(CameraTransition::LetterBox, TransitionDirection::Left);
    int row = 0;
    for (auto* words : {"The first bubble.", "The second one.", "And the last."})
        panel.ComicPanelDialogCollection.push_back({row == 1, row == 2, words, QuenorSpeechBubbleType::CaptionThought}), ++row;
    LoadTheater(strip, false);

    ConversationSubtitlePanelDialog words(0, "Pim", "And this is a subtitle.");
    words.SpeakerCharacterModel = rigOf("pim");
    for (auto& subtitle : mCurrentlyActivePanel->object().findAllBelow<TheaterComicPanelDialogBase>(Find::All)) {
        subtitle->SetupTheaterDialog(words, *mCurrentlyActivePanel);
        subtitle->ShowDialog();
    }
}

void TheaterManager::Begin(Strip sequence) {
    SetWorldVisible(false);
    OnStartTheater();
    ClearAllActivePanels();
    mActiveSequence = sequence ? std::move(sequence) : std::make_shared<ComicPanelSequence>();
    mCurrentlyActivePanelIndex = 0;
    if (Page_) Page_->Clear(int(mActiveSequence->ComicPanels.size()));
    RefillLoadedPanelList();
}

void TheaterManager::ShowFirstPanel() {
    if (mLoadedPanels.empty()) {
        logError("TheaterManager mLoadedPanels is null or mLoadedPanels.Count  == 0. So we returning early. ");
        start(FinishEmptyStrip());
        return;
    }
    mCurrentlyActivePanel = mLoadedPanels.front();
    // Waits until the loading screen has gone, so that the player sees the panel's animation.
    if (LoadingScreen::IsCovering()) LoadingScreen::Get()->OnLoadComplete.add(this, &TheaterManager::ShowLoadedPanel);
    else ShowLoadedPanel();
}

void TheaterManager::ShowLoadedPanel() {
    if (!mCurrentlyActivePanel || mCurrentlyActivePanel->object().isSwitchedOn()) return; // the panel was closed, or is already visible
    mCurrentlyActivePanel->ShowPanel(true);
    auto& dialogs = mCurrentlyActivePanel->GetDialogHandler();
    if (mIsPACStrip) dialogs.ShowAllDialogue();
    else dialogs.ProceedToNextDialog();
}

// Waits for a frame, because some callers subscribe to OnFinishEvents only after they have started the comic.
Routine TheaterManager::FinishEmptyStrip() {
    co_await nextFrame();
    SetWorldVisible(true);
    OnFinishEvents();
}

void TheaterManager::SetWorldVisible(bool isVisible) { if (auto cameras = CameraManager::Get()) cameras->SetLight(isVisible); }

// ---- playing

void TheaterManager::ActivateUserInput() {
    mAllowInput = true;
    if (mCurrentlyActivePanel) mCurrentlyActivePanel->StartAmbientAudio();
}

bool TheaterManager::IsLastPanel() const { return mCurrentlyActivePanelIndex + 1 >= int(mActiveSequence->ComicPanels.size()); }

void TheaterManager::OnUserClick() {
    mIdleSeconds = 0;
    if (mLoadedPanels.empty() || !mAllowInput || mPause || !mCurrentlyActivePanel) return;
    auto& dialogs = mCurrentlyActivePanel->GetDialogHandler();
    if (!dialogs.IsFinishedAllDialogs()) return dialogs.ProceedToNextDialog();
    if (IsLastPanel()) input().ignoreSecondTouch();            // otherwise a double tap would also choose something behind the comic
    if (IsLastPanel() && mCurrentlyActivePanel->PanelData().UseReadyToCloseTrigger) return OnReadyToCloseEvent();
    GoOn();
}

void TheaterManager::GoOn() {
    if (!mCurrentlyActivePanel) return;
    if (IsLastPanel()) {
        logInfo("Comic strip is finished !");
        mAllowInput = false;
        SetWorldVisible(true);
        ClearAllActivePanels();
        return OnFinishEvents();               // called last, because a listener may start the next comic immediately
    }
    ++mCurrentlyActivePanelIndex;
    mAllowInput = false;
    mCurrentlyActivePanel->HidePanel();
    ComicPanelTransition exit;
    exit.CameraTransition = CameraTransition::NoBorder;
    if (auto& own = mCurrentlyActivePanel->PanelData().ExitTransition) exit = *own;
    Action next(this, &TheaterManager::HideCurrentPanel);
    if (auto transitions = TheatreCameraManager::Transitions())
        transitions->SetTransition(
            exit.CameraTransition, CameraSwipe::SwipeOut, exit.TransitionDirection, mCurrentlyActivePanel->MainCamera(), next);
    else next();
}

// The next panel follows one frame later, because taking the picture of the old one already takes long.
Routine TheaterManager::ReplaceCurrentPanel() {
    UnloadCurrentPanel();
    co_await nextFrame();
    RefillLoadedPanelList();
    ShowNextPanel();
}

void TheaterManager::UnloadCurrentPanel() {
    if (mLoadedPanels.empty()) return;
    auto panel = mLoadedPanels.front();
    mLoadedPanels.erase(mLoadedPanels.begin());
    if (!panel) return;
    if (Page_ && panel->MainCamera()) {
        if (Page_->IsFull()) Page_->Clear(int(mActiveSequence->ComicPanels.size()) - mCurrentlyActivePanelIndex + 1);
        Page_->Add(*panel);
    }
    panel->object().destroy();
}

// Loads the next panels of the strip. Panels may have been added to the strip since the last call.
void TheaterManager::RefillLoadedPanelList() {
    auto& panels = mActiveSequence->ComicPanels;
    while (int(mLoadedPanels.size()) < std::min(int(panels.size()) - mCurrentlyActivePanelIndex, mNumPanels)) {
        auto& next = panels[std::size_t(mCurrentlyActivePanelIndex) + mLoadedPanels.size()];
        // A random seed, so that repeated panels look different in card games
        int picture = mIsPACStrip ? host().shuffles.between(1, 1'000'000) : 0;
        mLoadedPanels.push_back(TheaterActiveComicPanel::Load(next, ActivePanelsRoot_, mIsPACStrip, unsigned(picture)));
    }
    screen().prepare(mLoadedPanels.size() > 1 ? mLoadedPanels[1]->MainCamera() : nullptr);
}

void TheaterManager::ShowNextPanel() {
    if (mPause || mLoadedPanels.empty()) return;
    mCurrentlyActivePanel = mLoadedPanels.front();
    mCurrentlyActivePanel->ShowPanel(true);
    mCurrentlyActivePanel->GetDialogHandler().ProceedToNextDialog();
    OnNextPanelEvent();
}

void TheaterManager::AddAdditionalPanelInRuntime(const ComicPanel& panel) {
    if (mActiveSequence) mActiveSequence->ComicPanels.push_back(panel);
}
void TheaterManager::AddAdditionalPanelsInRuntime(const ComicPanelSequence& panels) {
    for (auto& panel : panels.ComicPanels) AddAdditionalPanelInRuntime(panel);
}

std::string TheaterManager::ActivePanelID() const { return mCurrentlyActivePanel ? mCurrentlyActivePanel->ComicPanelId() : ""; }

float TheaterManager::ReadingSeconds() const {
    constexpr float secondsPerWord = 0.6f, least = 4;
    if (!mCurrentlyActivePanel) return least;
    auto& texts = mCurrentlyActivePanel->PanelData().ComicPanelDialogCollection;               // their bubbles appear in this order
    auto visibleBubbles = mCurrentlyActivePanel->object().findAllBelow<DialogLocation>().size();
    if (visibleBubbles == 0 || visibleBubbles > texts.size()) return least;
    return std::max(least, secondsPerWord * float(std::ranges::count(texts[visibleBubbles - 1].Text.str(), ' ') + 1));
}

// ---- closing the theater

void TheaterManager::CleanTheater() {
    ClearAllActivePanels();
    if (ExitButton_) ExitButton_->setActive(false);
    SetWorldVisible(true);                     // shows the world again, even if the player has left the comic in the middle
    if (Page_) Page_->Clear(0);                // without the theater's camera, its pictures would appear in front of the world
    if (Camera_) Camera_->setEnabled(false);
}

void TheaterManager::ClearAllActivePanels() {
    stop(mPanelChange);
    mLoadedPanels.clear();
    mCurrentlyActivePanel = nullptr;
    if (ActivePanelsRoot_) ClearChildObjects(*ActivePanelsRoot_);
}

void TheaterManager::Step(float seconds) {
    constexpr float hintDelay = 6;             // seconds without a tap until the hint appears; more if the text takes longer to read
    mIdleSeconds = mAllowInput && !mPause && mCurrentlyActivePanel ? mIdleSeconds + seconds : 0;
    if (TapHint_) TapHint_->setActive(mIdleSeconds > hintDelay && mIdleSeconds > ReadingSeconds() + 1);
    if (!EditorAutoRunMode || (autoRunTimeCount += seconds) < autoRuntimeGap) return;
    autoRunTimeCount = 0;
    OnUserClick();
}
