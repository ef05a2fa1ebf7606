#include "game/services/quality/VelmoQualityManager.h"
#include "engine/core/Describe.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/services/quality/VelmoQualityWorkBench.h"

DESCRIBE(VelmoQualitySaveData, MEMBER(QualityLevel), MEMBER(DoneInitialBenchMark))
DESCRIBE(VelmoQualityManager)

void VelmoQualityManager::Created() {
    VelmoSingleton::Created();
    if (!mFile.Load()) mFile.Save();
    ChangeQualityLevel();
}

void VelmoQualityManager::ChangeQualityLevel() { if (!NeedInitialBenchmark()) gpu::setQuality(gpu::Quality(mSaveData.QualityLevel)); }

Routine VelmoQualityManager::BenchmarkQuality() {
    bool isLoaded = co_await VelmoSceneManager::Get()->LoadSceneAdditivelyAsync("Benchmark");
    co_await realSeconds(0.5f);
    auto bench = VelmoQualityWorkBench::Get();
    if (!isLoaded || !bench) {
        logError(" BenchmarkQuality() WorkBench == null ");
        co_return;
    }
    auto loadingScreen = LoadingScreen::Get();
    if (loadingScreen) loadingScreen->DrawSceneBehind(true);   // the speed of drawing is measured, so the scene must be drawn
    co_await bench->StartBenchmarkIEnu();
    if (loadingScreen) {
        loadingScreen->DrawSceneBehind(false);
        loadingScreen->SetLoadingMessage("Benchmark Success!");
    }
    // Without a graphics chip, the usual quality is the lowest one. A better one would make the game slower, whatever was measured.
    mSaveData = {gpu::isSoftware() ? VelmoQualityLevel::Low : bench->LevelOfQuality, true};
    mFile.Save();
    ChangeQualityLevel();
    co_await VelmoSceneManager::Get()->UnloadAdditiveScene("Benchmark");
}
