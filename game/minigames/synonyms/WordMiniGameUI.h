// "Which words mean nearly the same? Bring them together." Four ducks hold up words, and the number nine is on its way to its stop: the
// child's own words go to the two ducks that mean the same. Whoever doesn't find one sees the right duck jump, after the third miss.
// A hand shows how it is done: the first time, whenever a word was only touched, when no word has found its duck for a while, and at once
// in the game after a lost one. Who needed it for a word has it for the next one, too.
#pragma once
#include "game/minigames/DraggableWord.h"
#include "game/ui/UIScreenBase.h"

namespace engine { class Slider; }

struct WordGamePair {
    std::string Synonym, CorrectWord;          // "Hand" goes to "Give"
};

// What others hear of the words that are dragged here.
struct WordMiniGameButtonDrag {
    static inline Event<> OnWordDragStart, OnWordDragEnd;      // the second when one lies in its right place
};

class NASWordGameScreen : public UIOverlayScreenBase {         // that it stands on
public:
    void Back() override {}                    // the bus doesn't wait
    DESCRIBED(NASWordGameScreen);
};

class WordMiniGameUI : public Component {
public:
    void SpawnWordButtons(const List<WordGamePair>& words);
    void SetUpDragLocations(const List<std::string>& falseWords);          // comes next: the words' right places, and these
    void SetTime(float left);                  // 1 at the start, 0 at the end
    void ToggleSuccessPanel(bool isSuccess, bool show);
    void Leave() { OnLeave(); }                // the result has been seen

    Event<std::string> OnCorrect, OnFalse;     // with the synonym
    Event<> OnLeave;

private:
    void Created() override;
    void Step(float seconds) override;
    void Right(Ref<DraggableWord>);
    void Wrong(Ref<DraggableWord>, Ref<DropSlot> place);
    void ShowHowToDrag(Ref<DraggableWord>);
    void StopAnimatingHand();

    Ref<Slider> TimeSlider_;
    List<Ref<DraggableWord>> WordButtons_;
    List<Ref<Object>> DragLocations_;          // each has a Label, a Duck, a Heart, and a Place for the word
    Ref<Object> SuccessPanel_, TimeUpPanel_;
    List<WordGamePair> mWords;
    float HelpAfter_ = 10;                     // seconds
    int mMisses = 0;
    float mWithoutMatch = 0;
    bool mWasLost = false;                     // the game before
    bool mUserInteracted = false, mIsShowing = false;          // the hand
    DESCRIBED(WordMiniGameUI);
};
