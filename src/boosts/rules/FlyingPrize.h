#pragma once

#include "core/Cry.h"
#include "engine/base/Event.h"

namespace game {

// A golden thing that pays some minutes of income, once. A common prize pays a part of that when it is tapped; a rare
// prize lets the player choose.
class FlyingPrize {
public:
    enum class Kind {
        ADSuperCell,         // the quantum charge of a garden
        AdSuperCellTree,     // the quantum charge that floats across the tree of the main simulation, or of an event
        ADSuperCellOrbit,    // the golden asteroid among the planets of the Beyond
        AD_FlyingAsteroid,   // the golden asteroid that crosses the Beyond's tree
        AD_FlyingDino,
    };
    // The golden asteroid pays so many times as much for an interlude or a Varadodiz.
    static constexpr double ASTEROID_FACTOR = 4;

    explicit FlyingPrize(Kind kind);

    const Kind kind;
    double chance;   // drawn when the prize is made: the player who skips its panel finds it as rare as before
    double rareChance;
    double rareMultiplier = 1;   // a factor on what prizes pay that cross the tree of the Beyond

    bool IsCharge() const { return kind == Kind::ADSuperCell || kind == Kind::AdSuperCellTree; }
    bool IsAsteroid() const { return kind == Kind::ADSuperCellOrbit || kind == Kind::AD_FlyingAsteroid; }
    bool isRare() const;
    bool IsPaid() const { return isPaid; }

    // The amount that a tap brings now: at once, or on the panel of a rare prize.
    Cry Worth() const;
    // Returns what the bank got; none if the prize was paid before, or belongs to a simulation that is over.
    std::optional<Cry> Pay(Cry amount);
    inline static engine::Event<const FlyingPrize&> OnPaid;

private:
    Cry WholePrize() const;

    int64_t simulation;
    bool isPaid = false;
};

}   // namespace game
