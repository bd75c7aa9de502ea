#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/pictures/Sprite.h"

namespace engine {

enum class ImageFit {
    Stretch,   // as large as the rectangle; a sprite's borders keep their width
    Inside,    // as large as it can be without being distorted
    Cover,     // as small as it can be and still fill the rectangle; the rest is cut off
};

enum class FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 };

// How much of an image shows. `origin` is where it begins: 0 left or 1 right, 0 bottom or 1 top; for half and full
// turns 0 bottom, 1 right, 2 top, 3 left; for quarter turns the corners clockwise from the lower left.
struct Fill {
    FillMethod method = FillMethod::Horizontal;
    float amount = 1;
    int origin = 0;
    bool clockwise = true;
    bool operator==(const Fill&) const = default;
};

// How an image looks beside its picture. The image's own colour is multiplied with `top` and `bottom`.
struct ImageStyle {
    Color top, bottom;      // from the upper to the lower edge
    float radius = 0;       // more than half the rectangle makes a circle or a pill
    Color border = CLEAR;   // the line along the edge
    float borderWidth = 1;
    Color glow = CLEAR;   // light or shadow around the image
    float glowWidth = 0;
    Vector2 glowOffset{0, 0};
    float hairline = 0;      // how bright the line of light along the upper edge is
    float sheen = 0;         // light from the upper left, as on a lens
    float light = 1;         // more than 1 makes the image bloom
    bool additive = false;   // adds its light to what lies behind
    bool operator==(const ImageStyle&) const = default;
};

// A rectangle of glass or colour, a picture, or both: panels, buttons, icons, bars, rings and backdrops. A picture is
// drawn in its own colour until the image gets another one.
class Image final : public Graphic {
public:
    const Sprite* GetSprite() const { return sprite; }
    void SetSprite(const Sprite* sprite);   // with null, the rectangle itself is filled

    // A texture instead of a sprite, and which part of it; a part larger than the texture repeats it.
    void SetTexture(const Texture* texture, const Rect& part = {{0, 0}, {1, 1}});

    const ImageStyle& Style() const { return style; }
    void SetStyle(const ImageStyle& style);

    // Draws the picture with a material of its own, which finds the picture in "_MainTex", "_MainTex_Part" and
    // "_MainTex_Page", and the image's colour in "_Color". Null if there is none; a style has no effect then.
    void SetMaterial(std::shared_ptr<const Material> material);

    void SetFit(ImageFit fit);

    const Fill& GetFill() const { return fill; }
    void SetFill(const Fill& fill);
    void SetFillAmount(float amount);   // kept between 0 and 1

    // A band of light: where it stands from 0 (left) to 1 (right), and how bright it is.
    void SetShine(float place, float strength = 0.5f);
    // How much of the image has crumbled away, from 0 to 1.
    void SetDissolve(float gone);

    void Draw(Painter& painter) override;
    Vector2 NaturalSize() override;
    void CopyLookTo(SceneObject& copy) const override;

private:
    void DrawMaterial(Painter& painter, const Shape& whole, const Color& tint) const;
    void DrawSliced(Painter& painter, const Shape& whole) const;
    void CutStraight(Shape& shape) const;
    void CutRound(Shape& shape) const;

    const Sprite* sprite = nullptr;
    uint32_t texture = 0;
    Rect part{{0, 0}, {1, 1}};
    ImageStyle style;
    std::shared_ptr<const Material> material;
    ImageFit fit = ImageFit::Stretch;
    Fill fill;
    float shine = -1, shineStrength = 0, dissolve = 0;
};

// Sends a band of light over an image once.
Tween Shine(Image& image, Duration duration, float strength = 0.5f);

}   // namespace engine
