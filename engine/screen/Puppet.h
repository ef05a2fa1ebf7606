// The jointed paper figure of a character, with a pose and a facial expression. It breathes and blinks by itself.
//
//   <Puppet figure="tovira" pose="Proud" face="Happy"/>
//
// The figure stands on the lower edge of its rectangle, and is scaled with it: the rectangle is as high as 1000 units of the figure. Poses,
// faces and clips are defined in resources/Figures/Poses.xml, and changes between them are animated. In space, the figure turns towards the
// camera; depending on its object's heading, it is drawn mirrored or from behind. Children of the object that are called NearHand, FarHand
// and Head move with these parts of the figure.
#pragma once
#include "engine/core/List.h"
#include "engine/screen/Graphic.h"
#include <memory>
#include <string>
#include <vector>

namespace engine {

class FigureAtlas;
struct PuppetPicture;
struct PuppetVertex;

// A pose of the figure. Its angles are in degrees. Arms and legs hang straight down at 0, and swing forwards with negative angles.
struct PuppetPose {
    std::string name;
    float lean = 0, hips = 0, head = 0;
    float turn = 0.6f;                         // 0: faces the viewer; 1: looks to the side
    float nearArm = 8, nearElbow = -10, nearHand = 0, farArm = -8, farElbow = 10, farHand = 0;
    float nearLeg = 4, nearKnee = 0, nearFoot = 0, farLeg = -4, farKnee = 0, farFoot = 0;
    float roll = 0;                            // rotates the whole figure forwards: 360 is a somersault
    float drop = 0;                            // how much lower the figure is than when it stands; negative: in the air
    float cape = 0, capeBend = 0;              // angle by which the cape is blown back, and angle by which it is curved
    float tail = 1;                            // size of the tail; 0: invisible, for pictures with a different tail, or without room for it
    std::string nearGrip = "fist", farGrip = "fist";           // how the hands are held: fist, open or point
    bool farArmInFront = false;
    DESCRIBED(PuppetPose);
};

struct PuppetFace {
    std::string name;
    float lids = 1;                            // how far the eyelids are open; 1: as usual
    float brow = 0, browHeight = 0, browSkew = 0;              // brow: angle in degrees, negative looks sad
    float pupil = 1, lookX = 0, lookY = 0;
    std::string mouth = "smile";
    std::string eyes;                          // special eyes: shut, glad or dizzy; empty: normal open eyes
    DESCRIBED(PuppetFace);
};

struct PuppetStep { std::string pose; float seconds = 0.3f; DESCRIBED(PuppetStep); };      // a step of a clip, written as "WalkA:0.25"
struct PuppetClip {
    std::string name;
    bool loops = false;
    std::string face;                          // face that the clip gives the puppet; empty: the puppet keeps its own face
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
    std::string figure;                        // id of the character
    std::string pose = "Idle";                 // name of a pose, or of a clip (a sequence of poses); if unknown, the figure keeps its pose
    std::string face = "Rest";
    bool isMirrored = false;
    bool isFromBehind = false;
    Colour ink{0.141f, 0.086f, 0.204f, 1};
    float inkWidth = 8, rimWidth = 10;         // widths of the dark outline and of the white border around it, in the figure's units
    float pace = 1;                            // speed of clips; 2: twice as fast
    bool isPrinted = false;                    // a still picture, as on a cover or a card: the figure neither breathes nor blinks
    bool isPasserBy = false;                   // a small figure among many: simplified with Quality::Low, see isSimplified()
    // If this is above 0, the head is centred, and the height of the rectangle shows this many units of the figure; 450 for a portrait.
    float closeUp = 0;

    Puppet() { facesCamera = true; }
    void setPose(const std::string& name) { pose = name; }     // can be called by scene files, for example for a button
    void setFace(const std::string& name) { face = name; }
    void setFaceStrength(float strength);      // 1: as defined in the face; 0: neutral; 1.5: exaggerated
    float faceStrength() const { return mFaceStrength; }
    // True if the figure is simplified to save time. A simplified figure casts no shadow, because the whole street has to be drawn again
    // whenever a shadow moves. It is also animated with fewer pictures per second, so that they can be cached.
    bool isSimplified() const;
    void settle();                             // takes its pose immediately, and doesn't blink at that moment, as for a photograph
    void draw(Painter&) const override;
    Vector2 naturalSize(float) const override { return {500, 1000}; }
    std::string currentPose() const { return mPose.name; }     // the pose that the figure has or is changing to
    std::string currentFace() const { return mFace.name; }

private:
    void Enabled() override;
    void Disabled() override;
    void LateStep(float seconds) override;
    const PuppetBook* book() const;
    bool letsOthersGoFirst();
    void startPose(const std::string& pose, float seconds);
    void startFace(const std::string& face);
    PuppetPose posture() const;                // the pose at this moment, between the previous one and the current one
    PuppetPose nowPose() const;                // like posture(), but also moved by breathing
    PuppetFace nowFace() const;
    struct Placement { Vector2 feet; float unit; };
    Placement placement() const;               // the figure's position in its rectangle, and the size of one unit of the figure
    void moveAttachments() const;
    // Assembles the figure again if anything has moved, and returns true then. `pixels`: number of screen pixels per unit of the figure
    bool updateVertices(bool mirrored, bool fromBehind, float pixels) const;
    const FigureAtlas* atlas() const;          // pictures of the figure's parts; null if `figure` doesn't exist

    std::string mAppliedPose, mAppliedFace;    // values of `pose` and `face` that were last applied
    mutable std::shared_ptr<const PuppetBook> mBook;
    const PuppetClip* mClip = nullptr;         // the clip (sequence of poses) that is playing, in mBook; null: no clip
    std::size_t mStep = 0;
    float mStepLeft = 0;
    PuppetPose mStartPose, mPose;
    PuppetFace mStartFace, mFace;
    float mPoseTime = 1, mPoseSeconds = 0.25f, mFaceTime = 1;
    float mFaceStrength = 1;
    float mAge = 0, mPictureAge = 0, mBlinkIn = 2, mBlink = 0;
    mutable std::shared_ptr<const FigureAtlas> mAtlas;
    mutable std::string mAtlasId;
    mutable std::shared_ptr<std::vector<PuppetVertex>> mVertices;
    mutable std::size_t mVerticesHash = 0;     // hash of mVertices
    mutable Rectangle mBounds;                 // bounding box of mVertices, in the figure's units
    mutable float mPixels = 0;                 // screen pixels per unit when the figure was last drawn as a cached picture
    mutable std::shared_ptr<const PuppetPicture> mPicture;     // what the figure looks like, see draw(); null: there is no picture
    mutable std::size_t mDrawnHash = 0;        // hash of what the figure looked like when it was last drawn; 0: it wasn't drawn yet
    bool mIsDue = false;                       // something has changed that the figure doesn't show yet
    bool mIsLate = false;                      // the figure waits until the next frame, see letsOthersGoFirst()
    mutable bool mIsStale = true;
    mutable bool mWasMirrored = false, mWasFromBehind = false;
    DESCRIBED(Puppet);
};

}
