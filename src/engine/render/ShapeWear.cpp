/*
 * Makes worn copies of shapes and leaves the given ones as they are. Apply tears first and burns
 * second, so that torn bands and their ghosts burn away too. The result lives in one static vector
 * that the next call overwrites.
 */
#include "engine/render/ShapeWear.h"

namespace engine::ShapeWear {

namespace {

// The first component sits in the lowest byte.
Color Unpacked(Color32 color) {
    auto part = [&](int shift) { return float(color.value >> shift & 255) / 255; };
    return {part(0), part(8), part(16), part(24)};
}

void Tint(Shape& shape, const Color& by) {
    for (Color32* color : {&shape.color, &shape.bottom, &shape.border, &shape.glow}) *color = Unpacked(*color) * by;
}

void Burn(Shape& shape, float gone, float radius) {
    // Lines and shapes that already have an effect can only fade.
    if (shape.kind == ShapeKind::Line || shape.effect != ShapeEffect::None) return Tint(shape, WHITE.Faded(1 - gone));
    shape.effect = ShapeEffect::Dissolve;
    // The grain size is divided by the length of `right` to get the shape's own units: radius 2
    // and length 0.5 give 0.8.
    shape.effectValues = {gone, 0.12f, radius * 0.2f / std::max(glm::length(shape.right), 1e-6f), 0};
}

// Level bands that slip to the side, a few times a second; those that slip leave a ghost of another colour.
void Tear(std::vector<Shape>& torn, std::span<const Shape> shapes, float strength, const Vector4& extent) {
    constexpr int BANDS = 9;
    // The seed holds for a ninth of a second, so the bands stand still between jumps. The middle
    // of the thing is mixed in to vary the pattern from place to place.
    Random dice(uint64_t(clocks().RealTime() * 9) * 7919 + uint64_t(std::abs(extent.x + extent.y) * 3));
    float height = 2 * extent.w / BANDS;
    for (int band = 0; band < BANDS; ++band) {
        float low = extent.y - extent.w + height * float(band);
        float slip = dice.Chance(0.45) ? float(dice.Range(-0.14, 0.14)) * extent.w * strength : 0;
        for (Shape shape : shapes) {
            // A line keeps its second end in `right`, so moving `origin` would shift only one end.
            // Lines are added whole at the end.
            if (shape.kind == ShapeKind::Line) continue;
            shape.clip = {{Shape::NO_CLIP.min.x, low}, {Shape::NO_CLIP.max.x, low + height}};
            shape.clip = shape.clip.Cut(Rect::Around(Vector2(extent), Vector2(extent.w * 4)));
            // The clip is in the list's units and stays put while the shape slips behind it.
            shape.origin.x += slip;
            torn.push_back(shape);
            if (slip == 0) continue;
            // Puts the ghost on the other side: a slip of 0.1 leaves it at -0.06.
            shape.origin.x -= slip * 1.6f;
            shape.additive = 1;
            Tint(shape, slip > 0 ? Color::Hex(0xff2fa0, 0.7f) : Color::Hex(0x2fe6ff, 0.7f));
            torn.push_back(shape);
        }
    }
    std::ranges::copy_if(shapes, std::back_inserter(torn),
                         [](const Shape& each) { return each.kind == ShapeKind::Line; });
}

}   // namespace

std::span<const Shape> Apply(std::span<const Shape> shapes, const Properties& overrides, const Vector4& extent) {
    static std::vector<Shape> worn;
    worn.clear();
    float gone = overrides.Number(GONE), glitch = overrides.Number(GLITCH);
    if (gone >= 1) return {};
    if (glitch > 0) Tear(worn, shapes, glitch, extent);
    else worn.assign(shapes.begin(), shapes.end());
    if (gone > 0) {
        for (Shape& shape : worn) Burn(shape, gone, extent.w);
    }
    return worn;
}

}   // namespace engine::ShapeWear
