#pragma once

#include "tree/views/GameView.h"

namespace game {

// The planet from space: where the game begins, and where the player comes back to.
class GameViewEarth final : public GameView {
public:
    GameViewEarth();
    void OnCreate() override;
    void Load(ItemInfo* info) override;
};

}   // namespace game
