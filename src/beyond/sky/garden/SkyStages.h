#pragma once

#include "beyond/sky/camera/QueuedTerm.h"
#include "beyond/sky/lines/SpaceLineArt.h"
#include "story/photo/PhotoStage.h"
#include "tree/gardens/reveal/RevealStage.h"

namespace game {

class CameraHandlerTarget;
class RotationAxis;

// Stands on a body's camera target, and changes how its reveal frames it.
class NewLifeCutsceneOverride final : public engine::Component {
public:
    engine::Ref<CameraHandlerTarget> useCHT;   // is framed in its place
    float overrideDistance = -1;
    bool disableCameraRotationPart = false;

    void Apply(float overrideDuration, bool playSound, CameraHandlerTarget& originalCHT) const;
};

// While a new body is revealed, time runs at a pace of its own, lines and labels go, and the camera sways before the
// body.
class SkyRevealStage final : public RevealStage {
public:
    void Begin(double timeRate) override;
    void PlaceCamera(GardenObject& life) override;
    void OnCardConfirmed() override { StopSwaying(); }
    void End() override;
    void OnFrame() override;

private:
    void StopSwaying();

    SpaceLineArtHider hider;
    CancelQueuedTerm turning;
    std::optional<double> swayingSince;   // in real time
};

// A photographer can do without lines and labels, and has the controls of time.
class SkyPhotoStage final : public PhotoStage {
public:
    void ShowOrbits(bool areShown) override;
    void ShowOverlays(bool areShown) override;
    void HoldTime(bool isHeld) override;
    void AddSpaceTimeControls(engine::SceneObject& place) override;

    void OnDestroy() override;

private:
    SpaceLineArtHider hider;
};

// Makes a model spin the other way round in the Beyond's rank-up.
class BeyondRankupFlipRotateDirection final : public engine::Component {
public:
    bool masterEnable = true;
    engine::Ref<RotationAxis> flipRotationAxis;

    void ApplyLogic() const;
};

}   // namespace game
