// Put this beside a Label. It sets the text of the Label, which it takes from the text table, and uses the font that the player has chosen.
//
//   <object name="Caption"><Label size="52"/><LocalizedLabel TextID="PLAY"/></object>
//
//   label->SetText("HERO_JOINS", {"Tovira"});        // the text in the table is "{0} joins you!"
//
// SetText can be called before the Label is shown for the first time.
#pragma once
#include "game/Game.h"

namespace engine { class Label; }

class LocalizedLabel : public Component {
public:
    std::string TextID;
    List<std::string> Names;                   // these replace {0}, {1} and so on in the text

    void SetText(const std::string& key, const List<std::string>& names = {});
    void HandleLocalizationEvent() { SetText(TextID, Names); }

private:
    void Created() override { FindText(); }
    void Enabled() override;
    void Started() override { RandomiseText(); HandleLocalizationEvent(); }
    void Disabled() override;
    void FindText();
    void ChangeFont();
    void RandomiseText();

    bool mIsLocalized = true;                  // false: the label keeps the text that is set in the scene file
    // If this is 2 or more, there are several texts, with the keys KEY1, KEY2 and so on, and one of them is chosen at random. Otherwise,
    // there is only the text with the key KEY.
    int mVariations = 0;
    Ref<Label> mText;
    int mTextOriginalSize = -1;                // font size in the scene file; -1: not known yet
    DESCRIBED(LocalizedLabel);
};
