#pragma once

#include "tree/views/GameView.h"
#include "ui/UIManager.h"

namespace game {

class Constellation_Node;

// The sky of the constellations: a strip that goes round without end. Up close, the stars have names.
class GameViewConstellationGarden final : public GameView {
public:
    static constexpr float WIDTH = 236, NEAR_FOV = 14;

    static GameViewConstellationGarden& AddTo(engine::SceneObject& world);

    Constellation_Node* NodeOf(const ItemInfo& constellation) const;
    void Select(Constellation_Node& node);

    // Keeps the camera at one constellation, and hides the others and the HUD, until Defocus.
    void FocusCamConstellation(Constellation_Node& node);
    void Defocus();

    void Load(ItemInfo* info) override;
    void Unload() override;
    bool GoBack() override;
    void OnFrame() override;

private:
    void PrepareForActivation() override;
    void WrapAround() const;
    float FocusFov() const;

    std::vector<Constellation_Node*> nodes;   // made when the player first comes
    Constellation_Node* focused = nullptr;
    HudHold hud;
    engine::Lock::Hold camera;   // until the camera is back at its place
    engine::Tween landing;
    engine::Vector3 placeBefore{0};
    float fovBefore = 0;
};

}   // namespace game
