// The mode with the parents' corner.
#pragma once
#include "game/ui/ViewContext.h"

class ParentsCornerAndSettingsContext : public ViewContext {
public:
    Routine OnEnterContextIEnu() override;
    DESCRIBED(ParentsCornerAndSettingsContext);
};
