#pragma once

#include <span>

namespace engine {
struct Sprite;
}

namespace game {

// How long what was looked up in a band is kept: for good, until the scene is left, or also until the event ends.
enum class SheetResidency : int { Pinned, SceneScoped, EventScoped };
enum class SheetSourceMode : int { ManifestOnly };

// A range of the numbers by which pictures were named once, each from a sheet of its own.
struct SheetBand {
    int Start, EndExclusive;
    const char* ResourcePath;   // the sheet or folder
    SheetResidency Residency;

    // For content tools.
    bool FrozenContract;         // no number gets another picture
    bool AllowMissingResource;   // there may be no such sheet
    SheetSourceMode SourceMode;
    const char* EditorSourceAssetPath;
    bool ManifestDefinesLegacySlots;   // only the numbers that the manifest names exist
};

// The pictures behind numbers such as the one in "sprite_index 7002".
class SheetRegistry {
public:
    static std::span<const SheetBand> Bands();
    static const SheetBand& ResolveBand(int index);

    static const engine::Sprite* TryGetOverrideSprite(int index);   // null if there is none
    static bool IsRuntimeRetired(int index);

    static void InvalidateForSceneUnload();
    static std::string GetResidencyReport();   // what is loaded, for the log

    // --- Called by nobody today

    static void InvalidateEventScoped();
};

}   // namespace game
