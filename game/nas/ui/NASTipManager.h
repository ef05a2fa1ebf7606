// Short tips during an event. Each is shown only once, and most of them wait until the comic is over.
//
//   <NASTipManager><Tips><NASTip ID="FailingToDrag" Message="Take the word into the speech bubble." Value="1"/></Tips></NASTipManager>
#pragma once
#include "game/nas/controller/EventStage.h"
#include <deque>
#include <optional>

namespace engine { class Label; }
class UITween2DFromTo;

namespace Tarnwick::NAS {

struct NASTip {
    NASTipID ID{};
    Text Message;
    // How often the tip's cause can occur before the tip is sent. RunningOutOfMoves is different: it is sent when fewer turns than this are
    // left.
    int Value = 0;
    DESCRIBED(NASTip);
};

// The banner that slides in. It closes after the time that it takes to read, or when its cross is tapped.
class NASTipPanelUI : public Component {
public:
    void ShowTip(const NASTip&, engine::Action onDismiss);
    void HideTip();                            // hides the banner, and calls onDismiss (only once)
    void OnClickHideTip() { HideTip(); }

private:
    Routine CloseWhenRead();

    Ref<Label> TipText_;
    Ref<UITween2DFromTo> TweenPosition_;
    Ref<Run> mReading;
    engine::Action mOnDismiss;
    bool mIsShown = false;
    DESCRIBED(NASTipPanelUI);
};

class NASTipManager : public Component, public ITips {
public:
    int GetTipValue(NASTipID) const override;                  // returns the tip's Value, or the largest int if there is no such tip
    void SendTipCall(NASTipID, bool immediate) override;
    void ShowReadyTip() override;
    void DismissTip() override;
    void DismissTipOfId(NASTipID) override;    // closes this tip; does nothing if a newer tip has replaced it
    void CheckForNextTip();

private:
    const NASTip* GetTipByID(NASTipID) const;  // logs an error and returns null if there is no tip with this id

    List<NASTip> Tips_;
    Ref<NASTipPanelUI> TipPanelUI_;
    std::deque<NASTip> mTipQueue;
    std::optional<NASTip> mReadyTip, mActiveTip;
    std::vector<NASTipID> mDisplayedTips;
    DESCRIBED(NASTipManager);
};

}
