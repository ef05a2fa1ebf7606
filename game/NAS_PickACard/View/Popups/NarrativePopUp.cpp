#include "game/NAS_PickACard/View/Popups/NarrativePopUp.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/core/Template.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/audio/GameSFX.h"
#include "game/audio/Voice.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/ui/UITextTypeWriter.h"
#include "game/ui/UITweens.h"
#include "game/world/TraversalUIView.h"
#include <algorithm>
#include <array>
#include <utility>

DESCRIBE(NarrativeDialogBox, MEMBER(NarrativeTextObject_), MEMBER(SpeakerNameTextObject_), MEMBER(AvatarRoot_), MEMBER(TapToContinue_),
    MEMBER(DefaultActorIconPrefab_), MEMBER(TextWriter_), MEMBER(Tweener_), MEMBER(Voice_), OPERATION(TweenCompleted))
DESCRIBE(NarrativePopUpView, BASE(UIPopupBase), MEMBER(MiddleDialogModel_), MEMBER(BottomDialogModel_), MEMBER(TopDialogModel_),
    MEMBER(OverCardsDialogModel_), MEMBER(Blocker_), OPERATION_WITH(Say, std::string))

using namespace Tarnwick::NASPickACard::Model;
using namespace Tarnwick::NASPickACard::GamePlay;

namespace {

constexpr double TextLingerTime = 2.5;         // seconds for which a complete line stays if the next one appears by itself

struct Name { QuenorHeroID Hero; const char *Full, *Nick; };
constexpr Name Heroes[] = {{QuenorHeroID::tovira, "Tovira", "Tovi"}, {QuenorHeroID::quarrix, "Quarrix", "Rix"},
    {QuenorHeroID::belvane, "Belvane", "Bel"}, {QuenorHeroID::dorrant, "Dorrant", "Dor"}, {QuenorHeroID::kestro, "Kestro", "Kest"},
    {QuenorHeroID::lumira, "Lumira", "Lumi"}, {QuenorHeroID::sarnel, "Sarnel", "Sarn"}, {QuenorHeroID::garrowin, "Garrowin", "Garro"},
    {QuenorHeroID::pellucis, "Pellucis", "Pelly"}, {QuenorHeroID::fennix, "Fennix", "Fen"}, {QuenorHeroID::ombrak, "Ombrak", "Ombie"},
    {QuenorHeroID::raskel, "Raskel", "Rask"}, {QuenorHeroID::ilvena, "Ilvena", "Ilvie"}, {QuenorHeroID::jorrun, "Jorrun", "Jor"},
    {QuenorHeroID::nimbrel, "Nimbrel", "Nim"}, {QuenorHeroID::ezmerak, "Ezmerak", "Ez"}, {QuenorHeroID::hovrin, "Hovrin", "Hov"},
    {QuenorHeroID::cadrel, "Cadrel", "Cady"}};
constexpr std::array Masterminds{"Mordrake", "Zorvath", "Supreme Axolan", "Vantor"};

std::string TextOf(NarrativeDialogTag tag) {
    using enum NarrativeDialogTag;
    auto save = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
    if (tag == HERO_NAME || tag == HERO_NICK_NAME) {
        auto* hero = save ? std::ranges::find(Heroes, save->CurrentHero(), &Name::Hero) : std::end(Heroes);
        return hero == std::end(Heroes) ? "Hero" : tag == HERO_NAME ? hero->Full : hero->Nick;
    }
    if (tag == HERO_FINISHER) return "";
    auto mastermind = save ? std::size_t(save->ActiveData.CurrentMasterMind) : Masterminds.size();
    if (tag == CURRENT_MASTERMIND) return mastermind < Masterminds.size() ? Masterminds[mastermind] : "Mastermind";
    return mastermind > Masterminds.size() ? "The Mastermind" : Masterminds[mastermind ? mastermind - 1 : 2];
}

void ReplaceTag(std::string& line) {
    for (auto tag : valuesOf<NarrativeDialogTag>()) replaceAll(line, "[" + std::string(nameOf(tag)) + "]", TextOf(tag));
}

}

NarrativePopUpModel::NarrativePopUpModel(const NarrativeDialogData& data) : SpeakerId(data.SpeakerId), SpeakerName(data.SpeakerName) {
    for (auto& line : data.Sentences) ReplaceTag(Sentences.emplace_back(line));
}

// ---- the box with the speaker's lines

void NarrativeDialogBox::Created() {
    Tweener_->ResetToBegining();
    if (!mIsSelectedNarrativeContainer) object().setActive(false);
}

void NarrativeDialogBox::SetupBox(const std::string& speakerName) {
    NarrativeTextObject_->text.clear();
    SpeakerNameTextObject_->text = speakerName;
    TextWriter_->OnCompleteEvent = Action(this, &NarrativeDialogBox::TypeWriterTweenCompleted);
}

