// How carefully this device draws: shadows and edges cost a weak graphics chip most. A device that was never measured draws as well as
// its kind should; once it was, what was measured holds, from play to play.
//
//   ./play development Benchmark              measures this one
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
    VelmoQualityLevel QualityLevel() const { return mSaveData.QualityLevel; }
    Routine BenchmarkQuality();                // measures behind the loading screen, keeps the result and draws by it
    void Choose(VelmoQualityLevel measured);

private:
    void Created() override;
    void ChangeQualityLevel();
    VelmoQualitySaveData mSaveData;
    SaveFile<VelmoQualitySaveData> mFile{mSaveData, RelativePathAndFileName, "VelmoQualityManager.Save()"};
    DESCRIBED(VelmoQualityManager);
};
