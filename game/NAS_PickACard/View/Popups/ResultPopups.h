// How an encounter ends: won, and the popup closes by itself; or lost, with another try or the way back to the map.
#pragma once
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"
#include <map>

namespace engine { class Label; }
class LocalizedLabel;

namespace Tarnwick::NASPickACard::View {

class VARORAEventSuccessPopup : public UIPopupBase, public IPopupWithSingleAction {
public:
    EnumName GetPopupId() const override;
    void Show() override;
    void SetObjectiveText(const std::string&);
    void SetChapterText(const std::string&);
    void StartAutoCloseTimer(float closeDelay) { start(CloseLater(closeDelay, mTimesShown)); }
    void OnClickContinue();                    // once a showing, by its button or by the timer

private:
    Routine CloseLater(float delay, int showing);              // once it can have been read
    float TimeToRead() const;
    Ref<Label> ObjectiveText_, ChapterCompleteText_;
    int mTimesShown = 0;
    DESCRIBED(VARORAEventSuccessPopup);
};

class VARORAEventFailPopup : public UIPopupBase, public IPopupWithTwoActions {
public:
    EnumName GetPopupId() const override;
    void SetAdvice(const std::string& key) { mAdvice = key; }  // what the lost sentence lacked; none: a word of comfort
    void Show() override;
    void OnClickRestart();                     // of these two, one counts
    void OnClickContinue();                    // back to the map

private:
    Ref<LocalizedLabel> Comfort_;
    std::string mAdvice;
    std::map<std::string, int> mTimesTold;
    DESCRIBED(VARORAEventFailPopup);
};

}
