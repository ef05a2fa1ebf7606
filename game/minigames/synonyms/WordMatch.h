// "Which words mean the same? Bring them together." Four ducks hold up words, and the number nine is on its way: whoever brings each
// of their own words to its duck before the bus arrives has won.
//
// The screen's pieces are the ones that the game's manager asks for; this class is there to try them.
#pragma once
#include "game/Game.h"

namespace engine { class Draggable; class Slider; }

struct WordPair {
    std::string word, core;                    // "hand", "give"
    DESCRIBED(WordPair);
};

class WordMatch : public Component {
public:
    Ref<Slider> TimeSlider;                    // 1 at the start, 0 when time is up
    List<Ref<Object>> WordButtons, DragLocations;          // a location has a Text and a Duck
    Ref<Object> SuccessPanel, TimeUpPanel;
    float TimeLimit = 40;
    List<WordPair> pairs;                      // to try it alone
    List<std::string> decoys;

    Event<bool> OnEnd;                         // the panel has been seen, and touched

    void Begin(const List<WordPair>&, const List<std::string>& decoys);
    void Leave() { mIsSeen = true; }

private:
    void Started() override { if (!pairs.empty()) Begin(pairs, decoys); }
    void Step(float seconds) override;
    void SetUp(std::size_t pair, Ref<Object> location);
    void Right(Ref<Draggable>, Ref<Object> location);
    void Wrong(Ref<Draggable>, Ref<Object> right);
    Routine End(bool isSuccess);

    float mTime = 0;
    int mLeft = 0, mMisses = 0;
    bool mIsRunning = false, mIsSeen = false;
    DESCRIBED(WordMatch);
};
