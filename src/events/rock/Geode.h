#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/motion/Curve.h"
#include "engine/scene/Template.h"

namespace engine {
class ParticleSystem;
class PointLight;
class RigidBody;
}   // namespace engine

namespace game {

class BreakingShell;
class FloatObject;
class LteSpawnController_Rock;
class SpinObject;
struct ShellLook;

// A piece of a geode's crust. It is a body that holds fast until the geode lets it go.
class RockEventGeodeFragment final : public engine::Component {
public:
    int clicks = 0;
    engine::Ref<engine::RigidBody> rb;

    void Init();
};

// The geode in the garden of the event about rocks. Taps knock pieces off and let its light out; the last bursts it.
class RockEventGeode final : public engine::Component, public engine::PointerClickHandler {
public:
    static RockEventGeode& Add(engine::SceneObject& parent, std::string id, const ShellLook& look);

    std::string id;   // the id of the geode's item, which a tap selects
    int maxClicks = 3;
    bool allowClick = false;
    bool dislodgeRandos = false;   // each tap also breaks off an equal share of all pieces, in their order
    float force = 1;               // the speed of a piece that breaks off
    int emitOnClick = 50;          // sparks, when the geode opens
    std::vector<engine::Ref<RockEventGeodeFragment>> frags;
    engine::Ref<engine::PointLight> innerLight;

    void Init(LteSpawnController_Rock& spawner);
    void HandleClick(RockEventGeodeFragment* clickedRB, const engine::Vector3& clickedPos);   // null: no piece was hit
    void OnBGClick();   // a tap beside the geode falls on any piece but the last
    void Open();
    bool WasOpened() const { return bWasGeodeOpened; }
    static void PlayHitSfx();

    void OnPointerClick(engine::PointerEvent& event) override;

private:
    void Hit(RockEventGeodeFragment& fragment, const engine::Vector3& place);
    void BreakOff(size_t piece);

    engine::Ref<LteSpawnController_Rock> spawner;
    BreakingShell* shell = nullptr;
    FloatObject* floater = nullptr;
    SpinObject* spinner = nullptr;
    engine::ParticleSystem *idleParticles = nullptr, *onClickEffect = nullptr;
    engine::SceneObject* onOpenedEffect = nullptr;
    int clickCount = 0, clicksPerFragment = 0, dislodged = 0;
    float startIntensity = 0;
    bool bWasGeodeOpened = false;
};

// The effect of an opened geode. What is in `permanentContainer` grows from nothing, and stays.
class GeodeOpenEffect final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> permanentContainer;
    engine::Duration permanentScaleDuration = engine::Duration::Seconds(1);
    engine::Easing curve = engine::OutBack;

    void OnStart() override;
};

}   // namespace game
