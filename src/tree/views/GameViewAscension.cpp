#include "tree/views/GameViewAscension.h"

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
}

}   // namespace game
