// A speech bubble: body and tail with a common outline. The bubble is as large as its text needs, but not larger than the rectangle of its
// object. If necessary, the text gets smaller. The tail follows the speaker.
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
    Colour ink = Colour::of("ink");            // colour of the outline
    float secondLine = 0; // distance of a second outline inside the first one; negative: outside the first one; 0: no second outline
    bool isDashed = false;
    bool isDouble = false;                     // true: the bubble is merged with a second, smaller one
    float largestText = 54, smallestText = 36;
    Vector2 alignment{0, 1};                   // alignment in the rectangle: -1 -1 is the lower left, 1 1 the upper right
    Vector2 tailDirection{0, -1};              // direction of the tail if there is no speaker
    Ref<Object> speaker;                       // slot of the character or thing that speaks

    void SetText(const std::string&);
    // Sets the tail as a writer has placed it. If `tail` is null or has the length 0, the tail points to the speaker.
    void SetTailPositionAndRotation(const WritersToolBubbleTail* tail);
    void draw(Painter&) const override;
    // Rectangle of the bubble without its tail, in the object's units; only known after the first frame
    Rectangle Body() const { return mBody; }
    struct Tail { Vector2 base, tip; };        // ends of the tail, in the object's units; only known after the first frame
    Tail FindTail() const;

private:
    void LateStep(float seconds) override;
    void Fit();
    struct Mouth { Vector2 at; float tailDistance; };          // tailDistance: distance from the mouth at which the tail ends
    Mouth FindMouth() const;
    void Follow();

    // Values from the latest layout of the text: the text, its font, and the size of the object's rectangle (mRoom).
    std::string mText, mFont;
    Vector2 mRoom;
    Rectangle mBody;
    std::optional<Vector2> mMouth;             // point to which the speech bubble's tail points
    Vector2 mTailBase, mTailTip;               // base and tip of a tail that a writer has placed
    bool mHasOwnTail = false, mIsTailFlipped = false;
    mutable std::unique_ptr<Material> mMaterial;
    DESCRIBED(TheaterPanelSpeechBubble);
};
