// Put this beside a Label whose text players see often. Each time the label appears, it shows one of several texts, chosen from those that
// the player has seen least often.
//
//   <object name="Words"><Label text="Two words, one idea!"/><FreshText Lines="Two words, one idea! | They could be twins!"/></object>
#pragma once
#include "game/Game.h"

class FreshText : public Component {
public:
    std::string Lines;                         // the texts, separated by |
    static std::string OneOf(const std::string& lines); // chooses one of these texts in the same way, for code without this component

private:
    void Enabled() override;
    DESCRIBED(FreshText);
};
