// Animates a character or a thing in a slot of a panel: it begins with one pose and face, and changes to another pose and face while the
// panel plays. A character is a Puppet. A thing only changes its face: the image "Face", which shows a drawing from
// VelmoTheater/Props/Faces.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/Panel/PanelAnimation.h"
#include "game/VelmoTheater/Panel/PanelSpot.h"

namespace engine { class Puppet; }

class Acting : public Component, public PanelAnimation {
public:
    std::string firstPose, firstFace;          // pose and face at the start; an empty text means the same as at the end
    float at = 0.4f;                           // seconds until the character changes to the final pose and face
    std::string pose = "Idle", face = "Rest";                  // pose and face at the end; an empty pose changes nothing
    Array<std::string> others;                 // other pairs of a pose and a face with the same meaning: "Wave Joy, Give Happy"
    bool isMirrored = false, isFromBehind = false;
    bool isInAir = false;                      // true: the character or thing is in the air, and casts no shadow

    // Where the character's hands are, such as "Target left 0.6". The arms reach these spots whatever the pose is, and follow them.
    PanelSpot nearHand, farHand;
    float handsAt = 0;                         // seconds until the hands reach their spots
    // Which hands are drawn in front of everything in Cast, but behind what is in Front: NearHand, FarHand, Hands or Everything (the whole
    // figure); empty: none
    std::string inFront;
    PanelSpot looksAt;                         // where the eyes look, also those of a thing

    void Play() override;
    void SkipToEnd() override;
    void ChooseAlternative(int number);        // 0: changes nothing; 1: takes the first of `others`, and so on
    void SetFinalPose(const std::string& pose, const std::string& face);       // an empty text changes nothing

private:
    void Enabled() override { Play(); }
    void Step(float seconds) override;
    void LateStep(float seconds) override;
    void Apply(const std::string& pose, const std::string& face);
    void DrawInFront(Ref<Puppet> figure);
    void TurnEyes(Vector3 point);              // of a thing

    float mTime = 0;
    bool mIsDone = false;
    Ref<Object> mCopyInFront;
    std::string mFaceWithPupils;               // the face of a thing for which the pupils were drawn
    DESCRIBED(Acting);
};
