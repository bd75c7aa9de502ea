/*
 * Hands every lookup of a picture number to one shared resolver, which is built from the manifest
 * at the first lookup. The bands take no part in finding a picture; here they only decide which
 * lookups are forgotten when a scene is left or an event ends. The report and the invalidations
 * don't build the resolver, so before the first lookup they have nothing to list or forget.
 */
#include "items/SheetRegistry.h"

#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "items/LegacySprites.h"

namespace game {

namespace {

using enum SheetResidency;
using enum SheetSourceMode;

constexpr int LAST = std::numeric_limits<int>::max();
// Must stay sorted by Start, with each band beginning where the one before it ends: ResolveBand
// searches by Start alone and never reads EndExclusive, so a gap would silently belong to the band
// below it. No band is Pinned at present, so leaving a scene forgets the lookups of all numbers.
constexpr SheetBand BANDS[] = {
    {0, 1000, "IconSpriteSheet", SceneScoped, true, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/IconSpriteSheet.psd", false},
    {1000, 2000, "IconSpriteSheet_b", SceneScoped, true, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/IconSpriteSheet_b.png", false},
    {2000, 4000, "IconAchievementSheet", EventScoped, false, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/IconAchievementSheet.png", false},
    {4000, 5000, "IconSpriteSheet_c", SceneScoped, true, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/IconSpriteSheet_c.png", false},
    {5000, 6000, "IconAchievementSheet2", EventScoped, false, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/IconAchievementSheet2.png", false},
    {6000, 7000, "IconSpriteSheet_d", SceneScoped, true, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/IconSpriteSheet_d.png", false},
    {7000, 8000, "IconBadgesSheet_a", EventScoped, false, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/IconBadgesSheet_a.png", false},
    {8000, 9000, "sheet_lte0", SceneScoped, true, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/sheet_lte0.png", false},
    {9000, 10000, "IconStoreSheet_a", SceneScoped, true, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/IconStoreSheet_a.png", false},
    {10000, 11000, "LteMoneySpriteSheet", EventScoped, false, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/LteMoneySpriteSheet.png", false},
    {11000, 12000, "sheet_lte1", EventScoped, false, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/sheet_lte1.png", false},
    {12000, 13000, "IconSpriteSheet_e", EventScoped, false, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/IconSpriteSheet_e.png", false},
    {13000, 14000, "IconBadgesSheet_c", EventScoped, false, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/IconBadgesSheet_c.png", false},
    {14000, 15000, "IconStoreSheet_b", SceneScoped, false, true, ManifestOnly, "", false},
    {15000, 100000, "IconBadgesSheet_d", SceneScoped, false, false, ManifestOnly,
     "Assets/Editor/LegacySpriteSources/IconBadgesSheet_d.png", false},
    {100000, LAST, "sprites/load", SceneScoped, false, false, ManifestOnly, "", true},
};

using Resolver = LegacySpriteOverrideResolver;
engine::Lasting<std::shared_ptr<Resolver>> overrideResolver;   // made when a number is first looked up

// A resolver is made in any case. Without a usable manifest it knows no numbers, so lookups give
// null and callers need no check of their own for a failed load. The error is logged when the
// resolver is made, not at each lookup.
std::shared_ptr<Resolver> MakeResolver() {
    const LegacySpriteIndexManifest* manifest = LegacySpriteIndexManifest::Load();
    if (!manifest) {
        engine::LogError(
            "Legacy sprite index manifest is missing from Resources/LegacySpriteIndexManifest; sprite lookups will "
            "fail closed");
    } else if (manifest->schemaVersion != LegacySpriteIndexManifest::CURRENT_SCHEMA_VERSION) {
        engine::LogError("Legacy sprite index manifest schema is {}, expected {}; sprite lookups will fail closed",
                         manifest->schemaVersion, LegacySpriteIndexManifest::CURRENT_SCHEMA_VERSION);
        // Entries written for another schema are dropped as a whole rather than read with the
        // wrong meaning.
        manifest = nullptr;
    }
    auto warn = [](const std::string& warning) { engine::LogWarning("[SheetRegistry] {}", warning); };
    return std::make_shared<Resolver>(manifest, nullptr, nullptr, warn);
}

Resolver& EnsureOverrideResolver() {
    // The outer star reaches the shared pointer that is kept, the second one the resolver itself.
    // Once made, it is reused, and invalidating only empties its lookups without reading the
    // manifest again.
    if (!*overrideResolver) overrideResolver = MakeResolver();
    return **overrideResolver;
}

}   // namespace

std::span<const SheetBand> SheetRegistry::Bands() { return BANDS; }

// Finds the first band that starts above the index and steps back by one. For 7002 that is the
// band from 8000, so the answer is the band from 7000. A negative index has no band below it and
// gets the first one, so there is always a result.
const SheetBand& SheetRegistry::ResolveBand(int index) {
    auto above = std::ranges::upper_bound(BANDS, index, {}, &SheetBand::Start);
    return above == std::begin(BANDS) ? BANDS[0] : *std::prev(above);
}

const engine::Sprite* SheetRegistry::TryGetOverrideSprite(int index) {
    return EnsureOverrideResolver().TryGetSprite(index);
}

bool SheetRegistry::IsRuntimeRetired(int index) { return EnsureOverrideResolver().IsRuntimeRetired(index); }

std::string SheetRegistry::GetResidencyReport() {
    return "SpriteSheet residency: legacy runtime fallback disabled" +
           (*overrideResolver ? (*overrideResolver)->GetResidencyReport() : "");
}

void SheetRegistry::InvalidateForSceneUnload() {
    // Everything but Pinned goes, so lookups for events are forgotten here too, even if the event
    // is still running.
    if (*overrideResolver)
        (*overrideResolver)->Invalidate([](int index) { return ResolveBand(index).Residency != Pinned; });
}

void SheetRegistry::InvalidateEventScoped() {
    // Narrower than leaving a scene: 7002 is forgotten, while 6500, from a SceneScoped band, is
    // kept.
    if (*overrideResolver)
        (*overrideResolver)->Invalidate([](int index) { return ResolveBand(index).Residency == EventScoped; });
}

}   // namespace game
