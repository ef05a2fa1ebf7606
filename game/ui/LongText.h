// Put this on a Label: it shows a text file of the resources, for texts that are too long for a template.
//
//   <LongText file="Data/Policies/Privacy"/>
#pragma once
#include "game/Game.h"

class LongText : public Component {
    void Created() override;
    std::string file;
    DESCRIBED(LongText);
};
