// A jointed paper figure: somebody of the cast, in a pose, with a face. It breathes and blinks by itself.
//
//   <Puppet figure="tovira" pose="Proud" face="Happy"/>
//
// It stands on the lower edge of its rectangle; a rectangle 1000 units high fits everybody. Poses, faces and clips stand in
// resources/Figures/Poses.xml, and go over into each other. In space it turns to whoever looks, mirrored or from behind as its
// object's heading asks. Children of the object called NearHand, FarHand and Head go with those parts of it.
#pragma once
#include "engine/core/List.h"
#include "engine/screen/Graphic.h"
#include <memory>
#include <string>
#include <vector>

namespace engine {

class FigureAtlas;
struct PuppetVertex;

// Angles in degrees; 0 hangs down, more is towards where the figure looks for the far side, away from it for the near one.
struct PuppetPose {
    std::string name;
    float lean = 0, hips = 0, head = 0;
    float turn = 0.6f;                         // 0 looks at the viewer, 1 aside
    float nearArm = 8, nearElbow = -10, nearHand = 0, farArm = -8, farElbow = 10, farHand = 0;
    float nearLeg = 4, nearKnee = 0, nearFoot = 0, farLeg = -4, farKnee = 0, farFoot = 0;
    float roll = 0;                            // all of it, forwards: 360 is a somersault
    float drop = 0;                            // lower than it would stand; negative in the air
    float cape = 0, capeBend = 0;              // blown back, and curved
    std::string nearGrip = "fist", farGrip = "fist";           // fist, open, point
    bool farArmInFront = false;
    DESCRIBED(PuppetPose);
};

struct PuppetFace {
    std::string name;
    float lids = 1;                            // how far the eyes are open
    float brow = 0, browHeight = 0, browSkew = 0;              // an angle; negative looks sad
    float pupil = 1, lookX = 0, lookY = 0;
    std::string mouth = "smile";
    std::string eyes;                          // shut, glad, dizzy; empty: open
    DESCRIBED(PuppetFace);
};

struct PuppetStep { std::string pose; float seconds = 0.3f; DESCRIBED(PuppetStep); };      // written "WalkA:0.25"
struct PuppetClip {
    std::string name;
    bool loops = false;
    std::string face;                          // only while it plays; empty: the puppet's own
    List<PuppetStep> steps;
    DESCRIBED(PuppetClip);
};

struct PuppetBook {
    List<PuppetPose> poses;
    List<PuppetFace> faces;
    List<PuppetClip> clips;
    DESCRIBED(PuppetBook);
};

class Puppet : public Graphic {
public:
    std::string figure;                        // an id of the cast
    std::string pose = "Idle";                 // or a clip; other names do no harm
    std::string face = "Rest";
    bool isMirrored = false;
    bool isFromBehind = false;
    Colour ink{0.141f, 0.086f, 0.204f, 1};
    float inkWidth = 8, rimWidth = 10;         // in the figure's units
    float pace = 1;                            // of its clips
    bool isPrinted = false;                    // on a cover or a card: it neither breathes nor blinks
    bool isPasserBy = false;                   // small and one of many: spared where the processor draws
    // When set, the head is in the middle, and so many units fit into the height; 450 for a portrait
    float closeUp = 0;

    Puppet() { facesCamera = true; }
    void setPose(const std::string& name) { pose = name; }     // for what scenes call
    void setFace(const std::string& name) { face = name; }
    void setFaceStrength(float strength);      // 1: as it is drawn; 0: at rest; 1.5: too much of it
    float faceStrength() const { return mFaceStrength; }
    // Throws no shadow, or each step would have all the street drawn anew; and moves in fewer pictures, which are kept
    bool isSpared() const;
    void settle();                             // for photographs: in its pose at once, and not caught blinking
    void draw(Painter&) const override;
    Vector2 naturalSize(float) const override { return {500, 1000}; }
    std::string currentPose() const { return mPose.name; }     // that it takes, or goes over to
    std::string currentFace() const { return mFace.name; }

private:
    void Enabled() override;
    void LateStep(float seconds) override;
    const PuppetBook* book() const;
    void take(const std::string& pose, float seconds);
    void takeFace(const std::string& face);
    PuppetPose posture() const;                // on the way from one pose to the next
    PuppetPose nowPose() const;                // breathing
    PuppetFace nowFace() const;
    struct Stand { Vector2 feet; float unit; };
    Stand stand() const;                       // where in its rectangle, and how large
    void carry() const;
    // When anything has moved; pixels: that a figure's unit takes
    void putTogether(bool mirrored, bool fromBehind, float pixels) const;
    const FigureAtlas* atlas() const;          // of the figure that is asked for; none when there is none

    std::string mWanted, mWantedFace;          // that the settings asked for last
    mutable std::shared_ptr<const PuppetBook> mBook;
    const PuppetClip* mClip = nullptr;         // of the book
    std::size_t mStep = 0;
    float mStepLeft = 0;
    PuppetPose mFrom, mPose;
    PuppetFace mFromFace, mFace;
    float mPoseTime = 1, mPoseSeconds = 0.25f, mFaceTime = 1;
    float mFaceStrength = 1;
    float mAge = 0, mBreath = 0, mBlinkIn = 2, mBlink = 0;
    mutable std::shared_ptr<const FigureAtlas> mAtlas;
    mutable std::string mAtlasId;
    mutable std::shared_ptr<std::vector<PuppetVertex>> mVertices;
    mutable std::size_t mLook = 0;             // of these
    mutable Rectangle mRoom;                   // and where they are, in the figure's units
    mutable float mPixels = 0;                 // that one of them took when it was last drawn
    mutable bool mIsStale = true;
    mutable bool mWasMirrored = false, mWasFromBehind = false;
    DESCRIBED(Puppet);
};

}
