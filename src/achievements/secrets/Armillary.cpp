/*
 * Builds a sphere of nested rings and marks an achievement when all of them spin at once. A tap
 * starts the ring's tween, which also serves as its clicked state, and then lets the trigger above
 * check every ring. As each spin ends by itself, the last ring must be tapped before the first one
 * stops.
 */
#include "achievements/secrets/Armillary.h"

#include <numbers>

#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"

using namespace engine;

namespace game {

namespace {

constexpr int RINGS = 3;

// Taps are taken by beads along the ring instead of one box, so that the inner rings can be reached through the gaps.
void AddRingTouch(SceneObject& ring) {
    // Twenty beads on a ring of radius 1 stand 18 degrees apart, about 0.31 between centres. Two
    // radii make 0.34, so neighbours just overlap and leave no hole.
    constexpr int BEADS = 20;
    for (int i = 0; i < BEADS; ++i) {
        float angle = 2 * std::numbers::pi_v<float> * float(i) / BEADS;
        ring.Add<SphereCollider>([&](SphereCollider& bead) {
            bead.center = {std::cos(angle), std::sin(angle), 0};
            bead.radius = 0.17f;
        });
    }
}

}   // namespace

void Armillary::OnPointerClick(PointerEvent&) {
    if (inClickedState()) return;
    AudioController::getSingleton().PlaySfx("secret_armillary"_sound);
    spinning = Drive(*this, spinDuration, [this, outer = piece1->Rotation(), inner = piece2->Rotation()](float way) {
                   // The default of 720 degrees is two full turns, so both pieces end in the
                   // rotation they started from.
                   float angle = glm::radians(angleRotate * way);
                   piece1->SetRotation(outer * glm::angleAxis(angle, Y_AXIS));
                   piece2->SetRotation(inner * glm::angleAxis(-angle, Z_AXIS));
               }).Ease(OutCirc);
    // Comes after the tween is started, or this ring would not count as spinning.
    if (auto* trigger = object().GetInParents<ArmillaryTrigger>()) trigger->OnArmillaryUpdate();
}

void ArmillaryTrigger::Build(SceneObject& object) {
    AddFigure(object, "secrets/armillary");
    for (int i = 0; i < RINGS; ++i) {
        SceneObject& ring = object.AddChild(fmt::format("ring {}", i + 1));
        ring.SetPosition({0, 1.15f, 0});
        ring.SetRotation(Euler({0, 22.f * float(i), 23.f * float(i)}));
        ring.SetScale(0.72f - 0.2f * float(i));
        SceneObject& band = AddFigure(ring, "secrets/armillary_ring");
        AddRingTouch(ring);
        ring.Add<Armillary>([&](Armillary& spun) {
            spun.piece1 = ring;
            spun.piece2 = band;
        });
    }
    object.Add<ArmillaryTrigger>();
}

void ArmillaryTrigger::OnArmillaryUpdate() {
    if (!std::ranges::all_of(object().GetAllInChildren<Armillary>(), &Armillary::inClickedState)) return;
    CallLater(*this, 0.5_s, [] { Achievement::Mark("achievement_armillary"_id); });
}

}   // namespace game
