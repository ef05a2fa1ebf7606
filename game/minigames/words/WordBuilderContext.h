// The mode in which words are won: its row in "05_GlobalManagers" names the scenes and the view.
#pragma once
#include "game/ui/ViewContext.h"

class WordBuilderContext : public ViewContext {
public:
    Routine OnEnterContextIEnu() override;
    DESCRIBED(WordBuilderContext);
};
