// Popups for the end of an encounter. The one for a win closes by itself. The one for a loss offers another try, or the way back to the
// map.
#pragma once
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; }
class LocalizedLabel;

namespace Tarnwick::NASPickACard::View {

class VARORAEventSuccessPopup : public UIPopupBase, public IPopupWithSingleAction {
public:
    EnumName GetPopupId() const override;
    void Show() override;
    void Hide() override;
    void SetObjectiveText(const std::string&);
    void SetChapterText(const std::string&);
    void StartAutoCloseTimer(float closeDelay) { start(CloseLater(closeDelay, mTimesShown)); }
    void OnClickContinue();                    // called by its button and by the timer; only the first call counts

private:
    // Closes the popup after `delay` seconds. Does nothing if the popup was shown again in the meantime: mTimesShown then differs from
    // `showing`.
    Routine CloseLater(float delay, int showing);
    Routine HideSoon();
    void Disabled() override;
    Ref<Label> ObjectiveText_, ChapterCompleteText_;
    int mTimesShown = 0;
    bool mIsClosing = false;                   // true from the call of OnClickContinue() until the popup is hidden
    DESCRIBED(VARORAEventSuccessPopup);
};

class VARORAEventFailPopup : public UIPopupBase, public IPopupWithTwoActions {
public:
    EnumName GetPopupId() const override;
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
