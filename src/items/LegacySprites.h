#pragma once

#include "engine/pictures/Sprite.h"

namespace engine {
class DataFile;
}

namespace game {

// Which pictures stand behind the numbers by which tables, panels and old profiles name them.
struct LegacySpriteIndexManifest {
    static constexpr const char* RESOURCES_PATH = "LegacySpriteIndexManifest";
    static constexpr int CURRENT_SCHEMA_VERSION = 5;

    struct Entry {
        int legacyIndex = 0;
        int canonicalLegacyIndex = 0;   // the number that this one repeats, or its own
        std::string resourcePath;       // the sheet or folder that the number comes from
        std::string spriteName;         // the picture's name there
        // Where the picture is today: in an atlas, or else in a resource. A resource without a name is the picture.
        std::string overrideAtlasResourcePath, overrideResourcePath, overrideSpriteName;

        bool HasTarget() const { return !overrideAtlasResourcePath.empty() || !overrideResourcePath.empty(); }
        std::string FormatTarget() const;
    };
    struct RuntimeRetiredEntry {
        int legacyIndex = 0;
    };

    static LegacySpriteIndexManifest Read(const engine::DataFile& file);
    static const LegacySpriteIndexManifest* Load();   // null, with the reason in the log, if there is none

    bool IsRuntimeRetired(int legacyIndex) const;   // a retired number has no picture, and nobody misses it

    int schemaVersion = CURRENT_SCHEMA_VERSION;
    std::vector<Entry> entries;
    std::vector<RuntimeRetiredEntry> runtimeRetiredEntries;
};

// Finds pictures by their number. Each is looked up once, and then kept until it is invalidated.
class LegacySpriteOverrideResolver {
public:
    using Sprite = engine::Sprite;
    using SingleLoader = std::function<const Sprite*(std::string_view path)>;
    using AllLoader = std::function<std::vector<const Sprite*>(std::string_view path)>;
    using AtlasLoader = std::function<const engine::SpriteAtlas*(std::string_view path)>;
    using WarningLogger = std::function<void(const std::string& warning)>;

    // Loaders that are left out take the game's own pictures. Without a manifest there are no numbers.
    explicit LegacySpriteOverrideResolver(const LegacySpriteIndexManifest* manifest,
                                          SingleLoader singleLoader = nullptr, AllLoader allLoader = nullptr,
                                          WarningLogger warningLogger = nullptr, AtlasLoader atlasLoader = nullptr);

    size_t OverrideCount() const { return overrides.size(); }
    bool HasOverride(int legacyIndex) const { return overrides.contains(legacyIndex); }
    bool IsRuntimeRetired(int legacyIndex) const { return runtimeRetiredIndices.contains(legacyIndex); }
    const Sprite* TryGetSprite(int legacyIndex);   // null if there is none

    // Forgets what was looked up for these numbers; without a predicate, for all.
    void Invalidate(const std::function<bool(int legacyIndex)>& shouldInvalidate = nullptr);
    std::string GetResidencyReport() const;   // a line for each number that was looked up

private:
    struct CachedOverride {
        LegacySpriteIndexManifest::Entry Entry;
        const engine::Sprite* Sprite = nullptr;
        bool LoadAttempted = false, MissingTargetWasLogged = false;
        int LoadAttemptCount = 0;
    };
    const Sprite* Load(const LegacySpriteIndexManifest::Entry& entry);
    const Sprite* LoadFromAtlas(const std::string& atlasPath, const std::string& spriteName);

    std::map<int, CachedOverride> overrides;
    std::set<int> runtimeRetiredIndices;
    std::map<std::string, const engine::SpriteAtlas*> loadedAtlases;   // null for those that can't be loaded
    SingleLoader loadSingle;
    AllLoader loadAll;
    AtlasLoader loadAtlas;
    WarningLogger logWarning;
};

}   // namespace game
