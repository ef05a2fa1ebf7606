#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "engine/screen/Painter.h"
#include "engine/screen/Puppet.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include <algorithm>
#include <cmath>

DESCRIBE(TheaterPanelSpeechBubble, BASE(Graphic), MEMBER(shape), MEMBER(tail), MEMBER(line), MEMBER(ink), MEMBER(secondLine),
    MEMBER(isDashed), MEMBER(isDouble), MEMBER(largestText), MEMBER(smallestText), MEMBER(alignment),
    MEMBER(tailDirection), MEMBER(speaker))

namespace {

constexpr float longestTail = 300, shortestTail = 34;

// padding: space around the text; bumps and depth: length and height of the bumps at the edge of the bubble
struct Form { Vector2 padding; float bumps, depth; };
Form formOf(BubbleShape shape) {
    switch (shape) {
    case BubbleShape::Box: return {{30, 18}, 0, 0};
    case BubbleShape::Cloud: return {{60, 44}, 84, 20};
    case BubbleShape::Burst: return {{62, 50}, 74, 52};
    case BubbleShape::Waves: return {{46, 34}, 60, 7};
    case BubbleShape::Zigzag: return {{46, 34}, 34, 13};
    default: return {{46, 28}, 0, 0};
    }
}

// Returns the size of the text in the narrowest column that needs no extra line. This avoids lines with a single short word.
Vector2 balancedSize(const Graphic& words, float widest) {
    Vector2 size = words.naturalSize(widest);
    for (float width = size.x; width > 120; width -= 16) {
        Vector2 narrower = words.naturalSize(width);
        if (narrower.y > size.y + 1 || narrower.x > width + 1) break;
        size = narrower;
    }
    return size;
}

}

void TheaterPanelSpeechBubble::SetText(const std::string& text) {
    if (auto label = object().findBelow<Label>(Find::All)) label->text = text;
}

void TheaterPanelSpeechBubble::SetTailPositionAndRotation(const WritersToolBubbleTail* place) {
    mHasOwnTail = place && place->Length > 0;
    mIsTailFlipped = mHasOwnTail && place->IsFlipped();
    if (!mHasOwnTail) return;
    mTailBase = place->Position;
    mTailTip = place->Tip();
}

void TheaterPanelSpeechBubble::LateStep(float) {
    Fit();
    Follow();
}

// Chooses the largest font size at which the text fits, without very long or very short lines.
void TheaterPanelSpeechBubble::Fit() {
    auto label = object().findBelow<Label>(Find::All);
    auto room = transform().rectangle();
    if (!label) mBody = room;                  // the bubble contains a picture instead of a text
    if (!label || (label->text == mText && label->font == mFont && room.size == mRoom)) return;
    mText = label->text;
    mFont = label->font;
    mRoom = room.size;
    auto form = formOf(shape);
    Vector2 inner = room.size - form.padding * 2, size;
    float lettersInLine = std::max(13.f, std::sqrt(float(label->characterCount())) * 1.55f);
    for (float letters = largestText; ; letters = std::max(letters - 2, smallestText)) {
        label->size = letters;
        if (label->outline > 0) label->outline = letters * 0.07f;
        size = balancedSize(*label, std::min(inner.x, lettersInLine * letters * 0.55f));
        if (size.y > inner.y) size = balancedSize(*label, inner.x);
        if ((size.y <= inner.y && size.x <= inner.x + 1) || letters <= smallestText) break;
    }
    label->smallestSize = 12;                                  // if the text is still too long, the letters shrink down to this size
    size = {std::min(size.x, inner.x), std::min(size.y, inner.y)};
    Vector2 whole = size + form.padding * 2;
    whole.x = std::max(whole.x, std::min(whole.y * 1.15f, room.size.x));       // makes the bubble wider than high, if there is enough room
    mBody = {room.min + (room.size - whole) * Vector2{(alignment.x + 1) / 2, (alignment.y + 1) / 2}, whole};
    auto& labelTransform = label->transform();
    labelTransform.setAnchorMin({0.5f, 0.5f});
    labelTransform.setAnchorMax({0.5f, 0.5f});
    labelTransform.setPivot({0.5f, 0.5f});
    labelTransform.setSize(size + Vector2{8, 4});
    labelTransform.setPosition(mBody.centre() - room.centre());
}

// The tail doesn't move while the mouth moves only a little: a bubble that doesn't change needn't be drawn again.
void TheaterPanelSpeechBubble::Follow() {
    constexpr float tolerance = 0.25f;         // fraction of the distance between mouth and tail
    auto mouth = FindMouth();
    Vector2 offset = mouth.at - mMouth.value_or(mouth.at);     // how far the mouth is from the point to which the tail points
    float length = offset.length(), maxOffset = mouth.tailDistance * tolerance;
    if (!std::isfinite(length)) return mMouth.reset();         // the bubble has no size yet, so its positions aren't valid
    if (length > maxOffset) offset = offset * (maxOffset / length);
    mMouth = mouth.at - offset;
}

TheaterPanelSpeechBubble::Mouth TheaterPanelSpeechBubble::FindMouth() const {
    if (!speaker || !speaker->isActive()) return {mBody.centre() + tailDirection * (mBody.size * 0.5f + Vector2{80, 80}), 0};
    auto toBubble = [&](const Transform& space, Vector2 point) { return transform().toLocal(space.toWorld(Vector3(point))).xy(); };
    if (auto puppet = FigureIn(*speaker)) {
        auto head = puppet->object().find("Head");
        auto& headTransform = head ? head->transform : puppet->transform();
        constexpr float headRadius = 0.165f;                   // as a fraction of the figure's height
        float radius = puppet->transform().rectangle().size.y * headRadius;
        return {toBubble(headTransform, {}), (toBubble(headTransform, {0, radius}) - toBubble(headTransform, {})).length() + 12};
    }
    auto& thingTransform = speaker->childCount() > 0 ? speaker->child(0).transform : speaker->transform;
    auto bounds = thingTransform.rectangle();
    Vector2 middle = toBubble(thingTransform, bounds.centre());
    return {middle, (toBubble(thingTransform, {bounds.centre().x, bounds.max().y}) - middle).length() * 0.8f};
}

