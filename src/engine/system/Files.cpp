#include "engine/system/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <iterator>

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"

namespace engine {

namespace {

// A file that is open for writing. The bytes are safely written once Close() has answered true.
class Output {
public:
    explicit Output(const std::filesystem::path& path)
        : file(open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644)) {}
    ~Output() {
        if (file >= 0) close(file);
    }
    bool Write(std::string_view bytes) {
        while (file >= 0 && !bytes.empty()) {
            ssize_t written = write(file, bytes.data(), bytes.size());
            if (written < 0 && errno == EINTR) continue;
            if (written <= 0) return false;
            bytes.remove_prefix(static_cast<size_t>(written));
        }
        return file >= 0;
    }
    bool Close() { return fsync(file) == 0 && close(std::exchange(file, -1)) == 0; }

private:
    int file;
};

// Where the file lies that a path leads to. At the end of a link there may be none yet.
std::filesystem::path TargetOf(std::filesystem::path path) {
    constexpr int MOST_LINKS = 40;   // as many as the system follows
    std::error_code error;
    for (int links = 0; links < MOST_LINKS && std::filesystem::is_symlink(path, error); ++links)
        path = path.parent_path() / std::filesystem::read_symlink(path, error);
    return path;
}

void FlushFolder(const std::filesystem::path& folder) {
    int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0) return;
    fsync(handle);
    close(handle);
}

}   // namespace

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return std::nullopt;
    // The size is that of the opened file: another file may take its place meanwhile.
    std::ifstream stream(path, std::ios::binary | std::ios::ate);
    std::streamoff size = stream.tellg();
    constexpr std::streamoff TOO_LARGE = 256 << 20;   // the game has no such file, and would read one for minutes
    if (size < 0 || size >= TOO_LARGE) return std::nullopt;
    std::string bytes(size_t(size), '\0');
    if (!stream.seekg(0).read(bytes.data(), size)) return std::nullopt;
    return bytes;
}

bool WriteFile(const std::filesystem::path& path, std::string_view bytes, std::string* fault) {
    std::filesystem::path target = TargetOf(path), aside = target;
    aside += ".tmp";
    Output output(aside);
    if (output.Write(bytes) && output.Close() && std::rename(aside.c_str(), target.c_str()) == 0) {
        FlushFolder(target.parent_path());
        return true;
    }
    std::string reason = std::generic_category().message(errno);
    LogError("{} can't be written ({}); what was there stays", path.string(), reason);
    if (fault) *fault = fmt::format("{}: {}", path.string(), reason);
    std::error_code ignored;
    std::filesystem::remove(aside, ignored);
    return false;
}

std::optional<std::filesystem::path> SetFileAside(const std::filesystem::path& path, std::string_view reason) {
    auto second = static_cast<int64_t>(clocks().Utc().UnixSeconds());
    std::error_code error;
    for (int copy = 0; copy < 1000; ++copy) {
        std::filesystem::path aside = path;
        aside += copy ? fmt::format(".damaged-{}-{}", second, copy) : fmt::format(".damaged-{}", second);
        if (std::filesystem::exists(aside, error)) continue;
        std::filesystem::rename(path, aside, error);
        if (error) break;
        LogError("{} {}; it is kept as {}", path.string(), reason, aside.filename().string());
        return aside;
    }
    LogError("{} {}, and can't be moved aside", path.string(), reason);
    return std::nullopt;
}

bool IsPlainFileName(std::string_view name) {
    return !name.empty() && !name.starts_with('.') && name.find_first_of(std::string_view("/\0", 2)) == name.npos;
}

}   // namespace engine
