#pragma once

#include "engine/base/Lock.h"
#include "engine/canvas/Pointers.h"
#include "engine/scene/Template.h"
#include "ui/UIManager.h"

namespace engine {
class Collider;
}

namespace game {

class CameraSmoothTarget;
class CoinFlipCoin;
class CoinFlipUI;

// A table with a coin and cups, in a garden. A tap on the table begins the game: the HUD goes, nothing else can be
// selected, and the camera follows the coin until the player ends the game. CoinFlipTable.cpp puts the table together.
class CoinFlipManager final : public engine::Component {
public:
    inline static engine::Ref<CoinFlipManager> instance;
    static constexpr float USUAL_SCALE = 6.5f;

    engine::Template coinPrefab;
    engine::Ref<engine::SceneObject> coinDummy;   // stands for the coin until the first game
    engine::Ref<CoinFlipCoin> coin;
    engine::Ref<CameraSmoothTarget> coinFollower;
    std::vector<engine::Ref<engine::Collider>> playAreaColliders;   // enabled during the game only
    float recoveryDepth = 30;

    float WorldScale() const;   // how much larger than usual the table stands in the world
    bool IsLoaded() const { return isLoaded; }

    void EnterCoinFlipMode();
    void ExitCoinFlipMode();
    // While the play area is active, the coin bumps into the table, but not into the colliders that only take the
    // garden's taps.
    void SetPlayAreaActive(bool active);

    // -- Called by the coin
    void FlipBegan();
    void BeginDescent();
    void FlipEnded();
    bool HasFallenBelowGarden(const engine::Vector3& position, const engine::Vector3& spawn) const;

    void OnCreate() override;
    void OnDisable() override;

    // --- For tests and tools

    bool IsFlipping() const { return isFlipping; }

private:
    void CreateCoin();
    void EndGame();
    void MoveCamera(float distance, float distanceTime, float height, float heightTime) const;
    void FollowCoin(float smoothTime) const;

    engine::Ref<CoinFlipUI> flipUI;
    engine::Ref<engine::SceneObject> lastTarget;
    std::vector<engine::Ref<engine::Collider>> gardenSelectionColliders;   // the colliders that were on before the game
    HudHold hud;
    std::array<engine::Lock::Hold, 2> selection;
    bool isFlipping = false, isLoaded = false;
};

// The place that the player taps to begin the game.
class CoinFlipArea final : public engine::Component, public engine::PointerClickHandler {
public:
    void OnPointerClick(engine::PointerEvent& event) override;
};

}   // namespace game
