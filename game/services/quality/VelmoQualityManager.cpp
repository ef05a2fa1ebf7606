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

namespace {

// While an instance exists, the scene behind the loading screen is drawn, because the speed of drawing is measured. The measurement also
// changes the quality of drawing. Both are set back afterwards, even if the measurement fails.
struct Measurement {
    gpu::Quality qualityBefore = gpu::quality();
    Ref<LoadingScreen> cover = LoadingScreen::Get();
    Measurement() { if (cover) cover->DrawSceneBehind(true); }
    ~Measurement() {
        if (cover) cover->DrawSceneBehind(false);
        gpu::setQuality(qualityBefore);
    }
};

}

Routine VelmoQualityManager::BenchmarkQuality() {
    bool isLoaded = co_await VelmoSceneManager::Get()->LoadSceneAdditivelyAsync("Benchmark");
    co_await realSeconds(0.5f);
    auto bench = VelmoQualityWorkBench::Get();
    if (!isLoaded || !bench) {
        logError(" BenchmarkQuality() WorkBench == null ");
        co_return;
    }
    {
        Measurement measurement;
        co_await bench->StartBenchmarkIEnu();
    }
    if (auto loadingScreen = LoadingScreen::Get()) loadingScreen->SetLoadingMessage("Benchmark Success!");
    // Without a graphics chip, the usual quality is the lowest one. A better one would make the game slower, whatever was measured.
    mSaveData = {gpu::isSoftware() ? VelmoQualityLevel::Low : bench->LevelOfQuality, true};
    mFile.Save();
    ChangeQualityLevel();
    co_await VelmoSceneManager::Get()->UnloadAdditiveScene("Benchmark");
}
