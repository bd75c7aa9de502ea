/*
 * Turns one value between MinVal and MaxVal into whatever each kind of target understands: a
 * number on a renderer, on one of its material slots or on copied materials, or a fraction for
 * images and an alpha for other graphics. The targets are gathered and their materials prepared
 * once, at the first change of value or pattern. After that, the frame update and outside callers
 * take the same path to show a value. A second component writes a full set of dissolve settings
 * straight into materials that it is given.
 */
#include "presentation/effects/materials/Dissolve.h"

#include "engine/canvas/Image.h"
#include "engine/render/RendererMaterials.h"
#include "engine/render/ShapeWear.h"
#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

// The names that shaders/shared/dissolve.glsl reads.
static const std::string DISSOLVE = "DISSOLVE", BY_VALUE = "DISSOLVE_BY_VALUE", BY_FRACTION = "DISSOLVE_BY_FRACTION";
static const PropertyId POWER("_DissolvePower"), FRACTION("_DissolveFraction"), PATTERN("_DissolveTex"),
    HAS_PATTERN("_DissolveHasTex"), CHANNEL("_DissolveSampleColor");

// The flag goes along with the texture, so a null texture also switches an earlier pattern off.
static void SetPattern(Properties& properties, const std::shared_ptr<const Texture>& texture) {
    properties.Set(PATTERN, texture);
    properties.Set(HAS_PATTERN, texture ? 1.f : 0.f);
}

bool DissolveController::UsesNoiseDissolve(const Material* material) {
    return material && material->Has(DISSOLVE) && !material->Has(BY_VALUE) && !material->Has(BY_FRACTION);
}

// Runs once, so renderers, graphics and materials that are added later are not picked up.
void DissolveController::Init() {
    if (std::exchange(initialized, true)) return;
    if (!multiMaterialRenderer) {
        if (!targetRenderer) targetRenderer = object().GetInChildren<Renderer>(Inactive::Include);
        // Without `multiMaterialRenderer` a list that was filled beforehand is replaced by this
        // one renderer, which may be null.
        targetRenderers = {targetRenderer};
    } else if (targetRenderers.empty()) {
        for (Renderer* found : object().GetAllInChildren<Renderer>(Inactive::Include)) targetRenderers.push_back(found);
    }
    for (const Ref<Renderer>& renderer : targetRenderers) {
        if (renderer) Prepare(*renderer);
    }
    // The alpha is read before the first fade, since Show scales from it each time.
    for (Graphic* graphic : object().GetAllInChildren<Graphic>(Inactive::Include))
        graphics.push_back({graphic, graphic->GetColor().a});
}

// A material that can't dissolve yet is replaced by a copy that can.
void DissolveController::Prepare(Renderer& renderer) {
    for (std::shared_ptr<Material>& material : MaterialsOf(renderer)) {
        // A material that already dissolves keeps its own way of counting, which Apply looks at
        // later. With `useSwingStarShader` even such a material is copied, because the value is
        // then written into the material itself.
        if (!material || (!useSwingStarShader && material->Has(DISSOLVE))) continue;
        material = material->Copy();
        material->SetKeyword(DISSOLVE, true);
        material->SetKeyword(useSwingStarShader ? BY_FRACTION : BY_VALUE, true);
        if (!useSwingStarShader) continue;
        material->properties.Set(CHANNEL, Vector4(1, 0, 0, 0));
        material->properties.Set("_NewDissolve", 1.f);
        // Show and SetTexture reach the materials through this list. It stays empty without
        // `useSwingStarShader`, where the renderers' overrides carry the values.
        materialCopies.push_back(material);
    }
}

// Turns the value round into the part that is gone: 0.65 gives 0, 0.225 gives 0.5 and -0.2 gives
// 1. Values beyond the ends are clamped.
static float GoneAt(float value) {
    return std::clamp((DissolveController::MaxVal - value) / (DissolveController::MaxVal - DissolveController::MinVal),
                      0.f, 1.f);
}

// The value is stored unclamped. While `animated` is set, the next frames carry on from here
// towards the end that `show` names.
void DissolveController::SetValue(float newValue) {
    Value = newValue;
    if (debug) LogError("{}: {:.9g}", object().name, Value);
    Show();
}

void DissolveController::Show() {
    Init();
    for (const auto& copy : materialCopies) copy->properties.Set(FRACTION, Value);
    for (const Ref<Renderer>& renderer : targetRenderers) {
        if (renderer) Apply(*renderer);
    }
    float gone = GoneAt(Value);
    for (const auto& [graphic, alpha] : graphics) {
        // Graphics other than images keep their full alpha until a fifth is gone, have half of it
        // at 0.4 and vanish at 0.6, well before the panel does.
        if (auto* image = dynamic_cast<Image*>(graphic.Get())) image->SetDissolve(gone);
        else if (graphic) graphic->SetAlpha(alpha * glm::smoothstep(0.6f, 0.2f, gone));   // words fade with their panel
    }
}

