#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Label;
}   // namespace engine

namespace game {

enum class SimulationOrigin : int;

// The player's other worlds side by side on the HUD, each with its rank, or pale while it is locked. What the player
// wins for a world flies to that world's sign. A press opens the hub; tools press the button by "Worlds".
class WorldSwitcherButton final : public engine::Component {
public:
    static WorldSwitcherButton& AddTo(engine::SceneObject& parent);

    engine::Image* GetIcon(SimulationOrigin world) const;   // null for the world that runs
    static bool IsDinoUnlocked();
    static bool IsBeyondUnlocked();

    void OnCreate() override;

    // --- Called by nobody today

    engine::Image* GetDinoIcon() const;
    engine::Image* GetBeyondIcon() const;

private:
    struct Sign {
        SimulationOrigin world;
        engine::Ref<engine::Image> icon, dot;
        engine::Ref<engine::Label> rank;
        engine::Tween flashing{};
    };

    void AddSign(engine::SceneObject& row, SimulationOrigin world, const char* picture);
    void Refresh();
    void FlashRed(SimulationOrigin world);   // shows that the rank there doesn't suffice

    std::vector<Sign> signs;
};

}   // namespace game
