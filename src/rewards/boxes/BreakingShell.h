#pragma once

#include "engine/render/Camera.h"

namespace game {

// What a stone is made of, outside and inside.
struct ShellLook {
    engine::Color rock, vein;   // the colours of the crust, and of the veins in it
    engine::Color crystal;      // the colour of the crystals inside, and of their light
    engine::Vector3 size{1, 1, 1};
    float lumps = 0.16f;
    int fineness = 3;   // each further step divides a facet into four
    int spikes = 0;     // crystals that stand out of the crust
    float gloss = 0;
    uint64_t seed = 1;
};

// A hollow stone with a cluster of crystals in it, about two units across. Its crust is in pieces, which hold together
// until they are released and then fall as rigid bodies. The first ones face the viewer, who looks along z.
class BreakingShell final : public engine::Component {
public:
    static constexpr size_t OUTER_PIECES = 9;

    static BreakingShell& Add(engine::SceneObject& parent, const ShellLook& look);

    // Where a ray meets the crust, if the piece there still holds.
    struct Hit {
        size_t piece;
        engine::Vector3 place;   // in the world
    };
    std::optional<Hit> Meet(const engine::Ray& ray) const;
    engine::Vector3 MiddleOf(size_t piece) const;   // in the world
    engine::SceneObject& PieceObject(size_t piece) const { return *outer[piece].object; }
    bool IsReleased(size_t piece) const;

    // The piece flies off at this speed, and becomes a child of the shell's parent. A loose piece gets another push.
    void Release(size_t piece, float speed);
    void ReleaseAll(float speed);   // releases the crystals, too
    // How brightly the inside shines, from 0 to 1. The cracks open as the light grows.
    void SetGlow(float glow);

private:
    struct Piece {
        engine::SceneObject* object;
        engine::Vector3 outwards;
    };
    void Throw(const Piece& piece, float speed);

    std::vector<Piece> outer, inner;
    engine::Color light;
    std::shared_ptr<engine::Material> lining;
};

}   // namespace game
