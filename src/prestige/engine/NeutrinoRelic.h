#pragma once

#include "prestige/engine/ItemLens.h"

namespace engine {
class ParticleSystem;
class ShapeRenderer;
}   // namespace engine

namespace game {

// A keepsake above the reality engine. Switched on, it sends out a circle within which every tile turns to ice.
class NeutrinoRelic final : public ItemLens {
public:
    static void AddTo(engine::SceneObject& view);

    inline static engine::Lasting<bool> selected = false;
    inline static engine::Event<> OnNeutrinoToggled;
    bool WithinEffectDist(engine::Vector2 position) const;

    void OnCreate() override;
    void OnFrame() override;

private:
    void OnTap(bool wasSelected) override;
    void SwapTiles() const;

    inline static engine::Lasting<float> effectDist = 0.0f;   // the circle's radius
    float shownDist = 0;                                      // the radius for which the tiles were changed last
    engine::Ref<engine::ShapeRenderer> circle;
    engine::Ref<engine::ParticleSystem> sparks;
    engine::Ref<engine::SceneObject> halo;   // shines while the relic is switched on
};

}   // namespace game
