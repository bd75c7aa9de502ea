#pragma once

#include "engine/base/Vector.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"

namespace engine {
class Animator;
class RigidBody;
}   // namespace engine

// A small game: a shark that the player steers bites others, is bitten, and eats what is left of them.
namespace game {

// The health, bite and weight of one shark. At a health of 0 the shark falls into pieces of meat.
class PlayerStats final : public engine::Component {
public:
    int Damage = 5, DamageWithSqueeze = 10, MaxHealt = 100, CurrentHealt = 50, Weight = 20;
    std::vector<engine::Template> meatObjArray;

    void AddHealt(int meatPoint) { CurrentHealt = std::clamp(CurrentHealt + meatPoint, 0, MaxHealt); }
    void ReduceHealt(int damage);
};

// The jaws: a trigger below a shark, which is there while the shark bites. Meat that comes into the jaws heals.
class BiteDectector final : public engine::Component {
public:
    bool Baiting = false, BaitSqueezing = false;

    PlayerStats& Stats() const;
    int GetDamage() const { return Stats().Damage; }
    int GetDamageWithSqueeze() const { return Stats().DamageWithSqueeze; }

    void OnCreate() override;
};

// A trigger that draws meat to itself.
class MeatDetector final : public engine::Component {};

class Meat final : public engine::Component {
public:
    float distToDestroyBite = 0.8f, distToHitSpeed = 0.4f;   // `distToHitSpeed` is the way in a fixed step
    int meatPoint = 5;

    void OnCreate() override;
    void OnFixedStep() override;

private:
    engine::Ref<engine::SceneObject> biteObj;
};

// A trigger that notes all prey that comes into it.
class BiteAttacker final : public engine::Component {
public:
    std::vector<engine::Ref<engine::SceneObject>> preyList;
    void ClearPreyList() { preyList.clear(); }

    void OnCreate() override;
};

// Steers a shark. This component stands beside an animator, a rigid body and the shark's PlayerStats. W and S swim,
// Shift hurries, and Space or the left button bite; the mouse steers while its right button is down, or else A and D,
// the arrows up and down, and Q and E.
class SharkController final : public engine::Component {
public:
    bool disableSwimming = false, disableAttacking = false, isInmortal = false;
    float swimmingSpeedMult = 0.15f, forwardShiftMaxSpeed = 2, animatorVelocityWithShift = 2.2f;
    float normalToShiftVelocityTime = 5;
    bool autoPitchRollAlign = true;
    float autoPitchRollSpeed = 0.1f, idleChangeProbability = 0.2f;
    int idleCountAnim = 4;
    float yawSpeed = 1.2f, rollSpeed = 1.2f, pitchSpeed = 1.2f, rotateShiftMultKeyboard = 4;
    bool mouseRotationControlled = true, righMousePressedToRotate = true;
    float rotateShiftMultMouse = 4, rotateStopMultMouse = 4;

    engine::Ref<engine::SceneObject> biteDetector, meatDetector;
    engine::Ref<engine::SceneObject> biteParent;   // where the shark holds another that it has caught
    int attackAnimation = 2;                       // the highest number among the animations of an attack
    bool allowParentToAttacker = true;
    float chanceToLetGo = 0.8f;
    bool isWhaleShark = false;   // a whale shark doesn't bite, but sucks in for up to `timeAbsorbing` seconds
    float timeAbsorbing = 2;

    // The events of the shark's animation clips call these.
    void DoIdle();
    void AttackEvent();
    void AttackSqueeze();
    void AttackSharkWhale() const { meatDetector->SetActive(true); }

    void OnBitten(const BiteDectector& attacker);

    void OnStart() override;
    void OnFrame() override;
    void OnFixedStep() override;

private:
    void ReadSteering();
    void AnimatorStateMachine();
    void Attacking();
    void DisableAttack() const;
    void ParentToAttacker(const BiteDectector& attacker);
    void Locomotion() const;
    void AutoXZalign() const;

    engine::Ref<engine::Animator> sharkAnim;
    engine::Ref<engine::RigidBody> sharkRb;
    float forward = 0, actualForward = 0, yaw = 0, pitch = 0, roll = 0, animatorVelocity = 1;
    bool isMoving = false, isRolling = false;
    double timeStartAbsorb = 0;
    std::optional<engine::Vector2> lastMouse;
    engine::Tween recovering;   // the time after a bite, in which no other bite counts
};

}   // namespace game
