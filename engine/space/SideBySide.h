// Places its object's children in a row, from the object's position to the right, according to their widths: houses along a street, stalls
// on a market. A child that draws nothing leaves a gap as wide as its size.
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
    float gap = 0;                             // distance between neighbours

private:
    void Created() override;
    DESCRIBED(SideBySide);
};

}
