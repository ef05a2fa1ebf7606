// The second way of making a word in the workshop (WordCraftingGame.h): the child chooses which of three words to build. The pieces of all
// three words lie mixed on a tray. The child drags them to a strip, where their order from left to right forms the word. Above the strip
// are the pictures of the three core words. With each picture, the synonym to build is shown, with a line for each letter that is still
// missing: "RAT___".
//
// A tap moves a piece from the tray to the end of the strip, or from the strip back to the tray. If the strip is full but contains none of
// the words, its pieces go back to the tray as soon as another piece is placed.
#pragma once
#include "game/minigames/crafting/WordCraftingDataHandler.h"
#include "game/onboarding/Guide/Pointing.h"

namespace engine { class Draggable; class DropSlot; class Label; }
class CardPicture;

class PossibleWordUI : public Component {
public:
    void Initialise(const PossibleWord&);
    void SetBuiltWordText(const std::string&);
    void EnableSuccessHighlight(bool);

private:
    Ref<CardPicture> Picture_;
    Ref<Label> BaseWordText_, BuiltWordText_;
    DESCRIBED(PossibleWordUI);
};

class WordBuilderUI : public Component {
public:
    void Initialise(const std::vector<PossibleWord>&);
    void Hint();                               // shows the next piece of the word that is most complete
    std::string CurrentBuiltWord() const;

    Event<PossibleWord> OnWordSuccess;         // called when the strip contains one of the words

private:
    void Step(float seconds) override;
    void AddPiece(const std::string&);
    void ScalePieces(std::size_t pieces);
    void AddParticleToWord(Ref<Draggable>, int index);
    void ReturnParticleToPool(const std::string& piece);
    void CheckWord();
    // Returns the word that begins with the pieces on the strip, or the end of mWords.
    std::vector<PossibleWord>::iterator BegunWord();
    // Lets the pointing hand show the piece that continues a word, or the piece to remove. `after`: seconds until the hand appears.
    void PointAtNext(float after = 6);
    void ShowPossibleWords();
    bool IsFound(const std::string& piece) const;

    Ref<Object> Particle_, Gap_;               // Particle_: template of a piece; Gap_: template of the place of a piece on the strip
    Ref<Object> UnlockedParticlesRoot_, WordBuilderRoot_;      // UnlockedParticlesRoot_: the tray; WordBuilderRoot_: the strip
    Ref<DropSlot> WordBuilderDropzone_;
    List<Ref<PossibleWordUI>> PossibleWords_;
    std::vector<PossibleWord> mWords;
    std::vector<std::string> mHints;           // pieces whose letters are shown above the strip even while they lie on the tray
    std::size_t mMaxPieces = 0;                // number of pieces that fit on the strip
    float mPieceSize = 1;                      // scale of the pieces on the strip, compared with their size on the tray
    ::Hint mHint;
    DESCRIBED(WordBuilderUI);
};
