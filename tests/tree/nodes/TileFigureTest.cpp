#include "tree/nodes/TileFigure.h"

#include "core/GameController.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Gpu.h"
#include "engine/render/Window.h"
#include "engine/system/Loop.h"
#include "support/worlds/AmongDinosaurs.h"
#include "tree/nodes/TileFace.h"
#include "tree/views/GameView.h"

using namespace engine;

namespace game {

struct TileFigures : AmongDinosaurs {};

TEST_F(TileFigures, AreDrawnAnewOnceTheMachineHasSlept) {
    OpenAt(3);
    GameController::LoadView(GameViewID::TREE);
    std::unique_ptr<Window> window = Window::Open({.width = 64, .height = 64, .isHidden = true});
    RenderTarget frame(64, 64, PixelFormat::Color, false), sheet(PictureSheet::Picture());
    FrameDrawer drawer;
    ScopedConnection draw = loop().OnDraw.Connect([&] { drawer.Draw(frame); });
    auto countFigures = [&] {
        std::vector<uint8_t> pixels = sheet.ReadPixels();
        return std::ranges::count_if(
            GameController::GetView(GameViewID::TREE)->object().GetAllInChildren<TileFace>(),
            [&](const TileFace* face) {
                if (!face->GetFigure()) return false;
                Vector2 middle = face->GetFigure()->uv.Center() * Vector2(sheet.Width(), sheet.Height());
                return pixels[(size_t(middle.y) * size_t(sheet.Width()) + size_t(middle.x)) * 4 + 3] > 0;
            });
    };
    Pass(0.3);
    auto before = countFigures();
    EXPECT_GT(before, 0);
    sheet.Clear(CLEAR);
    Pass(0.3);
    EXPECT_EQ(countFigures(), 0);
    Window::OnWoken.Raise();
    Pass(0.3);
    EXPECT_EQ(countFigures(), before);
}

}   // namespace game
