// A value that is set by dragging, from left to right or from bottom to top.
#pragma once
#include "engine/screen/Button.h"

namespace engine {

class Slider : public Control, public DragHandler {
public:
    float lowest = 0, highest = 1;
    bool isWhole = false;                      // true: the value is always a whole number
    bool isUpright = false;
    Ref<Object> fill, handle;                  // the slider moves their anchors; their parent must have the size of this object

    float value() const { return mValue; }     // between `lowest` and `highest`
    void setValue(float);                      // calls OnChange if the value changes
    void setQuietly(float);
    float part() const;                        // the value as a part of the range, 0 to 1
    Event<float> OnChange;

    void Pressed(const Pointer&) override;
    void DragStarted(const Pointer&) override {}
    void Dragged(const Pointer& pointer) override { follow(pointer); }
    void DragEnded(const Pointer&) override {}

private:
    void Enabled() override { setQuietly(mValue); }
    void follow(const Pointer&);
    float mValue = 0;
    DESCRIBED(Slider);
};

}
