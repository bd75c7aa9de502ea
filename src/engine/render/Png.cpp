/*
 * Writes and reads PNG pictures through libpng's simplified interface, with four bytes a pixel in
 * both directions. Failures are logged and show in the result, as false or null.
 */
#include "engine/render/Png.h"

#include <png.h>

#include "engine/base/Log.h"
#include "engine/render/Texture.h"

namespace engine {

// `pixels` must hold width * height * 4 bytes, as libpng isn't told its size.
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

std::shared_ptr<Texture> ReadPng(std::string_view bytes, std::string_view name) {
    constexpr uint32_t LARGEST = 4096;
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    // Reads only the header, so the size is known before memory is taken for the pixels: at most
    // 4096 * 4096 * 4 bytes, or 64 MiB.
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) {
        LogError("[Render] The picture {} can't be read: {}", name, image.message);
        return nullptr;
    }
    if (image.width > LARGEST || image.height > LARGEST) {
        LogError("[Render] The picture {} is too large: {} x {}", name, image.width, image.height);
        // Leaving between start and finish must free libpng's state; a failed or finished read
        // frees it itself.
        png_image_free(&image);
        return nullptr;
    }
    // Set only now, since the start stores the file's own format here, and PNG_IMAGE_SIZE depends
    // on it.
    image.format = PNG_FORMAT_RGBA;
    std::vector<uint8_t> pixels(PNG_IMAGE_SIZE(image));
    if (!png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr)) {
        LogError("[Render] The picture {} is damaged: {}", name, image.message);
        return nullptr;
    }
    auto texture = std::make_shared<Texture>(int(image.width), int(image.height), PixelFormat::Color);
    texture->Write(0, 0, texture->Width(), texture->Height(), pixels.data());
    return texture;
}

}   // namespace engine
