// The three goals of an event: solve it, bring one thing into a certain state, and have some turns left. Each is a star.
#pragma once
#include "game/nas/controller/EventStage.h"
#include <deque>

namespace engine { class Label; }
class UITween2DFromTo;

namespace Tarnwick::NAS {

class NASFinalPanelScreen;

class NASObjectiveBar : public Component {
public:
    void SetObjectiveText(const std::string&);
    void MarkAsComplete();                     // the star appears
    void ShowBar();                            // slides in
    void HideBar();
    void Disable();                            // gone at once
    void OnClickBar() { mIsBarOpen ? HideBar() : ShowBar(); }
    bool IsOpen() const { return mIsBarOpen; }

private:
    Ref<Label> Text_;
    Ref<Object> Token_;
    Ref<UITween2DFromTo> UITween_;             // on what slides
    bool AlwaysShowComplete_ = false;
    bool mIsBarOpen = false;
    DESCRIBED(NASObjectiveBar);
};

// The list behind the button, and the notice over the comic when a goal is met.
class NASObjectiveUI : public Component {
public:
    static inline Event<> CloseObjectiveTab, TurnCounterOnboardingListener;    // the list was opened; and shut again

    void SetObjectiveText(int objective, const std::string&);  // 0 to 2
    void MarkObjectiveAsComplete(int objective);
    void ShowObjectives();                     // the button, while no words are offered
    void HideObjectives();
    void OnClickObjectiveButton();
    bool IsListOpen() const;
    void ShowObjectiveScreen();                // over the comic
    void HideObjectiveScreen();
    void ShowObjectiveQueue(const std::string& text, engine::Action onComplete);

private:
    List<Ref<NASObjectiveBar>> ObjectiveBars_;
    Ref<Object> Root_;
    Ref<NASFinalPanelScreen> FinalPanelScreen_;
    int mNumberOfTurnsNotCheckedObjectives = 0;
    DESCRIBED(NASObjectiveUI);
};

class NASObjectiveController : public Component, public IObjectives {
public:
    void SetUpObjectives(const EventObjective&, const std::string& uniqueObject, const std::string& mainObjective, int turns) override;
    void CheckFirstObjectiveMet(bool isEventSuccess) override;
    void CheckSecondObjectiveMet(const std::string& genericObject, const std::string& stateId) override;
    void CheckThirdObjectiveMet(int turnCount) override;
    void CheckObjectiveQueue() override;       // announces those that were met, one after the other
    int GetCompletedObjectiveCount() const override { return mCompletedObjectiveCount; }

    static std::string GetSecondObjective(const EventObjective&, const std::string& uniqueObject);

private:
    void Meet(int objective);                  // once
    void ShowNextObjective();

    Text TurnsObjectiveText_ = "Complete the event with {0} turns remaining";
    Ref<NASObjectiveUI> ObjectiveUI_;
    std::string mObjectives[3];
    bool mAreMet[3]{};
    std::string mGenericObjectID, mStateID;
    int mTurnCount = 0, mCompletedObjectiveCount = 0;
    std::deque<std::string> mObjectiveQueue;
    DESCRIBED(NASObjectiveController);
};

}
