// How long the player has had the game in front of them, over all starts of the application. Time counts into the save when the
// game goes to the background.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include <map>
#include <string>

// Where the total is kept.
struct IPlayTimeTotal {
    virtual ~IPlayTimeTotal() = default;
    virtual int TotalSecondsPlayed() const = 0;
    virtual void AddSecondsPlayed(int seconds) = 0;        // and saves
};

class GameSessionManager : public VelmoSingleton<GameSessionManager> {
public:
    void Initialize() { StartCountingTime(); }
    void StartCountingTime();
    void FinishCountingTime();
    int GetTotalTime() const;                              // in seconds, this stretch included

    // Named moments, and the seconds since then; -1 for an unknown one.
    void AddToTimeLedger(const std::string& name);
    int GetFromTimeLedger(const std::string& name) const;
    void RemoveFromTimeLedger(const std::string& name) { mTimeLedger.erase(name); }

private:
    void Enabled() override { StartCountingTime(); }
    void Paused(bool isPaused) override { isPaused ? FinishCountingTime() : StartCountingTime(); }
    int SecondsSince(double moment) const;

    // Measured by frames, so that setting the device's clock changes nothing.
    double mFirstTimeVisible = 0;
    std::map<std::string, double> mTimeLedger;
    DESCRIBED(GameSessionManager);
};
