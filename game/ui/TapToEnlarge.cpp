#include "game/ui/TapToEnlarge.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/Image.h"

DESCRIBE(TapToEnlarge, MEMBER(Frame))

void TapToEnlarge::Clicked(const Pointer&) {
    auto picture = object().get<Image>();
    if (!picture || !picture->drawing) return; // does nothing if there is no picture yet
    // Makes the enlarged picture a child of the page, so that both are destroyed together.
    Ref<Object> page = &object();
    while (page->parent() && !page->get<Canvas>()) page = page->parent();
    auto large = instantiate(Frame, page);
    large->get<Canvas>()->ignoresMasks = true;
    large->find("Frame/Picture")->get<Image>()->drawing = picture->drawing;
    input().ignoreSecondTouch();               // ignores a second finger, because its touch would close the enlarged picture
    large->get<Button>()->OnClick.add(large.get(), [large] {
        input().ignoreSecondTouch();           // ignores a second finger, because its touch would enlarge the picture again
        large->destroy();
    });
}
