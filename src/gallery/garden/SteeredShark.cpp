/*
 * Runs the shark from two loops: each frame turns input into steering values, animator parameters
 * and attacks, and each fixed step moves the body by those values. An attack takes a detour: the
 * key only starts an animation, whose events switch on the jaws and the meat trigger. Damage,
 * healing and the pull on meat then follow from triggers that begin to overlap, through OnEntry. A
 * shark whose health runs out leaves meat, which drifts until a meat trigger draws it in.
 */
#include "gallery/garden/SteeredShark.h"

#include "engine/animation/Animator.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

namespace {

// Calls back with the other object whenever the listener's collider and another begin to overlap, and one of them is a
// trigger.
void OnEntry(Component& listener, std::function<void(SceneObject&)> call) {
    // The listener needs a collider beside it. Only the beginning counts, so an overlap that lasts
    // calls back once.
    listener.Get<Collider>()->OnContact.Connect(&listener, [call = std::move(call)](const Contact& contact) {
        if (contact.phase == Contact::Phase::Begin && contact.isTrigger && contact.other) call(contact.other->object());
    });
}

void LetDrift(RigidBody& body) {
    body.usesGravity = false;
    body.linearDamping = body.angularDamping = 1;
}

float Axis(Key less, Key more) { return float(input().IsDown(more)) - float(input().IsDown(less)); }
// The share is held between 0 and 1, so a long frame ends at the goal and not beyond it.
float Towards(float value, float goal, float share) { return glm::mix(value, goal, std::clamp(share, 0.f, 1.f)); }

}   // namespace

void PlayerStats::ReduceHealt(int damage) {
    CurrentHealt = std::max(CurrentHealt - damage, 0);
    // A second bite on a shark that is already destroyed must not scatter its meat again.
    if (CurrentHealt > 0 || object().IsDestroyed()) return;
    Random& dice = engine::random();
    // The meat of a shark that another holds in its jaws is left in the water, not in the jaws.
    SceneObject* water = object().Parent();
    while (const auto* carrier = water->GetInParents<PlayerStats>()) water = carrier->object().Parent();
    // What it holds in its own jaws gets free.
    for (const PlayerStats* caught : object().GetAllInChildren<PlayerStats>(Inactive::Include)) {
        // The search also finds this shark itself, which must not be moved.
        if (caught != this) caught->object().SetParent(water);
    }
    for (const Template& meat : meatObjArray) {
        Vector3 aside(dice.Range(1.0, 2.0), dice.Range(1.0, 3.0), dice.Range(1.0, 3.0));
        if (meat) meat.Make(*water).SetWorldPosition(object().WorldPosition() + aside);
    }
    object().Destroy();
}

// The jaws are inactive between bites, so the search must include inactive objects. A PlayerStats
// above them is required.
PlayerStats& BiteDectector::Stats() const { return *object().GetInParents<PlayerStats>(Inactive::Include); }

void BiteDectector::OnCreate() {
    OnEntry(*this, [this](const SceneObject& other) {
        if (const auto* meat = other.Get<Meat>()) Stats().AddHealt(meat->meatPoint);
    });
}

void Meat::OnCreate() {
    LetDrift(*Get<RigidBody>());
    OnEntry(*this, [this](SceneObject& other) {
        if (other.Get<MeatDetector>()) biteObj = other;
    });
}

void Meat::OnFixedStep() {
    if (!biteObj) return;
    Vector3 way = biteObj->WorldPosition() - object().WorldPosition();
    // The step never passes the goal. From 1.1 away it covers 0.4, and the 0.7 left is below 0.8,
    // so the meat is gone.
    float step = std::min(glm::length(way), distToHitSpeed);
    object().SetWorldPosition(object().WorldPosition() + DirectionOf(way) * step);
    if (glm::length(way) - step < distToDestroyBite) object().Destroy();
}

void BiteAttacker::OnCreate() {
    OnEntry(*this, [this](SceneObject& other) {
        // Prey that leaves stays listed, and prey that comes back is listed twice, until
        // ClearPreyList.
        if (other.tag == "Prey") preyList.emplace_back(other);
    });
}

// -- The shark

