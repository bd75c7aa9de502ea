#pragma once

// Classes call the chamber the map room.

#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"

namespace game {

// The semblance in the terminus chamber throbs, and tells on two panels what the chamber is for.
class DialogSemblenceMapRoom final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<engine::SceneObject> highlight;

    static void Partone();
    static void PartTwo();

    void OnStart() override;
    void OnFrame() override;
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    engine::Vector3 highlightScl{1};
};

}   // namespace game
