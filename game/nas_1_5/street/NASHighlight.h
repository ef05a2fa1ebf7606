// The glow around a thing that the sentence uses. It fades from one colour to another, and back.
//
//   <object name="Highlight" active="false"><Image drawing="Scenery/Markers/Glow" isTouchable="false"/><NASHighlight/></object>
#pragma once
#include "game/Game.h"

namespace Tarnwick::NAS_1_5 {

struct HighlightGradient {
    Colour From, To;
    DESCRIBED(HighlightGradient);
};

class NASHighlight : public Component {
public:
    void Show(const HighlightGradient&);
    void Hide() { object().setActive(false); }

private:
    void Step(float seconds) override;
    HighlightGradient mGradient;
    float mTime = 0;
    DESCRIBED(NASHighlight);
};

}
