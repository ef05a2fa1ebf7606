// A card box with a drawn front, as in a pop-up book. It folds flat for as long as it is asked to, and stands up again.
//
//   <House front="Scenery/Houses/Books" wall="#f2a65e" roof="#d69164" outline="0 0, 0 4.6, 2.1 5.8, 4.2 4.6, 4.2 0"/>
//
// A hundred units of the front's drawing are one in space. It looks along its object's -z, and stands on its object's place.
#pragma once
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/space/Solid.h"

namespace engine {

class House : public Solid {
public:
    std::shared_ptr<const Drawing> front;
    Colour wall, roof;
    List<Vector2> outline;                     // of the box behind the front, from its lower left corner over the roof
    float depth = 3.2f;

    void fold();                               // for the next moment; call it again to keep it down
    bool stands() const { return mFold < 0.5f; }
    static inline Event<> OnFold;              // any house begins to fall

private:
    void build(Body&) const override;
    Matrix toWorld() const override;
    std::shared_ptr<const Drawing> picture() const override { return front; }
    bool hidesSun() const override { return mFold < 0.3f; }
    void Step(float seconds) override;

    float mFoldsFor = 0, mFold = 0, mSpeed = 0;                // mFold: 0 stands, 1 lies
    DESCRIBED(House);
};

}
