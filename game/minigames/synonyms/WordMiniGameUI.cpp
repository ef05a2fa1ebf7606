#include "game/minigames/synonyms/WordMiniGameUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Label.h"
#include "engine/screen/Slider.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "game/minigames/CoreWords.h"
#include "game/minigames/MeaningPicture.h"
#include <algorithm>

DESCRIBE(NASWordGameScreen, BASE(UIOverlayScreenBase))
DESCRIBE(WordMiniGameUI, REQUIRED(TimeSlider_), REQUIRED(WordButtons_), REQUIRED(DragLocations_), REQUIRED(SuccessPanel_),
    REQUIRED(TimeUpPanel_), MEMBER(HelpAfter_))

namespace {

constexpr int missesUntilHelp = 3;
constexpr auto knowsHowToDrag = "HasMatchedWords";             // preference: the player has already dragged a word in this game

Ref<DropSlot> slotOf(const Ref<Object>& location) { return location->findBelow<DropSlot>(Find::All); }
Ref<Object> duckAt(const Ref<DropSlot>& slot) { return slot->object().parent()->find("Duck"); }

void showPicture(const Object& place, const std::string& word) {
    if (auto core = GetCoreWord(word)) ShowMeaning(*place.findBelow<CardPicture>(Find::All), *core);
}

}

void WordMiniGameUI::Created() {
    for (auto& word : WordButtons_) {
        word->OnTouch.add(this, &WordMiniGameUI::StopAnimatingHand);
        word->OnLift.add(this, [] {
            preferences().set(knowsHowToDrag, 1);
            WordMiniGameButtonDrag::OnWordDragStart();
        });
        word->object().get<Draggable>()->OnTap.add(this, [this, word] { ShowHowToDrag(word); });       // after a mere tap, show how to drag
        word->OnRight.add(this, [this, word] { WordMatched(word); });
        word->OnWrong.add(this, [this, word](Ref<DropSlot> slot) { WordMissed(word, slot); });
    }
}

void WordMiniGameUI::SpawnWordButtons(const List<WordGamePair>& words) {
    if (WordButtons_.size() < words.size()) logError("There are not enough buttons for the amount of words we want to spawn!");
    for (std::size_t i = 0; i < WordButtons_.size(); ++i) WordButtons_[i]->object().setActive(i < words.size());
    mWords = words;
    mMisses = 0;
    mSinceMatch = mWasLost ? HelpAfter_ : 0;
    SuccessPanel_->setActive(false);
    TimeUpPanel_->setActive(false);
}

// In the tutorial, the right words always appear in the same places; otherwise, in random places.
void WordMiniGameUI::SetUpDragLocations(const List<std::string>& falseWords) {
    auto freeSlots = DragLocations_;
    for (auto& location : freeSlots) location->setActive(false);
    auto showWord = [&](std::size_t index, const std::string& word) {
        auto location = freeSlots.at(index);
        freeSlots.erase(freeSlots.begin() + long(index));
        location->find("Heart")->setActive(false);
        location->findBelow<Label>(Find::All)->text = LowerFirstLetter(word);
        location->setActive(true);
        showPicture(*location, word);
        return slotOf(location);
    };
    for (std::size_t i = 0; i < mWords.size() && i < WordButtons_.size() && !freeSlots.empty(); ++i) {
        auto index = isTutorial() ? std::min(i, freeSlots.size() - 1) : std::size_t(host().chance.between(0, int(freeSlots.size())));
        auto slot = showWord(index, mWords[i].CorrectWord);
        List<Ref<DropSlot>> others;
        for (auto& each : DragLocations_) if (slotOf(each) != slot) others.push_back(slotOf(each));
        WordButtons_[i]->SetUp(mWords[i].Synonym);
        showPicture(WordButtons_[i]->object(), mWords[i].Synonym);
        WordButtons_[i]->SetPlaces(slot, others);
    }
    for (auto& word : falseWords) if (!freeSlots.empty()) showWord(0, word);
    bool isNew = isTutorial() ? !mUserInteracted : !preferences().number(knowsHowToDrag);
    if (isNew && !mWords.empty()) ShowHowToDrag(WordButtons_.front());
}

void WordMiniGameUI::SetTime(float remaining) { TimeSlider_->setValue(remaining); }

void WordMiniGameUI::ToggleSuccessPanel(bool isSuccess, bool show) {
    StopAnimatingHand();
    mWasLost = !isSuccess;
    for (auto& word : WordButtons_) word->Lock();
    (isSuccess ? SuccessPanel_ : TimeUpPanel_)->setActive(show);
}

void WordMiniGameUI::WordMatched(Ref<DraggableWord> word) {
    mHint = nullptr;                           // may show this word, if the player dragged two words at once
    if (mSinceMatch < HelpAfter_) mSinceMatch = 0;
    Hop(duckAt(word->RightPlace()));
    word->RightPlace()->object().parent()->find("Heart")->setActive(true);
    WordMiniGameButtonDrag::OnWordDragEnd();
    OnCorrect(word->Word());
}

void WordMiniGameUI::WordMissed(Ref<DraggableWord> word, Ref<DropSlot> slot) {
    ShakeHead(duckAt(slot));
    if (++mMisses >= missesUntilHelp) Hop(duckAt(word->RightPlace()));
    OnFalse(word->Word());
}

// ---- the hand that shows how to drag

void WordMiniGameUI::Step(float seconds) {
    bool isOver = SuccessPanel_->isSwitchedOn() || TimeUpPanel_->isSwitchedOn();
    if (isOver || (mSinceMatch += seconds) < HelpAfter_ || mHint || input().isBusy()) return;
    auto isOpen = [](auto& word) {
        auto tile = word->object().template get<Draggable>();
        return word->object().isSwitchedOn() && tile->isAvailable && !tile->slot();
    };
    auto next = std::ranges::find_if(WordButtons_, isOpen);
    if (next != WordButtons_.end()) ShowHowToDrag(*next);
}

void WordMiniGameUI::ShowHowToDrag(Ref<DraggableWord> word) {
    mHint = PointAt({.drag = &word->object(), .to = duckAt(word->RightPlace())});
}

void WordMiniGameUI::StopAnimatingHand() {
    mHint = nullptr;
    mUserInteracted = true;
}
