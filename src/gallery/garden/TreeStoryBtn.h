#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"

namespace game {

class TileFace;

// A tile for developers, which opens the current event at its second tap. The first time, it opens the explorations
// with a gift.
class TreeStoryBtn final : public engine::Component, public engine::PointerClickHandler {
public:
    static void OnPressedJoin();

    void OnCreate() override;
    void OnFrame() override;
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    TileFace* face = nullptr;
    float delta = 0;   // seconds since the last tap
};

}   // namespace game
