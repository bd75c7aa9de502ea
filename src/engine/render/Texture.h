#pragma once

namespace engine {

enum class PixelFormat {
    Gray,    // one byte a pixel
    Color,   // red, green, blue and opacity, not multiplied
    Light,   // for pictures that the graphics card draws: colours may be brighter than 1; only the card has them
    Paint,   // like Light, for half the memory: colours end at 1
    Depth,   // like Light, for distances from the light that casts a shadow
};

// Pixels that shapes and materials draw with. They live in memory and can be written without a window; the graphics
// card gets them when they are first drawn, and later only the rows that changed. Rows run from top to bottom.
//
// An atlas keeps its pages as layers of one texture: whatever lies in one texture is drawn in one go.
class Texture {
public:
    using Reader = std::function<std::vector<uint8_t>(int layer)>;

    // With a reader, a layer is read when somebody looks at it, and forgotten once the graphics card has it.
    Texture(int width, int height, PixelFormat format, int layers = 1, Reader read = nullptr);
    ~Texture();
    Texture(const Texture&) = delete;

    // Shapes name their texture by this number; a texture that is gone is drawn as plain white.
    uint32_t Id() const { return id; }
    static const Texture* Find(uint32_t id);

    int Width() const { return width; }
    int Height() const { return height; }
    int Layers() const { return layers; }
    PixelFormat Format() const { return format; }
    int PixelSize() const { return format == PixelFormat::Gray ? 1 : format == PixelFormat::Color ? 4 : 0; }

    // Copies pixels into a part of a layer; their rows follow one another without gaps. What lies outside is left out.
    void Write(int x, int y, int width, int height, const uint8_t* pixels, int layer = 0);
    const uint8_t* Pixel(int x, int y, int layer = 0) const;
    void AddLayer();

    // Frees all textures that have a reader and needn't stay, until they are drawn again.
    static void LetGoOfAll();

    bool smooth = true;      // mixes neighbouring pixels
    bool shrinks = true;     // keeps smaller copies for being drawn small, if `smooth`
    bool repeats = false;    // outside of 0 to 1 the picture begins anew, instead of going on with its last pixels
    bool stays = false;      // LetGoOfAll leaves it
    bool compares = false;   // for depths: a shader learns whether something is nearer, not how near

    // Rows that were written since the graphics card saw them, one span a layer.
    struct Rows {
        int first = 0, end = 0;
    };
    bool HasChanges() const { return hasChanges; }
    std::vector<Rows> TakeChanges() const;
    void ForgetPixels(int layer) const;   // only pixels that can be read again are forgotten

private:
    uint32_t id;
    int width, height, layers;
    PixelFormat format;
    size_t LayerSize() const { return size_t(width) * height * PixelSize(); }

    mutable Reader read;
    mutable std::vector<std::vector<uint8_t>> pixels;   // of each layer; empty while they can be read from the file
    mutable std::vector<Rows> changes;
    mutable bool hasChanges = true;

    friend class Gpu;
    mutable std::shared_ptr<struct GpuTexture> copy;
};

}   // namespace engine
