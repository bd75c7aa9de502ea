#pragma once

#include "tree/views/GameView.h"

namespace game {

class GameStateManager;
class SpawnOnPlanet;

// A diorama that the player turns, and in which what was bought lives.
class GameViewGarden final : public GameView {
public:
    GameViewGarden();

    engine::Ref<SpawnOnPlanet> Spawner;   // none where nothing swims in numbers
    std::map<std::string, engine::Ref<GameStateManager>, std::less<>> spawnerDict;   // by item

    bool Holds(const ItemInfo& item) const;   // it has a place here, owned or not
    // Goes from what is selected to the next kind that is shown, or with -1 to the one before.
    void SelectNeighbour(int direction);

    void Init() override;
    void Load(ItemInfo* info = nullptr) override;
    void Unload() override;
};

}   // namespace game
