#pragma once

#include "engine/base/Color.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace engine {
class MeshRenderer;
class ParticleSystem;
class TextRenderer;
class Texture;
}   // namespace engine

namespace game {

// One texture of a stage, and how it fades in.
struct LteSubstage {
    std::shared_ptr<const engine::Texture> texture;
    double animDuration = 2, waitDuration = 0;
    float blendStep = 0.025f;
};

struct LteStage {
    enum class CloudCover { Null, Light, Medium, Heavy };

    std::string stageId, unlockItemId;
    std::vector<LteSubstage> substages{};   // the last one is the stage's final look
    double startDelay = 0, cloudShowDelay = 1;
    engine::Color tint = engine::WHITE;
    CloudCover cloudCover = CloudCover::Null;
    float lastMillionYearsAgo = 0, currentMillionYearsAgo = 0;
};

// A picture in a garden that goes from stage to stage as life is revealed: its textures fade into each other, its tint
// changes, and its clouds thicken or clear.
class LteVisualController final : public engine::Component {
public:
    inline static engine::Ref<LteVisualController> instance;

    engine::Ref<engine::MeshRenderer> renderer;   // a renderer with the material "blended"
    engine::Ref<engine::ParticleSystem> cloudParticles;
    engine::Ref<engine::TextRenderer> bottomText;   // the planet has none: its cards tell the age
    std::vector<LteStage> stages;
    int currentStage = 0;
    double waitInterval = 1;   // seconds before a stage begins to fade in
    bool bloomActive = false;

    void SetTexture(int stageNum);   // shows a stage at once; an unknown number changes nothing
    // Fades to the stage that this item brings, from the stage before it. An item that brings none leads to the next
    // stage.
    void UnlockTexture(std::string_view itemKey);
    const LteStage& FindStage(int id) const { return stages.at(size_t(id)); }

    void OnEnable() override;
    void OnDisable() override { SetTexture(currentStage); }   // a fade doesn't wait for the player to come back

    // --- For tests and tools

    void SetAgeText() const;   // writes the span of the current stage into `bottomText`

private:
    engine::Routine Fade();
    engine::Routine TriggerStage(LteSubstage substage) const;
    void SetMaxCloud(float val) const;

    engine::RoutineHandle fading;
    engine::Tween tinting, clouding;
};

}   // namespace game
