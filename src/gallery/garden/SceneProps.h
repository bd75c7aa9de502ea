#pragma once

#include "engine/scene/Component.h"

namespace game {

// Shows Saturn's ring once the player has bought it.
class RingofSaturn final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> ring;

    void ShowRing() const;

    void OnCreate() override;
    void OnEnable() override { ShowRing(); }
};

// A number in the world that rises, fades, and at its end destroys its parent, too.
class Point_Text_Updater final : public engine::Component {
public:
    void textSetUp(const std::string& setText) const;

    void OnCreate() override;
};

}   // namespace game
