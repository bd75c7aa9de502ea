#include "engine/canvas/Canvas.h"

#include "engine/base/EnumNames.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/render/Renderer.h"
#include "engine/text/FontFace.h"
#include "support/Stage.h"

using namespace engine;

namespace {

class CanvasDrawing : public Stage {
protected:
    const std::vector<Shape>& Shapes() {
        canvas.Paint();
        return canvas.Shapes().Shapes();
    }
    Image& Box(Component& parent, std::string name, uint32_t color) {
        Image& image = AddRect(parent, std::move(name)).object().Add<Image>();
        image.SetColor(Color::Hex(color));
        return image;
    }
    std::vector<uint32_t> Colors() {
        std::vector<uint32_t> colors;
        for (const Shape& shape : Shapes()) {
            if (shape.color.value >> 24) colors.push_back(__builtin_bswap32(shape.color.value) >> 8);
        }
        return colors;
    }

    Canvas& canvas = AddCanvas(scene, "canvas");
};

}   // namespace

TEST_F(CanvasDrawing, FollowsTheOrderOfTheObjects) {
    Image& first = Box(canvas, "first", 1);
    Image& second = Box(canvas, "second", 2);
    Box(first, "on the first", 3);
    EXPECT_EQ(Colors(), (std::vector<uint32_t>{1, 3, 2}));
    first.object().MoveToFront();
    EXPECT_EQ(Colors(), (std::vector<uint32_t>{2, 1, 3}));
    second.object().SetActive(false);
    EXPECT_EQ(Colors(), (std::vector<uint32_t>{1, 3}));
    second.object().SetActive(true);
    first.object().Destroy();
    Frame();
    EXPECT_EQ(Colors(), (std::vector<uint32_t>{2}));
}

TEST_F(CanvasDrawing, WhatDoesNotChangeIsNotDrawnAgain) {
    Box(canvas, "box", 1);
    Image& image = Box(canvas, "other", 2);
    Shapes();
    uint64_t version = canvas.Shapes().Version();
    Frame();
    Shapes();
    image.SetColor(Color::Hex(2));
    Shapes();
    EXPECT_EQ(canvas.Shapes().Version(), version);
    image.SetColor(Color::Hex(5));
    EXPECT_EQ(Colors(), (std::vector<uint32_t>{1, 5}));
}

TEST_F(CanvasDrawing, ATextThatStaysTheSameChangesSidesWithTheLanguage) {
    Label& label = AddRect(canvas, "label").object().Add<Label>();
    label.SetText("12");
    Shapes();
    uint64_t version = canvas.Shapes().Version();
    float left = label.Layout().Lines()[0].left;
    SetTextLanguage("ar");
    Shapes();
    EXPECT_NE(canvas.Shapes().Version(), version);
    EXPECT_GT(label.Layout().Lines()[0].left, left);
    SetTextLanguage("en");
}

TEST_F(CanvasDrawing, TextsOfAnyLengthKeepTheirNeighbours) {
    Box(canvas, "below", 1);
    Label& label = AddRect(canvas, "label").object().Add<Label>();
    label.SetColor(Color::Hex(7));
    Box(canvas, "above", 2);
    for (const char* text : {"12", "12.48M", "", "3", "a much longer text than before", "4"}) {
        SCOPED_TRACE(text);
        label.SetText(text);
        std::vector<uint32_t> expected{1};
        for (const char* c = text; *c; ++c) {
            if (*c != ' ') expected.push_back(7);
        }
        expected.push_back(2);
        EXPECT_EQ(Colors(), expected);
    }
}

TEST_F(CanvasDrawing, GroupsFadeAllThatStandsOnThem) {
    Image& panel = Box(canvas, "panel", 1);
    CanvasGroup& group = panel.object().Add<CanvasGroup>();
    Image& part = Box(panel, "part", 2);
    CanvasGroup& inner = part.object().Add<CanvasGroup>();
    inner.SetAlpha(0.5f);
    group.SetAlpha(0.5f);
    EXPECT_EQ(Shapes()[0].color.value >> 24, 128u);
    EXPECT_EQ(Shapes()[1].color.value >> 24, 64u);
    inner.SetIgnoresParents(true);
    EXPECT_EQ(Shapes()[1].color.value >> 24, 128u);

    part.SetStyle({.top = WHITE, .bottom = WHITE, .border = WHITE, .borderWidth = 1, .glow = WHITE, .glowWidth = 1});
    inner.SetAlpha(0.25f);
    const Shape& faded = Shapes()[1];
    for (Color32 color : {faded.color, faded.bottom, faded.border, faded.glow}) EXPECT_EQ(color.value >> 24, 64u);

    FadeTo(group, 0, 0.5_s);
    Pass(0.6);
    EXPECT_EQ(Colors(), (std::vector<uint32_t>{2}));
}

