#pragma once

#include <unistd.h>

#include <atomic>

#include "engine/system/Files.h"

namespace cache {

// Files that took long to make, under the fingerprint of what they were made from. All checkouts share them.
class Cache {
public:
    using Path = std::filesystem::path;

    Cache(std::string_view name, std::string extension) : folder(Home() / name), extension(std::move(extension)) {
        std::filesystem::create_directories(folder);
    }

    Path PlaceOf(uint64_t fingerprint) const { return folder / fmt::format("{:016x}{}", fingerprint, extension); }
    // Power cuts have left empty files.
    bool Has(uint64_t fingerprint) const {
        std::error_code missing;
        return !std::filesystem::is_empty(PlaceOf(fingerprint), missing) && !missing;
    }

    // Another build may be making the same file at this moment, or the power may fail, so the file appears whole or not
    // at all.
    void Put(uint64_t fingerprint, std::string_view bytes) const {
        static std::atomic<int> count = 0;
        Path part = fmt::format("{}.{}.{}", PlaceOf(fingerprint).string(), getpid(), ++count);
        std::string fault;
        if (!engine::WriteFile(part, bytes, &fault)) throw std::runtime_error(fault);
        std::filesystem::rename(part, PlaceOf(fingerprint));
    }

    // Puts a cached file where the build wants it.
    void Lend(uint64_t fingerprint, const Path& file) const {
        std::error_code error;
        std::filesystem::create_directories(file.parent_path());
        std::filesystem::remove(file);
        std::filesystem::create_hard_link(PlaceOf(fingerprint), file, error);
        if (error) std::filesystem::copy_file(PlaceOf(fingerprint), file);
        std::filesystem::last_write_time(PlaceOf(fingerprint), std::filesystem::file_time_type::clock::now());
    }

    // Removes files that no build has wanted for two weeks.
    void Tidy() const {
        auto forgotten = std::filesystem::file_time_type::clock::now() - std::chrono::days(14);
        std::error_code gone;   // another build may rename or remove it meanwhile
        for (const auto& entry : std::filesystem::directory_iterator(folder)) {
            if (entry.hard_link_count(gone) == 1 && entry.last_write_time(gone) < forgotten && !gone)
                std::filesystem::remove(entry.path(), gone);
        }
    }

private:
    static Path Home() {
        const char* cache = std::getenv("XDG_CACHE_HOME");
        if (cache && *cache == '/') return Path(cache) / "deep-time";
        const char* home = std::getenv("HOME");
        return Path(home && *home ? home : "/tmp") / ".cache/deep-time";
    }

    Path folder;
    std::string extension;
};

}   // namespace cache
