#include "game/ui/TemplateSlot.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

DESCRIBE(TemplateSlot, MEMBER(OffsetMin_), MEMBER(OffsetMax_), MEMBER(AnchoredPos_), MEMBER(AnchorMin_), MEMBER(AnchorMax_))

void TemplateSlot::Fill(Ref<Object> original, const std::string& name) {
    if (mIsInit) return;
    if (!original) return logError(object().path() + " stays empty: there is no template " + name);
    mContent = instantiate(original);
    mContent->setParent(&object());
    auto& place = mContent->transform;
    place.setOffsetMin(OffsetMin_);
    place.setOffsetMax(OffsetMax_);
    place.setPosition(AnchoredPos_);
    place.setAnchorMin(AnchorMin_);
    place.setAnchorMax(AnchorMax_);
    place.setScale({1, 1, 1});
    mIsInit = true;
}