TEST_F(CanvasDrawing, ACanvasOnACanvasDrawsByItself) {
    Image& panel = Box(canvas, "panel", 1);
    Canvas& inner = AddRect(panel, "inner").PlaceAt(BOTTOM_LEFT, {10, 10}, {100, 100}).object().Add<Canvas>();
    Box(inner, "part", 2);
    EXPECT_EQ(Colors(), (std::vector<uint32_t>{1}));
    inner.Paint();
    ASSERT_EQ(inner.Shapes().Shapes().size(), 1u);
    EXPECT_EQ(inner.Shapes().Shapes()[0].rect.Size(), Vector2(100, 100));
    Destroy(inner);
    Frame();
    EXPECT_EQ(Colors(), (std::vector<uint32_t>{1, 2}));
}

TEST_F(CanvasDrawing, ACanvasThatMovesIsSeenWhereItStandsNow) {
    Canvas& sign = scene.Add("sign").Add<Canvas>([](Canvas& created) { created.space = Canvas::Space::World; });
    Canvas& inner = AddRect(canvas, "inner").object().Add<Canvas>();
    auto isInWorld = [&] { return inner.Get<Renderer>() && inner.Get<Renderer>()->IsActive(); };
    EXPECT_FALSE(isInWorld());
    inner.object().SetParent(&sign.object());
    EXPECT_TRUE(isInWorld());
    inner.object().SetParent(&canvas.object());
    sign.object().Destroy();
    Frame();
    EXPECT_FALSE(isInWorld());
}

TEST_F(CanvasDrawing, PicturesKeepTheirShapeAndTheirPlace) {
    static const Sprite plain{.size = {40, 20}}, framed{.size = {40, 20}, .border = {3, 2, 9, 6}};
    Image& image = Box(canvas, "picture", 1);
    for (const Sprite* sprite : {&plain, &framed})
        for (ImageFit fit : {ImageFit::Inside, ImageFit::Cover, ImageFit::Stretch})
            for (Vector2 room : {Vector2(30, 90), Vector2(90, 30), Vector2(60, 60)}) {
                SCOPED_TRACE(fmt::format("{} picture, fit {}, in {} by {}", sprite == &plain ? "plain" : "framed",
                                         NameOf(fit), room.x, room.y));
                image.SetSprite(sprite);
                image.SetFit(fit);
                image.rect().PlaceAt(BOTTOM_LEFT, {10, 10}, room);
                Rect area = image.rect().Area().Grown(0.01f);
                for (const Shape& piece : Shapes()) {
                    if (piece.rect.IsEmpty()) continue;
                    EXPECT_TRUE(area.Contains(piece.rect.min) && area.Contains(piece.rect.max)) << "beside its place";
                    EXPECT_TRUE(piece.uv.min.x < piece.uv.max.x && piece.uv.min.y < piece.uv.max.y) << "mirrored";
                    Vector2 scale = piece.rect.Size() / (piece.uv.Size() * sprite->size);
                    if (fit != ImageFit::Stretch) EXPECT_NEAR(scale.x, scale.y, 0.01f) << "distorted";
                }
            }
}

TEST_F(CanvasDrawing, TheCornersOfAStretchedPictureKeepTheirSize) {
    static const Sprite framed{.size = {40, 20}, .border = {3, 2, 9, 6}};
    Image& image = Box(canvas, "picture", 1);
    image.SetSprite(&framed);
    image.SetFit(ImageFit::Stretch);
    for (Vector2 room : {Vector2(30, 90), Vector2(90, 30)}) {
        image.rect().PlaceAt(BOTTOM_LEFT, {10, 10}, room);
        const std::vector<Shape>& pieces = Shapes();
        ASSERT_EQ(pieces.size(), 9u);
        for (const Shape& corner : {pieces.front(), pieces.back()})
            EXPECT_LT(glm::distance(corner.rect.Size(), corner.uv.Size() * framed.size), 0.01f);
    }
}
