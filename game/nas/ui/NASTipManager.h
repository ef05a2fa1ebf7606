// Short hints during an event: each at most once. Most of them wait until the comic is over.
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
    int Value = 0;                             // what sends it must have happened more often than this
    DESCRIBED(NASTip);
};

// The banner that slides in. A tap sends it away.
class NASTipPanelUI : public Component {
public:
    void ShowTip(const NASTip&, engine::Action onDismiss);
    void HideTip();                            // calls onDismiss, once
    void OnClickHideTip() { HideTip(); }

private:
    Ref<Label> TipText_;
    Ref<UITween2DFromTo> TweenPosition_;
    engine::Action mOnDismiss;
    bool mIsShown = false;
    DESCRIBED(NASTipPanelUI);
};

class NASTipManager : public Component, public ITips {
public:
    int GetTipValue(NASTipID) const override;                  // without such a tip, no count is above it
    void SendTipCall(NASTipID, bool immediate) override;
    void ShowReadyTip() override;
    void DismissTip() override;
    void DismissTipOfId(NASTipID) override;    // only when it was the last one shown
    void CheckForNextTip();

private:
    const NASTip* GetTipByID(NASTipID) const;  // or none, which is reported

    List<NASTip> Tips_;
    Ref<NASTipPanelUI> TipPanelUI_;
    std::deque<NASTip> mTipQueue;
    std::optional<NASTip> mReadyTip, mActiveTip;
    std::vector<NASTipID> mDisplayedTips;
    DESCRIBED(NASTipManager);
};

}
