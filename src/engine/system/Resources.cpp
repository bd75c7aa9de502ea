#include "engine/system/Resources.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

std::shared_ptr<const std::string> ReadBytes(const std::filesystem::path& path) {
    std::optional<std::string> bytes = ReadFile(path);
    if (!bytes) LogError("{} can't be read; it counts as empty", path.string());
    return std::make_shared<const std::string>(bytes.value_or(""));
}

}   // namespace

Resources& resources() {
    static Resources& resources = *new Resources(ContentFolder());
    return resources;
}

Resources::Resources(const std::filesystem::path& folder) {
    std::error_code error;
    std::vector<std::filesystem::path> files;
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
        if (entry.is_regular_file(error)) files.push_back(entry.path());
    }
    std::sort(files.begin(), files.end());
    for (auto& file : files) {
        std::filesystem::path relative = file.lexically_relative(folder);
        index.try_emplace(ToLower(relative.generic_string()), file);
        index.try_emplace(ToLower(relative.replace_extension().generic_string()), file);
    }
}

const std::filesystem::path* Resources::Find(std::string_view path) const {
    auto found = index.find(ToLower(path));
    return found == index.end() ? nullptr : &found->second;
}

std::vector<std::string> Resources::List(std::string_view folder) const {
    std::string start = ToLower(folder) + "/";
    std::vector<std::string> found;
    for (auto entry = index.lower_bound(start); entry != index.end() && entry->first.starts_with(start); ++entry) {
        if (std::filesystem::path(entry->first).has_extension()) continue;
        found.push_back(entry->first);
    }
    return found;
}

void Resources::ReportMissing(std::string_view path) {
    if (missing.insert(ToLower(path)).second) LogError("There is no resource \"{}\"; it counts as empty", path);
}

std::shared_ptr<const std::string> Resources::Bytes(std::string_view path) {
    auto& held = bytes[ToLower(path)];
    if (held) return held;
    const std::filesystem::path* file = Find(path);
    if (!file) ReportMissing(path);
    held = file ? ReadBytes(*file) : std::make_shared<const std::string>();
    return held;
}

std::shared_ptr<const DataFile> Resources::Data(std::string_view path) {
    auto& held = data[ToLower(path)];
    if (held) return held;
    const std::filesystem::path* file = Find(path);
    if (!file) ReportMissing(path);
    held = std::make_shared<const DataFile>(file ? DataFile::Load(*file) : DataFile::Parse("", std::string(path)));
    return held;
}

std::shared_ptr<ResourceLoad> Resources::LoadInBackground(std::string_view path) {
    auto load = std::make_shared<ResourceLoad>();
    const std::filesystem::path* file = Find(path);
    if (file && !bytes.contains(ToLower(path))) {
        load->bytes = std::async(std::launch::async, ReadBytes, *file);
    } else {
        std::promise<std::shared_ptr<const std::string>> known;
        known.set_value(Bytes(path));
        load->bytes = known.get_future();
    }
    return load;
}

void Resources::UnloadUnused() {
    std::erase_if(bytes, [](auto& entry) { return entry.second.use_count() <= 1; });
    std::erase_if(data, [](auto& entry) { return entry.second.use_count() <= 1; });
}

}   // namespace engine
