#include "game/minigames/crafting/WordBuilderUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/StringExtensions.h"
#include "game/kernel/VelmoUtils.h"
#include "game/minigames/DraggableWord.h"
#include "game/minigames/MeaningPicture.h"
#include "game/minigames/crafting/DemoDataHandler.h"
#include "game/minigames/words/WordGameHints.h"
#include "game/nas/ui/WordColour.h"
#include <algorithm>

DESCRIBE(PossibleWordUI, REQUIRED(Picture_), REQUIRED(BaseWordText_), REQUIRED(BuiltWordText_))
DESCRIBE(WordBuilderUI, REQUIRED(Particle_), REQUIRED(Gap_), REQUIRED(UnlockedParticlesRoot_), REQUIRED(WordBuilderRoot_),
    REQUIRED(WordBuilderDropzone_), REQUIRED(PossibleWords_))

// ---- a word that is to be found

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
    mLongest = 0;
    for (auto& row : {UnlockedParticlesRoot_, WordBuilderRoot_}) ClearChildObjectsImmidiate(*row);
    for (std::size_t i = 0; i < PossibleWords_.size(); ++i) {
        PossibleWords_[i]->object().setActive(i < words.size());
        if (i < words.size()) PossibleWords_[i]->Initialise(words[i]);
    }
    std::vector<std::string> pieces;
    auto found = DemoDataHandler::Get();
    for (auto& word : words) {
        for (auto& piece : word.Pieces) if (found && found->IsUnlocked({word.Synonym, piece})) mHints.push_back(piece);
        pieces.insert(pieces.end(), word.Pieces.begin(), word.Pieces.end());
        mLongest = std::max(mLongest, word.Pieces.size());
    }
    host().chance.shuffle(pieces);
    MakeRoom(pieces.size());
    for (auto& piece : pieces) AddPiece(piece);
    ShowPossibleWords();
    if (!words.empty()) HintDrag(UnlockedParticlesRoot_->find(words.front().Pieces.front()), &WordBuilderDropzone_->object());
}

// On the tray they are as high as its rows allow, and on the strip as wide as the longest word does.
void WordBuilderUI::MakeRoom(std::size_t pieces) {
    constexpr float highest = 130, joint = 38; // pieces interlock
    auto tray = UnlockedParticlesRoot_->get<GridLayout>();
    auto rows = float((int(pieces) + tray->columns - 1) / tray->columns);
    tray->cell.y = std::min(highest, (UnlockedParticlesRoot_->transform.size().y + tray->spacing) / rows - tray->spacing);
    float needed = float(mLongest) * (tray->cell.x - joint) + joint;
    mPieceSize = std::min(1.f, WordBuilderDropzone_->transform().size().x / needed);
    WordBuilderRoot_->get<HorizontalLayout>()->spacing = -joint * mPieceSize;
}

void WordBuilderUI::AddPiece(const std::string& text) {
    auto made = instantiate(Particle_, UnlockedParticlesRoot_);
    made->name = text;
    made->findBelow<Label>(Find::All)->text = StringExtensions::ToUpper(text);
    auto isOfIt = [&](auto& word) { return std::ranges::find(word.Pieces, text) != word.Pieces.end(); };
    auto word = std::ranges::find_if(mWords, isOfIt);
    if (word != mWords.end()) made->find("Tile")->get<Tarnwick::NAS::WordColour>()->SetKind(word->Core.Type);
    auto piece = made->get<Draggable>();
    piece->slots = {WordBuilderDropzone_};
    piece->OnPress.add(this, [] { PlayFX(GameSFX::SFX::UI_WORD_CLICK); });
    piece->OnLift.add(this, [this, text] { ReturnParticleToPool(text); });
    piece->OnTap.add(this, [this, piece, text] {
        if (!piece->slot()) return AddParticleToWord(piece, int(WordBuilderRoot_->children().size()));
        ReturnParticleToPool(text);
        piece->goHome();
    });
}

