// Small things that scenes and models are made of.
#pragma once
#include "game/Game.h"

class ActivateRandomObjectOnEnable : public Component {        // one of them, another time another one
public:
    List<Ref<Object>> ObjectToToggle_ = EMPTY;
    bool SuccessText_ = false;                 // its label says what the hero says after a victory

private:
    void Enabled() override;
    DESCRIBED(ActivateRandomObjectOnEnable);
};

class DestroyEmpty : public Component {                        // a holder that goes when the last of what it held has gone
    void Step(float) override { if (object().childCount() == 0) object().destroy(); }
    DESCRIBED(DestroyEmpty);
};

class PaperRustle : public Component {         // beside a Sound, which is heard when a house folds
    void Created() override;
    void Rustle();
    DESCRIBED(PaperRustle);
};
