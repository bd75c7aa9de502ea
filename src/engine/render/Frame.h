#pragma once

namespace engine {

class RenderTarget;

// Draws what all cameras see, and above it the screen's layers.
void DrawFrame(const RenderTarget& frame);

}   // namespace engine
