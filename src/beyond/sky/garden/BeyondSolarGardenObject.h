#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class BaseFader;

// What a body asks of the garden: where the camera aims, and at which distances it and the line art fade.
class BeyondSolarGardenObject final : public engine::Component {
public:
    enum class BSGOFadeMethod : int {
        FadeByDistanceToRegisteredSelection,   // by the camera's radius, while it or one of its moons is in focus
        FadeByDistanceToSpecificObject,        // by the square of the distance from an object; without one, the radius
    };

    bool autoParent = true;   // the body that it circles
    engine::Ref<BeyondSolarGardenObject> overrideParent;
    DVector3 cameraOffset;
    bool optInToRotationFix = false;

    // While it is in focus, the line art shows only from this far away.
    bool enablePerObjectFade = false, perObjectFadeUseParent = true;
    double perObjectFadeInStart = 0, perObjectFadeInFinish = 0;

    // Drives its faders.
    bool enableFadeByProximity = false, proximityFadeUseParent = true;
    BSGOFadeMethod pfFadeMethod = BSGOFadeMethod::FadeByDistanceToRegisteredSelection;
    engine::Ref<engine::SceneObject> pfSelectedObject;
    double proximityFadeInStart = 0, proximityFadeInFinish = 0;
    bool enableFadeOutByProximity = false;
    double proximityFadeOutStart = 0, proximityFadeOutFinish = 0;
    std::vector<engine::Ref<BaseFader>> proximityFaders;
    bool proximityFadeRegisterWithParent = false;   // what counts as its focus counts as the parent's, too

    float CalculatePerObject_SpaceLineArt_FadeFraction(double cameraRadius) const;
    float ComputeUpdatedLocalFade() const;
    float GetComputedPerObjectFadeFraction() const { return lastProximityFade; }

    void OnCreate() override;
    void OnFrame() override;

private:
    void SyncStateFromParent();
    void ProximityFadeRegister(const engine::SceneObject& selection);

    std::set<const engine::SceneObject*> proximityFadeRegisteredSet;   // only compared
    float lastProximityFade = 1;
};

}   // namespace game
