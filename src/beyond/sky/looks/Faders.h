#pragma once

#include "engine/render/Renderer.h"

namespace engine {
class ParticleSystem;
}

namespace game {

// Something whose opacity its owner sets.
class BaseFader : public engine::Component {
public:
    static constexpr float DisableExternalFade = 1;

    bool disableFade = false;   // shows everything at full opacity

    virtual float GetOpacity() const { return customExternalFade; }
    void SetExternalFade(float fade) { customExternalFade = fade; }
    float GetExternalFade() const { return customExternalFade; }
    bool ConsumeNeedRegenFlag() { return std::exchange(bNeedRegen, false); }

    // --- For tests and tools

    void ForceRegen() { bNeedRegen = true; }

    // --- Called by nobody today

    static float GetEditorFade() { return 1; }   // how opaque everything is while somebody works on the sky
    static bool ShouldDebugThisFader() { return false; }

private:
    float customExternalFade = DisableExternalFade;
    bool bNeedRegen = false;
};

// Shaders that can't fade, each with one that can take its place, and the property of the new shader that holds the
// opacity.
struct FaderShaderSubstitutionGroup {
    struct ShaderSubstitution {
        std::string findShader, swapWithShader, customPropName;
    };
    std::vector<ShaderSubstitution> shaderSubs;

    void Init() const;   // reports substitutions that can't be used, once
    const ShaderSubstitution* LookupShaderSub(std::string_view fromShader) const;

private:
    mutable bool bHaveInit = false;
};

// Fades all clouds, balls and particles below it. Each of their materials is copied once, and what has faded away
// isn't drawn.
class GeneralParticleFader : public BaseFader {
public:
    static constexpr int ORDER = 101;   // after the garden is solved

    std::shared_ptr<const FaderShaderSubstitutionGroup> shaderSubGroup;
    std::vector<engine::Ref<engine::SceneObject>> searchSubtrees;   // if empty, the fader searches its own object
    bool isCulled = false;
    bool eases = false;   // the opacity starts at 0 and changes gradually
    // Called once, when the opacity is first above 0: to build what is costly only then.
    std::function<void()> onFirstShown;

    float GetOpacity() const override { return CalculateCustomOpacity(); }
    virtual float CalculateCustomOpacity() const { return GetExternalFade(); }
    float ShownOpacity() const { return shown; }

    void OnAfterFrame() override;

private:
    struct MaterialInfo {
        std::shared_ptr<engine::Material> originalMat, runtimeMat;
        engine::PropertyId propId{"_Color"};
        engine::Color originalColor{};
    };
    void FindRenderers();
    void TakeOverMaterials();
    void ReadSource(MaterialInfo& info) const;
    void UpdateOpacity();

    std::vector<MaterialInfo> materials;
    std::vector<engine::Ref<engine::MeshRenderer>> meshes;
    std::vector<engine::Ref<engine::ParticleSystem>> particleSystems;
    bool hasTakenOver = false;
    float shown = 0;
};

}   // namespace game
