#include "game/services/parents/ParentsCornerQuality.h"
#include "engine/core/Describe.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/LoadingScreen.h"
#include "game/services/quality/VelmoQualityManager.h"

DESCRIBE(ParentsCornerQuality, OPERATION(OnClickMeasure))

Routine ParentsCornerQuality::Measure() {
    auto loadingScreen = LoadingScreen::Get();
    auto quality = VelmoQualityManager::Get();
    if (!loadingScreen || !quality) co_return;
    ReportEvent("GUC_Benchmark");
    loadingScreen->Show(LOADING_SCREEN_TYPE::INITIAL_LOADING);
    co_await quality->BenchmarkQuality();
    co_await seconds(1);                       // gives the user time to read the result
    loadingScreen->Hide();
}
