// A word to take to what it means. In its right place it stays; in a wrong one it turns red for a moment, and comes back.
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
    void SetUp(const std::string& word);       // at home, and ready to be taken
    void SetPlaces(Ref<DropSlot> rightPlace, const List<Ref<DropSlot>>& otherPlaces);
    void Lock();                               // stays where it is, and can't be taken
    const std::string& Word() const { return mWord; }
    Ref<DropSlot> RightPlace() const { return mRightPlace; }

    bool ShowsRightPlace = false;              // from a wrong place it goes on to the right one, instead of home
    Event<> OnTouch, OnLift;
    Event<> OnRight;                           // it lies in its place
    Event<Ref<DropSlot>> OnWrong;

protected:
    Ref<Object> Tile() const;                  // what is seen of it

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

// What a place answers. They are for objects that rest at 0 0.
void Hop(Ref<Object>);
void ShakeHead(Ref<Object>);
