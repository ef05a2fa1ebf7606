#include "game/minigames/synonyms/WordMiniGameManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "engine/system/Preferences.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/IAnalytics.h"
#include "game/minigames/CoreWords.h"
#include "game/minigames/synonyms/WordMiniGameUI.h"
#include "game/nas/data/LearningManager.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/UIViewBase.h"
#include "game/ui/VelmoUIManager.h"

using Tarnwick::NAS::LearningManager;

DESCRIBE(WordGameAnalyticsTimer)
DESCRIBE(WordMiniGameManager, MEMBER(TimeLimit_))

// ---- reports about the words

static void reportInFirstEvent(const char* name) {
    auto tutorial = Onboarding::OnboardingManager::Get();
    if (tutorial->IsOnboardingActive() && tutorial->EventID == "O_001_A") ReportEvent(name);
}

void WordGameAnalyticsTimer::StartTimer() {
    StartGame();
    mTimerStartTime = clock().now();
}

void WordGameAnalyticsTimer::StartGame() { reportInFirstEvent("Onboarding_O_001_A_Comprehension_Start"); }

void WordGameAnalyticsTimer::OnWordSuccess(const std::string& word) {
    ReportEvent("Word_Match_Avg_TimePerWord", {{"Seconds", std::int64_t(clock().now() - mTimerStartTime)}});
    ReportEvent("Word_Match_CorrectWord", {{"WORD", word}});
    StartTimer();
}

void WordGameAnalyticsTimer::OnWordFail(const std::string& word) { ReportEvent("Word_Match_IncorrectWord", {{"WORD", word}}); }

void WordGameAnalyticsTimer::OnSuccess() {
    ReportEvent("Word_Match_Success");
    FinishGame();
}

void WordGameAnalyticsTimer::OnFail() {
    ReportEvent("Word_Match_Failed");
    FinishGame();
}

void WordGameAnalyticsTimer::FinishGame() { reportInFirstEvent("Onboarding_O_001_A_Comprehension_Finish"); }

// ---- the game

void WordMiniGameManager::Created() {
    VelmoSingleton::Created();
    Onboarding::OnboardingManager::OnOnboardingWordGameStart.add(this, &WordMiniGameManager::PauseTimer);
    WordMiniGameButtonDrag::OnWordDragStart.add(this, &WordMiniGameManager::ResumeTimer);
    mWordGameAnalytics = object().get<WordGameAnalyticsTimer>();
}

bool WordMiniGameManager::FindScreen() {
    if (mUI) return true;
    auto view = VelmoUIManager::ActiveOverlayView();
    mWordGameScreen = view ? view->GetScreen(WordMiniGameScreens::WordGame) : nullptr;
    mUI = mWordGameScreen ? mWordGameScreen->object().findBelow<WordMiniGameUI>(Find::All) : nullptr;
    if (!mUI) return false;
    mUI->OnCorrect.add(this, [this](std::string word) { mSelectedWord = word; OnDragCorrect(); });
    mUI->OnFalse.add(this, [this](std::string word) { mSelectedWord = word; OnDragFalse(); });
    return true;
}

// Returns the words that can be the right answer for `synonym`: its core word. If the sentence contains a core word itself, such as "give",
// returns its synonyms, from easy to rich.
static LearningManager::Words answersTo(const std::string& synonym, const std::string& coreWord) {
    auto core = synonym == coreWord ? GetCoreWord(synonym) : std::nullopt;
    auto words = core ? LearningManager::GetAllSynonymsOfCoreWord(core->ID, core->Type) : LearningManager::Words();
    std::erase(words, synonym);
    return words.empty() ? LearningManager::Words{coreWord} : words;
}

// Chooses the right answer for each word of a sentence. For "give", it is "hand" in the first game, then "pass", and so on. If the child
// has already had the same answers for the same words, chooses others, until all combinations have come. The device remembers them, because
// few words come twice on the same day.
static LearningManager::Words chooseAnswers(const List<std::string>& synonyms, const List<std::string>& coreWords) {
    std::vector<LearningManager::Words> answers;
    std::vector<std::size_t> first;            // for each word: the answer whose turn it is
    std::size_t combinations = 1;
    std::string sentence;
    for (std::size_t i = 0; i < synonyms.size(); ++i) {
        answers.push_back(answersTo(synonyms[i], coreWords[i]));
        combinations *= answers[i].size();
        sentence += synonyms[i] + "_";
        auto key = synonyms[i] + "_Matched";
        int games = preferences().number(key);
        first.push_back(std::size_t(games));
        preferences().set(key, games + 1);
    }
    auto key = sentence + "Answers";
    auto played = preferences().text(key);     // a letter for each combination: 'x' if it has come, or '-'
    if (played.size() != combinations || played.find('-') == played.npos) played.assign(combinations, '-');
    for (std::size_t next = 0;; ++next) {
        LearningManager::Words chosen;
        std::size_t number = 0, rest = next;
        for (std::size_t i = 0; i < answers.size(); ++i) {
            auto count = answers[i].size(), answer = (first[i] + rest) % count;
            chosen.push_back(answers[i][answer]);
            number = number * count + answer;
            rest /= count;
        }
        if (played[number] == 'x') continue;
        played[number] = 'x';
        preferences().set(key, played);
        return chosen;
    }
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
    auto answers = chooseAnswers(synonyms, coreWords);
    shown.insert(shown.end(), synonyms.begin(), synonyms.end());
    shown.insert(shown.end(), answers.begin(), answers.end());
    for (std::size_t i = 0; i < synonyms.size(); ++i) {
        pairs.push_back({synonyms[i], answers[i]});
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
