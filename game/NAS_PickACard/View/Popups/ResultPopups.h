// Popups for the end of an encounter. The one for a win closes by itself. The one for a loss offers another try, or the way back to the
// map.
#pragma once
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; }
class LocalizedLabel;

namespace Tarnwick::NASPickACard::View {

// After a tap on a button, these popups stay until the next page appears, so that players don't see the bare street before it.
class ResultPopup : public UIPopupBase {
public:
    void Show() override;
    void Hide() override;

protected:
    bool IsOpen() const { return IsVisible() && !mIsClosing; }
    void CloseAfter(const Event<>& action);

private:
    Routine HideSoon();
    void Disabled() override;
    bool mIsClosing = false;                   // true from the call of CloseAfter() until the popup is hidden
    DESCRIBED(ResultPopup);
};

class VARORAEventSuccessPopup : public ResultPopup, public IPopupWithSingleAction {
public:
    void Show() override;
    void SetObjectiveText(const std::string&);
    void SetChapterText(const std::string&);
    void StartAutoCloseTimer(float closeDelay) { start(CloseLater(closeDelay, mTimesShown)); }
    void OnClickContinue();                    // called by its button and by the timer; only the first call counts

private:
    // Closes the popup after `delay` seconds. Does nothing if the popup was shown again in the meantime: mTimesShown then differs from
    // `showing`.
    Routine CloseLater(float delay, int showing);
    Ref<Label> ObjectiveText_, ChapterCompleteText_;
    int mTimesShown = 0;
    DESCRIBED(VARORAEventSuccessPopup);
};

class VARORAEventFailPopup : public ResultPopup, public IPopupWithTwoActions {
public:
    void SetAdvice(const std::string& key) { mAdvice = key; }  // key of the advice that the popup shows; empty: it shows a comforting text
    void Show() override;
    void OnClickRestart();                     // starts the encounter again
    void OnClickContinue();                    // returns to the map; after a tap on one of the two buttons, more taps do nothing

private:
    Ref<LocalizedLabel> Message_;              // the advice or the comforting text
    std::string mAdvice;
    DESCRIBED(VARORAEventFailPopup);
};

}
