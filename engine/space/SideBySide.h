// Places the things below it side by side, from its object's place to the right, each as wide as it is: houses along a street,
// stalls on a market. An object without anything to see is a gap as wide as its size.
//
//   <object position="-20 0 6"><SideBySide gap="0.1"/>
//     <template from="Prefabs/Street/Bakery"/>
//     <template from="Prefabs/Street/School"/>
//   </object>
#pragma once
#include "engine/core/Component.h"

namespace engine {

class SideBySide : public Component {
public:
    float gap = 0;                             // between them

private:
    void Created() override;
    DESCRIBED(SideBySide);
};

}
