// Beside a Label: gives it the text of a key, and the player's font.
//
//   <object name="Caption"><Label size="52"/><LocalizedLabel TextID="PLAY"/></object>
//
//   label->SetText("HERO_JOINS", {"Tovira"});        // the table says "{0} joins you!"
//
// A text may be set before the label was ever shown.
#pragma once
#include "game/Game.h"

namespace engine { class Label; }

class LocalizedLabel : public Component {
public:
    std::string TextID;
    List<std::string> Names;                   // in the places {0}, {1} ... of the text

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

    bool mIsLocalized = true;                  // else it keeps the text that the scene gives it
    int mVariations = 0;                       // from 2 on: the key has so many texts, KEY1, KEY2 ..., and one is drawn
    Ref<Label> mText;
    int mTextOriginalSize = -1;                // the label's size in the scene, once it is known
    DESCRIBED(LocalizedLabel);
};
