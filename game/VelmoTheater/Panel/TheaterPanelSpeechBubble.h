// A speech bubble: body, tail and ink in one line. It is as large as its words need within its object's rectangle, where they
// always fit, and its tail points to whoever speaks, wherever they go.
//
//   <TheaterPanelSpeechBubble shape="Cloud" tail="Dots"/><object name="Text"><Label font="comic"/></object>
#pragma once
#include "engine/screen/Graphic.h"
#include "engine/screen/Material.h"
#include "game/Game.h"
#include "game/VelmoTheater/WritersToolBubbleTail.h"
#include <optional>

ENUM(BubbleShape, Round, Box, Cloud, Burst, Waves, Zigzag)
ENUM(BubbleTail, Point, Dots, Bolt, Nothing)

class TheaterPanelSpeechBubble : public Graphic {
public:
    BubbleShape shape{};
    BubbleTail tail{};
    float line = 7;
    Colour ink = Colour::of("ink");            // of the line
    float secondLine = 0;                      // so far inside the first one; negative: outside
    bool isDashed = false;
    bool isDouble = false;                     // grown together with a smaller one
    float largestText = 54, smallestText = 36;
    Vector2 hugs{0, 1};                        // where in its room it stays: -1 to 1, from the lower left
    float sinks = 0;                           // so far below, when its speaker is small or lies on the ground
    float gap = 0;                             // between the tail and the speaker's hair
    Vector2 points{0, -1};                     // where the tail leaves when nobody is known to speak
    Ref<Object> speaker;                       // the slot of a figure or of a thing

    void SetText(const std::string&);
    // Where a writer has put it; none, or one without a length: as above
    void SetTailPositionAndRotation(const WritersToolBubbleTail* tail);
    void draw(Painter&) const override;
    Rectangle Body() const { return mBody; }   // without its tail, in its object's units; known after a frame
    struct Tail { Vector2 base, tip; };        // likewise
    Tail FindTail() const;

private:
    void LateStep(float seconds) override;
    void Fit();
    void Sink();
    struct Mouth { Vector2 at; float room; };  // the tail ends so far from it
    Mouth FindMouth() const;
    void Follow();

    std::string mText, mFont;                  // that it was made to fit, and the room that it had
    Vector2 mRoom;
    Rectangle mBody;
    std::optional<Vector2> mMouth;             // that the tail points to
    float mTop = 0, mSunk = 0;                 // where it starts, and how far below it is; -1: not known yet
    Vector2 mTailBase, mTailTip;               // when a writer has placed them
    bool mHasOwnTail = false, mIsTailFlipped = false;
    mutable std::unique_ptr<Material> mMaterial;
    DESCRIBED(TheaterPanelSpeechBubble);
};
