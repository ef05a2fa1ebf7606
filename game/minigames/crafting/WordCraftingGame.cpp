#include "game/minigames/crafting/WordCraftingGame.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Tween.h"
#include "engine/system/Preferences.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/VelmoUtils.h"
#include "game/minigames/DraggableWord.h"
#include "game/minigames/MeaningPicture.h"
#include "game/minigames/crafting/DemoDataHandler.h"
#include "game/minigames/crafting/WordBuilderUI.h"
#include "game/minigames/words/MeaningPlace.h"
#include "game/minigames/words/WordGameHints.h"
#include "game/minigames/words/WordUnlockPopUp.h"
#include "game/minigames/words/WordWheelController.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/ui/WordKindColour.h"
#include "game/ui/BackKey.h"

using Tarnwick::NAS::LearningManager;
using Tarnwick::NAS::WordKindColour;

DESCRIBE(WordCraftingGame, BASE(UIOverlayScreenBase), REQUIRED(WordPiece_), REQUIRED(Pieces_), REQUIRED(Gaps_), REQUIRED(Actions_),
    REQUIRED(AllMade_), REQUIRED(HintButton_), REQUIRED(Wheel_), REQUIRED(WordBuilder_), REQUIRED(ConstructedWord_),
    REQUIRED(ActionButtons_), REQUIRED(Character_), OPERATION(OnHint), OPERATION_WITH(ChooseAction, int))

namespace {

constexpr auto wordsMade = "WorkshopWords";    // key of the preference that stores how many words were made

// Plays a comic. The workshop is hidden in the meantime, but stays open.
void PlayComic(const DesignedSequence& comic) {
    if (comic) TheaterSession::Get()->Play({.strip = SequenceCreator::GetSequence(*comic, false), .isSkippable = true}, {});
}

}

void WordCraftingGame::Created() {
    ConstructedWord_->OnRight.add(this, &WordCraftingGame::OnWordCorrectlyPaired);
    ConstructedWord_->OnWrong.add(this, [this](Ref<DropSlot> slot) {
        ShakeHead(slot->object().parent());
        PoseHero("Shrug", "Thinking");
    });
    WordBuilder_->OnWordSuccess.add(this, &WordCraftingGame::OnWordComplete);
}

void WordCraftingGame::Show() {
    UIOverlayScreenBase::Show();
    mWordsThisVisit = 0;
    Initialise();
    PlayDueComic();
}

void WordCraftingGame::PlayDueComic() {
    constexpr int wordsUntilOutro = 5;
    auto comics = DemoDataHandler::Get();
    int made = preferences().number(wordsMade);
    if ((made && made != wordsUntilOutro) || std::exchange(comics->WordsAtLastComic, made) == made) return;
    PlayComic(made ? comics->OutroSequence() : comics->IntroSequence());
}

void WordCraftingGame::PoseHero(const char* pose, const char* face) {
    ShowHero(*Character_);
    Character_->setPose(pose);
    Character_->setFace(face);
}

// ---- the pieces

static bool isBuiltFreely() {
    auto won = LearningManager::Get()->UnlockedWordsAtCurrentLevel().size();
    return won >= 3 && won % 2 == 1;
}

void WordCraftingGame::Initialise() {
    stopRoutines();
    mDataHandler.UpdateWordData();
    mSynonym = mDataHandler.GetRandomSynonym(mCoreWord.ID);
    Pieces_->SpawnButtons(0);
    ClearChildObjectsImmidiate(*Gaps_);
    AllMade_->setActive(mSynonym.empty());
    HintButton_->setActive(!mSynonym.empty());
    Actions_->setActive(false);
    ConstructedWord_->object().setActive(false);
    PoseHero(mSynonym.empty() ? "Cheering" : "Think", mSynonym.empty() ? "Joy" : "Thinking");
    auto possible = isBuiltFreely() ? mDataHandler.GetPossibleWords() : std::vector<PossibleWord>();
    WordBuilder_->object().setActive(!possible.empty());
    Wheel_->setActive(possible.empty());
    if (!possible.empty()) WordBuilder_->Initialise(possible);
    else if (!mSynonym.empty()) SetUpSynonym();
    constexpr int wordsPerVisit = 5; // after so many words, the hand points at the Back button: the player should go and use the words
    if (mSynonym.empty() || mWordsThisVisit >= wordsPerVisit) mHint = HintTap(&object().findBelow<BackKey>()->object());
}

