#pragma once

#include "engine/render/Property.h"

namespace engine {

class Material;
class Mesh;

// The colour of a shape, in four bytes.
struct Color32 {
    uint32_t value = 0;

    constexpr Color32() = default;
    Color32(const Color& color) : value(color.Packed()) {}
    bool operator==(const Color32&) const = default;
};

enum class ShapeKind : uint8_t {
    Box,     // a rectangle, rounded if it has a radius, filled with its colours and its picture
    Glyph,   // a letter or icon from a distance field: a Gray texture that is 0.5 on the edge and more inside
    Line,    // a piece of a line; AddLine makes them
};

enum class ShapeEffect : uint8_t {
    None,
    Arc,        // only a sector shows: middle (x and y from 0 to 1 within the rectangle), start, and turn in degrees,
                // both clockwise from the top; a negative turn runs the other way
    Shine,      // a band of light runs over the shape: place (0 to 1 from left to right), width, slant, strength
    Dissolve,   // crumbles away: how much is gone (0 to 1), width of the edge that glows in `glow`, size of the grains
    Segments,   // a bar that runs to the right: number of pieces, the gap between them, and from where to where it
                // shows, from 0 to 1. With a negative number it is a ring, made of its border, that runs clockwise from
                // the top
};

// One thing that is drawn flat: a panel, a picture, a letter, a ring, a glow. Everything on canvases and the sprites
// and texts of the world are shapes; a few thousand of them cost one call to the graphics card.
//
//     shapes.Add({.rect = panel, .color = Color::Hex(0x182838), .bottom = Color::Hex(0x0b1521), .border = line,
//                 .glow = shadow, .radius = 20, .borderWidth = 1, .glowWidth = 40, .glowOffset = {0, -12}, .hairline =
//                 0.1f});
struct Shape {
    static constexpr Rect NO_CLIP{{-1e9f, -1e9f}, {1e9f, 1e9f}};

    // The point (x, y) of the rectangle lies at origin + x * right + y * up. All lengths are in the rectangle's units.
    Vector3 origin{0, 0, 0}, right{1, 0, 0}, up{0, 1, 0};
    Rect rect{};
    Rect uv{{0, 0}, {1, 1}};   // the part of the texture, from its upper left corner
    Rect clip = NO_CLIP;       // nothing shows outside; measured like `origin`, in the list's units

    Color32 color = WHITE, bottom = color;   // from top to bottom; the picture is multiplied with them
    Color32 border{};                        // the line along the edge; of a glyph, its outline
    Color32 glow{};                          // light or shadow around the shape
    float radius = 0;                        // more than half the rectangle makes a circle or a pill
    float borderWidth = 0;                   // inwards from the edge; of a glyph, outwards
    float glowWidth = 0;
    float clipRadius = 0;   // below 0: the length over which the clip's upper and lower end fade
    Vector2 glowOffset{0, 0};
    float hairline = 0;   // how bright the line of light along the upper edge is
    float sheen = 0;      // how much light falls on the shape from the upper left, as on a lens
    float light = 1;      // brightness; more than 1 makes the shape bloom
    float additive = 0;   // 1 adds its light to what lies behind instead of covering it
    float field = 0;      // of a glyph: the length over which its distance field goes from 0 to 1

    Vector4 effectValues{0, 0, 0, 0};
    uint32_t texture = 0;   // Texture::Id(); 0 is none
    uint8_t layer = 0;      // of the texture
    ShapeKind kind = ShapeKind::Box;
    ShapeEffect effect = ShapeEffect::None;

    // Moves the shape into the space around it: `place` maps the units in which it was made to the list's.
    void Transform(const Matrix& place);
};

struct LinePoint {
    Vector3 position{0, 0, 0};
    float width = 1;
    Color color;
};

// How a line looks as a whole.
struct LineLook {
    Color32 glow{};   // light around the line
    float glowWidth = 0;
    bool isInPixels = false;   // widths are in pixels, however far away the line is; otherwise in units
    bool isLoop = false;
    float light = 1, additive = 0;
    uint32_t texture = 0;   // runs along the line, `repeats` times from start to end
    float repeats = 1, offset = 0;
};

// Adds a line through these points. The line faces the camera, and has soft edges, round ends and closed corners.
void AddLine(std::vector<Shape>& shapes, std::span<const LinePoint> points, const LineLook& look);

// Shapes in the order in which they are drawn. A list that does not change is sent to the graphics card once.
class ShapeList {
public:
    void Clear();
    void Add(const Shape& shape) { shapes.push_back(shape), ++version; }
    void Add(std::span<const Shape> more) { shapes.insert(shapes.end(), more.begin(), more.end()), ++version; }
    // A graphic with a form or a material of its own, above the shapes so far. `clip` is in the list's units.
    void Add(std::shared_ptr<const Mesh> mesh, std::shared_ptr<const Material> material, const Matrix& place,
             const Rect& clip, Properties overrides = {});

    const std::vector<Shape>& Shapes() const { return shapes; }
    // Gives some of the shapes to change in place, for example a colour that fades.
    std::span<Shape> Edit(size_t first, size_t count) { return ++version, std::span(shapes).subspan(first, count); }
    uint64_t Version() const { return version; }

    struct Special {
        size_t before;   // drawn before the shape of this number
        std::shared_ptr<const Mesh> mesh;
        std::shared_ptr<const Material> material;
        Matrix place;
        Rect clip;
        Properties overrides;   // in place of the material's values
    };
    const std::vector<Special>& Specials() const { return specials; }

private:
    std::vector<Shape> shapes;
    std::vector<Special> specials;
    uint64_t version = 1;

    friend class ShapeDrawer;
    mutable std::shared_ptr<class ShapeBuffer> buffer;   // its copy on the graphics card
};

}   // namespace engine
