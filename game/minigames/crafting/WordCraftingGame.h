// The workshop, a game in which the child makes new words. The child puts the pieces of a word together, drags the finished word to its
// meaning, and then owns the word.
//
// A piece or a word that is dropped in a wrong place moves back. After a mistake with a piece, the places for the pieces show their
// letters, so that children who can't read can compare the letters and go on. Once the player has won three words, every second word is
// made in another way, if there are enough suitable words: the child chooses which of three words to build (WordBuilderUI.h).
#pragma once
#include "game/minigames/crafting/WordCraftingDataHandler.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/UIScreenBase.h"

namespace engine { class DropSlot; class Puppet; }
class DraggableWord;
class MeaningPlace;
class WordBuilderUI;
class WordWheelController;

class WordCraftingGame : public UIOverlayScreenBase {
public:
    void Show() override;
    // Shows the letters in the places for the pieces. If they are visible already, the hand shows at once where the next piece belongs. In
    // WordBuilderUI, shows the next piece.
    void OnHint();
    void ChooseAction(int index);              // called for a tap on a meaning: moves the word there, as if it had been dragged

private:
    void Created() override;
    void Initialise();                         // starts the next word
    // Plays a comic before the player's first word, and another one after the fifth word. If the player leaves before a comic was played,
    // it is played when the workshop is opened again.
    void PlayDueComic();
    void SetUpSynonym();
    void SetUpPiece(Object& button, std::size_t index, const List<Ref<DropSlot>>& gaps);       // `index`: number of the piece in mTestWord
    void OnWordComplete(PossibleWord);         // called when a word was built in WordBuilderUI
    void ConfirmPosition(const std::string& piece);            // called when a piece lies in its place
    void PointAtNext(float after = 6);         // `after`: seconds until the pointing hand shows where the next piece belongs
    Routine ShowWord();
    void ShowActions();
    void OnWordCorrectlyPaired();
    Routine ShowWonWordSoon();
    void ShowNextWord();
    void PoseHero(const char* pose, const char* face);

    Ref<WordWheelController> Pieces_;
    Ref<Object> Gaps_, WordPiece_;             // Gaps_: parent of the places for the pieces; WordPiece_: template of such a place
    Ref<Object> Actions_, AllMade_, HintButton_, Wheel_;
    Ref<WordBuilderUI> WordBuilder_;
    Ref<DraggableWord> ConstructedWord_;
    List<Ref<MeaningPlace>> ActionButtons_;
    Ref<Puppet> Character_;

    WordCraftingDataHandler mDataHandler;
    std::string mSynonym;
    CoreWord mCoreWord;
    std::vector<std::string> mTestWord;        // pieces of mSynonym
    std::size_t mConfirmedParticleCount = 0;
    int mWordsThisVisit = 0;                   // words made since the workshop was opened
    Hint mHint;
    DESCRIBED(WordCraftingGame);
};