// The tail starts at the edge that faces the speaker: above or below, or at a side if the speaker is beside the bubble.
TheaterPanelSpeechBubble::Tail TheaterPanelSpeechBubble::FindTail() const {
    auto form = formOf(shape);
    Vector2 middle = mBody.centre(), half = mBody.size * 0.5f - Vector2{form.depth, form.depth} * 0.6f;
    float corner = shape == BubbleShape::Box ? 30 : std::min(half.y, 90.f) * 0.75f;
    if (mHasOwnTail) { // for a tail that a writer has placed: the base stays at the edge of the bubble, however long the text is
        Vector2 at = transform().rectangle().centre() + mTailBase - middle, edge = half - Vector2{8, 8},
                straight{std::max(0.f, half.x - corner), std::max(0.f, half.y - corner)};
        bool isAside = std::abs(at.x) / half.x > std::abs(at.y) / half.y;
        Vector2 base = isAside ? Vector2{std::copysign(edge.x, at.x), std::clamp(at.y, -straight.y, straight.y)}
                               : Vector2{std::clamp(at.x, -straight.x, straight.x), std::copysign(edge.y, at.y)};
        return {middle + base, transform().rectangle().centre() + mTailTip};
    }
    auto mouth = FindMouth();
    Vector2 towards = mMouth.value_or(mouth.at) - middle;
    Vector2 outside{std::abs(towards.x) - half.x, std::abs(towards.y) - half.y};           // distances between the mouth and the edges
    bool isAside = outside.y < 0 || outside.x > 1.2f * outside.y + 120;
    Vector2 base = isAside ? Vector2{std::copysign(half.x - 8, towards.x), std::clamp(towards.y * 0.5f, -half.y * 0.4f, half.y * 0.4f)}
                           : Vector2{std::clamp(towards.x * 0.7f, -half.x + corner, half.x - corner), std::copysign(half.y - 8, towards.y)};
    Vector2 direction = towards - base;
    float length = direction.length(), wanted = std::clamp(length - mouth.tailDistance, shortestTail, longestTail);
    return {middle + base, middle + base + direction * (length > 0 ? wanted / length : 0)};
}

void TheaterPanelSpeechBubble::draw(Painter& painter) const {
    if (mBody.size.x <= 0) return;
    if (!mMaterial) mMaterial = Material::load("VelmoTheater/SpeechBubbles/Ink");
    if (!mMaterial) return;
    auto form = formOf(shape);
    Vector2 middle = mBody.centre(), half = mBody.size * 0.5f - Vector2{form.depth, form.depth} * 0.6f;
    auto [base, tip] = FindTail();

    constexpr float margin = 60;
    Vector2 low{std::min(mBody.min.x, tip.x) - margin, std::min(mBody.min.y, tip.y) - margin};
    Vector2 high{std::max(mBody.max().x, tip.x) + margin, std::max(mBody.max().y, tip.y) + margin};
    Rectangle area{low, high - low};
    auto toShader = [&](Vector2 p) { return Vector2{p.x - low.x, high.y - p.y}; };
    auto& m = *mMaterial;
    m.set("_Room", area.size);
    m.set("_Middle", toShader(middle));
    m.set("_Half", half);
    m.set("_Base", toShader(base));
    m.set("_Tip", toShader(tip));
    m.set("_Corner", shape == BubbleShape::Box ? 14.f : shape == BubbleShape::Zigzag ? 30.f : std::min(half.y, 90.f));
    m.set("_Shape", float(shape));
    m.set("_Bumps", Vector2{form.bumps, form.depth});
    m.set("_Tail", float(tail));
    m.set("_Bend", mIsTailFlipped ? -1.f : 1.f);
    m.set("_Line", line);
    m.set("_Ink", ink);
    m.set("_Second", secondLine);
    m.set("_Dashed", isDashed ? 1.f : 0.f);
    m.set("_Double", isDouble ? 1.f : 0.f);
    // Only draws where the body and the tail are, because the shader takes long for each pixel: in the rows of the body, and above and below it.
    float edge = line / 2 + form.depth / 2 + 4, tailWidth = std::max(50.f, (tip - base).length() * 0.13f);
    Vector2 bodyLow = mBody.min - Vector2{edge, edge}, bodyHigh = mBody.max() + Vector2{edge, edge};
    if (isDouble) bodyLow = low, bodyHigh = high;
    float tailLeft = std::min(base.x, tip.x) - tailWidth, tailRight = std::max(base.x, tip.x) + tailWidth;
    auto& whitePixel = painter.whitePixel();
    painter.effect(&m, area, whitePixel);
    auto drawPart = [&](Vector2 from, Vector2 to) {
        if (from.x < to.x && from.y < to.y) painter.picture(*whitePixel.texture, {from, to - from}, whitePixel.from, whitePixel.to, colour);
    };
    drawPart({std::min(bodyLow.x, tailLeft), bodyLow.y}, {std::max(bodyHigh.x, tailRight), bodyHigh.y});
    drawPart({tailLeft, low.y}, {tailRight, bodyLow.y});
    drawPart({tailLeft, bodyHigh.y}, {tailRight, high.y});
    painter.effect(nullptr, {}, {});
}
