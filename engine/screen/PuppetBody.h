// Assembles a figure from its parts: computes the positions of the joints, and the order in which the parts are drawn.
#pragma once
#include "engine/screen/FigureAtlas.h"
#include "engine/screen/Puppet.h"
#include <vector>

namespace engine {

struct PuppetVertex {
    Vector2 at;                                // in the figure's units: feet at (0, 0), y up, usually about 900 high
    Vector2 uv;                                // texture coordinates
    Vector2 local;                             // position relative to the part's joint
    float layer;                               // which layer of the part is drawn: a PuppetLayer
    float gap;                                 // radius around the joint without ink or shade, because another part is connected there
    float scale;                               // size of the part's units in the figure's units
};
enum class PuppetLayer { Rim, Ink, Flat, Shaded };

struct PuppetPlaces { Vector2 nearHand, farHand, head; float nearHandAngle = 0, farHandAngle = 0, headAngle = 0; };

enum class PuppetArm { Near, Far };
// A pose whose arms can be longer than usual, to reach something.
struct PuppetPosture : PuppetPose {
    float nearStretch = 1, farStretch = 1;     // lengths of the arms, as multiples of their usual length
    PuppetPosture() = default;
    PuppetPosture(const PuppetPose& pose) : PuppetPose(pose) {}
};

std::vector<PuppetVertex> assemble(const FigureAtlas&, const PuppetPosture&, const PuppetFace&, bool isMirrored, bool isFromBehind);
std::vector<PuppetVertex> assembleHands(const FigureAtlas&, const PuppetPosture&, bool isMirrored, bool hasNear, bool hasFar);
PuppetPlaces placesOf(const FigureAtlas&, const PuppetPosture&, bool isMirrored);
// Bends an arm so that its palm is at `point`, in the figure's units. `part`: from 0, which keeps the pose, to 1, at the point.
void reach(const FigureAtlas&, PuppetPosture&, PuppetArm, Vector2 point, float part, bool isMirrored);
std::vector<Vector2> outlineOf(const FigureAtlas&, const PuppetPosture&, bool isMirrored); // points around the body, without the arms

}
