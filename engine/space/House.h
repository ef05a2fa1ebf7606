// A paper box with a drawn front, as in a pop-up book. It can fold flat for a moment, and then stands up again.
//
//   <House front="Scenery/Houses/Books" wall="#f2a65e" roof="#d69164" outline="0 0, 0 4.6, 2.1 5.8, 4.2 4.6, 4.2 0"/>
//
// 100 units of the front's drawing are 1 unit in space. The front faces the object's -z axis, and stands at the object's position.
#pragma once
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/space/Solid.h"

namespace engine {

class House : public Solid {
public:
    std::shared_ptr<const Drawing> front;
    Colour wall, roof;
    List<Vector2> outline;                     // corners of the box behind the front, from lower left over the roof to lower right
    float depth = 3.2f;

    void fold();                               // folds the house for 0.4 seconds; call it repeatedly to keep the house flat
    bool stands() const { return mFold < 0.5f; }
    static inline Event<> OnFold;              // called when any house starts to fold

private:
    void build(Mesh&) const override;
    Matrix toWorld() const override;
    std::shared_ptr<const Drawing> picture() const override { return front; }
    bool hidesSun() const override { return mFold < 0.3f; }
    void Step(float seconds) override;

    float mFoldsFor = 0;                       // seconds until the house stands up again
    float mFold = 0, mSpeed = 0;               // mFold: 0 is upright, 1 is flat; mSpeed: how much mFold changes per second
    DESCRIBED(House);
};

}
