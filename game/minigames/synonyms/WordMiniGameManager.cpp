#include "game/minigames/synonyms/WordMiniGameManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "engine/system/Preferences.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/minigames/CoreWords.h"
#include "game/minigames/synonyms/WordGameAnalyticsTimer.h"
#include "game/minigames/synonyms/WordMiniGameUI.h"
#include "game/nas/data/LearningManager.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/UIViewBase.h"
#include "game/ui/VelmoUIManager.h"

using Tarnwick::NAS::LearningManager;

DESCRIBE(WordMiniGameManager, MEMBER(TimeLimit_))

void WordMiniGameManager::Created() {
    VelmoSingleton::Created();
    Onboarding::OnboardingManager::OnOnboardingWordGameStart.add(this, &WordMiniGameManager::PauseTimer);
    WordMiniGameButtonDrag::OnWordDragStart.add(this, &WordMiniGameManager::ResumeTimer);
    mWordGameAnalytics = object().get<WordGameAnalyticsTimer>();
}

bool WordMiniGameManager::FindScreen() {
    if (mUI) return true;
    auto views = VelmoUIManager::Get();
    auto view = views ? views->ActiveOverlayView() : nullptr;
    mWordGameScreen = view ? view->GetScreen(WordMiniGameScreens::WordGame) : nullptr;
    mUI = mWordGameScreen ? mWordGameScreen->object().findBelow<WordMiniGameUI>(Find::All) : nullptr;
    if (!mUI) return false;
    mUI->OnCorrect.add(this, [this](std::string word) { mSelectedWord = word; OnDragCorrect(); });
    mUI->OnFalse.add(this, [this](std::string word) { mSelectedWord = word; OnDragFalse(); });
    return true;
}

// Returns the word to which `synonym` has to be dragged: its core word. If the sentence contains a core word itself, such as "give",
// returns one of its synonyms: "hand" in the first game with "give", then "pass", and so on, from easy to rich. The device remembers how
// far the player has come, because few words come twice on the same day.
static std::string partnerOf(const std::string& synonym, const std::string& coreWord) {
    auto core = synonym == coreWord ? GetCoreWord(synonym) : std::nullopt;
    auto words = core ? LearningManager::GetAllSynonymsOfCoreWord(core->ID, core->Type) : LearningManager::Words();
    std::erase(words, synonym);
    if (words.empty()) return coreWord;
    auto key = coreWord + "_Matched";
    int games = preferences().number(key);
    preferences().set(key, games + 1);
    return words[std::size_t(games) % words.size()];
}

void WordMiniGameManager::Initialise(
    const List<std::string>& synonyms, const List<std::string>& coreWords, Action onSuccess, Action onFail) {
    if (synonyms.empty() || coreWords.size() < synonyms.size() || !FindScreen()) {
        logError("The matching game has no words, or the current view has no screen WordGame. So the game counts as won.");
        return onSuccess();
    }
    stopRoutines();                            // stops showing the result of the previous game, if it is still visible
    if (mWordGameAnalytics) mWordGameAnalytics->StartTimer();
    mOnSuccess = onSuccess;
    mOnFail = onFail;
    mNumberOfWordsToCheck = synonyms.size();
    mCurrentCorrectWordProgress = 0;
    mTime = 0;

    List<WordGamePair> pairs;
    List<std::string> decoys, shown = coreWords;
    for (std::size_t i = 0; i < synonyms.size(); ++i) {
        pairs.push_back({synonyms[i], partnerOf(synonyms[i], coreWords[i])});
        auto core = GetCoreWord(synonyms[i]);
        auto decoy = GetRandomCoreWord(shown, core ? core->Type : Tarnwick::NAS::SynonymType::Verb);
        if (decoy.empty()) continue;
        decoys.push_back(decoy);
        shown.push_back(decoy);                // remembers this wrong answer, so that it isn't chosen twice
    }
    mUI->SpawnWordButtons(pairs);
    mUI->SetUpDragLocations(decoys);
    mUI->SetTime(1);
    mWordGameScreen->Show();
    mState = State::Running;
    if (auto audio = GameAudio()) audio->StartWordGameLayer();
}

void WordMiniGameManager::PauseTimer() { if (mState == State::Running) mState = State::Paused; }
void WordMiniGameManager::ResumeTimer() { if (mState == State::Paused) mState = State::Running; }

void WordMiniGameManager::Step(float seconds) {
    if (IsRunning() && !mUI) {                 // the player has left the game, so its view was closed
        mState = State::Idle;
        if (auto audio = GameAudio()) audio->StopWordGameLayer();
    }
    if (mState != State::Running) return;
    mTime += seconds;
    if (!CanBeLost) {                          // after a minute, a child who can't drag words yet wins, too
        constexpr float patience = 60;
        if (mTime >= patience) End(true);
        return;
    }
    mUI->SetTime(1 - mTime / TimeLimit_);
    if (mTime >= TimeLimit_) End(false);
}

void WordMiniGameManager::OnDragCorrect() {
    if (!IsRunning()) return;
    LearningManager::LearningWordCorrect(mSelectedWord);
    if (mWordGameAnalytics) mWordGameAnalytics->OnWordSuccess(mSelectedWord);
    if (++mCurrentCorrectWordProgress == mNumberOfWordsToCheck) End(true);
}

void WordMiniGameManager::OnDragFalse() {
    if (!IsRunning()) return;
    LearningManager::LearningWordIncorrect(mSelectedWord);
    if (mWordGameAnalytics) mWordGameAnalytics->OnWordFail(mSelectedWord);
}

void WordMiniGameManager::End(bool isSuccess) {
    mState = State::Result;
    if (mWordGameAnalytics) isSuccess ? mWordGameAnalytics->OnSuccess() : mWordGameAnalytics->OnFail();
    start(ShowSuccessScreen(isSuccess));
    if (auto audio = GameAudio()) audio->StopWordGameLayer();
}

Routine WordMiniGameManager::ShowSuccessScreen(bool isSuccess) {
    if (auto audio = GameAudio()) audio->PlayMinigameSuccessFailSting(isSuccess);
    mUI->ToggleSuccessPanel(isSuccess, true);
    co_await seconds(1);
    CloseSuccessScreen(isSuccess);
}

// Calls the callback before it closes the screen: if the callback starts the next game, the screen stays open.
void WordMiniGameManager::CloseSuccessScreen(bool isSuccess) {
    auto callback = isSuccess ? mOnSuccess : mOnFail;
    mOnSuccess = mOnFail = {};
    mState = State::Idle;
    guarded("what follows the matching game", [&] { callback(); });
    if (mState != State::Idle || !mUI) return;
    mUI->ToggleSuccessPanel(isSuccess, false);
    mWordGameScreen->Hide();
}
