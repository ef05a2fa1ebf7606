// Animates a character or a thing in a slot of a panel: it begins with one pose and face, and changes to another pose and face while the
// panel plays. A character is a Puppet. A thing only changes its face: the image "Face", which shows a drawing from
// VelmoTheater/Props/Faces.
#pragma once
#include "game/Game.h"

class Acting : public Component {
public:
    std::string firstPose, firstFace;          // at the start; empty: the same as at the end
    float at = 0.4f;
    std::string pose = "Idle", face = "Rest";                  // at the end; an empty pose changes nothing
    Array<std::string> others;                 // other pairs of a pose and a face with the same meaning: "Wave Joy, Give Happy"
    bool isMirrored = false, isFromBehind = false;
    bool isInAir = false;                      // true: casts no shadow
    // true: the slot marks the place of the head, not of the feet, because close-ups have to fit tall and small characters
    bool isHeadHere = false;
    // Maximum height of the head, relative to the panel's centre. Taller characters are moved down, so that their feet are outside the
    // picture.
    float ceiling = 1000;

    void Play();
    void SkipToEnd();
    void ChooseAlternative(int number);        // 0: `pose` and `face`; 1: the first of `others`, and so on
    void SetFinalPose(const std::string& pose, const std::string& face);       // an empty text changes nothing

private:
    void Enabled() override { Play(); }
    void Step(float seconds) override;
    void LateStep(float seconds) override;
    void Apply(const std::string& pose, const std::string& face);
    void AlignHead();

    float mTime = 0;
    bool mIsDone = false;
    DESCRIBED(Acting);
};

// Keeps a thing in a character's hand, or on the head.
class Held : public Component {
public:
    Ref<Object> by;                            // slot of the character
    std::string hand = "FarHand";
    Vector2 offset;
    bool isTurned = false;                     // true: the thing turns with the hand that holds it, or with the head that wears it
    Ref<Object> spares;                        // slot of a character whose face the held thing must not cover, however large the thing is

private:
    void LateStep(float seconds) override;
    void MoveBesideFace(Object& head, float radius, bool isToTheRight);
    DESCRIBED(Held);
};
