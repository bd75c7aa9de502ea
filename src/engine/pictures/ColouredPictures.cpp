#include "engine/pictures/ColouredPictures.h"

#include "engine/base/Text.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Png.h"
#include "engine/render/Texture.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

std::vector<uint8_t> ReadPixels(const std::filesystem::path& file) {
    std::shared_ptr<Texture> picture = ReadPng(ReadFile(file).value_or(""), file.string());
    if (!picture) return {};
    const uint8_t* first = picture->Pixel(0, 0);
    return {first, first + size_t(picture->Width()) * picture->Height() * picture->PixelSize()};
}

struct Picture {
    Texture texture;
    Sprite sprite;

    Picture(const DataNode& row, const std::filesystem::path& file)
        : texture(row.Int(1), row.Int(2), PixelFormat::Color, 1, [file](int) { return ReadPixels(file); }),
          sprite{.name = file.stem(), .texture = &texture, .size = {row.Int(1), row.Int(2)}, .color = WHITE} {}
};

std::map<std::string, Picture> ReadCatalog() {
    std::filesystem::path folder = ContentFolder().parent_path() / "coloured";
    std::map<std::string, Picture> pictures;
    // The catalog is missing while the build still draws the pictures.
    DataFile catalog = DataFile::Parse(ReadFile(folder / "catalog.txt").value_or(""), "coloured/catalog.txt");
    for (const DataNode& row : catalog) pictures.try_emplace(row.Key(), row, folder / (row.Key() + ".png"));
    return pictures;
}

}   // namespace

const Sprite* FindPicture(std::string_view path) {
    static const auto& pictures = *new auto(ReadCatalog());
    auto found = pictures.find(ToLower(path));
    return found == pictures.end() ? nullptr : &found->second.sprite;
}

}   // namespace engine
