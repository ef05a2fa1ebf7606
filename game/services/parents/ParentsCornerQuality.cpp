// In the parents' corner: a button that measures the speed of the device. The result sets the quality of the graphics.
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/LoadingScreen.h"
#include "game/services/quality/VelmoQualityManager.h"

class ParentsCornerQuality : public Component {            // belongs on the card's button
public:
    void OnClickMeasure() { start(Measure()); }

private:
    Routine Measure() {
        auto loadingScreen = LoadingScreen::Get();
        if (!loadingScreen) co_return;
        ReportEvent("GUC_Benchmark");
        loadingScreen->Show(LOADING_SCREEN_TYPE::INITIAL_LOADING);
        auto room = scenes().find("GrownUpsRoom");             // would cover the street whose drawing is measured
        if (room) room->setActive(false);
        try {
            co_await VelmoQualityManager::Get()->BenchmarkQuality();
        } catch (...) {                        // the grown-ups' corner must appear again even if nothing could be measured
            logException("The speed of drawing can't be measured");
        }
        if (room) room->setActive(true);
        co_await seconds(1);                   // gives the user time to read the result
        loadingScreen->Hide();
    }
    DESCRIBED(ParentsCornerQuality);
};

DESCRIBE(ParentsCornerQuality, OPERATION(OnClickMeasure))
