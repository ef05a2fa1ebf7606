#include "game/ui/TemplateSlot.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

DESCRIBE(TemplateSlot, MEMBER(OffsetMin_), MEMBER(OffsetMax_), MEMBER(AnchoredPos_), MEMBER(AnchorMin_), MEMBER(AnchorMax_))

void TemplateSlot::Fill(Ref<Object> original, const std::string& name) {
    if (mIsInit) return;
    if (!original) return logError(object().path() + " stays empty: there is no template " + name);
    mContent = instantiate(original);
    mContent->setParent(&object());
    auto& contentTransform = mContent->transform;
    contentTransform.setOffsetMin(OffsetMin_);
    contentTransform.setOffsetMax(OffsetMax_);
    contentTransform.setPosition(AnchoredPos_);
    contentTransform.setAnchorMin(AnchorMin_);
    contentTransform.setAnchorMax(AnchorMax_);
    contentTransform.setScale({1, 1, 1});
    mIsInit = true;
}
