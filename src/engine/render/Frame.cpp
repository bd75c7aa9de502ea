#include "engine/render/Frame.h"

#include "engine/base/Clocks.h"
#include "engine/render/Screen.h"
#include "engine/render/Shader.h"
#include "engine/render/ShapeDrawer.h"

namespace engine {

// From pixels, counted from the lower left corner, to the screen's -1 to 1.
static Matrix PixelsToScreen(const RenderTarget& frame, float scale) {
    Matrix place(1);
    place[0][0] = 2 * scale / float(frame.Width());
    place[1][1] = 2 * scale / float(frame.Height());
    place[2][2] = 0;
    place[3] = {-1, -1, 0.5f, 1};
    return place;
}

void DrawFrame(const RenderTarget& frame) {
    frame.Clear(Color::Hex(0x0a1420));

    float width = float(frame.Width()), height = float(frame.Height());
    FrameValues values{.target = {width, height, 1 / width, 1 / height}, .time = {float(clocks().Time()), float(clocks().RealTime()), 0, 0}};
    values.Send();
    glDisable(GL_DEPTH_TEST);
    for (ScreenLayer* layer : ScreenLayer::InOrder()) {
        if (!layer->isVisible) continue;
        if (layer->onDraw) layer->onDraw();
        ShapeDrawer::Draw(layer->shapes, PixelsToScreen(frame, layer->scale), layer->scale);
    }
}

}   // namespace engine
