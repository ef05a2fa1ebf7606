#include "game/minigames/crafting/WordBuilderUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/StringExtensions.h"
#include "game/kernel/VelmoUtils.h"
#include "game/minigames/DraggableWord.h"
#include "game/minigames/MeaningPicture.h"
#include "game/minigames/crafting/DemoDataHandler.h"
#include "game/minigames/words/WordGameHints.h"
#include "game/nas/ui/WordKindColour.h"
#include <algorithm>

DESCRIBE(PossibleWordUI, REQUIRED(Picture_), REQUIRED(BaseWordText_), REQUIRED(BuiltWordText_))
DESCRIBE(WordBuilderUI, REQUIRED(Particle_), REQUIRED(Gap_), REQUIRED(UnlockedParticlesRoot_), REQUIRED(WordBuilderRoot_),
    REQUIRED(WordBuilderDropzone_), REQUIRED(PossibleWords_))

// ---- a word to build

void PossibleWordUI::Initialise(const PossibleWord& word) {
    BaseWordText_->text = StringExtensions::ToUpper(word.Core.ID);
    ShowMeaning(*Picture_, word.Core);
    EnableSuccessHighlight(false);
}

void PossibleWordUI::SetBuiltWordText(const std::string& text) { BuiltWordText_->text = StringExtensions::ToUpper(text); }
void PossibleWordUI::EnableSuccessHighlight(bool isOn) { BuiltWordText_->colour = Colour::of(isOn ? "green" : "ink"); }

// ---- the tray

void WordBuilderUI::Initialise(const std::vector<PossibleWord>& words) {
    mWords = words;
    mHints.clear();
    mMaxPieces = 0;
    for (auto& row : {UnlockedParticlesRoot_, WordBuilderRoot_}) ClearChildObjectsImmidiate(*row);
    for (std::size_t i = 0; i < PossibleWords_.size(); ++i) {
        PossibleWords_[i]->object().setActive(i < words.size());
        if (i < words.size()) PossibleWords_[i]->Initialise(words[i]);
    }
    std::vector<std::string> pieces;
    for (auto& word : words) {
        for (auto& piece : word.Pieces) if (DemoDataHandler::Get()->IsUnlocked({word.Synonym, piece})) mHints.push_back(piece);
        pieces.insert(pieces.end(), word.Pieces.begin(), word.Pieces.end());
        mMaxPieces = std::max(mMaxPieces, word.Pieces.size());
    }
    host().chance.shuffle(pieces);
    ScalePieces(pieces.size());
    for (auto& piece : pieces) AddPiece(piece);
    ShowPossibleWords();
    if (!words.empty()) mHint = HintDrag(UnlockedParticlesRoot_->find(words.front().Pieces.front()), &WordBuilderDropzone_->object());
}

// Scales the pieces so that all rows fit on the tray, and so that the longest word fits on the strip.
void WordBuilderUI::ScalePieces(std::size_t pieces) {
    constexpr float maxHeight = 130, overlap = 38;
    auto tray = UnlockedParticlesRoot_->get<GridLayout>();
    auto rows = float((int(pieces) + tray->columns - 1) / tray->columns);
    tray->cell.y = std::min(maxHeight, (UnlockedParticlesRoot_->transform.size().y + tray->spacing) / rows - tray->spacing);
    float needed = float(mMaxPieces) * (tray->cell.x - overlap) + overlap;
    mPieceSize = std::min(1.f, WordBuilderDropzone_->transform().size().x / needed);
    WordBuilderRoot_->get<HorizontalLayout>()->spacing = -overlap * mPieceSize;
}

void WordBuilderUI::AddPiece(const std::string& text) {
    auto object = instantiate(Particle_, UnlockedParticlesRoot_);
    object->name = text;
    object->findBelow<Label>(Find::All)->text = StringExtensions::ToUpper(text);
    auto hasPiece = [&](auto& word) { return std::ranges::find(word.Pieces, text) != word.Pieces.end(); };
    auto word = std::ranges::find_if(mWords, hasPiece);
    if (word != mWords.end()) object->find("Tile")->get<Tarnwick::NAS::WordKindColour>()->SetKind(word->Core.Type);
    auto piece = object->get<Draggable>();
    piece->slots = {WordBuilderDropzone_};
    piece->OnPress.add(this, [] { PlayFX(GameSFX::SFX::UI_WORD_CLICK); });
    piece->OnLift.add(this, [this, text] { ReturnParticleToPool(text); });
    piece->OnTap.add(this, [this, piece, text] {
        if (!piece->slot()) return AddParticleToWord(piece, int(WordBuilderRoot_->children().size()));
        ReturnParticleToPool(text);
        piece->goHome();
    });
}

// ---- the strip: contains a gap for each piece that lies on it; the gap has the same name as the piece

