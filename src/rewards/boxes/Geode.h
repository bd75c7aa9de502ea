#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Particles.h"

namespace game {

class BreakingShell;

// A geode on the stage. It floats and turns until the player has hit it three times; each hit knocks pieces off and
// lets more of its light out.
class Geode final : public engine::Component {
public:
    static constexpr int maxClicks = 3;

    // An id that no box has gives a stone and a warning.
    static Geode& Add(engine::SceneObject& parent, std::string_view id);

    // Without a ray, or with one that misses the geode, some piece is hit.
    void HandleClick(std::optional<engine::Ray> ray);
    void Open();
    void ShowEssence();   // a light in place of the broken geode, for the last one of a cutscene

    bool WasOpened() const { return wasOpened; }
    BreakingShell& Shell() const { return *shell; }

    void OnFrame() override;

private:
    void Shine(float glow, float flash);
    void Sparkle(const engine::Vector3& place, int count);

    int clickCount = 0;
    bool wasOpened = false;
    double age = 0;
    float glow = 0;
    engine::Color color;
    BreakingShell* shell = nullptr;
    engine::PointLight* innerLight = nullptr;
    engine::SceneObject *halo = nullptr, *rays = nullptr;
    engine::ParticleSystem* sparks = nullptr;
    engine::Tween shining, bouncing;
};

}   // namespace game
