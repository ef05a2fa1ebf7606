// Before a story's end: which words were won on the way through this part of it. Who won none doesn't see it.
#pragma once
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; class Puppet; }

class WordGameLevelCompletePopUp : public UIPopupBase {
public:
    void Show() override;
    void ShowUnlockedWords(const List<Text>& unlockedWords);

private:
    Ref<Label> LevelCompleteText_;
    Ref<Object> UnlockedWord_, UnlockedWordParent_;            // a line, and where they stand
    Ref<Puppet> Hero_;                         // does what the last one says
    DESCRIBED(WordGameLevelCompletePopUp);
};
