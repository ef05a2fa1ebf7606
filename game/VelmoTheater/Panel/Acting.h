// What somebody in a panel's slot does in the panel's second: they begin with one pose and face, and end with another. People are
// Puppets; things have a Face, one of the drawings in VelmoTheater/Props/Faces.
#pragma once
#include "game/Game.h"

class Acting : public Component {
public:
    std::string firstPose, firstFace;          // empty: the last ones from the start
    float at = 0.4f;
    std::string pose = "Idle", face = "Rest";                  // no pose: they stay as they are drawn
    Array<std::string> others;                 // other ways to end that say the same: "Wave Joy, Give Happy"
    bool isMirrored = false, isFromBehind = false;
    bool isInAir = false;                      // and casts no shadow
    bool isHeadHere = false;                   // the slot tells where the head is, not the feet: for close-ups of big and small people
    // Heads keep below, seen from the panel's middle: tall people stand lower, their feet out of sight
    float ceiling = 1000;

    void Play();
    void Rest();
    void Vary(int way);                        // 0: as above, 1 the first of the others, and so on
    void EndWith(const std::string& pose, const std::string& face);            // an empty one stays as it is

private:
    void Enabled() override { Play(); }
    void Step(float seconds) override;
    void LateStep(float seconds) override;
    void Take(const std::string& pose, const std::string& face);
    void Place();

    float mTime = 0;
    bool mIsDone = false;
    DESCRIBED(Acting);
};

// Lies in somebody's hand.
class Held : public Component {
public:
    Ref<Object> by;                            // their slot
    std::string hand = "FarHand";
    Vector2 offset;
    bool isTurned = false;                     // as the hand is, or the head that wears it
    Ref<Object> spares;                        // the slot of somebody whose face it never hides, however large it is

private:
    void LateStep(float seconds) override;
    void MakeWay(Object& head, float radius, bool isToTheRight);
    DESCRIBED(Held);
};