void SharkController::OnStart() {
    sharkAnim = Get<Animator>();
    sharkRb = Get<RigidBody>();
    LetDrift(*sharkRb);
    sharkRb->turnFreedom.z = 0;
    DisableAttack();
    sharkAnim->On("DoIdle", this, [this](const std::string&) { DoIdle(); });
    sharkAnim->On("AttackEvent", this, [this](const std::string&) { AttackEvent(); });
    sharkAnim->On("AttackSqueeze", this, [this](const std::string&) { AttackSqueeze(); });
    sharkAnim->On("AttackSharkWhale", this, [this](const std::string&) { AttackSharkWhale(); });
    OnEntry(*this, [this](const SceneObject& other) {
        const auto* jaws = other.Get<BiteDectector>();
        // The shark's own jaws may touch its body too, and must not bite it.
        if (jaws && &jaws->Stats() != Get<PlayerStats>()) OnBitten(*jaws);
    });
}

void SharkController::OnFrame() {
    ReadSteering();
    // Needs the steering of this frame, and sets `isMoving` for the fixed steps.
    AnimatorStateMachine();
    if (!disableAttacking) Attacking();
}

void SharkController::OnFixedStep() {
    if (!sharkRb) return;
    AutoXZalign();
    if (!disableSwimming) Locomotion();
}

void SharkController::ReadSteering() {
    constexpr float BY_KEY = 0.4f, BY_PIXEL = 0.01f;
    forward = Axis(Key::S, Key::W);
    // In the first frame there is no earlier position, so the mouse counts as unmoved.
    Vector2 mouse = input().MousePosition(), moved = mouse - lastMouse.value_or(mouse);
    lastMouse = mouse;
    if (!mouseRotationControlled) {
        yaw = Axis(Key::A, Key::D) * BY_KEY;
        pitch = Axis(Key::Down, Key::Up) * BY_KEY;
        roll = Axis(Key::Q, Key::E) * BY_KEY;
    } else if (righMousePressedToRotate && !input().IsDown(RIGHT_BUTTON)) {
        yaw = Towards(yaw, 0, rotateStopMultMouse * FrameTime::Scaled());
        pitch = Towards(pitch, 0, rotateStopMultMouse * FrameTime::Scaled());
    } else {
        // Movement adds up: 30 pixels to the right add 0.3, and a mouse at rest keeps the turn it
        // has.
        yaw = std::clamp(yaw + moved.x * BY_PIXEL, -1.f, 1.f);
        pitch = std::clamp(pitch - moved.y * BY_PIXEL, -1.f, 1.f);
    }
}

void SharkController::AnimatorStateMachine() {
    constexpr float NOTICED = 0.1f;
    isMoving = std::max({std::abs(forward), std::abs(yaw), std::abs(pitch)}) > NOTICED;
    isRolling = rollSpeed > 0 && std::abs(roll) > NOTICED;
    bool hurries = input().IsDown(Key::LeftShift) && std::abs(forward) > NOTICED;
    float share = normalToShiftVelocityTime * FrameTime::Scaled();
    animatorVelocity = Towards(animatorVelocity, hurries ? animatorVelocityWithShift : 1, share);
    actualForward = hurries ? Towards(actualForward, forwardShiftMaxSpeed, share)
                            : Towards(actualForward, forward, normalToShiftVelocityTime);
    sharkAnim->SetFloat("direction", yaw);
    sharkAnim->SetFloat("pitch", pitch);
    if (rollSpeed > 0) sharkAnim->SetFloat("roll", roll);
    sharkAnim->SetBool("isMoving", isMoving);
    sharkAnim->SetBool("isRolling", isRolling);
    sharkAnim->SetFloat("velocity", animatorVelocity);
}

void SharkController::Locomotion() const {
    constexpr float STEEPEST = 45;
    if (!isMoving && !isRolling) {
        sharkRb->velocity *= 1 - float(Clocks::FIXED_STEP);
        return;
    }
    Quaternion now = object().WorldRotation();
    object().SetWorldPosition(object().WorldPosition() + now * Z_AXIS * actualForward * swimmingSpeedMult);
    if (!mouseRotationControlled) {
        Vector3 turn(pitch * pitchSpeed, yaw * yawSpeed, -roll * rollSpeed);
        // Multiplying on the right turns the shark about its own axes. A yaw key gives 0.4 * 1.2 *
        // 4 = 1.92 degrees a step.
        return object().SetWorldRotation(now * Euler(turn * rotateShiftMultKeyboard));
    }
    Vector3 wanted = EulerAngles(now * Euler(Vector3(pitch, yaw, 0) * rotateShiftMultMouse));
    // The z angle is dropped to keep the shark from rolling, and only 0.6 of the way is turned at
    // once.
    Vector3 angles = EulerAngles(glm::slerp(now, Euler({wanted.x, wanted.y, 0}), 0.6f));
    // Angles run from 0 to 360, so the two sides are limited apart: 60 becomes 45, and 300, which
    // is -60, becomes 315.
    angles.x = angles.x < 180 ? std::min(angles.x, STEEPEST) : std::max(angles.x, 360 - STEEPEST);
    object().SetWorldRotation(Euler(angles));
}

