// A place in a view's template that is filled with a copy of another template when the view is built. The slot says where in it
// the copy goes.
#pragma once
#include "game/Game.h"

class TemplateSlot : public Component {
public:
    bool IsInit() const { return mIsInit; }

protected:
    // Once; without an original the place stays empty, and the log says so
    void Fill(Ref<Object> original, const std::string& name);
    void ShowContent(bool isShown) { if (mContent) mContent->setActive(isShown); }

private:
    Vector2 OffsetMin_, OffsetMax_;
    Vector3 AnchoredPos_;
    Vector2 AnchorMin_, AnchorMax_;            // "1 1" for the whole place
    bool mIsInit = false;
    Ref<Object> mContent;
    DESCRIBED(TemplateSlot);
};
