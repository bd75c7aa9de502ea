#pragma once

#include "support/worlds/BesideTheMain.h"

namespace game {

// For questions that are asked of everything: opens each world for a player who has reached all levels and ranks.
class AllWorlds : public BesideTheMain {
protected:
    struct World {
        SimulationOrigin simulation;
        std::string event;   // "" outside of events
        std::string Name() const { return event.empty() ? std::string(engine::NameOf(simulation)) : event; }
    };
    // These start the program.
    std::vector<World> Worlds();        // all events among them
    std::vector<World> Simulations();   // one event stands for all

    void Enter(const World& world);
    // Opens a simulation's scene for a player who can have everything there.
    void Arrive(SimulationOrigin simulation);
    void ClearStage();   // closes all panels, and skips whatever runs
    static void ReachAll();
    static std::vector<ItemInfo*> Earners();   // generators and progress bars

    // A number that the rules work out, such as the price of an item.
    struct Figure {
        std::string_view kind;
        std::string of;
        BigNumber value;
        std::string Name() const { return fmt::format("{} of {}", kind, of); }
    };
    static constexpr std::string_view INCOME = "income";

    // The figures on which the player's deeds may act. Their order is the same in each run of a world.
    static std::vector<Figure> ReckonIncomes();   // with the upgrades that lift them
    static std::vector<Figure> ReckonAll();

    static void GoOn(bool isSkipping);   // presses whatever a cutscene asks for
};

}   // namespace game
