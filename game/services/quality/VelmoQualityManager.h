// The quality of the graphics on this device. On weak graphics chips, shadows and smooth edges take the most time. Without a measurement,
// the quality is the usual one for this kind of device. After a measurement, its result is used and saved.
//
//   ./play development Benchmark              measures this device, and only shows the result
#pragma once
#include "engine/screen/Gpu.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/persistence/SaveFile.h"

ENUM(VelmoQualityLevel, Low, Medium, High)

struct VelmoQualitySaveData {
    VelmoQualityLevel QualityLevel = VelmoQualityLevel::Medium;
    bool DoneInitialBenchMark = false;
    DESCRIBED(VelmoQualitySaveData);
};

class VelmoQualityManager : public VelmoSingleton<VelmoQualityManager> {
public:
    static constexpr auto RelativePathAndFileName = "VelmoQualityData.xml";

    bool NeedInitialBenchmark() const { return !mSaveData.DoneInitialBenchMark; }
    Routine BenchmarkQuality();                // measures behind the loading screen; saves and applies the result

private:
    void Created() override;
    void ChangeQualityLevel();
    VelmoQualitySaveData mSaveData;
    SaveFile<VelmoQualitySaveData> mFile{mSaveData, RelativePathAndFileName, "VelmoQualityManager.Save()"};
    DESCRIBED(VelmoQualityManager);
};
