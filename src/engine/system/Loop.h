#pragma once

#include "engine/base/Event.h"

namespace engine {

// One frame of the program, with or without a window, in this order: input, fixed steps, first-frame hooks, frame
// steps, routines, tweens and delayed calls, after-frame steps, layout, drawing, end-of-frame waits, destruction.
class Loop {
public:
    Event<> OnInput;    // devices are read, and their events are handed out
    Event<> OnLayout;   // rectangles that changed find their places
    Event<> OnDraw;     // the window shows the frame; nobody listens when there is none

    void RunFrame(double realSeconds);

    // How many frames the program makes one right after the other. While nobody sees the window, it asks for several
    // and rests longer in between: the processor then fetches what a frame needs only once for all of them.
    int framesAtOnce = 1;
};

Loop& loop();

}   // namespace engine
