#pragma once

#include "engine/scene/Component.h"

namespace engine {
struct Sprite;
}

namespace game {

// Signs of entropy or of ideas that drip from above into the middle of its rectangle, while the player has a generator
// of that currency.
class MakeItCry final : public engine::Component {
public:
    static constexpr int MaxIcons = 5;

    const engine::Sprite* sprite = nullptr;
    bool isIdeas = false;
    float speed2 = 3, scaleSpeed = 1;   // how fast icons fall and shrink, per second
    float minX = -50, maxX = 50, minScale = 0.7f, maxScale = 1.3f;
    bool AllowRespawn = true, AllowUpdate = true;
    bool ForceUpdate = false;   // icons drip also without a generator

    bool HasGenerators() const;
    void Hide() const;

    void OnCreate() override;
    void OnFrame() override;

private:
    struct Drop {
        engine::Ref<engine::SceneObject> icon;
        float speed;
    };

    engine::Ref<engine::SceneObject> target;
    std::vector<Drop> drops;
};

}   // namespace game
