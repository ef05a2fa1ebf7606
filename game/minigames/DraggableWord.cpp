#include "game/minigames/DraggableWord.h"
#include "engine/core/Describe.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Tween.h"
#include "game/audio/GameSFX.h"
#include "game/minigames/CoreWords.h"
#include <cmath>
#include <numbers>

DESCRIBE(DraggableWord, MEMBER(ShowsRightPlace))

void DraggableWord::Listen() {
    if (mDraggable) return;
    mDraggable = object().get<Draggable>();
    mDraggable->OnPress.add(this, [this] { PlayFX(GameSFX::SFX::UI_WORD_CLICK); OnTouch(); });
    mDraggable->OnLift.add(this, [this] { OnLift(); });
    mDraggable->OnDrop.add(this, &DraggableWord::Arrive);
}

Ref<Object> DraggableWord::Tile() const { return object().get<Draggable>()->tile; }

void DraggableWord::SetUp(const std::string& word) {
    Listen();
    stopRoutines();
    SetRed(false);
    mWasWrong = false;
    mWord = word;
    Tile()->findBelow<Label>(Find::All)->text = LowerFirstLetter(word);
    mDraggable->goHome();
    mDraggable->isAvailable = true;
}

void DraggableWord::SetPlaces(Ref<DropSlot> rightPlace, const List<Ref<DropSlot>>& otherPlaces) {
    mRightPlace = rightPlace;
    mDraggable->slots = otherPlaces;
    mDraggable->slots.push_back(rightPlace);
    mDraggable->preferredSlot = rightPlace;
}

void DraggableWord::MoveTo(Ref<DropSlot> place) {
    if (!mDraggable || !mDraggable->isAvailable) return;
    OnLift();
    mDraggable->goTo(place);
}

void DraggableWord::Lock() {
    if (mDraggable) mDraggable->isAvailable = false;
}

void DraggableWord::Arrive(Ref<DropSlot> slot) {
    Lock();
    if (slot != mRightPlace) {
        start(WrongAnswer());
        return OnWrong(slot);
    }
    if (!mWasWrong || !ShowsRightPlace) PlayFX(GameSFX::SFX::UI_WORD_RELEASE);
    OnRight();
}

Routine DraggableWord::WrongAnswer() {
    PlayFX(GameSFX::SFX::TAP_MISTAKE);
    mWasWrong = true;
    SetRed(true);
    co_await seconds(0.5);
    SetRed(false);
    if (ShowsRightPlace) {
        mDraggable->goTo(mRightPlace);
        co_return;
    }
    mDraggable->goHome();
    mDraggable->isAvailable = true;
}

void DraggableWord::SetRed(bool isRed) {
    if (std::exchange(mIsRed, isRed) == isRed) return;
    auto paper = Tile()->get<Image>();
    if (isRed) mOwnColour = paper->colour;
    paper->colour = isRed ? Colour{1, 0.48f, 0.42f, 1} : mOwnColour;
}

namespace {

void animateReaction(Ref<Object> target, float height, float turn) {
    stopTweens(target);
    auto move = [target, height, turn](float part) {
        constexpr float pi = std::numbers::pi_v<float>;
        target->transform.setPosition(Vector2{0, height * std::sin(part * pi)});
        target->transform.setRotation(Quaternion::euler({0, 0, turn * std::sin(part * 4 * pi)}));
    };
    tween(target, 0.f, 1.f, {.seconds = 0.5f}, move);
}

}

void Hop(Ref<Object> target) { animateReaction(target, 90, 0); }
void ShakeHead(Ref<Object> target) { animateReaction(target, 0, 14); }
