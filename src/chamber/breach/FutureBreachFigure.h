#pragma once

#include "chamber/breach/FutureBreachPieces.h"

namespace game {

// All that one sees of the breach: a cut stone of nine facets in three layers, held by a red skin, and behind that the
// light of the future. It lies flat in the tree, and is some eight units wide.
struct FutureBreachFigure {
    enum Place { N, E, S, W, C, NE, SE, SW, NW, PLACES };
    enum Depth { L3, L2, L1, DEPTHS };   // from the outside in

    // The stone goes below `holder`, the light that stays after the ending below `lasting`.
    static FutureBreachFigure Build(engine::SceneObject& holder, engine::SceneObject& lasting);
    std::optional<std::string> MissingPiece() const;   // besides layers and cells

    std::array<engine::Ref<FutureBreachCell>, PLACES> cells;
    std::array<engine::Ref<FutureBreachLayer>, DEPTHS> layers;
    engine::Ref<engine::SceneObject> spinContainer;   // holds all cells

    engine::Ref<engine::ParticleSystem> spikeParticles, redBGParticles;
    engine::Ref<engine::ParticleSystem> membraneParticles, membraneParticlesLine;   // emitted by taps
    engine::Ref<engine::ParticleSystem> membraneParticlesL, membraneParticlesR;     // drift along the skin's edges

    engine::Ref<engine::SceneObject> sparkleDiamond;
    engine::Ref<FutureBreachLine> vBreachLine, lMembrane, rMembrane;
    engine::Ref<engine::MeshRenderer> redBG_L, redBG_R, redGlow;
    engine::Ref<engine::MeshRenderer> futureLine, futureGlow, futureShimmer;
};

}   // namespace game
