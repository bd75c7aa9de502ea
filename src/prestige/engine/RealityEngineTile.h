#pragma once

#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
class TextRenderer;
}   // namespace engine

namespace game {

class Tesseract;

// The middle of the reality engine. Once it is opened, a tesseract turns in its lens for as long as a world runs, above
// the simulation's level.
class RealityEngineTile final : public engine::Component {
public:
    inline static engine::Ref<RealityEngineTile> instance;   // none until the player first looks at the engine

    void AscendingMode();   // shows the engine at rest, between two worlds
    void StartupEffect();
    void StopEffect();

    void OnCreate() override;

private:
    void UpdateLockedStatus();

    engine::Ref<engine::SceneObject> unlockedContainer;
    engine::Ref<Tesseract> tess;
    engine::Ref<engine::ParticleSystem> particles;
    engine::Ref<engine::TextRenderer> numText;
};

// Adds to the tiles of the reality engine what no other tree's tiles have, and the marks of the two suggestions.
void DressEngineTiles();

}   // namespace game
