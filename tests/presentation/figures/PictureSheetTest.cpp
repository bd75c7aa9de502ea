#include "presentation/figures/PictureSheet.h"

#include "engine/render/Camera.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

class Sheet : public Stage {};

TEST_F(Sheet, APictureStaysWhileItsNeighbourIsDrawn) {
    std::unique_ptr<Window> window = Window::Open({.width = 64, .height = 64, .isHidden = true});
    RenderTarget frame(64, 64, PixelFormat::Color, false);
    FrameDrawer drawer;
    ScreenLayer layer;
    std::vector<std::shared_ptr<const PictureSheet::Place>> places;
    for (Color color : {Color(1, 0, 0), Color(0, 1, 0), Color(0, 0, 1)}) {
        auto& place = places.emplace_back(PictureSheet::Take(40));
        scene.Add("eye").Add<Camera>([&](Camera& camera) {
            place->GiveTo(camera);
            camera.backgroundColor = color;
            camera.drawsOnce = true;
        });
        layer.shapes.Add({.rect = Rect::Of({20.f * float(places.size() - 1), 0}, {20, 64}),
                          .uv = place->Uv(),
                          .texture = PictureSheet::Picture()->Id()});
        drawer.Draw(frame);
    }
    std::vector<uint8_t> pixels = frame.ReadPixels();
    for (size_t i = 0; i < 3; ++i) {
        for (size_t part = 0; part < 3; ++part)
            EXPECT_NEAR(pixels[(32 * 64 + 10 + 20 * i) * 4 + part], i == part ? 255 : 0, 3) << i;
    }
}

TEST_F(Sheet, AFullSheetAsksForWhatNobodySeesAndGivesItAway) {
    std::vector<std::shared_ptr<const PictureSheet::Place>> seen, unseen;
    while (auto place = PictureSheet::Take(PictureSheet::MOST))
        (seen.size() > unseen.size() ? unseen : seen).push_back(place);
    EXPECT_EQ(PictureSheet::Take(PictureSheet::LEAST), nullptr);
    Component& owner = scene.Add("owner").Add<Component>();
    PictureSheet::OnFull.Connect(&owner, [&] { unseen.clear(); });
    EXPECT_NE(PictureSheet::Take(PictureSheet::MOST), nullptr);
}
