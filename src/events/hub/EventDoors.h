#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Label;
}   // namespace engine

namespace game {

class Hud;
class TileFace;

// The button on the HUD with the current event's sign and its time, once the explorations are open. While a prize of
// the last event waits, it leads to that. It is pressed by "EventButton".
class EventDoorController final : public engine::Component {
public:
    static EventDoorController& AddTo(engine::SceneObject& parent);

    static void OnClick();   // what all doors of the event do: a waiting prize comes before its panel
    static void MessageEventIsNotReady();

private:
    void Refresh();

    engine::SceneObject* button = nullptr;
    engine::Image* imgIcon = nullptr;
    engine::Label* txtTimer = nullptr;
};

// Lets the tab of the explorations wear the sign of the current event.
void AddTabButtonExploration(Hud& hud);

// The rock that seals the explorations, on the main tree; then the door in its place, which tells how they stand.
void AddExploreRock(engine::SceneObject& tree);

// A tile that opens the current event at its second tap. The first time, it opens the explorations with a gift: it is
// for developers.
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
