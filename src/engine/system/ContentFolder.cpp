#include "engine/system/ContentFolder.h"

namespace engine {

const std::filesystem::path& ContentFolder() {
    static const std::filesystem::path folder =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
    return folder;
}

}   // namespace engine
