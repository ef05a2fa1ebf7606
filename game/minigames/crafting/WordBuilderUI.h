// The workshop's second way, for later words: they are built freely. The pieces of three words lie mixed on a tray. Whatever is laid on
// the strip stands there from left to right, in whichever order it came. Above are three core words, acted out, each with the word that
// it lacks: "rat___". The pieces that lie on the strip are seen there, each in its own place.
//
// A piece that is touched goes to the strip's end, or back. When the strip is full and says nothing, the next piece clears it.
#pragma once
#include "game/minigames/crafting/WordCraftingDataHandler.h"
#include "game/Game.h"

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
    void Hint();                               // the next piece of the word that is nearest
    std::string CurrentBuiltWord() const;

    Event<PossibleWord> OnWordSuccess;         // one of the words stands there
    Event<> OnNoWord;                          // the strip is full

private:
    void Step(float seconds) override;
    void AddPiece(const std::string&);
    void MakeRoom(std::size_t pieces);
    void AddParticleToWord(Ref<Draggable>, int place);
    void ReturnParticleToPool(const std::string& piece);
    void CheckWord();
    void PointAtNext();                        // for who doesn't know a word that begins like this
    void ShowPossibleWords();
    bool IsFound(const std::string& piece) const;

    Ref<Object> Particle_, Gap_;               // a piece, and its place on the strip
    Ref<Object> UnlockedParticlesRoot_, WordBuilderRoot_;      // the tray, and the strip
    Ref<DropSlot> WordBuilderDropzone_;
    List<Ref<PossibleWordUI>> PossibleWords_;
    std::vector<PossibleWord> mWords;
    std::vector<std::string> mHints;           // pieces that are shown before they are found
    std::size_t mLongest = 0;                  // how many pieces the strip holds
    float mPieceSize = 1;                      // there, compared with the tray
    DESCRIBED(WordBuilderUI);
};
