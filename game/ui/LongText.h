// On a Label: shows a text of the resources, for what is too long for a template.
//
//   <LongText file="Data/Policies/Privacy"/>
#pragma once
#include "game/Game.h"

class LongText : public Component {
    void Created() override;
    std::string file;
    DESCRIBED(LongText);
};