// Writes a piece of a word on `target`, a button or a gap, and makes `target` as wide as the text needs.
static void WritePiece(Object& target, const std::string& piece) {
    target.name = piece;
    target.transform.setSize({140 + 46 * float(piece.size()), target.transform.size().y});
    target.findBelow<Label>(Find::All)->text = LowerFirstLetter(piece);
}

void WordCraftingGame::SetUpSynonym() {
    mCoreWord = *GetCoreWord(mSynonym);
    mTestWord = WordCraftingDataHandler::GetParticles(mSynonym);
    mConfirmedParticleCount = 0;
    List<Ref<DropSlot>> gaps;
    for (auto& piece : mTestWord) {
        auto gap = instantiate(WordPiece_, Gaps_);
        WritePiece(*gap, piece);
        gaps.push_back(gap->get<DropSlot>());
    }
    Pieces_->SpawnButtons(int(mTestWord.size()));
    auto pieces = Pieces_->object().children();
    for (std::size_t i = 0; i < pieces.size(); ++i) SetUpPiece(*pieces[i], i, gaps);

    for (auto& piece : pieces) piece->setSiblingIndex(host().chance.between(0, int(pieces.size())));
    // If the first button has the word's first piece, moves this button to the end, so that the pieces are never in the right order.
    auto& first = Pieces_->object().child(0);
    if (first.name == mTestWord.front()) first.setSiblingIndex(int(pieces.size()));
    Pieces_->Roll();
    for (std::size_t i = 0; i < pieces.size(); ++i)
        if (DemoDataHandler::Get()->IsUnlocked({mSynonym, mTestWord[i]})) pieces[i]->get<Draggable>()->goTo(gaps[i]);
    PointAtNext();
}

void WordCraftingGame::SetUpPiece(Object& button, std::size_t index, const List<Ref<DropSlot>>& gaps) {
    WritePiece(button, mTestWord[index]);
    auto piece = button.get<DraggableWord>();
    piece->SetUp(mTestWord[index]);
    button.find("Tile")->get<WordKindColour>()->SetKind(mCoreWord.Type);
    auto otherGaps = gaps;
    otherGaps.erase(otherGaps.begin() + long(index));
    piece->SetPlaces(gaps[index], otherGaps);
    piece->OnRight.add(this, [this, index] { ConfirmPosition(std::string(mTestWord[index])); });
    piece->OnWrong.add(this, [this](Ref<DropSlot>) { OnHint(); });

    auto draggable = button.get<Draggable>();
    // The gaps touch each other, so a piece is near several gaps at the same time. Without a preferred gap, the piece goes to the nearest
    // one.
    draggable->preferredSlot = nullptr;
    draggable->OnTap.add(this, [draggable, gaps] {             // moves the piece to the first empty gap
        for (auto& gap : gaps) if (!gap->object().find("Filled")->isSwitchedOn()) return draggable->goTo(gap);
    });
}

void WordCraftingGame::PointAtNext(float after) {
    auto gaps = Gaps_->children();
    auto next = std::ranges::find_if(gaps, [](auto& gap) { return !gap->find("Filled")->isSwitchedOn(); });
    if (next != gaps.end()) mHint = HintDrag(Pieces_->object().find((*next)->name), *next, after);
}

