// In the scene "Benchmark": measures how fast this scene is drawn in the highest quality, and finds the right quality for the device.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/services/quality/VelmoQualityManager.h"

namespace engine { class Label; }

class VelmoQualityWorkBench : public VelmoSingleton<VelmoQualityWorkBench> {
public:
    VelmoQualityLevel LevelOfQuality = VelmoQualityLevel::Medium;

    void StartBenchmark(bool logToScreen = true);
    Routine StartBenchmarkIEnu();              // ends when the measurement is over
    static VelmoQualityLevel EvaluateQualityLevel(float averageFrameRate, float targetFrameRate);

private:
    void Started() override;
    void Step(float seconds) override;
    void End();

    float SecondsToBenchmark_ = 15, TargetFrameRate_ = 30;
    Ref<Label> BenchmarkCalcTxt_, AverageFrameTxt_, QualityChoosenTxt_;
    bool mIsBenchmarkRunning = false, mLogToScreen = false;
    float mTimeleft = 0, mAccumFps = 0;
    unsigned mFrames = 0;
    DESCRIBED(VelmoQualityWorkBench);
};
