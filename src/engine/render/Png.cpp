#include "engine/render/Png.h"

#include <png.h>

#include "engine/base/Log.h"

namespace engine {

bool SavePng(const std::filesystem::path& path, int width, int height, std::span<const uint8_t> pixels) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = uint32_t(width);
    image.height = uint32_t(height);
    image.format = PNG_FORMAT_RGBA;
    if (png_image_write_to_file(&image, path.c_str(), 0, pixels.data(), width * 4, nullptr)) return true;
    LogError("[Render] {} could not be written: {}", path.string(), image.message);
    return false;
}

}   // namespace engine
