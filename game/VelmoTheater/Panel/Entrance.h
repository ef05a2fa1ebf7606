// Animates how an object enters a panel: from another place, smaller, turned, or along an arc. At the end, the object is as it is in the
// template. If the object has a Sound, this is played when the movement starts.
//
//   <Entrance at="0.4" from="-900 200" arc="180" turn="-300" wobbles="0.2"/>       a jelly is thrown, lands, and wobbles
#pragma once
#include "engine/screen/Ease.h"
#include "game/Game.h"
#include "game/VelmoTheater/Panel/PanelAnimation.h"

class Entrance : public Component, public PanelAnimation {
public:
    float at = 0, seconds = 0.3f;
    Ease ease = Ease::OutBack;
    Vector2 from;                              // start position, relative to the end position
    float arc = 0;                             // height of the arc on which the object moves; 0: it moves in a straight line
    float scale = 1, turn = 0;                 // scale and angle at the start; the angle is in degrees
    int times = 1;                             // how often the object moves to its place; in between, it goes back to the start
    // How the object moves between its arrival and its rest. wobbles: how much the object is squashed, as a fraction; shakes: how far it
    // turns to and fro, in degrees.
    float wobbles = 0, shakes = 0;
    float fadeOutSeconds = 0;                  // the object fades out in this time when it is at rest; 0: the object stays

    void Play() override;
    void SkipToEnd() override;

private:
    void Enabled() override;
    void LateStep(float seconds) override;
    void Show(float time);

    bool mHasEndState = false;
    Vector3 mEndPosition, mEndScale;
    Quaternion mEndRotation;
    float mTime = 0;
    bool mIsAtRest = false;
    DESCRIBED(Entrance);
};
