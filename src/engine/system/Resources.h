#pragma once

#include <future>

#include "engine/system/DataFile.h"

namespace engine {

// A file of the content that is being read by another thread. Routines can await it.
class ResourceLoad {
public:
    bool IsDone() const { return bytes.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
    const std::shared_ptr<const std::string>& Bytes() const { return bytes.get(); }   // waits until the file is read

private:
    friend class Resources;
    std::shared_future<std::shared_ptr<const std::string>> bytes;
};

// The files of the content folder by their path without extension, whatever its case: "text/en/panels". Nothing outside
// the folder can be reached. A missing file is logged once and reads as empty.
class Resources {
public:
    explicit Resources(const std::filesystem::path& folder);

    // The paths below a folder, in alphabetical order.
    std::vector<std::string> List(std::string_view folder) const;
    std::shared_ptr<const std::string> Bytes(std::string_view path);
    std::shared_ptr<const DataFile> Data(std::string_view path);
    std::shared_ptr<ResourceLoad> LoadInBackground(std::string_view path);

    // Forgets the files that nobody holds any more.
    void UnloadUnused();

private:
    const std::filesystem::path* Find(std::string_view path) const;
    void ReportMissing(std::string_view path);

    std::map<std::string, std::filesystem::path> index;
    std::map<std::string, std::shared_ptr<const std::string>> bytes;
    std::map<std::string, std::shared_ptr<const DataFile>> data;
    std::set<std::string> missing;
};

Resources& resources();

}   // namespace engine
