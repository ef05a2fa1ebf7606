// A word that the player drags to the place that shows its meaning. In the right place, the word stays. In a wrong place, the word turns
// red for a moment, and moves back to its start or, with ShowsRightPlace, on to the right place.
//
//   <object name="Word"><Draggable tile="Tile"/><DraggableWord/><object name="Tile"><Image/><object><Label/></object></object></object>
//
//   word->SetUp("Seize");
//   word->SetPlaces(grab, {throwIt, hug});
//   word->OnRight.add(this, &Game::Won);
#pragma once
#include "game/Game.h"

namespace engine { class Draggable; class DropSlot; }

class DraggableWord : public Component {
public:
    void SetUp(const std::string& word);       // shows this word at its starting place, from which the player can drag it
    void SetPlaces(Ref<DropSlot> rightPlace, const List<Ref<DropSlot>>& otherPlaces);
    void MoveTo(Ref<DropSlot>);                // moves the word to a place, as if the player had dragged it; does nothing if it is locked
    void Lock();                               // prevents the player from dragging or tapping the word
    const std::string& Word() const { return mWord; }
    Ref<DropSlot> RightPlace() const { return mRightPlace; }

    bool ShowsRightPlace = false;              // true: a word in a wrong place moves on to the right place, instead of back to its start
    Event<> OnTouch, OnLift;
    Event<> OnRight;                           // called when the word is in the right place
    Event<Ref<DropSlot>> OnWrong;

protected:
    Ref<Object> Tile() const;                  // the visible part of the word

private:
    void Listen();
    void Arrive(Ref<DropSlot>);
    Routine WrongAnswer();
    void SetRed(bool);

    Ref<Draggable> mDraggable;
    Ref<DropSlot> mRightPlace;
    std::string mWord;
    bool mWasWrong = false, mIsRed = false;
    Colour mOwnColour;
    DESCRIBED(DraggableWord);
};

// Short animations: Hop, for example for a right answer, and ShakeHead for a wrong one. Use them for objects at the position 0 0, because
// both set the position. ShakeHead also works for objects that a layout arranges.
void Hop(Ref<Object>);
void ShakeHead(Ref<Object>);
