#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "engine/screen/Painter.h"
#include "engine/screen/Puppet.h"
#include <algorithm>
#include <cmath>

DESCRIBE(TheaterPanelSpeechBubble, BASE(Graphic), MEMBER(shape), MEMBER(tail), MEMBER(line), MEMBER(ink), MEMBER(secondLine),
    MEMBER(isDashed), MEMBER(isDouble), MEMBER(largestText), MEMBER(smallestText), MEMBER(hugs), MEMBER(sinks), MEMBER(gap), MEMBER(points),
    MEMBER(speaker))

namespace {

constexpr float longestTail = 170, shortestTail = 34;

struct Form { Vector2 padding; float bumps, depth; };          // room around the words; how long and how high the edge's bumps are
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

// The narrowest column in which the words need no more lines: so no line is left with a single short word.
Vector2 balanced(const Graphic& words, float widest) {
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
    Sink();
    Follow();
}

// The largest letters with which the words fit, in lines that are neither long nor lonely.
void TheaterPanelSpeechBubble::Fit() {
    auto label = object().findBelow<Label>(Find::All);
    auto room = transform().rectangle();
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
        size = balanced(*label, std::min(inner.x, lettersInLine * letters * 0.55f));
        if (size.y > inner.y) size = balanced(*label, inner.x);
        if ((size.y <= inner.y && size.x <= inner.x + 1) || letters <= smallestText) break;
    }
    label->smallestSize = 12;                                  // whatever somebody writes
    size = {std::min(size.x, inner.x), std::min(size.y, inner.y)};
    Vector2 whole = size + form.padding * 2;
    whole.x = std::max(whole.x, std::min(whole.y * 1.15f, room.size.x));       // never taller than wide
    mBody = {room.min + (room.size - whole) * Vector2{(hugs.x + 1) / 2, (hugs.y + 1) / 2}, whole};
    auto& place = label->transform();
    place.setAnchorMin({0.5f, 0.5f});
    place.setAnchorMax({0.5f, 0.5f});
    place.setPivot({0.5f, 0.5f});
    place.setSize(size + Vector2{8, 4});
    mTop = mBody.min.y;
    mSunk = -1;
}

// It doesn't follow every breath.
void TheaterPanelSpeechBubble::Sink() {
    auto label = object().findBelow<Label>(Find::All);
    if (!label) return;
    float wanted = 0;
    if (speaker && speaker->isActive() && tail != BubbleTail::Nothing) {
        auto mouth = FindMouth();
        wanted = std::clamp(mTop - (mouth.at.y + mouth.room + 90), 0.f, sinks);
    }
    if (std::abs(wanted - mSunk) < 24 && mSunk >= 0) return;
    mSunk = wanted;
    mBody.min.y = mTop - mSunk;
    label->transform().setPosition(mBody.centre() - transform().rectangle().centre());
}

// Nor does the tail: it stays while the mouth is near, and then comes after it. A bubble that stands still need not be drawn again.
void TheaterPanelSpeechBubble::Follow() {
    constexpr float near = 0.25f;              // of the room before the mouth
    auto mouth = FindMouth();
    Vector2 way = mouth.at - mMouth.value_or(mouth.at);
    float length = way.length(), leash = mouth.room * near;
    if (!std::isfinite(length)) return mMouth.reset();         // a bubble that has no size yet doesn't know where it is
    mMouth = length > leash ? mouth.at - way * (leash / length) : mouth.at - way;
}

TheaterPanelSpeechBubble::Mouth TheaterPanelSpeechBubble::FindMouth() const {
    if (!speaker || !speaker->isActive()) return {mBody.centre() + points * (mBody.size * 0.5f + Vector2{80, 80}), 0};
    auto here = [&](const Transform& place, Vector2 point) { return transform().toLocal(place.toWorld(Vector3(point))).xy(); };
    if (auto puppet = speaker->findBelow<Puppet>()) {
        auto head = puppet->object().find("Head");
        auto& place = head ? head->transform : puppet->transform();
        constexpr float headRadius = 0.165f;                   // of a figure's height
        float radius = puppet->transform().rectangle().size.y * headRadius;
        return {here(place, {}), (here(place, {0, radius}) - here(place, {})).length() + 12 + gap};
    }
    auto& place = speaker->childCount() > 0 ? speaker->child(0).transform : speaker->transform;
    auto room = place.rectangle();
    Vector2 middle = here(place, room.centre());
    return {middle, (here(place, {room.centre().x, room.max().y}) - middle).length() * 0.8f};
}

// From the edge that looks at the speaker: below or above, or aside when they stand beside it.
TheaterPanelSpeechBubble::Tail TheaterPanelSpeechBubble::FindTail() const {
    auto form = formOf(shape);
    Vector2 middle = mBody.centre(), half = mBody.size * 0.5f - Vector2{form.depth, form.depth} * 0.6f;
    float corner = shape == BubbleShape::Box ? 30 : std::min(half.y, 90.f) * 0.75f;
    if (mHasOwnTail) {                         // its base keeps to the edge, however much is said
        Vector2 at = transform().rectangle().centre() + mTailBase - middle, edge = half - Vector2{8, 8},
                straight{std::max(0.f, half.x - corner), std::max(0.f, half.y - corner)};
        bool isAside = std::abs(at.x) / half.x > std::abs(at.y) / half.y;
        Vector2 base = isAside ? Vector2{std::copysign(edge.x, at.x), std::clamp(at.y, -straight.y, straight.y)}
                               : Vector2{std::clamp(at.x, -straight.x, straight.x), std::copysign(edge.y, at.y)};
        return {middle + base, transform().rectangle().centre() + mTailTip};
    }
    auto mouth = FindMouth();
    Vector2 towards = mMouth.value_or(mouth.at) - middle;
    bool isAside = std::abs(towards.y) < half.y || std::abs(towards.x) - half.x > 1.2f * (std::abs(towards.y) - half.y) + 120;
    Vector2 base = isAside ? Vector2{std::copysign(half.x - 8, towards.x), std::clamp(towards.y * 0.5f, -half.y * 0.4f, half.y * 0.4f)}
                           : Vector2{std::clamp(towards.x * 0.7f, -half.x + corner, half.x - corner), std::copysign(half.y - 8, towards.y)};
    Vector2 way = towards - base;
    float length = way.length(), wanted = std::clamp(length - mouth.room, shortestTail, longestTail);
    return {middle + base, middle + base + way * (length > 0 ? wanted / length : 0)};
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
    Rectangle place{low, high - low};
    auto drawn = [&](Vector2 p) { return Vector2{p.x - low.x, high.y - p.y}; };
    auto& m = *mMaterial;
    m.set("_Room", place.size);
    m.set("_Middle", drawn(middle));
    m.set("_Half", half);
    m.set("_Base", drawn(base));
    m.set("_Tip", drawn(tip));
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
    auto& plain = painter.plain();
    painter.effect(&m, place, plain);
    painter.picture(*plain.texture, place, plain.from, plain.to, colour);
    painter.effect(nullptr, {}, {});
}
