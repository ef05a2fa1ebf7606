// Puts a figure's parts together: joints, and in which order the parts are drawn.
#pragma once
#include "engine/screen/FigureAtlas.h"
#include "engine/screen/Puppet.h"
#include <vector>

namespace engine {

struct PuppetVertex {
    Vector2 at;                                // in the figure's units: feet at (0, 0), y up, about 900 high
    Vector2 from;                              // in the texture
    Vector2 local;                             // from the part's joint
    float layer;                               // what of the part is drawn: PuppetLayer
    float gap;                                 // its ink leaves out so much around the joint, where it meets another part
};
enum class PuppetLayer { Rim, Ink, Flat, Shaded };

struct PuppetPlaces { Vector2 nearHand, farHand, head; float nearHandAngle = 0, farHandAngle = 0, headAngle = 0; };

std::vector<PuppetVertex> assemble(const FigureAtlas&, const PuppetPose&, const PuppetFace&, bool isMirrored, bool isFromBehind);
PuppetPlaces placesOf(const FigureAtlas&, const PuppetPose&, bool isMirrored);

}
