// The light of a scene: sun, shadows, sky and haze. Without a Light, cameras don't draw solids.
//
//   <Light hour="13"/>          8: morning, 13: noon, 19: evening, 23: night; hours in between are interpolated
//
// A camera with a `stage` sees only that object and its descendants, and uses the first Light among them. A camera without a stage uses the
// first Light anywhere.
#pragma once
#include "engine/screen/Surroundings.h"
#include <memory>
#include <vector>

namespace engine {

class Puppet;
class Solid;
namespace gpu { class Surface; class Texture; }

class Light : public Surroundings {
public:
    float hour = 13;
    bool isFoggy = false;
    // A colour that isn't transparent replaces the one that belongs to `hour`. `haze` is also the colour of the horizon and its hills.
    Colour sunlight{0, 0, 0, 0}, shade{0, 0, 0, 0}, haze{0, 0, 0, 0}, upperSky{0, 0, 0, 0};
    bool hasShadows = true;                    // true: houses, people and other things cast shadows
    // True: snow lies on roofs, on the ground, on trees and other green things, but not on people and walls.
    bool isWinter = false;
    float shadowReach = 26;                    // radius of the area with shadows, which lies in front of the camera

    float lamps() const;                       // brightness of lamps and windows at this hour, 0 to 1

private:
    struct Sky;
    Sky sky() const;
    void Created() override;
    void prepare(const Camera&) override;
    void draw(const Camera&) const override;
    long version() const override { return mVersion; }
    Tint tintAt(Vector3 worldPoint, const Camera&) const override;
    float hazeOpacity(Vector3 worldPoint, const Camera&) const;
    void drawShadows(const Camera& sun) const;
    void drawSolids(const Camera&, const Sky&) const;
    void drawSky(const Camera&, const Sky&) const;
    void placeSun(const Camera& watching);
    void updateHashes();

    Ref<Camera> mSun;                          // camera at the sun's position, which draws the shadow map
    std::shared_ptr<gpu::Texture> mShadows;
    std::vector<Solid*> mSolids;
    std::vector<Puppet*> mPeople;
    long mFoundVersion = -1;                   // hierarchy version when mSolids and mPeople were collected
    std::size_t mStreetHash = 0, mPosesHash = 0, mSolidsHash = 0;
    mutable std::unique_ptr<gpu::Surface> mSolidShadows;
    mutable std::size_t mDrawnSolidsHash = 0;  // value of mSolidsHash when mSolidShadows was drawn
    // Points in game time: when the street last changed, and when the shadows of new poses have to be redrawn (0: not needed).
    double mMovedAt = 0, mPoseDue = 0;
    long mVersion = 0;
    DESCRIBED(Light);
};

}
