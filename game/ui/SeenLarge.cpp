#include "game/ui/SeenLarge.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/Image.h"

DESCRIBE(SeenLarge, MEMBER(Frame))

void SeenLarge::Clicked(const Pointer&) {
    auto picture = object().get<Image>();
    if (!picture || !picture->drawing) return; // not taken yet
    Ref<Object> page = &object();              // it goes when the page goes
    while (page->parent() && !page->get<Canvas>()) page = page->parent();
    auto large = instantiate(Frame, page);
    large->get<Canvas>()->leavesMasks = true;
    large->find("Frame/Picture")->get<Image>()->drawing = picture->drawing;
    input().ignoreSecondTouch();               // which would put it back
    large->get<Button>()->OnClick.add(large.get(), [large] {
        input().ignoreSecondTouch();           // and bring it again
        large->destroy();
    });
}