void NarrativeDialogBox::SetAvatar(const std::string& speakerId) {
    auto portrait = loadTemplate("Prefabs/UI/Widgets/NarrativeWidget/NarrativeActorPrefabs/" + speakerId);
    if (!portrait)
        logError("We are missing Narrative actor icon prefab for actor " + speakerId + " or \n Wrong dialogue data from designer-data !");
    instantiate(portrait ? portrait : DefaultActorIconPrefab_, AvatarRoot_);
    Voice_->SetSpeaker(speakerId, AvatarRoot_);
}

void NarrativeDialogBox::StartMovementTween() {
    TapToContinue_->setActive(false);
    Tweener_->AnimateForwardWithInspectorValues();
}

void NarrativeDialogBox::ShowNarrativeText() {
    TapToContinue_->setActive(false);
    NarrativeTextObject_->text = mTextToDisplay;
    mIsTyping = true;
    TextWriter_->AnimateForward(NarrativeTextObject_);
}

void NarrativeDialogBox::FinishLine() {
    if (mIsTyping) TypeWriterTweenCompleted();
}

void NarrativeDialogBox::TypeWriterTweenCompleted() {
    mIsTyping = false;
    TapToContinue_->setActive(mShowsTapToContinue);
    OnReadyToShowText();
}

void NarrativeDialogBox::ClearAll() {
    mIsSelectedNarrativeContainer = mIsTyping = false;
    NarrativeTextObject_->text.clear();
    SpeakerNameTextObject_->text.clear();
    if (AvatarRoot_->childCount() > 0) AvatarRoot_->child(0).destroyNow();
    Tweener_->ResetToBegining();
}

// ---- the narrator's popup

void NarrativePopUpView::Show(NarrativePopUpViewLocation location, NarrativePopUpModel data, bool transparentBlocker, Action onHideCallBack,
    bool autoHide, bool enableBlocker) {
    using enum NarrativePopUpViewLocation;
    bool hasCards = OverCardsDialogModel_ && IsScreenVisible(TraversalViewScreens::VARORAScreen);
    auto& lower = hasCards ? OverCardsDialogModel_ : BottomDialogModel_;
    auto& wanted = location == Left_Bottom ? lower : location == Left_Top ? TopDialogModel_ : MiddleDialogModel_;
    if (data.Sentences.empty() || !wanted) return onHideCallBack();            // a dialog that can't be shown counts as finished
    // Ends the current aside (a dialog that doesn't stop the player) if the new dialog is also an aside, or if the current one would stay
    // open. Otherwise, the new dialog waits until the aside has been read.
    if (!enableBlocker || mLastLineStays) EndAside();
    if (mSelectedDialogModel) {
        if (data.Sentences[0] == mActiveNarativeData.Sentences[0]) return;
        mNarrativeQueue.push_back({location, std::move(data), transparentBlocker, onHideCallBack});
        if (!mIsAside) return;
        // The new dialog waits, but its blocker is already shown: taps now lead to this dialog, so the things behind the blocker shouldn't
        // look as if they could be tapped.
        Blocker_->object().setActive(true);
        if (transparentBlocker) Blocker_->colour.a = 0;
        return;
    }
    mOnHideCallBacks = {onHideCallBack};
    mActiveNarativeData = std::move(data);
    mActiveSentenceIndex = 0;
    mCanShowNext = false;
    mAutoHides = autoHide;
    mIsAside = !enableBlocker;

    auto& box = mSelectedDialogModel = wanted;
    box->SetSelectedState(true);
    PlayFX(GameSFX::SFX::SFX_UI_Threshold_Bar_Expand);
    UIPopupBase::Show();
    box->object().setActive(true);
    box->OnReadyToShowText.removeAll(this);
    box->OnReadyToShowText.add(this, &NarrativePopUpView::EnableNext);
    box->TapToContinueTextState(!autoHide);
    box->SetupBox(mActiveNarativeData.SpeakerName);
    box->SetAvatar(std::string(trimmed(mActiveNarativeData.SpeakerId)));
    box->SetUpNarrativeText(mActiveNarativeData.Sentences[0]);
    // Waits until the loading screen has gone. Otherwise, the tap that closes it would also close a line that nobody has read.
    mWaitsForLoadingScreen = LoadingScreen::IsCovering();
    if (!mWaitsForLoadingScreen) box->StartMovementTween();

    Blocker_->object().setActive(enableBlocker);
    mBlockerOpacity = Blocker_->colour.a;
    if (transparentBlocker) Blocker_->colour.a = 0;
}

