#include "nanobots/bodies/NanobotBuyFill.h"

#include "core/ConstantColors.h"
#include "core/GameController.h"
#include "engine/render/Renderer.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/BuyPass.h"
#include "tree/nodes/LifeTile.h"

using namespace engine;

namespace game {

void NanobotBuyFill::OnCreate() {
    constexpr int ABOVE_TILES = 4;
    sectors = object().AddChild("nanobot fill").Add<ShapeRenderer>([](auto& added) { added.order = ABOVE_TILES; });
}

void NanobotBuyFill::OnFrame() {
    AutomationManager* fleet = AutomationManager::I.Get();
    bool isShown = fleet && fleet->isAutomationOn && fleet->Buyer().Tick().IsInBuyPhase() &&
                   GameController::currentViewID == GameViewID::TREE;
    sectors->SetEnabled(isShown);
    if (!isShown) return;

    constexpr Color COLOR = AutomationTickVisualSettings::WorldFillColor;
    float degrees = 360 * fleet->Buyer().Tick().GetBuyPhaseFillProgress();
    std::vector<Shape> shapes;
    for (const auto& item : fleet->Buyer().NextPurchases()) {
        const auto* tile = item ? dynamic_cast<LifeTile*>(item->lifeTile.Get()) : nullptr;
        if (!tile) continue;
        const TileFace& lens = tile->Face();   // it drifts, and is larger from afar
        shapes.push_back({.origin = lens.object().WorldPosition(),
                          .rect = Rect::Around({0, 0}, Vector2(2 * lens.GetContent().radius)),
                          .color = COLOR,
                          .border = COLOR.WithAlpha(1),
                          .radius = 99,
                          .borderWidth = 0.1f,
                          .effectValues = {0.5f, 0.5f, 0, degrees},
                          .effect = ShapeEffect::Arc});
    }
    sectors->SetShapes(std::move(shapes));
}

}   // namespace game
