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
};
enum class PuppetLayer { Rim, Ink, Flat, Shaded };

struct PuppetPlaces { Vector2 nearHand, farHand, head; float nearHandAngle = 0, farHandAngle = 0, headAngle = 0; };

std::vector<PuppetVertex> assemble(const FigureAtlas&, const PuppetPose&, const PuppetFace&, bool isMirrored, bool isFromBehind);
PuppetPlaces placesOf(const FigureAtlas&, const PuppetPose&, bool isMirrored);

}
