#pragma once

#include "engine/render/Renderer.h"

namespace engine {
class ParticleSystem;
}

namespace game {

// Something whose opacity its owner sets.
class BaseFader : public engine::Component {
public:
    bool disableFade = false;   // it shows everything in full

    virtual float GetOpacity() const { return customExternalFade; }
    void SetExternalFade(float fade) { customExternalFade = fade; }
    float GetExternalFade() const { return customExternalFade; }
    void ForceRegen() { bNeedRegen = true; }
    bool ConsumeNeedRegenFlag() { return std::exchange(bNeedRegen, false); }

private:
    float customExternalFade = 1;
    bool bNeedRegen = false;
};

// Shaders that can't fade, each with one that can, and the colour of it whose opacity counts.
struct FaderShaderSubstitutionGroup {
    struct ShaderSubstitution {
        std::string findShader, swapWithShader, customPropName;
    };
    std::vector<ShaderSubstitution> shaderSubs;

    const ShaderSubstitution* LookupShaderSub(std::string_view fromShader) const;
};

// Fades all clouds, balls and particles below it. Each of their materials is copied once, and what has faded away
// isn't drawn.
class GeneralParticleFader : public BaseFader {
public:
    static constexpr int ORDER = 101;   // after the garden is solved

    std::shared_ptr<const FaderShaderSubstitutionGroup> shaderSubGroup;
    std::vector<engine::Ref<engine::SceneObject>> searchSubtrees;   // its own object, if none
    bool isCulled = false;
    bool eases = false;   // it begins unseen, and takes a moment for every change
    // Called once, when there first is something to see: for what is costly to build.
    std::function<void()> onFirstShown;

    float GetOpacity() const override { return CalculateCustomOpacity(); }
    virtual float CalculateCustomOpacity() const { return GetExternalFade(); }
    float ShownOpacity() const { return shown; }
    size_t MaterialCount() const { return materials.size(); }

    void OnAfterFrame() override;

private:
    struct MaterialInfo {
        std::shared_ptr<engine::Material> originalMat, runtimeMat;
        engine::PropertyId propId{"_Color"};
        engine::Color originalColor{};
    };
    void TakeOverRenderers();
    void ReadSource(MaterialInfo& info) const;
    void UpdateOpacity();

    std::vector<MaterialInfo> materials;
    std::vector<engine::Ref<engine::Renderer>> renderers;
    std::vector<engine::Ref<engine::ParticleSystem>> particleSystems;
    bool hasTakenOver = false;
    float shown = 0;
};

// Also fades by the angle under which the camera sees an axis, but only from afar: for flat things that are poor from
// their edge.
class DirectionalFader final : public GeneralParticleFader {
public:
    engine::Ref<engine::SceneObject> useForward;
    float fadeShift = 0;
    bool disableDirectionalFade = false;
    double disableDirectionalFadeBelowDistanceNear = 0, disableDirectionalFadeBelowDistanceFar = 0;
    bool invertDot = true;      // it is full when the axis points at the camera
    bool absoluteDot = false;   // or either way
    bool oneMinusDot = false;

    float CalculateCustomOpacity() const override;
};

// Sets the opacity of a renderer's "_TintColor" by the distance between a target and the camera, in up to five bands.
class FadeParticlesByDistance final : public engine::Component {
public:
    static constexpr int ORDER = 101;

    engine::Ref<engine::SceneObject> viewTransform, targetTransform;   // the camera; `targetPosition`
    engine::Vector3 targetPosition{0};
    engine::Ref<engine::Renderer> modifyRenderer;   // that beside it

    float nearDistance = 1000, nearFalloff = 100, nearAlpha = 0, nearAlphaEdge = 0;
    float farDistance = 1500, farFalloff = 500, farAlpha = 0, farAlphaEdge = 1;
    bool enableVF = false, bVFNonLinear = false;   // very far
    float vfNear = 1000000, vfFar = 0, vfAlpha = 0;

    float AlphaAt(double distance) const;

    void OnCreate() override;
    void OnAfterFrame() override;
};

// Makes a sphere the more opaque the more a fader has faded, or the other way round.
class VibeSphereController final : public engine::Component {
public:
    engine::Ref<BaseFader> fader;
    engine::Ref<engine::Renderer> myRenderer;   // that beside it
    std::string colorPropName = "_Color";
    float minAlpha = 0, maxAlpha = 1;
    bool doReverse = false;

    void OnCreate() override;
    void OnFrame() override;
};

// Colours a sprite by the camera's distance from a target.
class SpriteColorChangerByDistance final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> fadeBasedOnTarget;
    engine::Ref<engine::SpriteRenderer> targetSprite;   // that beside it
    engine::Color nearColor, farColor{1, 1, 1, 0};
    float nearDistance = 10, farDistance = 1000;
    bool alphaOnly = false;

    void SetU(float u) const;   // 0 is near

    void OnCreate() override;
    void OnFrame() override;
};

}   // namespace game
