#pragma once

#include "tree/views/GameView.h"

namespace game {

// The planet from space: where the game begins, and where the player comes back to.
class GameViewEarth final : public GameView {
public:
    GameViewEarth();
    void OnCreate() override;
    void Load(ItemInfo* info) override;
    void SetStartRotation() override;   // starts at the front, where the planet hides nothing that is around it

private:
    void FitIntoWindow();
    void MakeRoomForHud();

    engine::Tween fitting;
};

}   // namespace game
