#include "engine/screen/Distances.h"
#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float far = 1e20f;

// Computes the distances along one line of pixels. Each pixel of the line starts with a squared distance. The result for a pixel is the
// smallest sum of the start value of any pixel and the squared distance to that pixel. These sums form a parabola around each pixel, so the
// result is the height of the lowest parabola at each position.
class Line {
public:
    explicit Line(int longest) : mValues(std::size_t(longest)), mPoints(std::size_t(longest)), mBorders(std::size_t(longest) + 1) {}

    void spread(float* at, int count, int step) {
        for (int i = 0; i < count; ++i) mValues[std::size_t(i)] = at[i * step];
        auto meeting = [&](int a, int b) {
            return (mValues[std::size_t(b)] - mValues[std::size_t(a)] + float(b * b - a * a)) / float(2 * (b - a));
        };
        std::size_t last = 0;
        mPoints[0] = 0;
        mBorders[0] = -far;
        mBorders[1] = far;
        for (int i = 1; i < count; ++i) {
            float border = meeting(mPoints[last], i);
            while (border <= mBorders[last] && last > 0) border = meeting(mPoints[--last], i);
            mPoints[++last] = i;
            mBorders[last] = border;
            mBorders[last + 1] = far;
        }
        std::size_t lowest = 0;
        for (int i = 0; i < count; ++i) {
            while (mBorders[lowest + 1] < float(i)) ++lowest;
            int away = i - mPoints[lowest];
            at[i * step] = mValues[std::size_t(mPoints[lowest])] + float(away * away);
        }
    }

private:
    std::vector<float> mValues;                // the squared distance with which each pixel starts
    std::vector<int> mPoints;                  // pixels whose parabola is the lowest one somewhere, from left to right
    std::vector<float> mBorders;               // where each of these parabolas begins to be the lowest one
};

void spread(std::vector<float>& squares, int width, int height) {
    Line line(std::max(width, height));
    for (int x = 0; x < width; ++x) line.spread(&squares[std::size_t(x)], height, width);
    for (int y = 0; y < height; ++y) line.spread(&squares[std::size_t(y) * std::size_t(width)], width, 1);
}

}

// Computes the distance of each pixel from the edge. For a pixel on the edge, it follows from how much of this pixel is covered.
std::vector<float> distances(int width, int height, const std::vector<std::uint8_t>& covered) {
    std::vector<float> outside(covered.size()), inside(covered.size());
    for (std::size_t i = 0; i < covered.size(); ++i) {
        float off = 0.5f - float(covered[i]) / 255;
        outside[i] = covered[i] == 0 ? far : off > 0 ? off * off : 0;
        inside[i] = covered[i] == 255 ? far : off < 0 ? off * off : 0;
    }
    spread(outside, width, height);
    spread(inside, width, height);
    for (std::size_t i = 0; i < outside.size(); ++i) outside[i] = std::sqrt(outside[i]) - std::sqrt(inside[i]);
    return outside;
}

}
