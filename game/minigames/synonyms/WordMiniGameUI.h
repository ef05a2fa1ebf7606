// The view of the matching game. Ducks hold up words, and the child drags the words of the sentence to the ducks whose words have the
// same meaning. The timer is drawn as a bus on its way to the bus stop. From the third mistake on, the right duck jumps.
//
// A hand shows how to drag a word: in the child's first game, after a tap that didn't move a word, after HelpAfter_ seconds without a
// match, and from the start of a game if the previous one was lost. If the hand had to help with one word, it also helps with the next one.
#pragma once
#include "game/minigames/DraggableWord.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/UIScreenBase.h"

namespace engine { class Slider; }

struct WordGamePair {
    std::string Synonym, CorrectWord;          // for example, "Hand" has to be dragged to "Give"
};

// Tells other classes when words are dragged in the matching game.
struct WordMiniGameButtonDrag {
    static inline Event<> OnWordDragStart, OnWordDragEnd;      // OnWordDragEnd: the word lies in its right place
};

class NASWordGameScreen : public UIOverlayScreenBase {         // the screen that contains the matching game
public:
    void Back() override {}                    // does nothing: the player can't leave the game
    DESCRIBED(NASWordGameScreen);
};

class WordMiniGameUI : public Component {
public:
    void SpawnWordButtons(const List<WordGamePair>& words);
    void SetUpDragLocations(const List<std::string>& falseWords); // call it after SpawnWordButtons; shows the right words and `falseWords`
    void SetTime(float remaining);             // `remaining`: 1 at the start, 0 when the time is up
    void ToggleSuccessPanel(bool isSuccess, bool show);

    Event<std::string> OnCorrect, OnFalse;     // called with the synonym that was dragged

private:
    void Created() override;
    void Step(float seconds) override;
    void WordMatched(Ref<DraggableWord>);
    void WordMissed(Ref<DraggableWord>, Ref<DropSlot> slot);
    void ShowHowToDrag(Ref<DraggableWord>);
    void StopAnimatingHand();

    Ref<Slider> TimeSlider_;
    List<Ref<DraggableWord>> WordButtons_;
    List<Ref<Object>> DragLocations_;          // each has a Label, a Duck, a Heart, and a Place for the word
    Ref<Object> SuccessPanel_, TimeUpPanel_;
    List<WordGamePair> mWords;
    float HelpAfter_ = 10;                     // seconds without a match until the hand appears
    int mMisses = 0;
    float mSinceMatch = 0;
    bool mWasLost = false;                     // true if the previous game was lost
    bool mUserInteracted = false;
    Hint mHint;
    DESCRIBED(WordMiniGameUI);
};
