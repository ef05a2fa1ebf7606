// The workshop: a new word lies there in pieces. The child puts them together, brings the word to what it means, and keeps it.
//
// What is tried in vain goes home. After a miss, the gaps show what belongs there: so nobody needs to read to get on. Who has won some
// words builds every other one freely (WordBuilderUI.h).
#pragma once
#include "game/minigames/crafting/WordCraftingDataHandler.h"
#include "game/ui/UIScreenBase.h"

namespace engine { class Puppet; }
class DraggableWord;
class MeaningPlace;
class WordBuilderUI;
class WordWheelController;

class WordCraftingGame : public UIOverlayScreenBase {
public:
    void Show() override;
    void OnHint();                             // what belongs into each gap
    void ChooseAction(int index);              // touched instead of dragged to

private:
    void Created() override;
    void Initialise();                         // the next word
    void TellStory();                          // before the first word, and after the fifth; also to who left before it was told
    void SetUpSynonym();
    void OnWordComplete(PossibleWord);         // built freely
    void ConfirmPosition(const std::string& piece);            // it lies where it belongs
    void PointAtNext();
    Routine ShowWord();
    void ShowActions();
    void OnWordCorrectlyPaired();
    Routine ShowWonWordSoon();
    void GoOn();
    void Look(const char* pose, const char* face);

    Ref<WordWheelController> Pieces_;
    Ref<Object> Gaps_, WordPiece_;             // where the pieces belong, and the template of a gap
    Ref<Object> Actions_, AllMade_, HintButton_, Wheel_;
    Ref<WordBuilderUI> WordBuilder_;
    Ref<DraggableWord> ConstructedWord_;
    List<Ref<MeaningPlace>> ActionButtons_;
    Ref<Puppet> Character_;

    WordCraftingDataHandler mDataHandler;
    std::string mSynonym;
    CoreWord mCoreWord;
    std::vector<std::string> mTestWord;        // its pieces
    std::size_t mConfirmedParticleCount = 0;
    int mMadeToday = 0;                        // words, since the workshop was entered
    DESCRIBED(WordCraftingGame);
};
