#pragma once

#include <functional>

#include "core/SimulationOrigin.h"
#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Label;
}   // namespace engine

namespace game {

// One world in the hub: its banner and name, and either how far the player is in it or how near to opening it. Tools
// press it by "world " and the name of its simulation.
class BubbleSimBtn final : public engine::Component {
public:
    static BubbleSimBtn& AddTo(engine::SceneObject& parent, SimulationOrigin world);

    void OnEnable() override { RefreshDetails(); }
    void OnFixedStep() override;

private:
    void RefreshDetails();
    std::string SubText() const;

    SimulationOrigin world{};
    engine::Ref<engine::Label> subText;
    engine::Ref<engine::Image> eventIcon;   // the sign of the event that runs
    double untilRefresh = 0;
};

// The hub, in which the player chooses a simulation.
class UI_Bubble_Select {
public:
    static void Show();

    // Does what a press on a world's bubble does: goes there if the world is open, and otherwise shows what the player
    // still needs.
    static void Choose(SimulationOrigin world);
    static void ShowPreview(SimulationOrigin world);

    // The way to an open world. Other than at the worlds' own doors, a shooting star's boost runs on.
    static void ToMain();
    static void ToDino();
    static void ToBeyond();
    static void ToExplore();

    static engine::Color ColorOf(SimulationOrigin world);

    // Raised when the running event needs a newer game.
    inline static engine::Event<> OnUpdateNeeded;
    // Raised before the player goes to an event. A listener that has a prize of the last event to hand out, or a
    // question to ask first, does so and sets the flag.
    inline static engine::Event<bool&> OnEnteringEvent;
};

}   // namespace game
