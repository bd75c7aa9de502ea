#pragma once

#include "tree/nodes/Ghost.h"

namespace game {

// Stands in the tree for something that isn't in the game yet. A tap tells the player that it will come.
class ComingSoonNode final : public Ghost {
public:
    bool interactable = true;

    void OnCreate() override;

private:
    void TileClick() override;
};

}   // namespace game
