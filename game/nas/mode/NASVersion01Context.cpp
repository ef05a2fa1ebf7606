// The mode in which an event in a room is played. At the start, it loads the event's scene, the theater and the view. At the end, it
// informs the story. NASController does everything in between.
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GameContext.h"
#include "game/kernel/IAchievements.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/Manager.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/controller/NASEventPlaygroundManager.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/ui/VelmoUIManager.h"
#include <stdexcept>

namespace Tarnwick::NAS {

namespace {

void showHeroLoadingScreen() {
    auto loadingScreen = LoadingScreen::Get();
    auto heroes = HeroSettingsManager::Get();
    if (loadingScreen && heroes->GetActiveHero()) loadingScreen->ShowHeroSpecificScreen(heroes->GetActiveHeroID());
}

}

class NASVersion01Context : public Component, public IGameContext {
public:
    Routine OnEnterContextIEnu() override {
        showHeroLoadingScreen();
        auto sceneManager = VelmoSceneManager::Get();
        ListenToEvent();                       // called before the scene is loaded, because the event's id is announced while it loads
        for (std::string scene : {VelmoSceneManager::VelmoTheatre, VelmoSceneManager::NAS}) {
            bool isLoaded = co_await sceneManager->LoadSceneAdditivelyAsync(scene);
            if (!isLoaded) throw std::runtime_error("the scene " + scene + " can't be loaded");
        }
        sceneManager->SetSceneActive(VelmoSceneManager::NAS);
        VelmoUIManager::Get()->OpenUIView(ViewID::NASEventView);
        if (NASEventPlaygroundManager::Get()->ShowsTools) instantiate(loadTemplate("Samples/EventTools"));
        if (auto loadingScreen = LoadingScreen::Get()) loadingScreen->Hide();
        mActualTime = clock().now();
        co_await nextFrame();
    }

    Routine OnExitContextIEnu(EnumName) override {
        showHeroLoadingScreen();
        auto sceneManager = VelmoSceneManager::Get();
        // The player may have left in the middle of a matching game. Its music would go on, because its manager is unloaded with the scene.
        if (auto audio = GameAudio()) audio->StopWordGameLayer();
        co_await sceneManager->UnloadAdditiveScene(VelmoSceneManager::NAS);
        co_await sceneManager->UnloadAdditiveScene(VelmoSceneManager::VelmoTheatre);
        if (auto story = manager<IMissions>()) story->OnExitCurrentEvent();
        sceneManager->SetSceneActive(VelmoSceneManager::Main);
        VelmoUIManager::Get()->CloseUiView(ViewID::NASEventView);
        ReportEncounter();
        co_await nextFrame();
    }
    EnumName GetContextId() const override { return GameContextId::NASVersion01; }
    // `words` starts with an event's id or a room's name.
    void ChooseForShortcut(std::vector<std::string>& words) override {
        auto heroes = HeroSettingsManager::Get();
        if (!heroes->GetActiveHero()) heroes->SetHero(HeroSettingsManager::DefaultHeroID);
        auto playground = NASEventPlaygroundManager::Get();
        playground->SetTestEvent(words.empty() ? "Chimney" : words.front());
        playground->ShowsTools = std::erase(words, "tools") > 0 && host().isDevelopment();
        if (!words.empty()) words.erase(words.begin());
    }

private:
    void ListenToEvent() {
        mNASID = mFirstObjectSelected = "";
        mSuccessCondition = 0;
        for (auto* event : {&NASController::OnNASIDCreated, &NASController::OnFirstObjectInteraction}) event->removeAll(this);
        NASController::OnSuccessCondition.removeAll(this);
        NASController::OnNASIDCreated.add(this, &NASVersion01Context::SetNASID);
        NASController::OnFirstObjectInteraction.add(this, &NASVersion01Context::SetFirstObjectSelected);
        NASController::OnSuccessCondition.add(this, &NASVersion01Context::SetSuccessCondition);
    }
    void SetNASID(std::string id) { mNASID = std::move(id); }
    void SetFirstObjectSelected(std::string object) {
        if (mFirstObjectSelected.empty()) mFirstObjectSelected = std::move(object);
    }

    void SetSuccessCondition(int condition) {
        auto tutorial = Onboarding::OnboardingManager::Get();
        if (!isTutorial()) {
            mSuccessCondition = condition;
            return;
        }
        bool isSecond = tutorial->EventID == "O_001_B";
        if (isSecond) ReportProgress(AchievementIDS::COMPLETED_TUTORIAL);
        if (isSecond || tutorial->EventID == "O_001_A")
            ReportEvent("Onboarding_" + tutorial->EventID + (condition ? "_Success" : "_Failure"));
    }

    void ReportEncounter() const {
        ReportEvent("Nas_Event",
            {{"Nas_ID", mNASID}, {"Seconds", std::int64_t(clock().now() - mActualTime)}, {"DidWin", std::int64_t(mSuccessCondition)},
                {"First_Interaction", mFirstObjectSelected}});
    }

    std::string mNASID, mFirstObjectSelected;  // the event's id, and the object that the player chose first; for the analytics
    int mSuccessCondition = 0;
    double mActualTime = 0;                    // in spite of its name, the time at which the event started, in seconds
    DESCRIBED(NASVersion01Context);
};

DESCRIBE(NASVersion01Context)

}
