#include "game/minigames/synonyms/WordMatch.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/World.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Slider.h"
#include "engine/screen/Tween.h"
#include <algorithm>
#include <cmath>

DESCRIBE(WordPair, MEMBER(word), MEMBER(core))
DESCRIBE(WordMatch, MEMBER(TimeSlider), MEMBER(WordButtons), MEMBER(DragLocations), MEMBER(SuccessPanel), MEMBER(TimeUpPanel), MEMBER(TimeLimit), MEMBER(pairs), MEMBER(decoys),
    MEMBER(OnEnd), OPERATION(Leave))

namespace {

void hop(Ref<Object> duck, float height, float turn) {
    auto place = duck->transform.position().xy();
    auto move = [duck, place, height, turn](float part) {
        float up = std::sin(part * 3.14159f);
        duck->transform.setPosition(place + Vector2{0, height * up});
        duck->transform.setRotation(Quaternion::euler({0, 0, turn * std::sin(part * 4 * 3.14159f)}));
    };
    stopTweens(duck);
    tween(duck, 0.f, 1.f, {.seconds = 0.5f}, move);
}

}

void WordMatch::Begin(const List<WordPair>& words, const List<std::string>& wrong) {
    object().setActive(true);
    SuccessPanel->setActive(false);
    TimeUpPanel->setActive(false);
    auto free = DragLocations;
    auto take = [&](const std::string& text) {
        auto i = std::size_t(host().chance.between(0, int(free.size())));
        auto location = free.at(i);
        free.erase(free.begin() + long(i));
        location->findBelow<Label>(Find::All)->text = text;
        return location;
    };
    for (auto& button : WordButtons) button->setActive(false);
    for (std::size_t i = 0; i < words.size() && i < WordButtons.size(); ++i) {
        WordButtons[i]->findBelow<Label>(Find::All)->text = words[i].word;
        WordButtons[i]->setActive(true);
        SetUp(i, take(words[i].core));
    }
    for (auto& word : wrong) if (!free.empty()) take(word);
    mLeft = int(words.size());
    mTime = 0;
    mMisses = 0;
    mIsRunning = true;
}

void WordMatch::SetUp(std::size_t i, Ref<Object> location) {
    Ref<Draggable> word = WordButtons[i]->get<Draggable>();
    word->goHome();
    word->isAvailable = true;
    word->slots = {location->find("Place")->get<DropSlot>()};
    word->OnDrop.clear();
    word->OnMiss.clear();
    word->OnDrop.add(this, [this, word, location](Ref<DropSlot>) { Right(word, location); });
    word->OnMiss.add(this, [this, word, location] { Wrong(word, location); });
}

void WordMatch::Step(float seconds) {
    if (!mIsRunning) return;
    mTime += seconds;
    TimeSlider->setValue(1 - mTime / TimeLimit);
    if (mTime >= TimeLimit) start(End(false));
}

void WordMatch::Right(Ref<Draggable> word, Ref<Object> location) {
    if (!mIsRunning) return;
    word->isAvailable = false;
    hop(location->find("Duck"), 90, 0);
    if (auto heart = location->find("Heart")) heart->setActive(true);
    if (--mLeft == 0) start(End(true));
}

// Whoever holds the wrong word shakes its head. At the third miss, the right one jumps.
void WordMatch::Wrong(Ref<Draggable> word, Ref<Object> right) {
    Vector2 at = word->tile->transform.worldPosition().xy();
    auto distance = [&](Ref<Object> o) { return (o->transform.worldPosition().xy() - at).length(); };
    auto nearest = *std::min_element(DragLocations.begin(), DragLocations.end(), [&](auto& a, auto& b) { return distance(a) < distance(b); });
    if (!mIsRunning || distance(nearest) > 300) return;
    hop(nearest->find("Duck"), 0, 14);
    if (++mMisses >= 3) hop(right->find("Duck"), 70, 0);
}

Routine WordMatch::End(bool isSuccess) {
    mIsRunning = false;
    for (auto& button : WordButtons) button->get<Draggable>()->isAvailable = false;
    co_await seconds(0.5);
    (isSuccess ? SuccessPanel : TimeUpPanel)->setActive(true);
    mIsSeen = false;
    auto isSeen = [this] { return mIsSeen; };
    co_await until(isSeen);                    // a slow reader has time
    OnEnd(isSuccess);
}
