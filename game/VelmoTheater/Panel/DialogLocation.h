// Where a panel's speech bubble goes: the largest that it may be. Locations are numbered by column (their set) and row.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/WritersToolBubbleTail.h"

enum class QuenorSpeechBubbleType : int;
class DialogLocation : public Component {
public:
    void Construct(const std::string& text, QuenorSpeechBubbleType style, const WritersToolBubbleTail* tail);      // makes its bubble
    void SetDialogBoxActive(bool isShown);     // and the bubble in it
    void SetDialogueValues(int column, int row) { SetId_ = column, UniqueDialogId_ = row; }
    int GetSetId() const { return SetId_; }
    int UniqueDialogId() const { return UniqueDialogId_; }

    std::string speaker;                       // a slot's name
    Vector2 hugs{0, 1};                        // where in its place the bubble stays
    float sinks = 0;                           // so far down towards a small speaker
    float gap = 0;                             // the tail ends so much earlier: for hats

private:
    Ref<Object> FindSpeaker() const;
    int SetId_ = 0, UniqueDialogId_ = 0;
    DESCRIBED(DialogLocation);
};
