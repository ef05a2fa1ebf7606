// Base class of components that move something in a panel until it comes to rest: a character, a thing that flies in, or a line.
#pragma once

struct PanelAnimation {
    virtual ~PanelAnimation() = default;
    virtual void Play() = 0;                   // starts the animation again
    virtual void SkipToEnd() = 0;
};
