#pragma once

#include "beyond/sky/camera/QueuedTerm.h"
#include "beyond/sky/lines/SpaceLineArt.h"
#include "tree/gardens/reveal/RevealStage.h"
#include "tree/photo/PhotoStage.h"

namespace game {

class CameraHandlerTarget;
class RotationAxis;

// A component of a body's camera target that changes how the reveal frames the body.
class NewLifeCutsceneOverride final : public engine::Component {
public:
    engine::Ref<CameraHandlerTarget> useCHT;   // framed instead of the component's own target
    float overrideDistance = -1;
    bool disableCameraRotationPart = false;

    void Apply(float overrideDuration, bool playSound, CameraHandlerTarget& originalCHT) const;
};

// While a new body is revealed, time has a speed of its own, lines and labels are hidden, and the camera sways before
// the body.
class SkyRevealStage final : public RevealStage {
public:
    void Begin(double timeRate) override;
    void PlaceCamera(GardenObject& life) override;
    void OnCardConfirmed() override;
    void End() override;
    void OnFrame() override;

private:
    void StopSwaying();

    SpaceLineArtHider hider;
    CancelQueuedTerm turning;
    std::optional<double> swayingSince;   // in real time
};

// What the photo mode changes in the solar garden: lines and labels can be hidden, and time be controlled.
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
