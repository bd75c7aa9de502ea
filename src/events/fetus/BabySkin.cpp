/*
 * Blends the child's renderers from the clear material "embryo" to the solid "baby" and to a skin
 * tone from a palette. PickTone saves a place in the palette as a preference, and Tone reads it
 * back. Cover has to collect the renderers before Show has an effect on them.
 */
#include "events/fetus/BabySkin.h"

#include "core/PlayerPrefsUtil.h"
#include "engine/base/Random.h"
#include "engine/render/Renderer.h"

using namespace engine;

namespace game {

namespace {

constexpr Color PALETTE[] = {{1, 0.92f, 0.87f, 1},     {0.96f, 0.8f, 0.7f, 1},   {0.88f, 0.68f, 0.55f, 1},
                             {0.78f, 0.55f, 0.41f, 1}, {0.67f, 0.44f, 0.31f, 1}, {0.56f, 0.35f, 0.24f, 1},
                             {0.44f, 0.26f, 0.18f, 1}, {0.34f, 0.19f, 0.13f, 1}};
constexpr float MONTHS_OF_FADING = 5, FADED_RIM_EXPONENT = 0.001f;
const PropertyId OPACITY("_Opacity"), RIM_EXPONENT("_RimExponent"), RIM_COLOR("_RimColor"), COLOR("_Color");

// The lamps of the womb would bleach light colours to plain white, so these are dimmed. Red is dimmed the least: the
// lightest skin would look like stone without it.
Color UnderLamps(const Color& tone) {
    // The brighter the tone, the stronger the dimming: the first tone averages 0.93 and keeps
    // about 69% of its red, while the last averages 0.22 and keeps about 93%.
    constexpr Color DIMMED_WHITE{0.67f, 0.61f, 0.59f};
    return tone * Mix(WHITE, DIMMED_WHITE, (tone.r + tone.g + tone.b) / 3);
}

bool IsEye(const SceneObject& part) { return part.name.starts_with("eye"); }

}   // namespace

void BabySkin::PickTone() {
    PlayerPrefsUtil::SetInt(SkinToneIndexSaveKey, engine::random().Range(0, int(std::size(PALETTE))));
    PlayerPrefsUtil::Save();
}

std::optional<Color> BabySkin::Tone() {
    int index = PlayerPrefsUtil::GetInt(SkinToneIndexSaveKey);
    return index >= 0 && index < int(std::size(PALETTE)) ? std::optional(UnderLamps(PALETTE[index])) : std::nullopt;
}

void BabySkin::Cover(const SceneObject& baby, std::span<const Ref<SceneObject>> organs) {
    // Inactive parts are included because they may appear in a later month. The list is added to
    // and not cleared, so a second call for the same baby would enter its renderers twice.
    for (MeshRenderer* renderer : baby.GetAllInChildren<MeshRenderer>(Inactive::Include)) {
        auto holdsIt = [&](const Ref<SceneObject>& organ) { return organ && renderer->object().IsChildOf(*organ); };
        if (std::ranges::none_of(organs, holdsIt)) renderers.emplace_back(renderer);
    }
}

void BabySkin::Show(int month, float progress) const {
    // Month 2 at half progress gives (2 + 0.25) / 5 = 0.45. A finished month equals the start of
    // the next, so the skin doesn't jump between them.
    float level = std::clamp((float(month) + progress * progress) / MONTHS_OF_FADING, 0.f, 1.f);
    std::shared_ptr<Material> clear = Material::Find("embryo"), skin = Material::Find("baby");
    const Properties& from = clear->properties;
    std::optional<Color> tone = Tone();
    for (const Ref<MeshRenderer>& renderer : renderers) {
        renderer->materials = {level < 1 ? clear : skin};
        Properties& own = renderer->overrides;
        // Values from an earlier call must go, or the solid material would keep the opacity and
        // rim of the fade.
        own.Clear();
        if (tone && !IsEye(renderer->object())) own.Set(COLOR, Mix(from.GetColor(COLOR), *tone, level));
        if (level >= 1) continue;
        own.Set(OPACITY, std::lerp(from.Number(OPACITY), skin->properties.Number(OPACITY), level));
        own.Set(RIM_EXPONENT, std::lerp(from.Number(RIM_EXPONENT), FADED_RIM_EXPONENT, level));
        own.Set(RIM_COLOR, Mix(from.GetColor(RIM_COLOR), BLACK, level));
    }
}

}   // namespace game
