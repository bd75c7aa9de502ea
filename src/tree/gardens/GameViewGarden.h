#pragma once

#include "tree/views/GameView.h"

namespace game {

// A diorama that the player turns, and in which the player's creatures and buildings stand.
class GameViewGarden : public GameView {
public:
    GameViewGarden();

    void Load(ItemInfo* info = nullptr) override;
    void Unload() override;
    float NearPlane(bool) const override { return 0.3f; }   // the garden's map, too, is seen from near
};

// The two stages in which the ground of the land garden comes apart.
class LandGardenTerrain final : public engine::Component {
public:
    std::vector<engine::Ref<engine::SceneObject>> glitchDisableObjects, glitchWireframeObjs1, glitchWireframeObjs2;

    void Glitch1() const;
    void Glitch2() const;
};

class GameViewLandGarden final : public GameViewGarden {
public:
    // In the first stage the sky goes out and the ground is only edges; in the second the animals go, and the plants
    // are edges, too.
    void Glitch1();
    void Glitch2();

private:
    LandGardenTerrain& Terrain();
};

// The garden of the ancient world. The camera first shows it from the side of the latest age that the player has
// reached.
class GameViewAncientCiv final : public GameViewGarden {
public:
    void Init() override;
};

class GameViewModernCiv final : public GameViewGarden {};

// The Moon's garden, from which the player may look up at the Earth.
class GameViewMoon final : public GameViewGarden {
public:
    engine::Vector4 CalculateCameraHeightClamping() const override;
};

}   // namespace game