void SharkController::AutoXZalign() const {
    if (!autoPitchRollAlign || isMoving) return;
    Quaternion now = object().WorldRotation();
    // Levels a resting shark by a tenth of what is left in each step, by default, and keeps its
    // heading.
    object().SetWorldRotation(glm::slerp(now, Euler({0, EulerAngles(now).y, 0}), autoPitchRollSpeed));
}

void SharkController::DoIdle() {
    sharkAnim->SetBool("doIdle", false);
    // At 0.2, one call in five goes on to start another idle, after up to 2 s.
    if (!engine::random().Chance(idleChangeProbability)) return;
    CallLater(*this, Duration::Seconds(engine::random().Range(0.0, 2.0)), [this] {
        sharkAnim->SetBool("doIdle", true);
        sharkAnim->SetInteger("idleRandom", engine::random().Range(1, idleCountAnim));
    });
}

// -- Bites

void SharkController::Attacking() {
    bool isHeld = input().IsDown(Key::Space) || input().IsDown(LEFT_BUTTON);
    bool isNew = input().WasPressed(Key::Space) || std::ranges::any_of(input().Events(), [](const InputEvent& event) {
                     return event.kind == InputEvent::PointerDown && event.pointer == LEFT_BUTTON;
                 });
    if (isNew && isWhaleShark) {
        timeStartAbsorb = clocks().Time();
    } else if (isNew) {
        sharkAnim->SetTrigger("isAttackingTrigger");
        sharkAnim->SetInteger("attackIndex", engine::random().Range(0, attackAnimation + 1));
    }
    // Pressed at 10 s and held, a whale shark sucks until 12 s, and needs a new press to go on.
    sharkAnim->SetBool("isAttacking", isHeld && !(isWhaleShark && clocks().Time() - timeStartAbsorb > timeAbsorbing));
}

void SharkController::AttackEvent() {
    // The flag is set before the jaws appear, because OnBitten reads it to choose the damage.
    biteDetector->Get<BiteDectector>()->Baiting = true;
    biteDetector->SetActive(true);
    meatDetector->SetActive(true);
    CallLater(*this, 0.1_s, [this] { DisableAttack(); });
}

void SharkController::AttackSqueeze() {
    biteDetector->Get<BiteDectector>()->BaitSqueezing = true;
    biteDetector->SetActive(true);
    CallLater(*this, 0.2_s, [this] { DisableAttack(); });
}

void SharkController::DisableAttack() const {
    BiteDectector& jaws = *biteDetector->Get<BiteDectector>();
    jaws.Baiting = jaws.BaitSqueezing = false;
    biteDetector->SetActive(false);
    meatDetector->SetActive(false);
}

void SharkController::OnBitten(const BiteDectector& attacker) {
    // A bite within 0.2 s of the last one that counted brings neither damage nor holding.
    if (recovering.IsRunning()) return;
    recovering = CallLater(*this, 0.2_s, [] {});
    // Comes before the damage, which may destroy this shark.
    if (allowParentToAttacker) ParentToAttacker(attacker);
    if (isInmortal) return;
    if (attacker.Baiting) Get<PlayerStats>()->ReduceHealt(attacker.GetDamage());
    else if (attacker.BaitSqueezing) Get<PlayerStats>()->ReduceHealt(attacker.GetDamageWithSqueeze());
}

// An attacker that is no lighter sometimes holds this shark in its jaws for a moment.
void SharkController::ParentToAttacker(const BiteDectector& attacker) {
    const auto* carrier = attacker.Stats().Get<SharkController>();
    if (!carrier || !carrier->biteParent || attacker.Stats().Weight < Get<PlayerStats>()->Weight) return;
    // At 0.8, one bite in five holds. An attacker that hangs below this shark can't also carry it,
    // or each would be the other's parent.
    if (engine::random().Chance(chanceToLetGo) || carrier->object().IsChildOf(object())) return;
    Ref<SceneObject> water = object().Parent();
    object().SetParent(carrier->biteParent.Get());
    CallLater(*this, 0.2_s, [this, water] { object().SetParent(water.Get()); });
}

}   // namespace game
