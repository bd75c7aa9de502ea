/*
 * Runs the coin's flip from the push to the result, along with the cups and the ceiling that react
 * to it. FlipCoin wakes the body and pushes it, PhysicsUpdateFrame then watches for the fall, for
 * leaving the garden and for rest, and CheckFlipStatus reveals the side and ends the flip. The
 * manager hears of the beginning, the descent and the end, and moves the camera accordingly. Init
 * must run before the coin can be flipped, since it finds the manager and the scale.
 */
#include "tree/gardens/coin/CoinFlipCoin.h"

#include "engine/base/Random.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ManualPhysics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Particles.h"
#include "engine/render/Screen.h"
#include "text/LocalizedUiText.h"
#include "tree/gardens/coin/CoinFlipManager.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"

using namespace engine;

namespace game {

namespace {

// The gap around zero is kept on both sides: 0.6 and 1 give a value from 0.6 to 1 or from -1 to
// -0.6.
float EitherWay(double least, double most) {
    return float(engine::random().Range(least, most)) * (engine::random().Chance(0.5) ? 1 : -1);
}

// The coin in a contact; null unless the contact is with the coin's solid form.
CoinFlipCoin* CoinOf(const Contact& contact) {
    auto* coin = contact.other ? contact.other->object().GetInParents<CoinFlipCoin>() : nullptr;
    // The coin also has a collider for taps, which must not count as a second coin in the same
    // place.
    return coin && coin->coinCollider == contact.other ? coin : nullptr;
}

}   // namespace

void CoinFlipCoin::Init() {
    manager = object().GetInParents<CoinFlipManager>();
    worldScale = manager->WorldScale();
    defaultCoinPos = object().Position();
    // ApplyGravity takes over, with a pull that grows with the play area.
    rb->usesGravity = false;
    rb->isContinuous = true;
    rb->maxAngularSpeed = 100;
    rb->sleepSpeed *= worldScale;
    rb->OnContact.Connect(this, [this](const Contact& contact) {
        if (!contact.isTrigger && contact.phase != Contact::Phase::End) lastContactTime = clocks().Time();
    });
    ResetCoinPosition();
}

void CoinFlipCoin::OnEnable() {
    physicsDriver = object().GetInParents<ManualPhysics>();
    hooks[0] = ManualPhysics::onPhysics.Connect([this] { PhysicsUpdateFrame(); });
    hooks[1] = physicsDriver->beforeSimulation.Connect([this] { ApplyGravity(); });
}

void CoinFlipCoin::ToggleColliders(bool on) const {
    coinCollider->SetEnabled(on);
    triggerCollider->SetEnabled(on);
}

void CoinFlipCoin::ApplyGravity() const {
    // A sleeping coin gets no force, so that it can stay asleep, which CheckFlipStatus takes as
    // settled.
    if (manager && !rb->isKinematic && !rb->IsSleeping())
        rb->AddForce(physicsDriver->customGravity * worldScale, ForceMode::Acceleration);
}

// The stored place is relative to the parent, so home moves along when the table does.
Vector3 CoinFlipCoin::Home() const { return Vector3(object().Parent()->WorldMatrix() * Vector4(defaultCoinPos, 1)); }

bool CoinFlipCoin::IsHeadsUp() const { return (object().WorldRotation() * Z_AXIS).y < 0; }

// -- A flip

void CoinFlipCoin::OnPointerClick(PointerEvent& event) {
    // Pushes the coin away from the finger: a tap 0.1 to the right of its centre gives a drift of
    // 0.36 to the left.
    FlipCoin((object().WorldPosition() - event.worldPosition) * 3.6f);
}

void CoinFlipCoin::FlipCoin(const Vector3& pos) {
    // Forces don't move a kinematic body, so this must come before the pushes.
    rb->isKinematic = false;
    isFlipping = true, inDescent = false;
    // Means no contact since the start, which counts as airborne until the coin touches something.
    lastContactTime = -INFINITY;
    RestartSettling();
    lastPositionY = object().Position().y;
    rb->velocity *= 0.7f;
    rb->angularVelocity = Vector3(0);
    // A random side is up at the start. This choice alone makes the flip fair, however the coin tumbles.
    if (engine::random().Chance(0.5)) object().SetRotation(object().Rotation() * AboutAxis(X_AXIS, 180));

    // The push acts beside the centre, which makes the coin tumble. The offset along z is at least
    // 0.07 before scaling, so some spin is assured.
    Vector3 thumb(EitherWay(0, 0.015) * xPosScale, 0.1f, EitherWay(0.07, 0.1) * zPosScale);
    rb->AddForceAt(Y_AXIS * flipStrength * worldScale, object().WorldPosition() + thumb * worldScale,
                   ForceMode::Impulse);
    rb->AddForce({pos.x, 0, pos.z}, ForceMode::VelocityChange);
    // Scaled twice because torque is force times lever. The push above also scales both.
    rb->AddTorque(Y_AXIS * EitherWay(0.6, 1) * torqueAmt * worldScale * worldScale, ForceMode::Impulse);
    manager->FlipBegan();
}

void CoinFlipCoin::PhysicsUpdateFrame() {
    if (!manager || rb->isKinematic) return;
    // Returns before the height is stored below, because the reset has already set it to home.
    if (manager->HasFallenBelowGarden(object().WorldPosition(), Home())) return FellOutOfBounds();
    if (isFlipping) {
        if (object().Position().y < lastPositionY - 0.001f) StartDescent();
        CheckFlipStatus();
    }
    lastPositionY = object().Position().y;
}

void CoinFlipCoin::StartDescent() {
    // Both the ceiling and the falling height can report the descent. The first one counts, and
    // the manager hears of it once per flip.
    if (!isFlipping || std::exchange(inDescent, true)) return;
    ToggleColliders(true);
    manager->BeginDescent();
}

void CoinFlipCoin::RestartSettling() {
    settledTime = 0;
    settlePosition = object().WorldPosition();
    settleRotation = object().WorldRotation();
}

void CoinFlipCoin::CheckFlipStatus() {
    constexpr double NO_CONTACT = 0.2, STILL_FOR = 0.65;   // in seconds
    constexpr float SHIFT = 0.08f, TURN = 5, FLAT = 0.5f;
    // A coin that slept until this flip wakes with the next step, which may not have come yet.
    bool isAsleep = rb->IsSleeping() && lastContactTime > -INFINITY;
    bool isAirborne = !isAsleep && clocks().Time() - lastContactTime > NO_CONTACT;
    // A rotation and its negated quaternion are the same turn, hence the absolute value. The cap
    // at 1 keeps rounding from making acos return NaN.
    float alike = std::min(std::abs(glm::dot(object().WorldRotation(), settleRotation)), 1.f);
    // Compares with the pose at the last restart, not with the last frame, so a slow slide adds up
    // and is noticed.
    bool hasMoved = glm::distance(object().WorldPosition(), settlePosition) > SHIFT * worldScale ||
                    glm::degrees(2 * std::acos(alike)) > TURN;
    if (isAirborne || hasMoved) return RestartSettling();

    settledTime += clocks().DeltaTime();
    if (!isAsleep && settledTime < STILL_FOR) return;
    // Above 0.5, the coin's axis is within 60 degrees of upright. A coin leaning at 70 degrees
    // gives about 0.34: the flip ends with no side shown and the streak unchanged.
    if (std::abs((object().WorldRotation() * Z_AXIS).y) > FLAT) RevealHeadsOrTails(IsHeadsUp());
    ResetFlip();
}

void CoinFlipCoin::RevealHeadsOrTails(bool isHeads) {
    int inARow = streak.Count(isHeads);
    std::string side = LocalizedUiText::Get(isHeads ? "w_heads" : "w_tails");
    if (inARow >= 2) side = LocalizedUiText::Format("coin_flip_streak", side, inARow);
    ui().Popups->ShowFloatingPopup(fmt::format("<size=200%><color=yellow>{}</color></size>", side),
                                   Vector2(screen().width / 2, float(screen().height) * 0.6f));
}

void CoinFlipCoin::ResetFlip() {
    isFlipping = false;
    manager->FlipEnded();
}

void CoinFlipCoin::ResetCoinPosition() {
    rb->velocity = rb->angularVelocity = Vector3(0);
    // Holds the coin at home: gravity and the frame check both skip a kinematic body until
    // FlipCoin releases it.
    rb->isKinematic = true;
    object().SetPosition(defaultCoinPos);
    object().SetRotation(Euler({90, 0, 0}));
    isFlipping = inDescent = false;
    lastContactTime = -INFINITY;
    RestartSettling();
    lastPositionY = defaultCoinPos.y;
}

void CoinFlipCoin::FellOutOfBounds() {
    // Tells the manager that the flip is over, though no side is revealed.
    ResetFlip();
    ResetCoinPosition();
}

// -- Cups and ceiling

void CoinFlipCupTrigger::OnCreate() {
    Get<Collider>()->OnContact.Connect(this, [this](const Contact& contact) {
        CoinFlipCoin* coin = CoinOf(contact);
        if (contact.phase == Contact::Phase::End && coin && coinInCup == coin) Clear();
        if (contact.phase != Contact::Phase::Begin || !coin || coinInCup == coin) return;
        coinInCup = coin;
        tapCollider->SetEnabled(true);
        // A coin that leaves at 10.0 s and returns at 10.3 s is registered again, but gets no
        // confetti before 10.5 s.
        if (clocks().RealTime() >= confettiAllowedAt) pfx->Play();
    });
}

void CoinFlipCupTrigger::OnFrame() {
    // Lets go of a coin that was switched off or sent home, without relying on an End contact.
    if (coinInCup && (!coinInCup->coinCollider->IsActive() || coinInCup->rb->isKinematic)) Clear();
}

void CoinFlipCupTrigger::OnDisable() {
    Clear();
    // Must follow Clear, which has just started a new cooldown.
    confettiAllowedAt = 0;
}

void CoinFlipCupTrigger::Clear() {
    coinInCup = nullptr;
    if (tapCollider) tapCollider->SetEnabled(false);
    confettiAllowedAt = clocks().RealTime() + ConfettiCooldown;
}

void CoinFlipCupTrigger::TossCoinOut() {
    // Drops a coin that has gone since the last frame, so it isn't tossed from its home.
    OnFrame();
    if (!coinInCup) return;
    // Taken before Clear, which empties coinInCup.
    CoinFlipCoin& coin = *coinInCup;
    Clear();
    coin.rb->velocity = coin.rb->angularVelocity = Vector3(0);
    Vector3 homewards = DirectionOf((coin.Home() - coin.object().WorldPosition()) * Vector3(1, 0, 1));
    coin.FlipCoin(homewards * coin.WorldScale() * 2.5f);
}

void CoinFlipCeilingTrigger::OnCreate() {
    Get<Collider>()->OnContact.Connect(this, [](const Contact& contact) {
        // StartDescent ignores a coin that isn't flipping or is already descending, so no check is
        // needed here.
        if (CoinFlipCoin* coin = CoinOf(contact); coin && contact.phase == Contact::Phase::Begin) coin->StartDescent();
    });
}

}   // namespace game