void WordBuilderUI::Step(float) {
    for (auto& pieceObject : UnlockedParticlesRoot_->children()) {
        auto piece = pieceObject->get<Draggable>();
        // Skips pieces that aren't available any more: another finger may still have held one when the word was completed, and dropped it
        // later.
        if (piece->slot() != WordBuilderDropzone_ || !piece->isAvailable) continue;
        float at = piece->tile->transform.worldPosition().x;
        auto gaps = WordBuilderRoot_->children();
        AddParticleToWord(piece, int(std::ranges::count_if(gaps, [at](auto& gap) { return gap->transform.worldPosition().x < at; })));
    }
}

void WordBuilderUI::AddParticleToWord(Ref<Draggable> piece, int index) {
    mHint = nullptr;
    if (WordBuilderRoot_->children().size() >= mMaxPieces) {
        for (auto& gap : WordBuilderRoot_->children()) {
            UnlockedParticlesRoot_->find(gap->name)->get<Draggable>()->goHome();
            gap->destroyNow();
        }
        index = 0;
    }
    auto gap = instantiate(Gap_, WordBuilderRoot_);
    gap->name = piece->object().name;
    gap->transform.setSize(piece->transform().size() * mPieceSize);
    gap->get<DropSlot>()->tileSize = mPieceSize;
    gap->setSiblingIndex(index);
    piece->goTo(gap->get<DropSlot>());
    PlayFX(GameSFX::SFX::UI_WORD_RELEASE);
    CheckWord();
}

void WordBuilderUI::ReturnParticleToPool(const std::string& piece) {
    if (auto gap = WordBuilderRoot_->find(piece)) gap->destroyNow();
    ShowPossibleWords();
    PointAtNext();
}

std::vector<PossibleWord>::iterator WordBuilderUI::BegunWord() {
    auto placed = WordBuilderRoot_->children();
    auto isSamePiece = [](auto& gap, auto& piece) { return gap->name == piece; };
    return std::ranges::find_if(mWords, [&](auto& word) {
        return placed.size() < word.Pieces.size() && std::equal(placed.begin(), placed.end(), word.Pieces.begin(), isSamePiece);
    });
}

// Points at the piece that continues a word. If there is none, points at the last piece on the strip, which has to be removed.
void WordBuilderUI::PointAtNext(float after) {
    auto placed = WordBuilderRoot_->children();
    auto word = BegunWord();
    if (word != mWords.end()) mHint = HintTap(UnlockedParticlesRoot_->find(word->Pieces[placed.size()]), after);
    else if (!placed.empty()) mHint = HintTap(UnlockedParticlesRoot_->find(placed.back()->name)->get<Draggable>()->tile, after);
}

std::string WordBuilderUI::CurrentBuiltWord() const {
    std::string word;
    for (auto& gap : WordBuilderRoot_->children()) word += gap->name;
    return word;
}

void WordBuilderUI::CheckWord() {
    ShowPossibleWords();
    auto count = WordBuilderRoot_->children().size();
    for (std::size_t i = 0; i < mWords.size(); ++i) {
        auto& word = mWords[i];
        if (word.Pieces.size() != count || CurrentBuiltWord() != word.Synonym) continue;
        for (auto& piece : UnlockedParticlesRoot_->children()) piece->get<Draggable>()->isAvailable = false;
        PossibleWords_[i]->EnableSuccessHighlight(true);
        Hop(&PossibleWords_[i]->object());
        return OnWordSuccess(PossibleWord(word));
    }
    PointAtNext();
}

// ---- the words above the strip

bool WordBuilderUI::IsFound(const std::string& piece) const {
    return WordBuilderRoot_->find(piece) || std::ranges::find(mHints, piece) != mHints.end();
}

void WordBuilderUI::ShowPossibleWords() {
    for (std::size_t i = 0; i < mWords.size(); ++i) {
        std::string shown;
        for (auto& piece : mWords[i].Pieces)
            if (IsFound(piece)) shown += piece;
            // Writes an underscore for each missing letter, with narrow spaces between them, so that children can count the letters.
            else for (auto letter = piece.size(); letter; --letter) shown += "_\u200a";
        PossibleWords_[i]->SetBuiltWordText(shown);
    }
}

void WordBuilderUI::Hint() {
    if (mWords.empty()) return;
    auto isFound = [this](auto& piece) { return IsFound(piece); };
    bool isStripEmpty = WordBuilderRoot_->children().empty();
    auto word = isStripEmpty ? mWords.end() : BegunWord();
    if (word == mWords.end())
        word = std::ranges::max_element(mWords, {}, [&](auto& each) { return std::ranges::count_if(each.Pieces, isFound); });
    auto next = std::ranges::find_if_not(word->Pieces, isFound);
    if (next != word->Pieces.end()) {
        mHints.push_back(*next);
        DemoDataHandler::Get()->UnlockParticle({word->Synonym, *next});
        ShowPossibleWords();
    }
    if (isStripEmpty) mHint = HintDrag(UnlockedParticlesRoot_->find(word->Pieces.front()), &WordBuilderDropzone_->object(), 0);
    else PointAtNext(0);
}
