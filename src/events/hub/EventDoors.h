#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Label;
}   // namespace engine

namespace game {

class Hud;

// The button on the HUD with the current event's sign and its time, once the explorations are open. While a prize of
// the last event waits, the button leads to that prize. It is pressed by "EventButton".
class EventDoorController final : public engine::Component {
public:
    static EventDoorController& AddTo(engine::SceneObject& parent);

    static void OnClick();   // what all doors of the event do: a waiting prize comes before its panel

    // --- For tests and tools

    static void MessageEventIsNotReady();

private:
    void Refresh();

    engine::SceneObject* button = nullptr;
    engine::Image* imgIcon = nullptr;
    engine::Label* txtTimer = nullptr;
};

// Puts the sign of the current event on the dashboard's button for the explorations.
void AddTabButtonExploration(Hud& hud);

// The rock on the main tree that seals the explorations. Once it is broken, a door stands there that tells of the
// current event.
void AddExploreRock(engine::SceneObject& tree);

}   // namespace game