// ---- the strip: a gap for each piece that lies there, called like it

void WordBuilderUI::Step(float) {
    for (auto& made : UnlockedParticlesRoot_->children()) {
        auto piece = made->get<Draggable>();
        // Another finger held it while the word was finished
        if (piece->slot() != WordBuilderDropzone_ || !piece->isAvailable) continue;
        float at = piece->tile->transform.worldPosition().x;
        auto gaps = WordBuilderRoot_->children();
        AddParticleToWord(piece, int(std::ranges::count_if(gaps, [at](auto& gap) { return gap->transform.worldPosition().x < at; })));
    }
}

void WordBuilderUI::AddParticleToWord(Ref<Draggable> piece, int place) {
    HideHints();
    if (WordBuilderRoot_->children().size() >= mLongest) {
        for (auto& gap : WordBuilderRoot_->children()) {
            UnlockedParticlesRoot_->find(gap->name)->get<Draggable>()->goHome();
            gap->destroyNow();
        }
        place = 0;
    }
    auto gap = instantiate(Gap_, WordBuilderRoot_);
    gap->name = piece->object().name;
    gap->transform.setSize(piece->transform().size() * mPieceSize);
    gap->get<DropSlot>()->tileSize = mPieceSize;
    gap->setSiblingIndex(place);
    piece->goTo(gap->get<DropSlot>());
    PlayFX(GameSFX::SFX::UI_WORD_RELEASE);
    CheckWord();
}

void WordBuilderUI::ReturnParticleToPool(const std::string& piece) {
    if (auto gap = WordBuilderRoot_->find(piece)) gap->destroyNow();
    ShowPossibleWords();
    PointAtNext();
}

// What goes on with the strip, or else what has to leave it.
void WordBuilderUI::PointAtNext() {
    constexpr float patience = 6;
    auto laid = WordBuilderRoot_->children();
    auto isLaid = [](auto& gap, auto& piece) { return gap->name == piece; };
    for (auto& word : mWords)
        if (laid.size() < word.Pieces.size() && std::equal(laid.begin(), laid.end(), word.Pieces.begin(), isLaid))
            return HintTap(UnlockedParticlesRoot_->find(word.Pieces[laid.size()]), patience);
    if (!laid.empty()) HintTap(laid.back(), patience);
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
    if (count < mLongest) return;
    PlayFX(GameSFX::SFX::TAP_MISTAKE);
    OnNoWord();
}

// ---- what is known of each word

bool WordBuilderUI::IsFound(const std::string& piece) const {
    return WordBuilderRoot_->find(piece) || std::ranges::find(mHints, piece) != mHints.end();
}

void WordBuilderUI::ShowPossibleWords() {
    for (std::size_t i = 0; i < mWords.size(); ++i) {
        std::string shown;
        for (auto& piece : mWords[i].Pieces)
            if (IsFound(piece)) shown += piece;
            // With hardly any room between them, to be counted
            else for (auto letter = piece.size(); letter; --letter) shown += "_\u200a";
        PossibleWords_[i]->SetBuiltWordText(shown);
    }
}

void WordBuilderUI::Hint() {
    auto isFound = [this](auto& piece) { return IsFound(piece); };
    auto nearest = std::ranges::max_element(mWords, {}, [&](auto& word) { return std::ranges::count_if(word.Pieces, isFound); });
    if (nearest == mWords.end()) return;
    auto next = std::ranges::find_if_not(nearest->Pieces, isFound);
    auto piece = next == nearest->Pieces.end() ? nearest->Pieces.front() : *next;              // all are found: it begins with this one
    mHints.push_back(piece);
    if (auto found = DemoDataHandler::Get()) found->UnlockParticle({nearest->Synonym, piece});
    ShowPossibleWords();
    if (auto lying = WordBuilderRoot_->find(piece)) HintDrag(lying, &WordBuilderRoot_->child(0));
    else HintDrag(UnlockedParticlesRoot_->find(piece), &WordBuilderDropzone_->object());
}
