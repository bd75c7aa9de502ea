#pragma once

#include "engine/scene/Component.h"

namespace game {

// Makes a body's overlay behave differently by the camera's distance. Up close, as a rule, its label stands above it
// and hides nothing, so that what lies inside can be tapped.
class SolarBracketConfig final : public engine::Component {
public:
    static constexpr double IgnoreDistance = -1, UseAdjacentCase = -2;   // special values for a case's bounds

    struct DistanceCase {
        bool enableCase = true;
        double minDistance = UseAdjacentCase, maxDistance = UseAdjacentCase;
        int importanceModifier = 0;
        bool bSpecialCenteredTop = true;   // the bracket is as large as the body
        bool disableOcclusion = false;
        bool disableClick = true;
        bool disableMaxSize = true;   // the label stands above the bracket, and stays on the screen while selected
        bool disableDot = true;
        std::optional<engine::Color> customOverlayColor;
        std::vector<engine::Ref<engine::SceneObject>> dontOccludeOverlays;   // bodies whose labels this one never hides

        bool CheckDistanceSquared(double squared) const;
        bool Spares(const engine::SceneObject* body) const;
    };
    std::vector<DistanceCase> distanceCases;
    float nameHeight = 0.75f;   // up close, as a part of the way from the middle of the bracket to its top

    // The case that was answered last is answered again for as long as it matches. Null if no case matches.
    const DistanceCase* GetDistanceSquaredCase(double squared);

    void OnCreate() override;
    void OnStart() override;

    // --- Called by nobody today

    const DistanceCase* GetDistanceCase(double distance) { return GetDistanceSquaredCase(distance * distance); }

private:
    const DistanceCase* lastCase = nullptr;
};

}   // namespace game
