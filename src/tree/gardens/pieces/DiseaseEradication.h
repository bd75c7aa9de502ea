#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"
#include "engine/figures/BoundingBox.h"
#include "engine/scene/Component.h"

namespace engine {
class LineRenderer;
class MeshRenderer;
class ParticleSystem;
}   // namespace engine

namespace game {

// One disease after the other grows, gets a crosshair, and is burnt away by lasers from above the picture. The
// animation goes on while the game stands still.
class DiseaseEradicationController final : public engine::Component {
public:
    enum class Phase { Growing, BeforeCrosshair, CrosshairGrowing, BeforeLaser, Firing, Cooldown };

    std::vector<engine::Ref<engine::SceneObject>> diseases;   // empty for all children that show something
    engine::Ref<engine::SceneObject> crossHairs;              // null for the descendant "crossHairs"
    engine::Ref<engine::SceneObject> crosshairBillboard;      // moves onto the disease; null for the crosshair's parent

    float growSeconds = 2, beforeCrosshairSeconds = 0.6f, crosshairGrowSeconds = 0.35f, beforeLaserSeconds = 0.45f;
    float firingDurationSeconds = 5;
    engine::Vector2 repeatDelaySeconds{5, 10};
    engine::Color laserColor{2, 1.7f, 0.1f, 1};
    float laserWidth = 0.09f, impactFlareSize = 0.4f, particleSize = 0.045f;   // in sizes of the disease
    float particlesPerSecond = 35;

    Phase CurrentPhase() const { return phase; }

    void OnEnable() override;
    void OnFrame() override;
    void OnAfterFrame() override;
    void OnDisable() override;

private:
    static constexpr size_t MOST_LASERS = 3;
    struct Cell {
        engine::Ref<engine::SceneObject> root;
        engine::Vector3 scale;
        std::vector<engine::Ref<engine::MeshRenderer>> renderers, surfaces;   // `surfaces` can dissolve
    };
    struct Laser {
        engine::Ref<engine::LineRenderer> line;
        float viewportX = 0;
        engine::Vector3 hitOffset{0};
    };

    void Initialize();
    void FindParts();
    void CreateEffects();
    void BeginCycle();
    void Enter(Phase next, float seconds);
    void EndPhase();
    void StartFiring();
    void SetDissolve(float gone) const;
    void HideEffects(bool clearsSparks);
    void DrawLasers(const engine::BoundingBox& bounds, float size);
    void EmitSparks(const engine::BoundingBox& bounds, float size);

    std::vector<Cell> cells;
    Cell* current = nullptr;
    Phase phase = Phase::Cooldown;
    float elapsed = 0, duration = 1, emitRemainder = 0;
    std::array<Laser, MOST_LASERS> lasers;
    size_t laserCount = 0;
    engine::Ref<engine::SceneObject> effectsRoot;
    engine::Ref<engine::ParticleSystem> sparks, impactFlares;
    engine::Vector3 crosshairScale{1}, billboardPosition{0};
};

}   // namespace game
