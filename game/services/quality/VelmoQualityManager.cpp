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

void VelmoQualityManager::Choose(VelmoQualityLevel measured) {
    mSaveData = {measured, true};
    mFile.Save();
    ChangeQualityLevel();
}

Routine VelmoQualityManager::BenchmarkQuality() {
    bool isLoaded = co_await VelmoSceneManager::Get()->LoadSceneAdditivelyAsync("Benchmark");
    co_await realSeconds(0.5f);
    auto bench = VelmoQualityWorkBench::Get();
    if (!isLoaded || !bench) {
        logError(" BenchmarkQuality() WorkBench == null ");
        co_return;
    }
    auto cover = LoadingScreen::Get();
    if (cover) cover->DrawRest(true);          // it is what is measured
    co_await bench->StartBenchmarkIEnu();
    if (cover) {
        cover->DrawRest(false);
        cover->SetLoadingMessage("Benchmark Success!");
    }
    Choose(bench->LevelOfQuality);
    co_await VelmoSceneManager::Get()->UnloadAdditiveScene("Benchmark");
}
