// A label that players read so often that it has several texts: each time it appears, one of those that came up least.
//
//   <object name="Words"><Label text="Two words, one idea!"/><FreshText Lines="Two words, one idea! | They could be twins!"/></object>
#pragma once
#include "game/Game.h"

class FreshText : public Component {
public:
    std::string Lines;                         // with a | between them
    static std::string OneOf(const std::string& lines);        // for those who say it elsewhere

private:
    void Enabled() override;
    DESCRIBED(FreshText);
};
