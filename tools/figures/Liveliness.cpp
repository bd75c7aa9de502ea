/*
 * Works out how far a point of a figure swings with two cycles, the beat and the breath, as sine
 * and cosine parts. The constructor settles which half of the beat each mover takes. StirAt then
 * adds up the swings of the limbs that share the point, of the gaits and of the body, and rounds
 * those sums. The blueprint is held by reference, so it must outlive the object and keep its
 * movers in the same order.
 */
#include "figures/Liveliness.h"

#include <meshoptimizer.h>

using namespace engine;

namespace figures {

namespace {

constexpr Vector3 SIDEWAYS{1, 0, 0}, UP{0, 1, 0}, FORWARD{0, 0, 1};

// Swings by so much, `lag` radians later than the beat or the breath.
void Beat(Stir& stir, const Vector3& by, float lag = 0) {
    // sin(t - lag) is sin(t) * cos(lag) - cos(t) * sin(lag), so swings with different lags can
    // simply be added up in the same two vectors.
    stir.beatSine += by * std::cos(lag);
    stir.beatCosine -= by * std::sin(lag);
}

void Breathe(Stir& stir, const Vector3& by, float lag = 0) {
    stir.breathSine += by * std::cos(lag);
    stir.breathCosine -= by * std::sin(lag);
}

float SideOf(const Mover& mover) { return mover.root.x + mover.tip.x < 0 ? -1 : 1; }

}   // namespace

Liveliness::Liveliness(const Blueprint& blueprint, const BoundingBox& bounds) : blueprint(blueprint), bounds(bounds) {
    // Neighbours take turns: left and right, and each leg and the one before it.
    for (const Mover& mover : blueprint.movers) {
        // Of four legs, the front one at positive x gets 1 and the one behind it -1; at negative x
        // it is -1, then 1, so diagonal legs go together. Movers of other kinds get an entry too,
        // because `turns` is read by the mover's number.
        auto before = std::ranges::count_if(blueprint.movers, [&](const Mover& other) {
            return other.kind == mover.kind && SideOf(other) == SideOf(mover) && other.root.z > mover.root.z;
        });
        turns.push_back(SideOf(mover) * (before % 2 ? -1.f : 1.f));
    }
}

bool Liveliness::OnlyWalks() const {
    return Has(Mover::Kind::Leg) && !Has(Mover::Kind::Wing) && !Has(Mover::Kind::Fin) && blueprint.gaits.empty();
}

Stir Liveliness::StirAt(const Vector3& point, const Skin::Shares& shares) const {
    Stir stir;
    for (auto [form, share] : shares) {
        if (form->mover >= 0) AddLimb(stir, size_t(form->mover), point, share);
    }
    for (const Gait& gait : blueprint.gaits) AddGait(stir, gait, point);
    if (!blueprint.movers.empty() && blueprint.gaits.empty())
        Breathe(stir, Vector3(point.x * 0.022f, (point.y - bounds.min.y) * 0.008f, 0), 1);
    // The minus makes the body sink while the wings rise.
    if (Has(Mover::Kind::Wing)) Beat(stir, UP * bounds.Diagonal() * -0.012f);

    // Fewer digits make a much smaller file.
    for (Vector3* swing : {&stir.beatSine, &stir.beatCosine, &stir.breathSine, &stir.breathCosine}) {
        for (int axis = 0; axis < 3; ++axis) (*swing)[axis] = meshopt_quantizeFloat((*swing)[axis], 7);
    }
    return stir;
}

void Liveliness::AddLimb(Stir& stir, size_t number, const Vector3& point, float share) const {
    const Mover& mover = blueprint.movers[number];
    Vector3 way = mover.tip - mover.root, off = point - mover.root;
    float length = std::max(glm::length(way), 1e-6f), amount = mover.amount * share;
    // `part` is 0 at the root and 1 at the tip; it stays 0 behind the root and stops at 1.3 past
    // the tip. Halfway along a limb of length 2 with an amount of 1, `part` is 0.5 and `out` is 1.
    float part = std::clamp(glm::dot(off, way) / (length * length), 0.f, 1.3f), out = part * length * amount;
    switch (mover.kind) {
        case Mover::Kind::Leg:
            Beat(stir, FORWARD * out * 0.3f * turns[number]);
            stir.lift += out * part * 0.13f * turns[number];
            break;
        case Mover::Kind::Arm:
            Beat(stir, FORWARD * out * -0.26f * turns[number]);
            Breathe(stir, FORWARD * out * 0.025f * turns[number]);
            break;
        case Mover::Kind::Tail:
            // The lag grows towards the tip, so the swing runs down the tail as a wave.
            Breathe(stir, SIDEWAYS * out * part * 0.2f, part * 1.6f);
            Beat(stir, SIDEWAYS * out * part * 0.07f, part * 2);
            break;
        case Mover::Kind::Wing: Beat(stir, UP * std::abs(off.x) * amount * 0.55f, part * 0.8f); break;
        case Mover::Kind::Fin:
            Beat(stir, (std::abs(way.x) > length * 0.3f ? UP + FORWARD * 0.5f : SIDEWAYS) * out * 0.22f, part);
            break;
        case Mover::Kind::Neck: {
            // From 0.8 of the neck onwards the bend is full, so what sits at its end turns as one
            // instead of being sheared.
            float bent = glm::smoothstep(0.f, 0.8f, part) * amount;
            Breathe(stir, glm::cross(UP, off) * bent * 0.12f, 2);
            Breathe(stir, glm::cross(SIDEWAYS, off) * bent * 0.04f, 0.4f);
            Beat(stir, glm::cross(SIDEWAYS, off) * bent * 0.03f, 1);
            break;
        }
        case Mover::Kind::Feeler: {
            float lag = part * 4 + float(number) * 2.4f;
            // A feeler that is nearly upright has almost no cross product with UP, so FORWARD
            // replaces it. The second swing, at a right angle and about a quarter of a cycle
            // later, makes the tip circle.
            Vector3 aside = glm::normalize(glm::cross(way, std::abs(way.y) > length * 0.7f ? FORWARD : UP) + 1e-6f);
            Breathe(stir, aside * out * 0.1f, lag);
            Breathe(stir, glm::cross(aside, way / length) * out * 0.07f, lag + 1.6f);
            break;
        }
    }
}

void Liveliness::AddGait(Stir& stir, const Gait& gait, const Vector3& point) const {
    Vector3 size = glm::max(bounds.Size(), 1e-6f), off = point - bounds.Center(), within = (point - bounds.min) / size;
    float back = 1 - within.z, down = 1 - within.y, amount = gait.amount;
    switch (gait.kind) {
        case Gait::Kind::Swim:
            return Beat(stir, SIDEWAYS * size.z * (0.012f + 0.1f * back * back * back) * amount, back * 4);
        case Gait::Kind::Dive:
            return Beat(stir, UP * size.z * (0.01f + 0.08f * back * back * back) * amount, back * 3.5f);
        case Gait::Kind::Slither: return Beat(stir, SIDEWAYS * size.z * (0.02f + 0.04f * back) * amount, back * 11);
        case Gait::Kind::Pulse:
            Beat(stir, Vector3(off.x, 0, off.z) * 0.16f * glm::smoothstep(0.f, 0.35f, down) * amount, down * 6);
            return Beat(stir, UP * size.y * 0.025f * amount, 2.5f + down);
        case Gait::Kind::Wobble:
            Breathe(stir, off * Vector3(0.04f, -0.04f, 0.02f) * amount, within.z * 3);
            return Beat(stir, off * 0.022f * amount, (within.x + within.y * 1.4f + within.z * 0.8f) * 6);
        case Gait::Kind::Sway:
            // The square of the height keeps the foot still: halfway up, the swing is a quarter of
            // that at the top.
            Breathe(stir, Vector3(0.9f, 0, 0.4f) * size.y * within.y * within.y * 0.03f * amount, within.x * 1.5f);
            return Beat(stir, Vector3(0.3f, 0.4f, 0.8f) * size.y * within.y * within.y * 0.005f * amount,
                        (within.x + within.z) * 7);
        case Gait::Kind::Hover: return Breathe(stir, UP * glm::length(size) * 0.025f * amount);
    }
}

}   // namespace figures
