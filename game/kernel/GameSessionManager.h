// Measures how long the game has been played, in all sessions together. The time that the game spends in the background isn't counted. The
// time is saved whenever the game goes to the background or quits.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include <map>
#include <string>

// Interface of the manager that saves the total play time.
struct IPlayTimeTotal {
    virtual ~IPlayTimeTotal() = default;
    virtual int TotalSecondsPlayed() const = 0;
    virtual void AddSecondsPlayed(int seconds) = 0;        // also writes the save file
};

class GameSessionManager : public VelmoSingleton<GameSessionManager> {
public:
    void Initialize() { StartCountingTime(); }
    void StartCountingTime();
    void FinishCountingTime();
    int GetTotalTime() const;                              // in seconds; includes the current session

    // AddToTimeLedger stores the current time under a name. GetFromTimeLedger returns how many seconds have passed since then; -1 if the
    // name is unknown.
    void AddToTimeLedger(const std::string& name);
    int GetFromTimeLedger(const std::string& name) const;
    void RemoveFromTimeLedger(const std::string& name) { mTimeLedger.erase(name); }

private:
    void Enabled() override { StartCountingTime(); }
    void Paused(bool isPaused) override { isPaused ? FinishCountingTime() : StartCountingTime(); }
    int SecondsSince(double moment) const;

    // These times are in seconds of the game's frame clock, which doesn't change if somebody sets the clock of the device.
    double mFirstTimeVisible = 0;
    std::map<std::string, double> mTimeLedger;
    DESCRIBED(GameSessionManager);
};
