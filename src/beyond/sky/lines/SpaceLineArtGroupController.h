#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class ItemInfo;

// What several figures of line art share: colour, fades, axes and scale. A group may take these from a parent group.
class SpaceLineArtGroupController final : public engine::Component {
public:
    // The camera's distances from a figure between which the figure fades in and out.
    struct Fade {
        double innerFadeHideDistance = 0, innerFadeBeginFade = 10;
        double outerFadeBeginFade = 1e6, outerFadeHideDistance = 1e7;
        bool scaleFadeByScale = false;
        float minAlpha = 0, maxAlpha = 1;
    };

    engine::Ref<engine::SceneObject> parentGroupSceneObject;   // if set, the group on this object is the parentGroup
    engine::Ref<SpaceLineArtGroupController> parentGroup;
    engine::Color tintColor;
    bool enableFade = false;   // this switch isn't taken from parentGroup

    bool useParentFade = true, inheritParentAxes = true, useParentDisplacement = true, useParentScale = true;
    Fade fade;
    engine::Quaternion axes{1, 0, 0, 0};
    std::optional<engine::Vector3> eulerAxes;   // used instead of the parent's axes
    DVector3 displacement;                      // along the group's axes
    double localScaleModifier = 1;
    double scaleLineArts = 1;   // the scale of the figures alone, not of their displacement

    void SyncAxes();   // brings parentGroup up to date first
    DVector3 Displacement() const;
    double GetSLALocalScale() const { return localScale; }
    // These are none where the lines are hidden.
    std::optional<float> CalcFadeFraction(double distance) const;   // 1 where the lines don't fade
    std::optional<float> CalcAlphaAndVisibility(double distance) const;

    void OnCreate() override;

    // --- For tests and tools

    using Plane = std::pair<engine::Vector3, engine::Vector3>;   // two axes, at a right angle
    // With a plane, only what the distance has in that plane counts.
    static double DistanceSquaredFunction(const engine::Vector3& a, const engine::Vector3& b,
                                          const std::optional<Plane>& measured = {});
    static double DistanceFunction(const engine::Vector3& a, const engine::Vector3& b,
                                   const std::optional<Plane>& measured = {}) {
        return std::sqrt(DistanceSquaredFunction(a, b, measured));
    }

    // --- Called by nobody today

    engine::Vector3 GetAxisX() const { return axes * engine::Vector3(1, 0, 0); }
    engine::Vector3 GetAxisY() const { return axes * engine::Vector3(0, 1, 0); }
    engine::Vector3 GetAxisZ() const { return axes * engine::Vector3(0, 0, 1); }

private:
    double localScale = 1;
};

// Shows its object once the player has a rank and an item.
class SpaceLineRequirementsNode final : public engine::Component {
public:
    int requireRank = -1;
    std::string requireItem;
    int requireAmountOfItem = 1;

    void Init();
    void CheckRequirements();

    void OnStart() override { Init(); }

private:
    engine::Ref<ItemInfo> item;
};

// Checks the SpaceLineRequirementsNodes in each frame: while a node is hidden, it has no frames of its own.
class SpaceLineArtsObject final : public engine::Component {
public:
    std::vector<engine::Ref<SpaceLineRequirementsNode>> reqNodes;

    void OnStart() override;
    void OnFrame() override;
};

}   // namespace game
