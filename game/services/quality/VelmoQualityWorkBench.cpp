#include "game/services/quality/VelmoQualityWorkBench.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Label.h"
#include "game/kernel/LoadingScreen.h"
#include <cstdio>

DESCRIBE(VelmoQualityWorkBench, MEMBER(SecondsToBenchmark_), MEMBER(TargetFrameRate_), REQUIRED(BenchmarkCalcTxt_),
    REQUIRED(AverageFrameTxt_), REQUIRED(QualityChoosenTxt_))

VelmoQualityLevel VelmoQualityWorkBench::EvaluateQualityLevel(float average, float target) {
    return average >= target ? VelmoQualityLevel::High : average >= target / 2 ? VelmoQualityLevel::Medium : VelmoQualityLevel::Low;
}

// If the scene "Benchmark" was started on its own, the measurement starts immediately, and its result is only shown.
void VelmoQualityWorkBench::Started() {
    if (!mIsBenchmarkRunning && !LoadingScreen::IsCovering()) StartBenchmark();
}

void VelmoQualityWorkBench::StartBenchmark(bool logToScreen) {
    gpu::setQuality(gpu::Quality::High);
    mAccumFps = 0;
    mFrames = 0;
    mTimeleft = SecondsToBenchmark_;
    mLogToScreen = logToScreen;
    mIsBenchmarkRunning = true;
}

Routine VelmoQualityWorkBench::StartBenchmarkIEnu() {
    StartBenchmark(false);
    while (mIsBenchmarkRunning) co_await endOfFrame();
    co_await nextFrame();
}

void VelmoQualityWorkBench::Step(float) {
    float seconds = host().clock.realFrameSeconds();           // real time, because the game time advances less in long frames
    if (!mIsBenchmarkRunning || seconds <= 0) return;
    mTimeleft -= seconds;
    mAccumFps += 1 / seconds;
    ++mFrames;
    char text[100];
    std::snprintf(text, sizeof text, "Time Left: %d Accum FPS:%.0f Frames:%u", int(mTimeleft), double(mAccumFps), mFrames);
    if (mLogToScreen) BenchmarkCalcTxt_->text = text;
    std::snprintf(text, sizeof text, "Initial Benchmark %.1f%%", double((SecondsToBenchmark_ - mTimeleft) / SecondsToBenchmark_ * 100));
    if (auto loadingScreen = LoadingScreen::Get(); loadingScreen && loadingScreen->IsLoading()) loadingScreen->SetLoadingMessage(text);
    if (mTimeleft <= 0) End();
}

void VelmoQualityWorkBench::End() {
    mIsBenchmarkRunning = false;
    float average = mAccumFps / float(mFrames);
    LevelOfQuality = EvaluateQualityLevel(average, TargetFrameRate_);
    if (!mLogToScreen) return;
    char text[60];
    std::snprintf(text, sizeof text, "Average Frame Rate: %.1f", double(average));
    AverageFrameTxt_->text = text;
    QualityChoosenTxt_->text = std::string(nameOf(LevelOfQuality)) + " quality";
}
