// The mode in which players win new words. The scenes and the view of this mode are listed in resources/scenes/05_GlobalManagers.xml.
#pragma once
#include "game/ui/ViewContext.h"

class WordBuilderContext : public ViewContext {
public:
    Routine OnEnterContextIEnu() override;
    DESCRIBED(WordBuilderContext);
};
