// A location for a speech bubble in a panel. The rectangle of the location is the largest size that the bubble can have. Each location has
// a number for its column, which is also called its set, and a number for its row.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/WritersToolBubbleTail.h"

enum class QuenorSpeechBubbleType : int;
class DialogLocation : public Component {
public:
    void Construct(const std::string& text, QuenorSpeechBubbleType style, const WritersToolBubbleTail* tail);      // creates the bubble
    void SetDialogBoxActive(bool isShown);     // shows or hides the location and its bubble
    void SetDialogueValues(int column, int row) { SetId_ = column, UniqueDialogId_ = row; }
    int GetSetId() const { return SetId_; }
    int UniqueDialogId() const { return UniqueDialogId_; }

    std::string speaker;                       // name of the speaker's slot
    Vector2 alignment{0, 1};                   // position of the bubble in the location: -1 -1 is the lower left, 1 1 the upper right

private:
    Ref<Object> FindSpeaker() const;
    int SetId_ = 0, UniqueDialogId_ = 0;
    DESCRIBED(DialogLocation);
};
