// Beside a Label: gives it the text of a key, and the player's font.
//
//   <object name="Caption"><Label size="52"/><LocalizedLabel TextID="PLAY"/></object>
#pragma once
#include "game/Game.h"

namespace engine { class Label; }

class LocalizedLabel : public Component {
public:
    std::string TextID;

    void SetText(const std::string& key);
    void HandleLocalizationEvent() { SetText(TextID); }

private:
    void Created() override { FindText(); }
    void Enabled() override;
    void Started() override;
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
