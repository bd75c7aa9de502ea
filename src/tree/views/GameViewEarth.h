#pragma once

#include "tree/views/GameView.h"

namespace game {

// The planet from space: where the game begins, and where the player comes back to.
class GameViewEarth final : public GameView {
public:
    GameViewEarth();
    void OnCreate() override;
    void Load(ItemInfo* info) override;
    void SetStartRotation() override;   // from the front, where nothing that is around it hides behind it

private:
    void FitIntoWindow();
    void MakeRoomForHud();

    engine::Tween fitting;
};

}   // namespace game
