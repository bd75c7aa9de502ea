#pragma once

#include "engine/render/Mesh.h"
#include "figures/Blueprint.h"
#include "figures/Skin.h"

namespace figures {

// How each place of a figure moves without a clip.
class Liveliness {
public:
    Liveliness(const Blueprint& blueprint, const BoundingBox& bounds);

    bool IsAlive() const { return !blueprint.movers.empty() || !blueprint.gaits.empty(); }
    bool OnlyWalks() const;   // a figure that only walks has a reason to stand still

    // How a point moves that these forms share.
    engine::Stir StirAt(const Vector3& point, const Skin::Shares& shares) const;

private:
    void AddLimb(engine::Stir& stir, size_t mover, const Vector3& point, float share) const;
    void AddGait(engine::Stir& stir, const Gait& gait, const Vector3& point) const;
    bool Has(Mover::Kind kind) const { return std::ranges::count(blueprint.movers, kind, &Mover::kind) > 0; }

    const Blueprint& blueprint;
    BoundingBox bounds;
    std::vector<float> turns;   // 1 or -1 for each leg and arm: the half of the beat in which it goes forward
};

}   // namespace figures
