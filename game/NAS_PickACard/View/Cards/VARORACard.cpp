#include "game/NAS_PickACard/View/Cards/VARORACard.h"
#include "engine/core/Beat.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/NAS_PickACard/View/Cards/CardSlot.h"
#include "game/NAS_PickACard/View/Cards/VARORAHeroDeckCard.h"
#include "game/NAS_PickACard/View/Screen/VARORAHandOfCard.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/GameContextManager.h"
#include "game/ui/VelmoUITweenBase.h"
#include <cmath>
#include <utility>

namespace Tarnwick::NASPickACard::View {

DESCRIBE(VARORACardUI, MEMBER(CardName_), MEMBER(CardFlavorText_), MEMBER(Rounds_), OPERATION(OnUserClickTheCard))
DESCRIBE(CardEffects, MEMBER(material), MEMBER(shine))
DESCRIBE(VARORACardEffectController, MEMBER(Image_), MEMBER(CardEffects_), MEMBER(Shine_))
DESCRIBE(ShinyCardAnimationTool)
DESCRIBE(VARORACard, MEMBER(MovingPart_), MEMBER(RotationTweener_))
DESCRIBE(NACPACEnlargeCard, MEMBER(HoldTime_))

// ---- texts and effects on a card

void VARORACardUI::OnUserClickTheCard() {
    OnUserClickOnCard();
    OnUserClickSetCardLevel();
}

void VARORACardUI::SetCard(const RuntimeCardBase& card) {
    auto& name = card.CardName().str();
    SetCardText(name.find_first_not_of(" \t\n") == name.npos ? "NoData" : name, card.GetCardDescription());
    SetRounds(card);
}

void VARORACardUI::SetRounds(const RuntimeCardBase& card) {
    auto* narrativeCard = dynamic_cast<const RuntimeNarativeCard*>(&card);
    if (narrativeCard && Rounds_) Rounds_->text = std::to_string(narrativeCard->RoundsLeftToBoom + 1);
}

void VARORACardUI::SetCardText(const std::string& title, const std::string& description) {
    if (CardName_) CardName_->text = title;
    if (CardFlavorText_) CardFlavorText_->text = description;
}

void VARORACardUI::ShowFlavorText() {
    if (CardFlavorText_ && !CardFlavorText_->text.empty()) CardFlavorText_->object().parent()->setActive(true);
}

void VARORACardEffectController::SetCardMaterial(int cardLevel) {
    static const CardEffects none;
    bool isPlain = cardLevel < 1 || CardEffects_.empty() || !GamePlay::VARORARunManager::Get()->UseShaders;
    auto& effects = isPlain ? none : CardEffects_[std::min(std::size_t(cardLevel), CardEffects_.size()) - 1];
    Image_->material = effects.material;
    if (!Shine_) return;
    Shine_->material = effects.shine;
    Shine_->object().setActive(bool(effects.shine));
}

// The image is disabled while the light isn't on the card: otherwise many such cards would slow down every frame.
void ShinyCardAnimationTool::LateStep(float) {
    constexpr double interval = 7;             // seconds between two movements of the light
    constexpr float speed = 1000, start = -1500;               // speed of the light in units per second, and its first position
    auto image = object().get<Image>();
    if (!image || !image->material) return;
    auto card = transform().rectangle();
    float light = start + speed * float(std::fmod(host().clock.now(), interval));
    float part = (light - transform().worldPosition().x - card.min.x) / (2 * card.size.x);
    image->setEnabled(part > 0 && part < 1);
    image->material->set("_ParallaxModifier", part);
}

// ---- choosing the card

void VARORACard::Initialize(InPlay<RuntimeCardBase> item, bool enableOnCardSelect) {
    auto texts = object().get<VARORACardUI>();
    texts->OnUserClickOnCard.remove(this, &VARORACard::OnClickButtonSelectCard);
    if (enableOnCardSelect) texts->OnUserClickOnCard.add(this, &VARORACard::OnClickButtonSelectCard);
    CardRunTimeData = std::move(item);
    texts->SetCard(*CardRunTimeData);
    if (auto effects = object().get<VARORACardEffectController>(); effects && CardRunTimeData->CardLevelInfo)
        effects->SetCardMaterial(CardRunTimeData->CardLevelInfo->Level);
}

// A long press also chooses a card, but doesn't deselect one that is already chosen.
void VARORACard::OnClickButtonSelectCard() {
    auto enlarge = object().get<NACPACEnlargeCard>();
    if (!mIsTurned || (mIsSelected && enlarge && enlarge->WasHeld()) || (Handler && !Handler->AcceptsTaps())) return;
    if (!mIsInteractable) {
        PlayFX(GameSFX::SFX::NAS150_SFX_Greyed_Out_Card);
        return;
    }
    constexpr double doubleTapTime = 0.6; // seconds in which a second tap doesn't deselect the card; some players always tap twice
    double now = host().clock.realNow();
    if (mIsSelected && now - mSelectedAt < doubleTapTime) return;
    mIsSelected = !mIsSelected;
    mSelectedAt = now;
    if (mIsSelected) mPulses = false;
    if (Handler && mIsSelected) Handler->OnSelectCard(CardRunTimeData);
    else if (Handler) Handler->OnDeSelectCard(CardRunTimeData);
}

void VARORACard::Deselect() {
    mIsSelected = false;
    UpdateSlot();
}

// Cards that can't be chosen look shaded, but not while they are part of the sentence.
void VARORACard::UpdateSlot() { if (auto slot = object().get<CardSlot>()) slot->isFolded = !mIsInteractable && !mIsSelected; }

void VARORACard::SetCardInteractable(bool state) {
    bool wasInteractable = std::exchange(mIsInteractable, state);
    UpdateSlot();
    if (state == wasInteractable) return;
    auto face = object().get<VARORAHeroDeckCard>();
    if (face && CardRunTimeData && CardRunTimeData->CardType() == NASCardType::Action) face->ChangePowerUpMaterialState(state);
}

void VARORACard::Step(float seconds) {
    constexpr float selectedHeight = 50, pulseGrowth = 0.05f, pulseInterval = 1.6f;
    auto& card = MovingPart_->transform;
    auto position = card.position();
    float wantedY = mIsSelected ? selectedHeight : 0;
    if (position.y != wantedY) {
        float distance = position.y - wantedY;
        position.y = std::abs(distance) < 0.5f ? wantedY : wantedY + distance * std::exp(-22 * seconds);
        card.setPosition(position);
    }
    if (!IsPulsing() && mPulseTime == 0) return;
    mPulseTime = IsPulsing() ? std::fmod(mPulseTime + seconds, pulseInterval) : 0;
    float size = 1 + pulseGrowth * (1 - std::abs(1 - 2 * mPulseTime / pulseInterval));
    card.setScale({size, size, 1});
}

// ---- turning the card over

void VARORACard::SetCardTurned(bool isFaceUp) {
    mIsTurned = isFaceUp;
    if (RotationTweener_) {
        RotationTweener_->StopAllAnimations(); // otherwise the card would turn again when its page is shown again
        isFaceUp ? RotationTweener_->ResetToBegining() : RotationTweener_->ResetToEnd();
    }
    if (auto face = object().get<VARORAHeroDeckCard>()) isFaceUp ? face->ShowLevelInfo() : face->HideLevelInfo();
}

void VARORACard::SetCardTurnedAnimated(bool isFaceUp, Action onFinish, float delay) {
    mIsTurned = isFaceUp;
    if (!isFaceUp) mPulses = false;
    if (auto face = object().get<VARORAHeroDeckCard>(); face && !isFaceUp) face->HideLevelInfo();
    if (!RotationTweener_) return onFinish();
    RotationTweener_->SetDelay(delay);
    RotationTweener_->OnceComplete(onFinish);
    isFaceUp ? RotationTweener_->AnimateReverseWithInspectorValues() : RotationTweener_->AnimateForwardFromCurrentValue();
}

// ---- the level bar

void VARORACard::AnimateLevelBar(int pointsNeeded, float currentPoints, float pointsToAdd, Action onComplete) {
    start(FillLevelBar(pointsNeeded, currentPoints, pointsToAdd, onComplete));
}

// Fills the bar gradually: adds a tenth of a point in each step. When the bar is full, it starts again from 0, and the next level needs one
// point more.
Routine VARORACard::FillLevelBar(int pointsNeeded, float currentPoints, float pointsToAdd, Action onComplete) {
    auto face = object().get<VARORAHeroDeckCard>();
    face->EnablePowerTap();
    int steps = int(std::lround(pointsToAdd * 10));
    float points = currentPoints;
    Beat beat;
    for (int i = 0; i < steps; ++i) {
        points += 0.1f;
        if (points >= float(pointsNeeded) - 0.01f) {
            face->SetLevelStar(CardRunTimeData->CardLevelInfo ? CardRunTimeData->CardLevelInfo->Level + 1 : 1, true);
            points = 0;
            ++pointsNeeded;
        }
        face->SetLevelBar(float(pointsNeeded), points);
        co_await beat.next(0.05);
    }
    co_await nextFrame();
    onComplete();
}

// ---- enlarging the card

// True in the first tutorial, where an enlarged card would cover what the player has to tap next.
static bool IsInFirstTutorial() { return GameContextManager::IsIn(GameContextId::OnboardingPACEvent); }

void NACPACEnlargeCard::Step(float seconds) {
    auto& in = input();
    auto isPressing = [this](const Pointer& touch) {
        return touch.isDown && touch.object && touch.object->findAbove<NACPACEnlargeCard>() == this && !Input::isDrag(touch);
    };
    if (in.wentDown()) mWasHeld = false;
    bool isHeld = std::ranges::any_of(in.touches(), isPressing);
    mHeldSeconds = isHeld ? mHeldSeconds + seconds : 0;
    if (mHeldSeconds < HoldTime_ || mWasHeld || IsInFirstTutorial()) return;
    mWasHeld = true;
    auto card = object().get<VARORACard>();
    if (card && card->Handler && card->GetCardTurnState()) card->Handler->EnlargeCard(card->CardRunTimeData);
}

}
