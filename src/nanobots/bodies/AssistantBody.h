#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace engine {
class MeshRenderer;
class ShapeRenderer;
class TrailRenderer;
}   // namespace engine

namespace game {

class BillboardBetter;
class BotArms;

// Lets the object below it hover around its place.
class AssistantNoiseAround final : public engine::Component {
public:
    float dist = 1, speed = 1;
    engine::Ref<engine::SceneObject> artholder;   // hops with each action

    void NoiseStep(float gain);
    void ResetCenter() { object().SetPosition(strPos); }
    void OnCreate() override;

private:
    engine::Vector3 strPos{0}, phases{0};
};

// The body of a nanobot or an assistant, about one unit high around its origin. Each skin is a template under the name
// of its figure, in content/figures/nanobots.txt.
class AssistantBody final : public engine::Component {
public:
    static AssistantBody& Make(engine::SceneObject& parent, std::string_view skin);

    engine::Ref<AssistantNoiseAround> noise;
    engine::Ref<BotArms> arms;
    engine::Ref<BillboardBetter> billboard;   // while it is off, the body's face looks against its z axis
    engine::Color colFly, colBuy;

    void SetAsEarner() { Paint(colFly, false); }
    void SetAsBuyer() { Paint(colBuy, true); }   // a buyer leaves a trail
    void SetAsleep();                            // grey, with its lights out
    void CleanTrail();
    void AddSparks();   // the sparks of a nanobot in a hurry

    void PlayAction();    // grabs, and hops
    void ResetAction();   // lands

    // SpinIn lets the body grow from nothing. SpinOut lets it shrink to nothing, and destroys it. Both turn it round
    // once.
    void SpinIn(float scale);
    void SpinOut();
    static constexpr engine::Duration SpawnAnimationDuration = engine::Duration::Seconds(1);

private:
    void Paint(const engine::Color& color, bool hasTrail);
    void Tint(const engine::Color& shell, const engine::Color& trim, const engine::Color& lights);
    engine::Tween Spin(float fromScale, float toScale, float degrees);

    engine::Ref<engine::SceneObject> figure;
    engine::Ref<engine::ShapeRenderer> glow;
    engine::Ref<engine::TrailRenderer> trail;
    engine::Tween hopping, spinning;
};

}   // namespace game
