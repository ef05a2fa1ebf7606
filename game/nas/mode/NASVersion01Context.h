// The mode in which an event in a room is played. At the start, it loads the event's scene, the theater and the view. At the end, it
// informs the story. NASController does everything in between.
#pragma once
#include "game/kernel/GameContext.h"

namespace Tarnwick::NAS {

class NASVersion01Context : public Component, public IGameContext {
public:
    Routine OnEnterContextIEnu() override;
    Routine OnExitContextIEnu(EnumName nextContext) override;
    EnumName GetContextId() const override { return GameContextId::NASVersion01; }
    void ChooseForShortcut(std::vector<std::string>& words) override;      // `words` starts with an event's id or a room's name

private:
    void ListenToEvent();
    void SetNASID(std::string id) { mNASID = std::move(id); }
    void SetFirstObjectSelected(std::string object);
    void SetSuccessCondition(int condition);
    void ReportEncounter() const;

    std::string mNASID, mFirstObjectSelected;  // the event's id, and the object that the player chose first; for the analytics
    int mSuccessCondition = 0;
    double mActualTime = 0;                    // in spite of its name, the time at which the event started, in seconds
    DESCRIBED(NASVersion01Context);
};

}
