// How its object comes to the place where its template shows it: from elsewhere, smaller, turned, along an arc. So a template is
// the picture at rest. A Sound beside it is heard when it sets out.
//
//   <Entrance at="0.4" from="-900 200" arc="180" turn="-300" wobbles="0.2"/>       a jelly is thrown, lands, and wobbles
#pragma once
#include "engine/screen/Ease.h"
#include "game/Game.h"

class Entrance : public Component {
public:
    float at = 0, seconds = 0.3f;
    Ease ease = Ease::OutBack;
    Vector2 from;                              // seen from its place
    float arc = 0;                             // how high it flies on the way
    float scale = 1, turn = 0;                 // at the start; degrees
    float wobbles = 0, shakes = 0;             // once it has come, dying away: squashed by this part, turned by these degrees
    float leaves = 0;                          // then it fades away, within these seconds; 0: it stays

    void Play();
    void Rest();                               // at once, as after it has come

private:
    void Enabled() override;
    void LateStep(float seconds) override;
    void Show(float time);

    bool mIsKnown = false;
    Vector3 mPlace, mScale;
    Quaternion mTurn;
    float mTime = 0;
    bool mIsAtRest = false;
    DESCRIBED(Entrance);
};
