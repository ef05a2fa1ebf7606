#include "game/nas/ui/NASWordButtons.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Tween.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/Manager.h"
#include "game/minigames/MeaningPicture.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/ui/NASSimpleUI.h"
#include "game/nas/ui/SynonymStack.h"

namespace Tarnwick::NAS {

DESCRIBE(NASWordButton)
DESCRIBE(NASObjectButton, BASE(NASWordButton))
DESCRIBE(NASActionButton, BASE(NASWordButton), REQUIRED(NewIcon_), REQUIRED(AttributeLock_), MEMBER(Skill_), MEMBER(RevealSpeed_),
    OPERATION(ShowWhoCan))

// ---- what all word buttons have in common

Ref<Draggable> NASWordButton::GetDraggable() const { return object().get<Draggable>(); }

void NASWordButton::SetUpDrag(Ref<DropSlot> target) {
    mTarget = target;
    auto word = GetDraggable();
    word->slots = {target};
    word->OnPress.add(this, &NASWordButton::Press);
    word->OnLift.add(this, &NASWordButton::Lift);
    word->OnTap.add(this, &NASWordButton::Tap);
    word->OnDrop.add(this, &NASWordButton::Drop);
    word->OnMiss.add(this, &NASWordButton::Miss);
    // Otherwise, a second tap on the previous word, or on the comic before, would also choose this word.
    input().ignoreSecondTouch();
}

void NASWordButton::Press() {
    PlayFX(GameSFX::SFX::UI_WORD_CLICK);
}

void NASWordButton::Lift() { Report("_Start"); }
void NASWordButton::Tap() { GetDraggable()->goTo(mTarget); }

// Two fingers can drop two words at the same time. Only the first one counts, because it removes the other buttons.
void NASWordButton::Drop(Ref<DropSlot>) {
    if (object().isDoomed()) return;
    GetDraggable()->isAvailable = false;
    mNumberOfFailedDragAttempts = 0;
    PlayFX(GameSFX::SFX::UI_WORD_RELEASE);
    Report("_Finish");
    if (auto tips = manager<ITips>()) tips->DismissTipOfId(NASTipID::FailingToDrag);
    OnCompleteDrag();
}

void NASWordButton::Miss() {
    ++mNumberOfFailedDragAttempts;
    auto tips = manager<ITips>();
    if (tips && tips->GetTipValue(NASTipID::FailingToDrag) < mNumberOfFailedDragAttempts) tips->SendTipCall(NASTipID::FailingToDrag, true);
}

void NASWordButton::Report(const char* step) const {
    auto controller = NASController::Get();
    auto event = controller ? controller->ActiveEvent() : nullptr;
    if (event && event->EventMarker == "O_001_A") ReportEvent(std::string("Onboarding_O_001_A_Drag_") + WordKind() + step);
}

// ---- buttons with the names of things

void NASObjectButton::SetUpAsObject(const std::string& id, bool isAvailable) {
    mId = id;
    GetDraggable()->isAvailable = isAvailable;
}

void NASObjectButton::OnCompleteDrag() {
    OnPlaced(mId, "");
}

// ---- buttons with verbs and adverbs

void NASActionButton::SetUp(const Offer& offer, int buttonNumber) {
    mOffer = offer;
    auto stack = object().get<SynonymStack>();
    stack->Words.clear();
    mSynonyms.clear();
    Add(offer);
    GetDraggable()->isAvailable = offer.isAvailable;
    AttributeLock_->setActive(!offer.isAvailable);
    if (Skill_) Skill_->object().setActive(offer.isAvailable && !offer.category.empty());
    if (Skill_ && !offer.category.empty()) Skill_->drawing = Drawing::load("UI/WordGame/" + offer.category);
    ShowMeaning(*object().findBelow<CardPicture>(Find::All), {offer.id, IsAdverb() ? SynonymType::Adverb : SynonymType::Verb});
    Ref<Object> button = &object();
    auto grow = [button](float size) { button->transform.setScale({size, size, 1}); };
    grow(0);
    tween(button, 0.f, 1.f, {.seconds = 0.3f, .delay = float(buttonNumber) / RevealSpeed_, .ease = Ease::OutBack}, grow);
}

bool NASActionButton::CanAdd(const Offer& offer) const {
    return offer.isAvailable && mOffer.isAvailable && offer.id == mOffer.id && offer.type == mOffer.type
        && offer.type != NASButtonType::Action;
}

void NASActionButton::Add(const Offer& offer) {
    object().get<SynonymStack>()->Words.push_back(
        lowerCase(offer.isAvailable || offer.type == NASButtonType::Action ? offer.interaction : offer.id));
    mSynonyms.push_back(offer.type == NASButtonType::Action ? offer.interaction : offer.synonymId);
    if (offer.isNew) NewIcon_->setActive(true);
}

void NASActionButton::OnCompleteDrag() {
    OnPlaced(mOffer.id, mSynonyms.at(std::size_t(object().get<SynonymStack>()->ShownIndex())));
}

void NASActionButton::ShowWhoCan() {
    if (auto hud = NASSimpleUI::Get()) hud->ShowAvailableCharactersForAction(mOffer.category, mOffer.threshold);
}
}
