/*
 * Checks two helpers that fit the interface to the screen. The edge strips slide in and out when
 * the HUD announces a new state, and the choice also depends on the current view. The other helper
 * changes how a canvas scales on a very wide screen.
 */
#include "gallery/widgets/EdgeStrips.h"

#include "core/GameController.h"
#include "engine/render/Screen.h"
#include "gallery/widgets/ScreenFitting.h"
#include "support/Stage.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

namespace {

using ScreenEdges = Stage;

TEST_F(ScreenEdges, TheStripsFollowTheHudAndTheView) {
    SceneObject& canvas = AddCanvas(scene, "canvas").object();
    CanvasRect &bottom = AddRect(canvas, "bottom"), &left = AddRect(canvas, "left");
    bottom.object().Add<BottomEdgeStrip>();
    left.object().Add<LeftEdgeStrip>();
    // Gives the strips a first frame before any state is announced.
    Frame();
    using enum HudState;
    using enum GameViewID;
    // 0 is in place and -100 is hidden. The left strip shows only in Split. The bottom one goes
    // when the HUD is unloaded, except in ASCENSION, and is hidden in INTRO even with the HUD
    // minimized.
    for (auto [view, state, bottomY, leftX] : {std::tuple(TREE, Split, 0, 0),
                                               {TREE, Maximized, 0, -100},
                                               {TREE, Unloaded, -100, -100},
                                               {ASCENSION, Unloaded, 0, -100},
                                               {INTRO, Minimized, -100, -100}}) {
        *GameController::currentViewID = view;
        // The view is set before this call, so the strips find the new one when the state reaches
        // them.
        HudBase::OnStateChanged.Raise(state);
        // Leaves time for the slide to end.
        Pass(0.3);
        EXPECT_NEAR(bottom.AnchoredPosition().y, bottomY, 0.01) << int(view) << " " << int(state);
        EXPECT_NEAR(left.AnchoredPosition().x, leftX, 0.01) << int(view) << " " << int(state);
    }
}

TEST_F(ScreenEdges, OnAVeryWideScreenACanvasGoesPartlyByItsHeight) {
    screen().Resize(2000, 500);
    Canvas& canvas = AddCanvas(scene, "canvas");
    canvas.SetReference({1000, 500}, 0);
    canvas.object().Add<ScaleCanvasOnWeb>();
    Frame();
    // The screen is 2 times the reference width and 1 times its height. Going by width alone would
    // give 2; a share of 0.22 for the height makes it 2 to the power of 0.78, about 1.72.
    EXPECT_NEAR(canvas.ScaleFactor(), std::pow(2, 0.78), 0.01);
}

}   // namespace

}   // namespace game