void NarrativePopUpView::Show(const NarrativeDialogData& dialog, const NarratorOptions& options) {
    auto location = NarrativePopUpViewLocation(options.location);              // both enumerations have the same values
    NarrativePopUpModel data(dialog);
    bool isAlreadyShown = mSelectedDialogModel && mActiveNarativeData.Sentences == data.Sentences;
    bool canShowNow = mNarrativeQueue.empty() && (!mSelectedDialogModel || mIsAside);
    if (options.isAside && (!canShowNow || isAlreadyShown)) return options.onHide();
    Show(location, std::move(data), options.hasTransparentBlocker, Action(this, options.onHide), options.isAside, !options.isAside);
    mLastLineStays = options.lastLineStays;
}

// Continues a dialog after a comic has hidden the view, perhaps in the middle of a line.
void NarrativePopUpView::Enabled() {
    if (!mSelectedDialogModel) return;
    if (mCanShowNext) EnableNext();
    else mSelectedDialogModel->FinishLine();
}

void NarrativePopUpView::LateStep(float) {
    if (mWaitsForLoadingScreen && !LoadingScreen::IsCovering()) {
        mWaitsForLoadingScreen = false;
        mSelectedDialogModel->StartMovementTween();
    }
    // Uses the value from the previous frame: if this tap has just closed a popup in front of the narrator, it isn't meant for the
    // narrator.
    bool wasCovered = std::exchange(mWasCovered, IsCovered());
    if (mSelectedDialogModel && !wasCovered && input().wentDown()) OnUserClick();
}

bool NarrativePopUpView::IsCovered() const {
    auto isInFront = [this](auto& popup) {
        return popup && popup->object().parent() == object().parent() && popup->object().siblingIndex() > object().siblingIndex();
    };
    return std::ranges::any_of(ActivePopups(), isInFront);
}

void NarrativePopUpView::EnableNext() {
    mCanShowNext = true;
    if (mAutoHides) start(AdvanceLater(++mLinesSaid));
}

void NarrativePopUpView::EndAside() {
    while (mSelectedDialogModel && mIsAside) FinishDialog();   // a callback of the finished dialog may start another aside
}

Routine NarrativePopUpView::AdvanceLater(int line) {
    co_await seconds(TextLingerTime);
    if (mAutoHides && line == mLinesSaid) OnUserClick();       // shows the next line, unless a tap has already done this
}

void NarrativePopUpView::OnUserClick() {
    bool isLast = mActiveSentenceIndex + 1 == mActiveNarativeData.Sentences.size();
    if (!mCanShowNext || (isLast && mLastLineStays)) return;
    mCanShowNext = false;
    ++mLinesSaid;
    if (++mActiveSentenceIndex < mActiveNarativeData.Sentences.size()) {
        mSelectedDialogModel->SetUpNarrativeText(mActiveNarativeData.Sentences[mActiveSentenceIndex]);
        mSelectedDialogModel->ShowNarrativeText();
        return;
    }
    FinishDialog();
    // Plays a closing sound, unless another dialog follows: that dialog has its own sound.
    if (!mSelectedDialogModel && IsOnboardingDone(OnBoardingEventUniqueId::CoreGamePlay))
        PlayFX(GameSFX::SFX::SFX_UI_Threshold_Bar_Collapse);
}

void NarrativePopUpView::FinishDialog() {
    DisableDialogModel();
    for (auto& callBack : std::exchange(mOnHideCallBacks, {})) callBack();
    if (!mNarrativeQueue.empty()) {
        auto next = std::move(mNarrativeQueue.front());
        mNarrativeQueue.pop_front();
        Show(next.Location, std::move(next.Data), next.TransparentBlocker, next.OnHideCallBack, false, true);
    }
}

void NarrativePopUpView::DisableDialogModel() {
    mSelectedDialogModel->ClearAll();
    mSelectedDialogModel->object().setActive(false);
    mSelectedDialogModel = nullptr;
    mAutoHides = mIsAside = mLastLineStays = mWaitsForLoadingScreen = false;
    Blocker_->colour.a = mBlockerOpacity;
    Blocker_->object().setActive(false);
    Hide();                                                    // the music stays quiet until the popup is hidden
}

void NarrativePopUpView::RenderNarrativeOnTop(bool onTop) {
    if (onTop) mOriginalParent = object().parent();
    object().setParent(onTop ? mOriginalParent->parent() : mOriginalParent);
}

void NarrativePopUpView::Say(const std::string& dialogId) {
    auto& dialogs = Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get()->NarrativeDialogCollection;
    auto dialog = dialogs.GetNarrativeDialog(dialogId);
    if (dialog) Show(NarrativePopUpViewLocation::Left_Middle, NarrativePopUpModel(*dialog), true, {}, false, false);
}
