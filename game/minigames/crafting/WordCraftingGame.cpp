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
#include "game/audio/QuenorSpecificAudio.h"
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
#include "game/nas/ui/WordColour.h"
#include "game/ui/BackKey.h"

using Tarnwick::NAS::LearningManager;
using Tarnwick::NAS::WordColour;

DESCRIBE(WordCraftingGame, BASE(UIOverlayScreenBase), REQUIRED(WordPiece_), REQUIRED(Pieces_), REQUIRED(Gaps_), REQUIRED(Actions_),
    REQUIRED(AllMade_), REQUIRED(HintButton_), REQUIRED(Wheel_), REQUIRED(WordBuilder_), REQUIRED(ConstructedWord_),
    REQUIRED(ActionButtons_), REQUIRED(Character_), OPERATION(OnHint), OPERATION_WITH(ChooseAction, int))

namespace {

constexpr auto wordsMade = "WorkshopWords";    // the setting that counts them

// Over the bench, which is still there afterwards.
void Tell(const DesignedSequence& comic) {
    auto theater = TheaterSession::Get();
    if (comic && theater) theater->Play({.strip = SequenceCreator::GetSequence(*comic, false), .isSkippable = true}, {});
}

}

void WordCraftingGame::Created() {
    ConstructedWord_->OnRight.add(this, &WordCraftingGame::OnWordCorrectlyPaired);
    ConstructedWord_->OnWrong.add(this, [this](Ref<DropSlot> place) {
        ShakeHead(place->object().parent());
        Look("Shrug", "Thinking");
    });
    WordBuilder_->OnWordSuccess.add(this, &WordCraftingGame::OnWordComplete);
    WordBuilder_->OnNoWord.add(this, [this] { Look("Shrug", "Thinking"); });
}

void WordCraftingGame::Show() {
    UIOverlayScreenBase::Show();
    mMadeToday = 0;
    Initialise();
    TellStory();
}

void WordCraftingGame::TellStory() {
    constexpr int enough = 5;
    auto comics = DemoDataHandler::Get();
    int made = preferences().number(wordsMade);
    if (!comics || (made && made != enough) || std::exchange(comics->ToldAfter, made) == made) return;
    Tell(made ? comics->OutroSequence() : comics->IntroSequence());
}

void WordCraftingGame::Look(const char* pose, const char* face) {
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
    Look(mSynonym.empty() ? "Cheering" : "Think", mSynonym.empty() ? "Joy" : "Thinking");
    auto possible = isBuiltFreely() ? mDataHandler.GetPossibleWords() : std::vector<PossibleWord>();
    WordBuilder_->object().setActive(!possible.empty());
    Wheel_->setActive(possible.empty());
    if (!possible.empty()) WordBuilder_->Initialise(possible);
    else if (!mSynonym.empty()) SetUpSynonym();
    constexpr int handful = 5;                 // words that have to be said now
    if (mSynonym.empty() || mMadeToday >= handful) HintTap(&object().findBelow<BackKey>()->object());
}

