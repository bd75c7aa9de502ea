#include "engine/pictures/OutsidePicture.h"

#include "engine/render/Png.h"
#include "engine/render/Texture.h"
#include "engine/system/Files.h"

namespace engine {

Sprite SpriteFromTexture(const Texture& texture, std::string name) {
    return {.name = std::move(name), .texture = &texture, .size = {texture.Width(), texture.Height()}, .color = WHITE};
}

std::shared_ptr<const OutsidePicture> OutsidePicture::Decode(std::string png, std::string name) {
    std::shared_ptr<const Texture> texture = ReadPng(png, name);
    if (!texture) return nullptr;
    return std::make_shared<OutsidePicture>(std::move(png), texture, SpriteFromTexture(*texture, std::move(name)));
}

std::shared_ptr<const OutsidePicture> OutsidePicture::Read(const std::filesystem::path& file) {
    std::error_code error;
    if (uintmax_t size = file_size(file, error); !error && size > MOST_BYTES) {
        LogError("[Render] The picture {} is too large: {} bytes", file.stem().string(), size);
        return nullptr;
    }
    return Decode(ReadFile(file).value_or(""), file.stem());
}

}   // namespace engine
