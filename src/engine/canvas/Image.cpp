/*
 * Draws a rectangle filled with colour, a sprite or a texture as one shape, as nine pieces, or as
 * a mesh with its own material. Draw() builds one shape from style and tint, fits the picture, and
 * only then cuts it and adds effects, because each step works on the rectangle and picture part
 * that the one before has left. Setters compare first and ask for a new drawing only if something
 * differs. A sprite and a texture exclude each other: setting one clears the other.
 */
#include "engine/canvas/Image.h"

#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "engine/scene/Template.h"

namespace engine {

void Image::SetSprite(const Sprite* newSprite) {
    // The sprite alone doesn't settle it: with a texture set the sprite is null, and setting null
    // must still remove the texture.
    if (sprite == newSprite && texture == 0) return;
    sprite = newSprite;
    texture = 0;
    MarkResized();
}

void Image::SetTexture(const Texture* newTexture, const Rect& newPart) {
    uint32_t id = newTexture ? newTexture->Id() : 0;
    if (texture == id && part == newPart && !sprite) return;
    sprite = nullptr;
    texture = id;
    part = newPart;
    MarkChanged();
}

void Image::SetStyle(const ImageStyle& newStyle) {
    if (std::exchange(style, newStyle) != newStyle) MarkChanged();
}

void Image::SetMaterial(std::shared_ptr<const Material> newMaterial) {
    if (material == newMaterial) return;
    material = std::move(newMaterial);
    MarkChanged();
}

void Image::SetFit(ImageFit newFit) {
    if (std::exchange(fit, newFit) != newFit) MarkChanged();
}

void Image::SetFill(const Fill& newFill) {
    // The amount is limited before the comparison, so going from 1 to 1.5 changes nothing and
    // causes no drawing.
    Fill kept = newFill;
    kept.amount = newFill.amount > 0 ? std::min(newFill.amount, 1.0f) : 0;   // also NaN becomes 0
    if (std::exchange(fill, kept) != kept) MarkChanged();
}

void Image::SetFillAmount(float amount) {
    Fill changed = fill;
    changed.amount = amount;
    SetFill(changed);
}

void Image::SetShine(float place, float strength) {
    if (shine == place && shineStrength == strength) return;
    shine = place;
    shineStrength = strength;
    MarkChanged();
}

void Image::SetDissolve(float gone) {
    if (std::exchange(dissolve, gone) != gone) MarkChanged();
}

Vector2 Image::NaturalSize() { return sprite ? sprite->size : Vector2(0); }

void Image::Draw(Painter& painter) {
    if (fill.amount <= 0 || dissolve >= 1) return;
    Color tint = GetColor();
    // White at whatever alpha counts as "no colour chosen". The alpha is left out of the
    // comparison, so a picture that is fading keeps its own colour.
    if (sprite && tint.WithAlpha(1) == WHITE) tint = sprite->color.Faded(tint.a);
    Shape shape{
        .rect = rect().Area(),
        .uv = sprite ? sprite->uv : part,
        .color = style.top * tint,
        .bottom = style.bottom * tint,
        .border = style.border.Faded(tint.a),
        .glow = style.glow.Faded(tint.a),
        .radius = style.radius,
        .borderWidth = style.border.a > 0 ? style.borderWidth : 0,
        .glowWidth = style.glow.a > 0 ? style.glowWidth : 0,
        .glowOffset = style.glowOffset,
        .hairline = style.hairline,
        .sheen = style.sheen,
        .light = style.light,
        .additive = style.additive ? 1.0f : 0.0f,
        .texture = sprite && sprite->texture ? sprite->texture->Id() : texture,
        .layer = uint8_t(sprite ? sprite->page : 0),
    };
    // For a 50 x 50 sprite in a 200 x 100 rectangle the scales are 4 and 2. Inside takes the
    // smaller one and shrinks the rectangle to 100 x 100; Cover keeps the rectangle and shows the
    // full width but only the middle half of the picture's height. Sprites without a size are left
    // out, as they would divide by zero.
    if (sprite && fit != ImageFit::Stretch && sprite->size.x > 0 && sprite->size.y > 0) {
        Vector2 scales = shape.rect.Size() / sprite->size;
        if (fit == ImageFit::Inside) {
            shape.rect = Rect::Around(shape.rect.Center(), sprite->size * std::min(scales.x, scales.y));
        } else {
            Vector2 shown = scales / std::max(scales.x, scales.y);
            shape.uv = Rect::Around(shape.uv.Center(), shape.uv.Size() * shown);
        }
    }
    // The fit is already part of the shape here, while the cuts and effects below apply to shapes
    // and don't reach the mesh.
    if (material) return DrawMaterial(painter, shape, tint);
    // The comparison relies on Horizontal and Vertical standing first in FillMethod.
    if (fill.amount < 1) fill.method <= FillMethod::Vertical ? CutStraight(shape) : CutRound(shape);
    if (shine >= 0) {
        shape.effect = ShapeEffect::Shine;
        shape.effectValues = {shine, 0.12f, 0.35f, shineStrength};
    }
    // A shape holds a single effect, so dissolving, which is set last, takes the place of a shine.
    if (dissolve > 0) {
        shape.effect = ShapeEffect::Dissolve;
        shape.effectValues = {dissolve, 0.08f, 12, 0};
    }
    if (sprite && sprite->border != Vector4(0) && fit == ImageFit::Stretch) return DrawSliced(painter, shape);
    painter.Add(shape);
}

void Image::DrawMaterial(Painter& painter, const Shape& whole, const Color& tint) const {
    static const std::shared_ptr<const Mesh> quad = MakeQuad();
    static const PropertyId TEXTURE("_MainTex"), PART("_MainTex_Part"), PAGE("_MainTex_Page"), COLOR("_Color");
    Properties own;
    own.Set(TEXTURE, static_cast<const Texture*>(Texture::Find(whole.texture)));
    own.Set(PART, Vector4(whole.uv.min, whole.uv.max));
    own.Set(PAGE, float(whole.layer));
    own.Set(COLOR, tint);
    // Scales the shared quad to the rectangle's width and height and moves its origin to the
    // rectangle's centre.
    Matrix place(1);
    place[0].x = whole.rect.Width();
    place[1].y = whole.rect.Height();
    place[3] = Vector4(whole.rect.Center(), 0, 1);
    painter.Add(quad, material, place, std::move(own));
}

// Corners keep their size, sides are stretched along themselves, the middle both ways.
void Image::DrawSliced(Painter& painter, const Shape& whole) const {
    // `picture` is how much of the texture one unit of the sprite covers; the lower limit of 1
    // keeps a sprite without a size from dividing by zero.
    Vector2 room = whole.rect.Size(), picture = whole.uv.Size() / glm::max(sprite->size, Vector2(1));
    std::array<std::array<float, 4>, 2> place, uv;
    for (int axis = 0; axis < 2; ++axis) {
        float before = sprite->border[axis], after = sprite->border[axis + 2];
        // Borders that don't fit shrink together: 30 and 30 in a room of 40 are scaled by 2/3 to
        // 20 each, and the middle gets no room. Only the places shrink; the picture parts stay
        // whole.
        float squeeze = before + after > room[axis] ? room[axis] / (before + after) : 1;
        float low = whole.rect.min[axis], high = whole.rect.max[axis];
        place[axis] = {low, low + before * squeeze, high - after * squeeze, high};
        // Pictures are measured from their upper edge.
        float first = axis == 0 ? whole.uv.min.x : whole.uv.max.y, last = axis == 0 ? whole.uv.max.x : whole.uv.min.y;
        float step = axis == 0 ? picture.x : -picture.y;
        uv[axis] = {first, first + sprite->border[axis] * step, last - sprite->border[axis + 2] * step, last};
    }
    for (int y = 0; y < 3; ++y) {
        for (int x = 0; x < 3; ++x) {
            Shape piece = whole;
            piece.rect = {{place[0][x], place[1][y]}, {place[0][x + 1], place[1][y + 1]}};
            // The vertical picture values fall while y rises, so the two are swapped to keep the
            // minimum below the maximum.
            piece.uv = {{uv[0][x], uv[1][y + 1]}, {uv[0][x + 1], uv[1][y]}};
            // Skips pieces without an area, such as those of a border of width 0.
            if (!piece.rect.IsEmpty()) painter.Add(piece);
        }
    }
}

// Cuts rectangle and picture by the same share, so the picture is not squeezed. At an amount of
// 0.25 from the left, a width of 200 loses 150 on its right, and the picture loses three quarters
// there. Vertically the opposite edge of the picture is cut, because it is measured from the top.
void Image::CutStraight(Shape& shape) const {
    int axis = fill.method == FillMethod::Horizontal ? 0 : 1;
    float cut = (1 - fill.amount) * shape.rect.Size()[axis], cutPicture = (1 - fill.amount) * shape.uv.Size()[axis];
    bool fromLow = fill.origin == 0;
    (fromLow ? shape.rect.max : shape.rect.min)[axis] += fromLow ? -cut : cut;
    bool pictureFromLow = fromLow == (axis == 0);
    (pictureFromLow ? shape.uv.max : shape.uv.min)[axis] += pictureFromLow ? -cutPicture : cutPicture;
}

// Leaves rectangle and picture whole and describes the visible sector as centre, start angle and
// signed sweep. A half turn from the bottom, clockwise and at 0.5, has its centre at the bottom
// edge, starts at 180 + 90 = 270 degrees (left) and sweeps 90 degrees up to the top. Masking
// `origin` with 3 keeps it within the four-entry tables.
void Image::CutRound(Shape& shape) const {
    // Angles run clockwise from the top.
    int origin = fill.origin & 3;
    float sweep = fill.method == FillMethod::Radial90 ? 90 : fill.method == FillMethod::Radial180 ? 180 : 360;
    Vector2 middle = CENTER;
    float start = 0;
    if (fill.method == FillMethod::Radial90) {
        constexpr Vector2 CORNERS[] = {BOTTOM_LEFT, TOP_LEFT, TOP_RIGHT, BOTTOM_RIGHT};
        middle = CORNERS[origin];
        // A quarter turn covers the same corner both ways: from the lower left it runs from 0 to
        // 90 clockwise, or from 90 back to 0.
        start = 90.0f * float(origin) + (fill.clockwise ? 0 : 90);
    } else {
        constexpr Vector2 SIDES[] = {BOTTOM, RIGHT, TOP, LEFT};
        constexpr float ANGLES[] = {180, 90, 0, 270};
        start = ANGLES[origin];
        if (fill.method == FillMethod::Radial180) {
            middle = SIDES[origin];
            start += fill.clockwise ? 90 : -90;
        }
    }
    shape.effect = ShapeEffect::Arc;
    shape.effectValues = {middle, start, (fill.clockwise ? sweep : -sweep) * fill.amount};
}

// Shine and dissolve are left out, so a copy starts whole and without a band of light.
void Image::CopyLookTo(SceneObject& copy) const {
    Image& image = copy.Add<Image>();
    CopyGraphicTo(image);
    image.sprite = sprite;
    image.texture = texture;
    image.part = part;
    image.style = style;
    image.material = material;
    image.fit = fit;
    image.fill = fill;
}

// Shown in place of a template that is missing.
static const RegisterTemplate missing("missing", [](SceneObject& parent) -> SceneObject& {
    SceneObject& mark = AddRect(parent, "missing").PlaceAt(CENTER, {0, 0}, {96, 96}).object();
    mark.Add<Image>().SetSprite(FindInlineSprite("missing"));
    return mark;
});

// The band is in the middle at t = 0.5. The final step sets -1, which Draw() takes as no shine.
Tween Shine(Image& image, Duration duration, float strength) {
    // The band runs from outside the image to outside again, and then is gone.
    return Drive(image, duration,
                 [&image, strength](float t) { image.SetShine(t < 1 ? t * 1.6f - 0.3f : -1, strength); });
}

}   // namespace engine
