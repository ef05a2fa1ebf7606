// In the parents' corner: parents choose how long the child may play from now on. If they choose the same length again, the time starts
// again.
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/kernel/IAnalytics.h"
#include "game/services/parents/ParentCornerLanding.h"
#include "game/services/parents/ParentsCornerManager.h"
#include "game/services/parents/ParentsCornerSettings.h"
#include <ctime>

class ParentsCornerGameLengths : public ParentsCornerSectionBase {
public:
    void OnActive() override { ShowChoice(); }
    void Choose(GameLengthPreset length) {
        static constexpr const char* events[] = {"GUC_GameLength_10", "GUC_GameLength_20", "GUC_GameLength_30", "GUC_GameLength_Unlimited"};
        ReportEvent(events[std::size_t(length)]);
        ParentsCornerSaveDataManager::Get()->ChooseGameLength(length);
        ShowChoice();
    }

private:
    void ShowChoice() {
        int chosen = int(ParentsCornerSaveDataManager::Get()->Settings.GameLength);
        for (int i = 0; i < int(Ticks.size()); ++i) Ticks[std::size_t(i)]->setActive(i == chosen);
        auto end = ParentsCornerManager::EndOfGameTime();
        if (!end) return void(PlayUntil->text = "There is no limit now.");
        std::time_t time = std::chrono::system_clock::to_time_t(*end);
        std::tm local{};
        localtime_r(&time, &local);
        char text[60];
        std::strftime(text, sizeof text, *end < engine::host().clock.date() ? "Time was up at %H:%M." : "Time is up at %H:%M.", &local);
        PlayUntil->text = text;
    }

    List<Ref<Object>> Ticks;                   // ticks beside the lengths, in the order of GameLengthPreset
    Ref<Label> PlayUntil;
    DESCRIBED(ParentsCornerGameLengths);
};

DESCRIBE(ParentsCornerGameLengths, BASE(ParentsCornerSectionBase), REQUIRED(Ticks), REQUIRED(PlayUntil),
    OPERATION_WITH(Choose, GameLengthPreset))
