/*
 * Draws into a picture in memory and reads its pixels back, and loads the shaders to see whether
 * anything is logged. The fixture opens a hidden window first, since the shaders and render
 * targets need its graphics context.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/base/Log.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Gpu.h"
#include "engine/render/Screen.h"
#include "engine/render/Shader.h"
#include "engine/render/Window.h"
#include "engine/system/ContentFolder.h"

using namespace engine;

// Draws without a display, as the program does when it is asked for a picture.
class Drawing : public testing::Test {
protected:
    std::unique_ptr<Window> window = Window::Open({.width = 64, .height = 48, .isHidden = true});

    Color PixelOf(const RenderTarget& frame, int x, int y) {
        std::vector<uint8_t> pixels = frame.ReadPixels();
        // Four bytes a pixel, row by row from the top. Shapes count from the bottom, so row 43 of
        // 48 lies within the lowest 10 units; pixel (5, 43) starts at byte (43 * 64 + 5) * 4 =
        // 11028.
        const uint8_t* pixel = &pixels[size_t(y * frame.Width() + x) * 4];
        return {float(pixel[0]) / 255, float(pixel[1]) / 255, float(pixel[2]) / 255, 1};
    }
};

// Each shader by itself, and with each of its keywords.
TEST_F(Drawing, EveryShaderIsGood) {
    LogWatch log;
    for (auto& file : std::filesystem::directory_iterator(ContentFolder() / "shaders")) {
        std::string name = file.path().stem(), line;
        if (name == "common" || file.is_directory()) continue;
        Shader::Find(name);
        std::ifstream text(file.path());
        while (std::getline(text, line)) {
            size_t keyword = line.find("def ");
            // Finds the end of both #ifdef and #ifndef. In "#ifdef DISSOLVE" the match is at 3, so
            // the keyword starts at 7. The result is not needed, as faults arrive through the log.
            if (line.starts_with("#if") && !line.ends_with("VERTEX")) Shader::Find(name, {line.substr(keyword + 4)});
        }
    }
    for (const LogLine& fault : log.Lines()) ADD_FAILURE() << fault.text;
}

TEST_F(Drawing, AFaultyShaderIsNamedAndReplaced) {
    LogWatch log;
    EXPECT_FALSE(Shader::Find("no_such_shader").Values().empty());
    EXPECT_EQ(log.Count("\"no_such_shader\""), 1);
}

TEST_F(Drawing, LayersLieByOrderAndCountFromTheLowerLeft) {
    // The upper layer is made first, so the order must come from the numbers and not from the time
    // of creation.
    ScreenLayer upper(2), lower(1);
    upper.shapes.Add({.rect = {{0, 0}, {10, 10}}, .color = Color{1, 0, 0, 1}});
    lower.shapes.Add({.rect = {{0, 0}, {64, 20}}, .color = Color{0, 0, 1, 1}});
    RenderTarget frame(64, 48, PixelFormat::Color, false);
    FrameDrawer().Draw(frame);
    EXPECT_EQ(PixelOf(frame, 5, 43), (Color{1, 0, 0, 1}));
    EXPECT_EQ(PixelOf(frame, 30, 43), (Color{0, 0, 1, 1}));
    // Neither layer reaches this high, so the background shows.
    EXPECT_EQ(PixelOf(frame, 30, 5), Color::Hex(0x0a1420));

    // A change is seen at once.
    Shape& shape = upper.shapes.Edit(0, 1)[0];
    shape.color = shape.bottom = Color{0, 1, 0, 1};
    FrameDrawer().Draw(frame);
    EXPECT_EQ(PixelOf(frame, 5, 43), (Color{0, 1, 0, 1}));
}
