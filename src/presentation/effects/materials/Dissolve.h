#pragma once

#include "engine/render/Renderer.h"

namespace engine {
class Graphic;
}

namespace game {

// Lets a figure, a lens or a panel burn into view, or away. The value runs to its end by itself, or a caller sets it.
class DissolveController final : public engine::Component {
public:
    static constexpr float MinVal = -0.2f, MaxVal = 0.65f;   // at the first the object is gone, at the second whole

    // The renderer to dissolve. If null: the first renderer on or below this object, or all of them; on a canvas, all
    // graphics.
    engine::Ref<engine::Renderer> targetRenderer;
    bool multiMaterialRenderer = false;
    std::vector<engine::Ref<engine::Renderer>> targetRenderers;
    // The value goes to copies of the materials, as their "_DissolveFraction", instead of to the renderers.
    bool useSwingStarShader = false;

    bool show = true;   // the direction: into view, or away
    bool animated = true;
    float transitionSpeed = 0.4f;   // how far the value runs in a second
    bool debug = false;             // logs every change
    float Value = 0;                // takes effect with the next change

    void SetValue(float newValue);
    void SetTexture(std::shared_ptr<const engine::Texture> texture);   // the texture is the pattern, instead of noise
    void Init();

    // Whether a material counts the other way round: its "_DissolvePower" is 0 when the object is whole, and 1 when it
    // is gone.
    static bool UsesNoiseDissolve(const engine::Material* material);

    void OnFrame() override;

private:
    struct Drawn {
        engine::Ref<engine::Graphic> graphic;
        float alpha;   // the graphic's alpha when it is whole
    };

    void Prepare(engine::Renderer& renderer);
    void Show();
    void Apply(engine::Renderer& renderer) const;

    std::vector<std::shared_ptr<engine::Material>> materialCopies;
    std::vector<Drawn> graphics;
    bool initialized = false;
};

// The settings with which the materials of one model dissolve, along an axis and through a pattern. Two materials of
// which one is inverted fill each other's holes: so one phase of a model turns into the next.
class DissolveMaterialModifier final : public engine::Component {
public:
    struct Settings {
        std::shared_ptr<const engine::Texture> dissolveTex;   // the pattern; null for noise
        float threshold = 0.5f;                               // how much the pattern counts beside the axes
        float burnFraction = 0.1f;                            // how wide the edge glows
        engine::Vector4 dissolveSize{1, 1, 1, 1}, dissolveOffset{0, 0, 0, 0};
        engine::Vector4 dissolveAxisU{0, 0, 1, 0}, dissolveAxisV{0, 0, 1, 0};
        engine::Vector4 dissolveSampleRGBA{1, 0, 0, 0};   // the channel of the pattern that is read
        engine::Vector2 dissolveFadeRemap{0.42f, 0.641f};
    };
    struct AutoEntry {
        std::string caption;
        std::shared_ptr<engine::Material> mat;
        bool isActive = false, manualHack = false;
        int disolveMode = 0;
    };

    Settings settings;
    bool autoEnabledDissolve = true;
    float autoFraction = 1;     // how much of the model is there
    int autoDissolveMode = 0;   // 1 lays the pattern out by the mesh's own places in a texture
    std::vector<AutoEntry> autoMaterials;

    // A mode of -1 stands for the automatic one.
    void Apply(engine::Material* mat, bool bEnable, bool bInvert, float fraction, int manualDissolveMode = -1) const;
    static void ConfigureMaterial(engine::Material& mat, bool bEnable, bool bInvert, float fraction,
                                  const Settings& settings, int uvMode);

    void ConfigureAuto(std::span<const AutoEntry> entries);

    // --- For tests and tools

    void UpdateAutoMat(const engine::Material* mat, bool active);
};

}   // namespace game
