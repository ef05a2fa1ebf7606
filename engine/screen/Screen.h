// What the player sees. It is 1080 units high and as wide as the window's shape makes it, and everything on it is measured
// in these units: positions, drags, sizes. (0, 0) is the lower left corner.
#pragma once
#include "engine/core/Event.h"
#include "engine/core/Transform.h"
#include <filesystem>
#include <memory>
#include <optional>
#include <vector>

namespace engine {

class Camera;
class Canvas;
class Graphic;
class World;

class Screen : public Target {
public:
    explicit Screen(World&);                   // a world's screen is world.part<Screen>()
    ~Screen() override;

    static constexpr float height = 1080;
    Vector2 size() const { return mSize; }
    void setShape(float width, float height);  // the window does this
    Event<> OnResized;

    Ref<Camera> mainCamera() const;            // the active one that draws first into the screen; none when there is none

    // Every element that a touch at this point meets, front first.
    std::vector<Ref<Graphic>> at(Vector2 point) const;
    // The world point under a point of the screen, on the plane of an object's rectangle, as its canvas or the main camera
    // shows it. On a canvas over the screen that is the point itself. None where the plane isn't seen.
    std::optional<Vector3> onto(const Object&, Vector2 point) const;
    std::optional<Vector2> toScreen(const Object&, Vector3 worldPoint) const;

    void draw();                               // now, into what is being drawn into
    void savePicture(const std::filesystem::path&);        // what the player sees now, as a PNG, with or without a display

private:
    class Order;
    World& mWorld;
    Vector2 mSize{1920, height};
    std::unique_ptr<Order> mOrder;
};

Screen& screen();                              // of the running world

}
