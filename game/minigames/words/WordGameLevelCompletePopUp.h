// Appears at the end of an act, in front of the end screen, and lists the latest words that were won in this act. Doesn't appear if no
// words were won.
#pragma once
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; class Puppet; }

class WordGameLevelCompletePopUp : public UIPopupBase {
public:
    void Show() override;
    void ShowUnlockedWords(const List<Text>& unlockedWords);

private:
    Ref<Label> LevelCompleteText_;
    // UnlockedWord_: template of the line for a word; UnlockedWordParent_: parent of these lines.
    Ref<Object> UnlockedWord_, UnlockedWordParent_;
    Ref<Puppet> Hero_;                         // acts out the last word of the list
    DESCRIBED(WordGameLevelCompletePopUp);
};
