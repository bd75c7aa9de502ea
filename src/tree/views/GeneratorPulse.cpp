#include "tree/views/GeneratorPulse.h"

#include "core/Constants.h"
#include "core/GameController.h"
#include "engine/base/Clocks.h"
#include "tree/camera/CameraHandler.h"
#include "tree/views/GameView.h"

namespace game {

namespace {

// At this field of view or a smaller one, the player can tell single tiles apart.
constexpr float PULSE_FOV = 15;

// How visible the amounts are: invisible from the furthest away, and fully visible from half way in.
float OpacityAt(float fov, const GameView& tree) {
    float halfWay = (tree.minFov + tree.maxFov) / 2;
    return tree.maxFov == halfWay ? 0 : std::clamp((fov - tree.maxFov) / (halfWay - tree.maxFov), 0.f, 1.f);
}

engine::Color BoostColor() {
    if (Constants::BOOST_PRODUCTION >= 3) return Constants::COLOR_OVERDRIVE_TEXT;
    return Constants::BOOST_PRODUCTION > 0 ? Constants::COLOR_BOOST_TEXT : engine::WHITE;
}

}   // namespace

void GeneratorPulse::OnFrame() {
    GameView* tree = GameController::GetView(GameViewID::TREE);
    if (!tree || !GameController::camHandler) return;

    timeSinceCycle += engine::clocks().DeltaTime();
    if (timeSinceCycle > timePerCycle) {
        timeSinceCycle = 0;
        if (GameController::currentViewID == GameViewID::TREE && tree->fov < PULSE_FOV) OnGenCalcCycleComplete.Raise();
    }
    genCalcProg = float(std::fmod((1 + Constants::BOOST_PRODUCTION) * timeSinceCycle, timePerCycle) / timePerCycle);
    genCalcStartColor = BoostColor().WithAlpha(OpacityAt(GameController::camHandler->Fov(), *tree));
}

}   // namespace game
