#pragma once

#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

namespace game {

// A file in the folder with the content.
inline engine::DataFile Content(const std::filesystem::path& file) {
    return engine::DataFile::Load(engine::ContentFolder() / file);
}

}   // namespace game
