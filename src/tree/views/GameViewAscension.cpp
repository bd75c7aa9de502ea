#include "tree/views/GameViewAscension.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"

using namespace engine;

namespace game {

GameViewAscension::GameViewAscension() {
    viewID = GameViewID::ASCENSION;
    vignetteColor = Color::Hex(0x1c0f3a);
    vignetteStrength = 0.6f;
}

void GameViewAscension::SetCurrentInfo(ItemInfo* info) {
    currentInfo = info;
    OnInfoChanged.Raise(info);
}

void GameViewAscension::OnCreate() {
    TreeView::OnCreate();
    OnInfoChanged.Connect(this, [this](ItemInfo* info) { ShowSelected(info); });
    GameController::OnViewChange.Connect(this, [this](GameViewID shown) {
        using enum GameViewID;
        if (shown != ASCENSION && shown != GARDEN_SIMULACRUM && shown != INTRO) viewBefore = shown;
    });
}

void GameViewAscension::Close() {
    if (Calculator::isAscending) return LogInfo("The reality engine stays open until a new world is started");
    if (auto* engine = dynamic_cast<GameViewAscension*>(GameController::GetView(GameViewID::ASCENSION)))
        GameController::LoadView(engine->viewBefore);
}

}   // namespace game