void DissolveController::Apply(Renderer& renderer) const {
    auto materials = MaterialsOf(renderer);
    // A renderer without materials takes the part that is gone instead of a power.
    if (materials.empty()) return renderer.overrides.Set(ShapeWear::GONE, GoneAt(Value));
    if (useSwingStarShader) return;
    renderer.overrides.Set(POWER, Value);
    for (size_t slot = 0; slot < materials.size(); ++slot) {
        // Such a slot gets a value of its own that runs the other way: 0.65 gives 0, 0.325 gives
        // 0.5, and 0 or less gives 1.
        if (UsesNoiseDissolve(materials[slot].get()))
            renderer.slotOverrides[slot].Set(POWER, 1 - std::clamp(Value / MaxVal, 0.f, 1.f));
    }
}

void DissolveController::SetTexture(std::shared_ptr<const Texture> texture) {
    Init();
    for (const auto& copy : materialCopies) SetPattern(copy->properties, texture);
    for (const Ref<Renderer>& renderer : targetRenderers) {
        if (renderer && !useSwingStarShader) SetPattern(renderer->overrides, texture);
    }
}

void DissolveController::OnFrame() {
    // At its end the value rests and nothing is written, so a change to `Value` alone shows up
    // only if the value still has a way to run.
    if (!animated || (show ? Value >= MaxVal : Value <= MinVal)) return;
    // At the default speed the whole way of 0.85 takes about 2.1 s of game time. The clamp makes
    // the value land exactly on the end, which the test above relies on.
    Value = std::clamp(Value + (show ? 1 : -1) * transitionSpeed * FrameTime::Scaled(), MinVal, MaxVal);
    if (debug) LogError("{}: {:.9g} on its way to {}", object().name, Value, show ? MaxVal : MinVal);
    Show();
}

// -- Settings for materials

void DissolveMaterialModifier::Apply(Material* mat, bool bEnable, bool bInvert, float fraction, int mode) const {
    if (!mat) return LogError("DissolveMatModified: null mat given!");
    ConfigureMaterial(*mat, bEnable, bInvert, fraction, settings, mode == -1 ? autoDissolveMode : mode);
}

// Writes into the material itself, not a copy, so everything drawn with it changes. All values are
// set on every call, even when the dissolve is switched off, so nothing is left over from earlier
// settings.
void DissolveMaterialModifier::ConfigureMaterial(Material& mat, bool bEnable, bool bInvert, float fraction,
                                                 const Settings& with, int uvMode) {
    static const PropertyId EXTENTS("_DissolveMSExtents"), OFFSETS("_DissolveMSOffsets"),
        AXIS_U("_DissolveMSFadeAxisU"), AXIS_V("_DissolveMSFadeAxisV"), INVERT("_DissolveInvert"),
        THRESHOLD("_DissolveThreshold"), BURN("_DissolveBurnFraction"), REMAP("_DissolveFadeRemap"),
        UV_MODE("_DissolveUVMode");
    mat.SetKeyword(DISSOLVE, bEnable);
    mat.SetKeyword(BY_FRACTION, bEnable);
    Properties& values = mat.properties;
    values.Set(EXTENTS, with.dissolveSize);
    values.Set(OFFSETS, with.dissolveOffset);
    values.Set(AXIS_U, with.dissolveAxisU);
    values.Set(AXIS_V, with.dissolveAxisV);
    SetPattern(values, with.dissolveTex);
    values.Set(FRACTION, fraction);
    values.Set(INVERT, bInvert ? 1.f : 0.f);
    values.Set(THRESHOLD, with.threshold);
    values.Set(BURN, with.burnFraction);
    values.Set(CHANNEL, with.dissolveSampleRGBA);
    values.Set(REMAP, Vector4(with.dissolveFadeRemap, 0, 0));
    values.Set(UV_MODE, uvMode == 1 ? 1.f : 0.f);
}

// Appends without looking for duplicates. UpdateAutoMat finds the first entry of a material, so a
// second one for the same material keeps its flag.
void DissolveMaterialModifier::ConfigureAuto(std::span<const AutoEntry> entries) {
    autoMaterials.insert(autoMaterials.end(), entries.begin(), entries.end());
}

// Changes the flag in the list and leaves the material alone.
void DissolveMaterialModifier::UpdateAutoMat(const Material* mat, bool active) {
    if (!mat) return LogError("UpdateAutoMat: null mat!");
    auto entry = std::ranges::find(autoMaterials, mat, [](const AutoEntry& each) { return each.mat.get(); });
    if (entry == autoMaterials.end()) return LogError("mat not found in autoDictionary: {}", mat->name);
    entry->isActive = active;
}

}   // namespace game
