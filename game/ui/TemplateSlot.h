// A place in the template of a view. When the view is created, the slot is filled with a copy of another template. The slot's members
// define the position and the size of that copy.
#pragma once
#include "game/Game.h"

class TemplateSlot : public Component {
public:
    bool IsInit() const { return mIsInit; }

protected:
    // Creates the copy. Does nothing if the slot was filled before. If `original` is null, logs an error, and the slot stays empty.
    void Fill(Ref<Object> original, const std::string& name);
    void ShowContent(bool isShown) { if (mContent) mContent->setActive(isShown); }

private:
    Vector2 OffsetMin_, OffsetMax_;
    Vector3 AnchoredPos_;
    Vector2 AnchorMin_, AnchorMax_;            // if AnchorMin is "0 0" and AnchorMax "1 1", the copy fills the whole slot
    bool mIsInit = false;
    Ref<Object> mContent;
    DESCRIBED(TemplateSlot);
};
