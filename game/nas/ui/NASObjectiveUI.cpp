#include "game/nas/ui/NASObjectiveUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/screen/Label.h"
#include "game/kernel/Manager.h"
#include "game/nas/EventData.h"
#include "game/nas/ui/NASEventUIView.h"
#include "game/ui/UITweens.h"
#include <algorithm>

namespace Tarnwick::NAS {

DESCRIBE(NASObjectiveBar, REQUIRED(Text_), REQUIRED(Token_), REQUIRED(UITween_), MEMBER(AlwaysShowComplete_), OPERATION(OnClickBar))
DESCRIBE(NASObjectiveUI, REQUIRED(ObjectiveBars_), REQUIRED(Root_), REQUIRED(FinalPanelScreen_), OPERATION(OnClickObjectiveButton))
DESCRIBE(NASObjectiveController, MEMBER(TurnsObjectiveText_), REQUIRED(ObjectiveUI_))

namespace {

std::string withReplaced(std::string text, std::string_view what, const std::string& with) {
    replaceAll(text, what, with);
    return text;
}

}

// ---- one objective in the list

void NASObjectiveBar::SetObjectiveText(const std::string& text) { Text_->text = text; }
void NASObjectiveBar::MarkAsComplete() { Token_->setActive(true); }

void NASObjectiveBar::ShowBar() {
    if (AlwaysShowComplete_) MarkAsComplete();
    mIsBarOpen = true;
    UITween_->MoveUiElimentTo();
}
void NASObjectiveBar::HideBar() {
    mIsBarOpen = false;
    UITween_->MoveUiElimentFrom();
}
void NASObjectiveBar::Disable() {
    mIsBarOpen = false;
    UITween_->object().setActive(false);
}

// ---- the list of objectives

void NASObjectiveUI::SetObjectiveText(int objective, const std::string& text) {
    ObjectiveBars_.at(std::size_t(objective))->SetObjectiveText(text);
}
void NASObjectiveUI::MarkObjectiveAsComplete(int objective) { ObjectiveBars_.at(std::size_t(objective))->MarkAsComplete(); }

void NASObjectiveUI::HideObjectives() {
    Root_->setActive(false);
    ++mNumberOfTurnsNotCheckedObjectives;
}

void NASObjectiveUI::ShowObjectives() {
    Root_->setActive(true);
    auto tips = manager<ITips>();
    if (tips && tips->GetTipValue(NASTipID::CheckObjectives) < mNumberOfTurnsNotCheckedObjectives)
        tips->SendTipCall(NASTipID::CheckObjectives, false);
}

bool NASObjectiveUI::IsListOpen() const { return std::ranges::any_of(ObjectiveBars_, [](auto& bar) { return bar->IsOpen(); }); }

void NASObjectiveUI::OnClickObjectiveButton() {
    mNumberOfTurnsNotCheckedObjectives = 0;
    if (auto tips = manager<ITips>()) tips->DismissTipOfId(NASTipID::CheckObjectives);
    bool isAnyOpen = IsListOpen();
    for (auto& bar : ObjectiveBars_) {
        if (bar->IsOpen() == isAnyOpen) bar->OnClickBar();
    }
    isAnyOpen ? TurnCounterOnboardingListener() : CloseObjectiveTab();
}

void NASObjectiveUI::ShowObjectiveScreen() {
    FinalPanelScreen_->Show();
    FinalPanelScreen_->DisableObjectiveBar();
}
void NASObjectiveUI::HideObjectiveScreen() { FinalPanelScreen_->Hide(); }
void NASObjectiveUI::ShowObjectiveQueue(const std::string& text, engine::Action onComplete) {
    FinalPanelScreen_->SetObjectiveBar(text, std::move(onComplete));
}

// ---- checking which objectives are met

std::string NASObjectiveController::GetSecondObjective(const EventObjective& objective, const std::string& uniqueObject) {
    return withReplaced(objective.Text, "{OBJECT}", uniqueObject);
}

void NASObjectiveController::SetUpObjectives(
    const EventObjective& objective, const std::string& uniqueObject, const std::string& mainObjective, int turns) {
    mObjectives[0] = mainObjective;
    mObjectives[1] = GetSecondObjective(objective, uniqueObject);
    mObjectives[2] = withReplaced(TurnsObjectiveText_, "{0}", std::to_string(turns));
    mTurnCount = turns;
    mGenericObjectID = objective.ObjectID;
    mStateID = objective.StateID;
    for (int i = 0; i < 3; ++i) ObjectiveUI_->SetObjectiveText(i, mObjectives[i]);
}

void NASObjectiveController::CompleteObjective(int objective) {
    if (std::exchange(mAreMet[objective], true)) return;
    ++mCompletedObjectiveCount;
    if (!mObjectives[objective].empty()) mObjectiveQueue.push_back(mObjectives[objective]); // some events have no text for an objective
    ObjectiveUI_->MarkObjectiveAsComplete(objective);
}

void NASObjectiveController::CheckFirstObjectiveMet(bool isEventSuccess) { if (isEventSuccess) CompleteObjective(0); }
void NASObjectiveController::CheckThirdObjectiveMet(int turnCount) { if (turnCount >= mTurnCount) CompleteObjective(2); }
void NASObjectiveController::CheckSecondObjectiveMet(const std::string& genericObject, const std::string& stateId) {
    if (!mGenericObjectID.empty() && genericObject == mGenericObjectID && stateId == mStateID) CompleteObjective(1);
}

void NASObjectiveController::CheckObjectiveQueue() {
    ObjectiveUI_->ShowObjectiveScreen();
    ShowNextObjective();
}

void NASObjectiveController::ShowNextObjective() {
    if (mObjectiveQueue.empty()) return;
    auto text = mObjectiveQueue.front();
    mObjectiveQueue.pop_front();
    ObjectiveUI_->ShowObjectiveQueue(text, {this, &NASObjectiveController::ShowNextObjective});
}

}
