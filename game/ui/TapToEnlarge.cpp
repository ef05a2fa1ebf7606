#include "game/ui/TapToEnlarge.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"

DESCRIBE(TapToEnlarge, MEMBER(Frame))

void TapToEnlarge::Clicked(const Pointer&) {
    auto picture = object().get<Image>();
    if (!picture || !picture->drawing) return; // does nothing if there is no picture yet
    auto large = instantiate(Frame);           // without a parent, so that it also covers the buttons that are in front of the page
    large->find("Frame/Picture")->get<Image>()->drawing = picture->drawing;
    input().ignoreSecondTouch();               // ignores a second finger, because its touch would close the enlarged picture
    large->get<Button>()->OnClick.add(large.get(), [large] {
        input().ignoreSecondTouch();           // ignores a second finger, because its touch would enlarge the picture again
        large->destroy();
    });
}
