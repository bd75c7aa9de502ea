#pragma once

#include "presentation/audio/SfxHandle.h"
#include "tree/gardens/GameViewGarden.h"
#include "ui/kit/GameOrientation.h"

namespace game {

class LightData;

// The valley of the dinosaurs: land, a lagoon into which the camera dives after the swimmers, and a volcano.
class GameViewDinoGarden final : public GameViewGarden {
public:
    static GameViewDinoGarden& AddTo(engine::SceneObject& world);

    bool isUnderwater = false;
    engine::Ref<engine::SceneObject> godRayContainer, waterMesh;

    // While the animals are held, they stay as they are, whatever becomes of their items.
    void HoldAnimals(bool isHeld) const;

    void Init() override;
    void Load(ItemInfo* info = nullptr) override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void Settle(GameOrientation shape);
    void Furnish();
    void PrepareEnding();
    void CrownChampion();
    void SetUnderwater(bool value);
    void Splash();

    engine::Ref<engine::SceneObject> underwaterContainer, bubbles;
    engine::Ref<LightData> underwaterLight;
    SfxHandle underwaterSfxHandle;
    engine::Tween splashing;
    bool isCrowned = false;
};

}   // namespace game
