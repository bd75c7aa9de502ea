#pragma once

#include "engine/scene/Component.h"

// Small things in gardens that follow the state of the game.
namespace game {

// The ground of Mars, beside it, turns green once the planet is terraformed.
class MarsFloor final : public engine::Component {
public:
    std::string marsBefore = "painted", marsAfter = "terraformed";   // materials

    void setState();

    void OnEnable() override { setState(); }
    void OnFixedStep() override { setState(); }

private:
    std::optional<bool> isTerraformed;
};

// Saturn has its ring once the player has bought that.
class RingofSaturn final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> ring;

    void ShowRing() const;

    void OnCreate() override;
    void OnEnable() override { ShowRing(); }
};

// A number in the world that rises, fades, and takes its parent with it.
class Point_Text_Updater final : public engine::Component {
public:
    void textSetUp(const std::string& setText) const;

    void OnCreate() override;
};

}   // namespace game
