#include "game/frontend/map/FrontEndMapScreenButton.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "engine/screen/Button.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "game/audio/GameSFX.h"
#include "game/ui/DelayedOnClickUIButton.h"

DESCRIBE(FrontEndMapIconposition, MEMBER(Position))
DESCRIBE(FrontEndMapScreenButton, MEMBER(Button_), REQUIRED(Press_), MEMBER(NewLabel_), MEMBER(EventIcon_), MEMBER(TimeCountObj_),
    MEMBER(TimeCount_), OPERATION(OnClickButton), OPERATION(Choose))

void FrontEndMapScreenButton::Initialise(ActionOf<MapRun> onClick, MapRun run) {
    OwnRun = run;
    OnClickButtonAction = Action(onClick.owner().get(), [onClick, run] { onClick(run); });
}

void FrontEndMapScreenButton::OnClickButton() { Press_->OnClickEventCallBack(); }

void FrontEndMapScreenButton::SetTimeCount(float timeCount) {
    hasCountdown = true;
    mTimer = 0;
    mTimeCount = timeCount;
    TimeCountObj_->setActive(true);
    ShowTime();
}

void FrontEndMapScreenButton::ShowTime() {
    int left = int(mTimeCount), rest = left % 60;
    TimeCount_->text = std::to_string(left / 60) + (rest < 10 ? ":0" : ":") + std::to_string(rest);
}

void FrontEndMapScreenButton::Step(float seconds) {
    if (auto pin = object().get<Animator>()) pin->setBool("IsPlayerAway", isPlayerAway());
    if (!hasCountdown || (mTimer += seconds) < 1) return;
    mTimer = 0;
    // If the countdown goes on: while the player is away, its text changes only every 10 seconds, so that the map is redrawn less.
    if (--mTimeCount > 0) {
        if (!isPlayerAway() || int(mTimeCount) % 10 == 0) ShowTime();
        return;
    }
    hasCountdown = false;
    object().destroy();
    PlayFX(GameSFX::SFX::SFX_UI_Event_Despawn);
}
