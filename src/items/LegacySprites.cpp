/*
 * Turns the numbers of the old way to name pictures into sprites, as a manifest directs. Load
 * reads the manifest once, and the resolver's constructor sorts its entries into overrides and
 * retired numbers. TryGetSprite loads a picture at its first request and remembers the outcome, a
 * failure included, until Invalidate. The loaders are functions passed in, with the engine's own
 * as defaults, so the same lookup can run on other sources.
 */
#include "items/LegacySprites.h"

#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/SheetRegistry.h"

namespace game {

using engine::DataFile;
using engine::DataNode;
using engine::Sprite;
using engine::SpriteAtlas;
using Manifest = LegacySpriteIndexManifest;

// -- The manifest

std::string Manifest::Entry::FormatTarget() const {
    // The atlas wins if both paths are set, just as in Load. Atlas "a" with the name "b" reads
    // "atlas:a/b".
    std::string target =
        overrideAtlasResourcePath.empty() ? "resource:" + overrideResourcePath : "atlas:" + overrideAtlasResourcePath;
    return overrideSpriteName.empty() ? target : target + "/" + overrideSpriteName;
}

// A line such as "7002 ach_badge_fungi", or "7003 ach_badge_fungi repeats 7002".
static Manifest::Entry ReadEntry(const DataNode& line) {
    Manifest::Entry entry;
    // A line without "repeats" is its own canonical number. The second example keeps 7003 as its
    // number and gets 7002 as the canonical one.
    entry.legacyIndex = entry.canonicalLegacyIndex = line.Int(0);
    if (line.Word(2) == "repeats") entry.canonicalLegacyIndex = line.Int(3);
    entry.resourcePath = SheetRegistry::ResolveBand(entry.legacyIndex).ResourcePath;
    // One word serves as the old name and as the name in the new target. The target's path isn't
    // in this line: Read adds it from the row above.
    entry.spriteName = entry.overrideSpriteName = line.Word(1);
    return entry;
}

Manifest Manifest::Read(const DataFile& file) {
    Manifest manifest;
    for (const DataNode& row : file) {
        if (row.Key() == "schema") {
            manifest.schemaVersion = row.Int(1);
        } else if (row.Key() == "retired") {
            // Begins at 1 because word 0 is the key. One row may list several numbers.
            for (size_t i = 1; i < row.Size(); ++i) manifest.runtimeRetiredEntries.push_back({row.Int(i)});
        } else if (row.Key() == "atlas" || row.Key() == "resource") {
            for (const DataNode& line : row.Children()) {
                // The reference is used before the next emplace_back, which may move the entries.
                Entry& entry = manifest.entries.emplace_back(ReadEntry(line));
                (row.Key() == "atlas" ? entry.overrideAtlasResourcePath : entry.overrideResourcePath) = row.Word(1);
            }
        } else {
            row.Report("neither \"schema\", \"retired\", \"atlas\" nor \"resource\"");
        }
    }
    return manifest;
}

const Manifest* Manifest::Load() {
    // Runs at the first call only, so an absent file is remembered as well, and later changes to
    // the table aren't seen. Pointers into the manifest stay good from then on.
    static const auto manifest = []() -> std::optional<Manifest> {
        std::filesystem::path path = engine::ContentFolder() / "tables" / (std::string(RESOURCES_PATH) + ".txt");
        if (!exists(path)) return {};
        return Read(DataFile::Load(path));
    }();
    return manifest ? &*manifest : nullptr;
}

bool Manifest::IsRuntimeRetired(int legacyIndex) const {
    // A number that repeats another is judged by that one: if 7002 is retired, so is 7003 from the
    // example above. A number without an entry stands for itself.
    auto entry = std::ranges::find(entries, legacyIndex, &Entry::legacyIndex);
    int canonical = entry == entries.end() ? legacyIndex : entry->canonicalLegacyIndex;
    return std::ranges::find(runtimeRetiredEntries, canonical, &RuntimeRetiredEntry::legacyIndex) !=
           runtimeRetiredEntries.end();
}

// -- The resolver

static std::vector<const Sprite*> AllOf(std::string_view path) {
    std::vector<const Sprite*> sprites;
    if (const SpriteAtlas* atlas = SpriteAtlas::Load(path))
        for (const Sprite& sprite : atlas->Sprites()) sprites.push_back(&sprite);
    return sprites;
}

// An empty function is replaced by the engine's own, and without a logger the warnings are
// dropped.
LegacySpriteOverrideResolver::LegacySpriteOverrideResolver(const Manifest* manifest, SingleLoader singleLoader,
                                                           AllLoader allLoader, WarningLogger warningLogger,
                                                           AtlasLoader atlasLoader)
    : loadSingle(singleLoader ? std::move(singleLoader) : engine::FindSprite),
      loadAll(allLoader ? std::move(allLoader) : AllOf),
      loadAtlas(atlasLoader ? std::move(atlasLoader) : SpriteAtlas::Load),
      logWarning(warningLogger ? std::move(warningLogger) : [](const std::string&) {}) {
    // Without a manifest there are no overrides, and TryGetSprite answers null for each number.
    if (!manifest) return;
    // The retired numbers have to be complete before the entries are read, as each entry is
    // checked against them.
    for (const Manifest::RuntimeRetiredEntry& entry : manifest->runtimeRetiredEntries)
        runtimeRetiredIndices.insert(entry.legacyIndex);
    for (const Manifest::Entry& entry : manifest->entries) {
        // An entry whose canonical number is retired becomes retired too and gets no override,
        // even if it has a target.
        if (runtimeRetiredIndices.contains(entry.canonicalLegacyIndex)) {
            runtimeRetiredIndices.insert(entry.legacyIndex);
        } else if (entry.HasTarget() && !overrides.try_emplace(entry.legacyIndex, CachedOverride{entry}).second) {
            logWarning(fmt::format("duplicate runtime sprite override for legacy index {}; using the first entry",
                                   entry.legacyIndex));
        }
    }
}

const Sprite* LegacySpriteOverrideResolver::TryGetSprite(int legacyIndex) {
    auto found = overrides.find(legacyIndex);
    if (found == overrides.end()) return nullptr;
    CachedOverride& record = found->second;
    // The flag is set before the load, so a failure isn't tried again until Invalidate resets it.
    if (!std::exchange(record.LoadAttempted, true)) {
        ++record.LoadAttemptCount;
        record.Sprite = Load(record.Entry);
        // This flag outlives Invalidate, so a target that stays missing is logged once, however
        // often it is tried.
        if (!record.Sprite && !std::exchange(record.MissingTargetWasLogged, true))
            logWarning(fmt::format("sprite override {} -> {} could not be loaded; using the legacy sheet fallback",
                                   legacyIndex, record.Entry.FormatTarget()));
    }
    return record.Sprite;
}

const Sprite* LegacySpriteOverrideResolver::Load(const Manifest::Entry& entry) {
    if (!entry.overrideAtlasResourcePath.empty())
        return LoadFromAtlas(entry.overrideAtlasResourcePath, entry.overrideSpriteName);
    // Without a name the resource itself is the picture. With one, the pictures under the path are
    // searched, and the first whose name matches exactly is taken.
    if (entry.overrideSpriteName.empty()) return loadSingle(entry.overrideResourcePath);
    for (const Sprite* sprite : loadAll(entry.overrideResourcePath))
        if (sprite && sprite->name == entry.overrideSpriteName) return sprite;
    return nullptr;
}

const Sprite* LegacySpriteOverrideResolver::LoadFromAtlas(const std::string& atlasPath, const std::string& spriteName) {
    // An atlas can't tell which picture is meant without a name, so it isn't even loaded.
    if (spriteName.empty()) return nullptr;
    auto [atlas, isNew] = loadedAtlases.try_emplace(atlasPath);
    // A failed load stays as null and isn't repeated for other pictures of the same atlas.
    if (isNew) atlas->second = loadAtlas(atlasPath);
    return atlas->second ? atlas->second->Find(spriteName) : nullptr;
}

void LegacySpriteOverrideResolver::Invalidate(const std::function<bool(int)>& shouldInvalidate) {
    for (auto& [legacyIndex, record] : overrides) {
        // Without a filter, the records of all overrides are reset.
        if (shouldInvalidate && !shouldInvalidate(legacyIndex)) continue;
        // The atlas is dropped along with the sprite, or the next attempt would search the old one
        // instead of loading it again.
        loadedAtlases.erase(record.Entry.overrideAtlasResourcePath);
        record.Sprite = nullptr;
        record.LoadAttempted = false;
    }
}

std::string LegacySpriteOverrideResolver::GetResidencyReport() const {
    std::string report;
    for (const auto& [legacyIndex, record] : overrides) {
        // The count isn't reset by Invalidate, so a picture dropped since its load is still
        // listed, with resident=False.
        if (record.LoadAttemptCount == 0) continue;
        report += fmt::format("\n  override[{}] {} resident={} loadAttempts={}", legacyIndex,
                              record.Entry.FormatTarget(), record.Sprite ? "True" : "False", record.LoadAttemptCount);
    }
    return report;
}

}   // namespace game
