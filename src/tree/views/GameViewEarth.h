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

// The first that a new player sees: the earth before anything lives on it, and one button.
class GameViewIntro final : public GameView {
public:
    GameViewIntro();
    void OnCreate() override;
    void Load(ItemInfo* info) override;

private:
    void Begin();
};

}   // namespace game
