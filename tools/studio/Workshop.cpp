/*
 * Resolves each recipe to a blueprint, meshes those whose fingerprint the cache lacks, then fills
 * the folder with the cached files and a catalogue. Resolving runs on one thread; the workers that
 * follow share the list of missing blueprints and the cache. The folder is touched only after all
 * that, so a broken recipe leaves it as it was.
 */
#include "studio/Workshop.h"

#include <thread>

#include "cache/Cache.h"
#include "cache/Fingerprint.h"
#include "engine/base/Text.h"
#include "engine/render/Mesh.h"
#include "engine/system/Files.h"
#include "figures/Mesher.h"

using namespace engine;
using namespace figures;

namespace studio {

std::optional<Fingerprints> MeshAll(const Recipes& recipes, uint64_t program, const std::filesystem::path& folder) {
    cache::Cache cache("figures", ".figure");
    Fingerprints fingerprints;
    std::vector<std::pair<uint64_t, Blueprint>> missing;
    std::string catalog;
    for (const Recipes::Entry& figure : recipes.Figures()) {
        Blueprint blueprint = recipes.Resolve(figure);
        cache::Fingerprint fingerprint;
        // With the sizes in the sum, a change to the size of a vertex makes new entries instead of
        // finding old ones.
        for (uint64_t part : {program, blueprint.fingerprint, sizeof(Vertex), sizeof(Stir)}) fingerprint.Add(part);
        for (const std::string& path : figure.paths) {
            fingerprints[ToLower(path)] = fingerprint.Sum();
            catalog += fmt::format("\"{}\" {}\n", path, cache.PlaceOf(fingerprint.Sum()).filename().string());
        }
        if (!cache.Has(fingerprint.Sum())) missing.emplace_back(fingerprint.Sum(), std::move(blueprint));
    }
    if (DataFile::FaultCount() > 0) return std::nullopt;

    if (!missing.empty()) fmt::print("Meshing {} of {} figures\n", missing.size(), recipes.Figures().size());
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) {
        threads.emplace_back([&] {
            // next++ gives each index to one thread alone, which may therefore move the blueprint
            // out.
            for (size_t at = next++; at < missing.size(); at = next++)
                cache.Put(missing[at].first, MeshFigure(std::move(missing[at].second)).Write());
        });
    }
    // Destroying a jthread joins it. Each file must be in the cache before it is lent below.
    threads.clear();

    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    for (const auto& [path, sum] : fingerprints) cache.Lend(sum, folder / cache.PlaceOf(sum).filename());
    if (!WriteFile(folder / "catalog.txt", catalog)) return std::nullopt;
    cache.Tidy();
    return fingerprints;
}

}   // namespace studio
