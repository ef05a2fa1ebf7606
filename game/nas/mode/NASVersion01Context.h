// The mode in which one sentence event is played. It brings the event's scene, the theater and the view, and gives the event back to
// the story at the end; all that happens in between is NASController's.
#pragma once
#include "game/kernel/GameContext.h"

namespace Tarnwick::NAS {

class NASVersion01Context : public Component, public IGameContext {
public:
    Routine OnEnterContextIEnu() override;
    Routine OnExitContextIEnu(EnumName nextContext) override;
    EnumName GetContextId() const override { return GameContextId::NASVersion01; }
    void ChooseForShortcut(std::vector<std::string>& words) override;      // an event, or a room

private:
    void ListenToEvent();
    void SetNASID(std::string id) { mNASID = std::move(id); }
    void SetFirstObjectSelected(std::string object);
    void SetSuccessCondition(int condition);
    void ReportEncounter() const;

    std::string mNASID, mFirstObjectSelected;  // of this encounter
    int mSuccessCondition = 0;
    double mActualTime = 0;                    // when it began
    DESCRIBED(NASVersion01Context);
};

}