void WordCraftingGame::SetUpSynonym() {
    mCoreWord = *GetCoreWord(mSynonym);
    mTestWord = WordCraftingDataHandler::GetParticles(mSynonym);
    mConfirmedParticleCount = 0;
    std::vector<Ref<DropSlot>> gaps;
    std::vector<Ref<DraggableWord>> pieces;
    auto write = [](const Ref<Object>& made, const std::string& piece) {
        made->name = piece;
        made->transform.setSize({140 + 46 * float(piece.size()), made->transform.size().y});
        made->findBelow<Label>(Find::All)->text = InSentence(piece);
        return made;
    };
    for (auto& piece : mTestWord) gaps.push_back(write(instantiate(WordPiece_, Gaps_), piece)->get<DropSlot>());
    Pieces_->SpawnButtons(int(mTestWord.size()));
    auto buttons = Pieces_->object().children();
    for (std::size_t i = 0; i < mTestWord.size(); ++i) {
        auto piece = write(buttons[i], mTestWord[i])->get<DraggableWord>();
        piece->SetUp(mTestWord[i]);
        piece->object().find("Tile")->get<WordColour>()->SetKind(mCoreWord.Type);
        List<Ref<DropSlot>> others;
        for (auto& gap : gaps) if (gap != gaps[i]) others.push_back(gap);
        piece->SetPlaces(gaps[i], others);
        piece->object().get<Draggable>()->favourite = nullptr;                 // the gaps touch: the nearest counts
        piece->OnRight.add(this, [this, i] { ConfirmPosition(std::string(mTestWord[i])); });
        piece->OnWrong.add(this, [this](Ref<DropSlot>) { OnHint(); });
        piece->object().get<Draggable>()->OnTap.add(this, [this, piece, gaps] {                  // to the next gap, as one writes
            for (auto& gap : gaps) if (!gap->object().find("Filled")->isSwitchedOn()) return piece->object().get<Draggable>()->goTo(gap);
        });
        pieces.push_back(piece);
    }
    for (auto& piece : pieces) piece->object().setSiblingIndex(host().chance.between(0, int(pieces.size())));
    // Never in order from the start
    auto& first = Pieces_->object().child(0);
    if (first.name == mTestWord.front()) first.setSiblingIndex(int(pieces.size()));
    Pieces_->Roll();
    auto found = DemoDataHandler::Get();
    for (std::size_t i = 0; i < pieces.size(); ++i)
        if (found && found->IsUnlocked({mSynonym, mTestWord[i]})) pieces[i]->object().get<Draggable>()->goTo(gaps[i]);
    PointAtNext();
}

void WordCraftingGame::PointAtNext() {
    for (auto& gap : Gaps_->children()) if (!gap->find("Filled")->isSwitchedOn()) return HintDrag(Pieces_->object().find(gap->name), gap);
}

void WordCraftingGame::OnHint() {
    if (WordBuilder_->object().isActive()) return WordBuilder_->Hint();
    for (auto& gap : Gaps_->children()) gap->find("Letters")->setActive(true);
}

void WordCraftingGame::ConfirmPosition(const std::string& piece) {
    Gaps_->find(piece)->find("Filled")->setActive(true);
    if (auto found = DemoDataHandler::Get()) found->UnlockParticle({mSynonym, piece});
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
    HideHints();
    HintButton_->setActive(false);
    Look("Jump", "Joy");
    co_await seconds(0.45);
    Pieces_->SpawnButtons(0);
    ClearChildObjects(*Gaps_);
    auto word = Ref<Object>(&ConstructedWord_->object());
    word->setActive(true);
    ConstructedWord_->SetUp(mSynonym);
    word->find("Tile")->get<WordColour>()->Show(mCoreWord.Type);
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
    Look("Idle", "Thinking");
    ActOut(*Character_, mCoreWord);
    HintDrag(&ConstructedWord_->object(), &right->object());
}

// Once: who touches it again while the word lies there hasn't won it twice.
void WordCraftingGame::ChooseAction(int index) {
    auto word = ConstructedWord_->object().get<Draggable>();
    if (word->isAvailable) word->goTo(ActionButtons_.at(std::size_t(index))->Slot());
}

void WordCraftingGame::OnWordCorrectlyPaired() {
    HideHints();
    LearningManager::Get()->UnlockSynonym(mSynonym, mCoreWord.ID);             // saved at once
    preferences().set(wordsMade, preferences().number(wordsMade) + 1);
    ++mMadeToday;
    Look("Cheering", "Joy");
    start(ShowWonWordSoon());
}

Routine WordCraftingGame::ShowWonWordSoon() {
    co_await seconds(0.8);
    ConstructedWord_->object().setActive(false);
    WordBuilder_->object().setActive(false);
    ShowWonWord(mCoreWord.ID, mSynonym, {this, &WordCraftingGame::GoOn});
}

void WordCraftingGame::GoOn() {
    if (!object().isActive()) return;
    Initialise();
    TellStory();
}
