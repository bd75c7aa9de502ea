/*
 * Keeps a texture's pixels in memory, one page per layer, and notes which rows have changed since
 * TakeChanges was last called. A texture with a reader loads a page when Pixel first needs it and
 * can drop it again; one without a reader holds the only pixels. Writing turns the first sort into
 * the second. Each texture is listed under its number from constructor to destructor.
 */
#include "engine/render/Texture.h"

namespace engine {

namespace {
// Drawing looks textures up by number, so that a shape can outlive its picture.
std::unordered_map<uint32_t, Texture*>& Textures() {
    static std::unordered_map<uint32_t, Texture*> textures;
    return textures;
}
// Counted up before use, so the first number is 1 and 0 stays free for no texture.
uint32_t lastId = 0;
}   // namespace

Texture::Texture(int width, int height, PixelFormat format, int layers, Reader read)
    : id(++lastId),
      width(std::max(width, 1)),
      height(std::max(height, 1)),
      layers(std::max(layers, 1)),
      format(format),
      read(std::move(read)),
      pixels(this->layers),
      changes(this->layers, Rows{0, this->height}) {
    if (!this->read)
        for (std::vector<uint8_t>& page : pixels) page.resize(LayerSize());
    Textures()[id] = this;
}

Texture::~Texture() { Textures().erase(id); }

const Texture* Texture::Find(uint32_t id) {
    auto found = Textures().find(id);
    return found == Textures().end() ? nullptr : found->second;
}

void Texture::AddLayer() {
    ++layers;
    pixels.emplace_back(LayerSize());
    changes.push_back({0, height});
    hasChanges = true;
}

const uint8_t* Texture::Pixel(int x, int y, int layer) const {
    std::vector<uint8_t>& page = pixels[layer];
    // An empty page means not loaded, which is also how ForgetPixels leaves it.
    if (page.empty() && read) {
        page = read(layer);
        page.resize(LayerSize());
    }
    return &page[(size_t(y) * width + x) * PixelSize()];
}

void Texture::Write(int x, int y, int w, int h, const uint8_t* from, int layer) {
    int left = std::max(x, 0), right = std::min(x + w, width), top = std::max(y, 0), end = std::min(y + h, height);
    if (left >= right || top >= end || layer < 0 || layer >= layers) return;
    for (int row = top; row < end; ++row) {
        // Skips what was cut off: with `x` -2 and `w` 5, columns 0 to 2 are written from the third
        // pixel of each source row.
        const uint8_t* source = from + (size_t(row - y) * w + (left - x)) * PixelSize();
        std::copy_n(source, size_t(right - left) * PixelSize(), const_cast<uint8_t*>(Pixel(left, row, layer)));
    }
    if (read) {
        // Loads the remaining pages while the reader is still there.
        for (int each = 0; each < layers; ++each) Pixel(0, 0, each);
        read = nullptr;   // reading the file again would lose what was written
    }
    hasChanges = true;
    Rows& rows = changes[layer];
    // Keeps one stretch per layer: rows 2 to 5 and then 10 to 12 become 2 to 12.
    rows = rows.first == rows.end ? Rows{top, end} : Rows{std::min(rows.first, top), std::max(rows.end, end)};
}

void Texture::ForgetPixels(int layer) const {
    if (read) pixels[layer] = std::vector<uint8_t>();   // {} would keep the memory
}

void Texture::LetGoOfAll() {
    for (auto& [id, texture] : Textures()) {
        if (!texture->read || texture->stays) continue;
        for (int layer = 0; layer < texture->layers; ++layer) texture->ForgetPixels(layer);
        texture->copy = nullptr;
    }
}

std::vector<Texture::Rows> Texture::TakeChanges() const {
    hasChanges = false;
    return std::exchange(changes, std::vector<Rows>(layers));
}

}   // namespace engine
