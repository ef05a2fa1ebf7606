#include "engine/space/House.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/screen/Drawing.h"
#include <algorithm>
#include <cmath>

namespace engine {
namespace {
constexpr Colour paper{1, 0.99f, 0.955f, 1};
constexpr Colour glass{0.56f, 0.83f, 0.92f, 1};
}

void House::build(Mesh& mesh) const {
    if (outline.size() < 3) return;
    constexpr float drawnUnits = 100;          // units of the drawing per unit in space
    Vector2 size = front ? front->size * (1 / drawnUnits) : Vector2{};
    float width = outline[outline.size() - 1].x, margin = (size.x - width) / 2;

    // The drawn front, and two layers of plain paper behind it. The front comes first, so that the parts of the paper that it hides needn't
    // be painted.
    mesh.addCard({-size.x / 2, -margin, -0.12f}, size);
    for (float z : {-0.08f, -0.04f}) mesh.addCard({-size.x / 2, -margin, z}, size, &paper);

    // The box is a little smaller than its front, so that the paper's edge is seen all around.
    constexpr float inset = 0.06f;
    Vector3 middle{0, outline[1].y / 2, depth / 2};
    auto at = [&](Vector2 p, float z) {
        return Vector3((p.x - width / 2) * (1 - 2 * inset / width), std::max(0.f, p.y - inset), z);
    };
    for (std::size_t i = 0; i + 1 < outline.size(); ++i) {
        Vector2 a = outline[i], b = outline[i + 1];
        bool isWall = std::abs(a.x - b.x) < 0.02f;
        mesh.addFace({at(a, 0), at(b, 0), at(b, depth), at(a, depth)}, isWall ? wall : roof, middle);
        if (!isWall || std::abs(a.y - b.y) < 2) continue;
        // Adds windows in two columns, slightly in front of the wall.
        float x = a.x < width / 2 ? -0.01f : 0.01f;
        for (float z : {depth * 0.22f, depth * 0.62f})
            for (float y = 0.9f; y + 1 < std::abs(a.y - b.y); y += 1.3f) {
                auto window = [&](float up, float along) { return at({a.x, 0}, z + along) + Vector3(x, y + up, 0); };
                mesh.addFace({window(0, 0), window(0, 0.5f), window(0.8f, 0.5f), window(0.8f, 0)}, glass, middle);
            }
    }
    std::array<Vector3, 4> back{
        at(outline[0], depth), at(outline[1], depth), at(outline[outline.size() - 2], depth), at(outline[outline.size() - 1], depth)};
    mesh.addFace(back, wall, middle);
}

// A folding house falls backwards, away from the street, while its box becomes flat. The fronts of neighbours overlap, so each house is
// moved back by a different distance, up to 0.02 units. Otherwise, the fronts would flicker where they overlap.
Matrix House::toWorld() const {
    float phase = std::abs(transform().position().x) * 0.618f;
    Matrix standing = transform().toWorld() * Matrix::compose({0, 0, 0.02f * (phase - std::floor(phase))}, {}, {1, 1, 1});
    if (mFold == 0) return standing;
    constexpr float lying = 87;
    return standing
        * Matrix::compose(
            {0, 0.14f * std::clamp(mFold, 0.f, 1.f), 0}, Quaternion::euler({lying * mFold, 0, 0}), {1, 1, std::max(0.01f, 1 - mFold)});
}

void House::fold() {
    if (mFoldsFor <= 0 && mFold < 0.5f) OnFold();
    mFoldsFor = 0.4f;
}

// Moves mFold to its goal like a spring, which swings a little before it rests.
void House::Step(float seconds) {
    mFoldsFor -= seconds;
    float goal = mFoldsFor > 0 ? 1 : 0;
    if (mFold == goal && mSpeed == 0) return;
    constexpr float pull = 90, brake = 12;
    for (float left = std::min(seconds, 0.1f); left > 0; left -= 0.01f) {
        float time = std::min(left, 0.01f);
        mSpeed += ((goal - mFold) * pull - mSpeed * brake) * time;
        mFold += mSpeed * time;
        if (mFold > 1) { mFold = 1; mSpeed *= -0.3f; }         // the falling house bounces off the ground
    }
    if (std::abs(mFold - goal) < 0.002f && std::abs(mSpeed) < 0.02f) { mFold = goal; mSpeed = 0; }
}

DESCRIBE(House, MEMBER(front), MEMBER(wall), MEMBER(roof), MEMBER(outline), MEMBER(depth))

}
