// The three objectives of an event: win it, bring one object into a certain state, and have some turns left. The player gets a star for
// each of them.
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
    void MarkAsComplete();                     // shows the star that the player gets for this objective
    void ShowBar();                            // lets the bar with this objective slide in
    void HideBar();
    void Disable();                            // hides the bar immediately
    void OnClickBar() { mIsBarOpen ? HideBar() : ShowBar(); }
    bool IsOpen() const { return mIsBarOpen; }

private:
    Ref<Label> Text_;
    Ref<Object> Token_;
    Ref<UITween2DFromTo> UITween_;             // the animation of the object that slides in and out
    bool AlwaysShowComplete_ = false;
    bool mIsBarOpen = false;
    DESCRIBED(NASObjectiveBar);
};

// The list of objectives, which a button opens, and the notice over the comic when an objective is met.
class NASObjectiveUI : public Component {
public:
    // CloseObjectiveTab is called when the list was opened, in spite of its name. TurnCounterOnboardingListener is called when it was
    // closed.
    static inline Event<> CloseObjectiveTab, TurnCounterOnboardingListener;

    void SetObjectiveText(int objective, const std::string&);  // `objective`: 0 to 2
    void MarkObjectiveAsComplete(int objective);
    void ShowObjectives();                     // shows the button that opens the list of objectives
    void HideObjectives();
    void OnClickObjectiveButton();
    bool IsListOpen() const;
    void ShowObjectiveScreen();                // shows the screen that lies over the comic (NASFinalPanelScreen)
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
    void CheckObjectiveQueue() override;       // shows a notice for each objective that was met, one after the other
    int GetCompletedObjectiveCount() const override { return mCompletedObjectiveCount; }

    static std::string GetSecondObjective(const EventObjective&, const std::string& uniqueObject);

private:
    void CompleteObjective(int objective);     // marks the objective as met; further calls for the same objective do nothing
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
