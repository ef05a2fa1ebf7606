// The light of a scene: where its sun stands, its shadows, its sky and its air. Cameras see solid things only where there is one.
//
//   <Light hour="13"/>          8 is morning, 13 noon, 19 evening, 23 night; the light between them is mixed
//
// A camera takes the first one that stands below its stage, or anywhere when it has none.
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
    // In place of the hour's own, as far as they aren't clear: of what is in the sun, of what isn't, of far things, and above them.
    Colour sunlight{0, 0, 0, 0}, shade{0, 0, 0, 0}, air{0, 0, 0, 0}, heaven{0, 0, 0, 0};
    bool hasShadows = true;                    // of houses and people; without them all is in the sun
    bool isWinter = false;                     // snow on roofs, on the ground and on all that is green, but for people and fronts
    float shadowReach = 26;                    // so far around what the camera looks at there are shadows

    float lamps() const;                       // how much light lamps and windows give at this hour, 0 to 1

private:
    struct Sky;
    Sky sky() const;
    void Created() override;
    void prepare(const Camera&) override;
    void draw(const Camera&) const override;
    long version() const override { return mVersion; }
    Tint tintAt(Vector3 worldPoint, const Camera&) const override;
    float haze(Vector3 worldPoint, const Camera&) const;
    void drawShadows(const Camera& sun) const;
    void drawSolids(const Camera&, const Sky&) const;
    void drawSky(const Camera&, const Sky&) const;
    void placeSun(const Camera& watching);
    void look();

    Ref<Camera> mSun;                          // looks at what it shines on; its picture is the shadows
    std::shared_ptr<gpu::Texture> mShadows;
    std::vector<Solid*> mSolids;
    std::vector<Puppet*> mPeople;
    long mFoundIn = -1;                        // that version of the hierarchy
    std::size_t mLook = 0, mPoses = 0, mSolidsLook = 0;
    mutable std::unique_ptr<gpu::Surface> mSolidShadows;
    mutable std::size_t mKeptLook = 0;         // of the solids in it
    double mMovedAt = 0, mPosedAt = 0, mPoseDue = 0;           // due: when shadows take the next pose; 0: they have it
    long mVersion = 0;
    DESCRIBED(Light);
};

}