void WordCraftingGame::OnHint() {
    if (WordBuilder_->object().isActive()) return WordBuilder_->Hint();
    for (auto& gap : Gaps_->children()) {
        auto letters = gap->find("Letters");
        if (letters->isSwitchedOn()) return PointAtNext(0);
        letters->setActive(true);
    }
}

void WordCraftingGame::ConfirmPosition(const std::string& piece) {
    Gaps_->find(piece)->find("Filled")->setActive(true);
    DemoDataHandler::Get()->UnlockParticle({mSynonym, piece});
    if (++mConfirmedParticleCount == mTestWord.size()) start(ShowWord());
    else PointAtNext();
}

// ---- the word

void WordCraftingGame::OnWordComplete(PossibleWord word) {
    mSynonym = word.Synonym;
    mCoreWord = word.Core;
    HintButton_->setActive(false);
    OnWordCorrectlyPaired();
}

Routine WordCraftingGame::ShowWord() {
    mHint = nullptr;
    HintButton_->setActive(false);
    PoseHero("Jump", "Joy");
    co_await seconds(0.45);
    Pieces_->SpawnButtons(0);
    ClearChildObjects(*Gaps_);
    auto word = Ref<Object>(&ConstructedWord_->object());
    word->setActive(true);
    ConstructedWord_->SetUp(mSynonym);
    word->find("Tile")->get<WordKindColour>()->SetKindAndDrawing(mCoreWord.Type);
    PlayFX(GameSFX::SFX::SFX_UI_Card_Unlock);
    tween(word, 0.6f, 1.f, {.seconds = 0.35f, .ease = Ease::OutBack}, [word](float size) { word->transform.setScale({size, size, 1}); });
    co_await seconds(0.6);
    ShowActions();
}

void WordCraftingGame::ShowActions() {
    std::vector<CoreWord> meanings{mCoreWord};
    while (meanings.size() < ActionButtons_.size()) {
        std::vector<std::string> known;
        for (auto& each : meanings) known.push_back(each.ID);
        auto other = GetRandomCoreWord(known, mCoreWord.Type);
        if (other.empty()) break;
        meanings.push_back({other, mCoreWord.Type});
    }
    host().chance.shuffle(meanings);
    Ref<DropSlot> right;
    List<Ref<DropSlot>> others;
    for (std::size_t i = 0; i < ActionButtons_.size(); ++i) {
        auto& place = ActionButtons_[i];
        place->object().setActive(i < meanings.size());
        if (i >= meanings.size()) continue;
        place->Show(meanings[i]);
        if (meanings[i].ID == mCoreWord.ID) right = place->Slot();
        else others.push_back(place->Slot());
    }
    ConstructedWord_->SetPlaces(right, others);
    Actions_->setActive(true);
    PoseHero("Idle", "Thinking");
    ActOut(*Character_, mCoreWord);
    mHint = HintDrag(&ConstructedWord_->object(), &right->object());
}

void WordCraftingGame::ChooseAction(int index) { ConstructedWord_->MoveTo(ActionButtons_.at(std::size_t(index))->Slot()); }

void WordCraftingGame::OnWordCorrectlyPaired() {
    mHint = nullptr;
    LearningManager::Get()->UnlockSynonym(mSynonym, mCoreWord.ID);             // also saves the word immediately
    preferences().set(wordsMade, preferences().number(wordsMade) + 1);
    ++mWordsThisVisit;
    PoseHero("Cheering", "Joy");
    start(ShowWonWordSoon());
}

Routine WordCraftingGame::ShowWonWordSoon() {
    co_await seconds(0.8);
    ConstructedWord_->object().setActive(false);
    WordBuilder_->object().setActive(false);
    ShowWonWord(mCoreWord.ID, mSynonym, {this, &WordCraftingGame::ShowNextWord});
}

void WordCraftingGame::ShowNextWord() {
    if (!object().isActive()) return;
    Initialise();
    PlayDueComic();
}
