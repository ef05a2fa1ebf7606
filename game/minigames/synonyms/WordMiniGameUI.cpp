#include "game/minigames/synonyms/WordMiniGameUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Label.h"
#include "engine/screen/Slider.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/kernel/Manager.h"
#include "game/minigames/CoreWords.h"
#include "game/onboarding/Guide/Pointing.h"
#include <algorithm>

DESCRIBE(NASWordGameScreen, BASE(UIOverlayScreenBase))
DESCRIBE(WordMiniGameUI, REQUIRED(TimeSlider_), REQUIRED(WordButtons_), REQUIRED(DragLocations_), REQUIRED(SuccessPanel_),
    REQUIRED(TimeUpPanel_), MEMBER(HelpAfter_), OPERATION(Leave))

namespace {

constexpr int missesUntilHelp = 3;
constexpr auto knowsHowToDrag = "HasMatchedWords";             // the setting that remembers who has dragged a word here

Ref<DropSlot> placeIn(const Ref<Object>& location) { return location->findBelow<DropSlot>(Find::All); }
Ref<Object> duckAt(const Ref<DropSlot>& place) { return place->object().parent()->find("Duck"); }

}

void WordMiniGameUI::Created() {
    for (auto& word : WordButtons_) {
        word->OnTouch.add(this, &WordMiniGameUI::StopAnimatingHand);
        word->OnLift.add(this, [] {
            preferences().set(knowsHowToDrag, 1);
            WordMiniGameButtonDrag::OnWordDragStart();
        });
        word->object().get<Draggable>()->OnTap.add(this, [this, word] { ShowHowToDrag(word); });       // a touch alone does nothing
        word->OnRight.add(this, [this, word] { Right(word); });
        word->OnWrong.add(this, [this, word](Ref<DropSlot> place) { Wrong(word, place); });
    }
}

void WordMiniGameUI::SpawnWordButtons(const List<WordGamePair>& words) {
    if (WordButtons_.size() < words.size()) logError("There are not enough buttons for the amount of words we want to spawn!");
    for (std::size_t i = 0; i < WordButtons_.size(); ++i) WordButtons_[i]->object().setActive(i < words.size());
    mWords = words;
    mMisses = 0;
    mWithoutMatch = mWasLost ? HelpAfter_ : 0;
    SuccessPanel_->setActive(false);
    TimeUpPanel_->setActive(false);
}

// In the tutorial everything has its place; otherwise chance lays it out.
void WordMiniGameUI::SetUpDragLocations(const List<std::string>& falseWords) {
    auto free = DragLocations_;
    for (auto& location : free) location->setActive(false);
    auto take = [&](std::size_t index, const std::string& word) {
        auto location = free.at(index);
        free.erase(free.begin() + long(index));
        location->find("Heart")->setActive(false);
        location->findBelow<Label>(Find::All)->text = InSentence(word);
        location->setActive(true);
        return placeIn(location);
    };
    for (std::size_t i = 0; i < mWords.size() && i < WordButtons_.size() && !free.empty(); ++i) {
        auto index = isTutorial() ? std::min(i, free.size() - 1) : std::size_t(host().chance.between(0, int(free.size())));
        auto place = take(index, mWords[i].CorrectWord);
        List<Ref<DropSlot>> others;
        for (auto& each : DragLocations_) if (placeIn(each) != place) others.push_back(placeIn(each));
        WordButtons_[i]->SetUp(mWords[i].Synonym);
        WordButtons_[i]->SetPlaces(place, others);
    }
    for (auto& word : falseWords) if (!free.empty()) take(0, word);
    bool isNew = isTutorial() ? !mUserInteracted : !preferences().number(knowsHowToDrag);
    if (isNew && !mWords.empty()) ShowHowToDrag(WordButtons_.front());
}

void WordMiniGameUI::SetTime(float left) { TimeSlider_->setValue(left); }

void WordMiniGameUI::ToggleSuccessPanel(bool isSuccess, bool show) {
    StopAnimatingHand();
    mWasLost = !isSuccess;
    for (auto& word : WordButtons_) word->Lock();
    (isSuccess ? SuccessPanel_ : TimeUpPanel_)->setActive(show);
}

void WordMiniGameUI::Right(Ref<DraggableWord> word) {
    if (mWithoutMatch < HelpAfter_) mWithoutMatch = 0;
    Hop(duckAt(word->RightPlace()));
    word->RightPlace()->object().parent()->find("Heart")->setActive(true);
    WordMiniGameButtonDrag::OnWordDragEnd();
    OnCorrect(word->Word());
}

void WordMiniGameUI::Wrong(Ref<DraggableWord> word, Ref<DropSlot> place) {
    ShakeHead(duckAt(place));
    if (++mMisses >= missesUntilHelp) Hop(duckAt(word->RightPlace()));
    OnFalse(word->Word());
}

// ---- the hand

void WordMiniGameUI::Step(float seconds) {
    bool isOver = SuccessPanel_->isSwitchedOn() || TimeUpPanel_->isSwitchedOn();
    if (isOver || (mWithoutMatch += seconds) < HelpAfter_ || mIsShowing || input().isBusy()) return;
    auto isOpen = [](auto& word) {
        auto tile = word->object().template get<Draggable>();
        return word->object().isSwitchedOn() && tile->isAvailable && !tile->slot();
    };
    auto next = std::ranges::find_if(WordButtons_, isOpen);
    if (next != WordButtons_.end()) ShowHowToDrag(*next);
}

void WordMiniGameUI::ShowHowToDrag(Ref<DraggableWord> word) {
    auto pointing = manager<Pointing>();
    if (!pointing) return;
    auto usual = std::exchange(pointing->waits, 0.f);          // it points for others, too
    pointing->Drag(&word->object(), duckAt(word->RightPlace()));
    pointing->waits = usual;
    mIsShowing = true;
}

void WordMiniGameUI::StopAnimatingHand() {
    auto pointing = manager<Pointing>();
    if (std::exchange(mIsShowing, false) && pointing) pointing->Off();
    mUserInteracted = true;
}
