// The ground is linked without any room here: a game of items, an economy and saves, and nothing above them. What this
// program lacks at the link, or a test misses, the ground has taken from a room.

#include <gmock/gmock.h>

#include "core/Room.h"
#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "items/ItemLiterals.h"
#include "save/SaveSystem.h"
#include "support/Goods.h"
#include "support/files/SaveFolder.h"

using namespace game;

std::span<const std::string_view> Rooms::Order() { return {}; }

namespace {

class Ground : public testing::Test, SaveFolder {
    engine::FakeClocks clocks;
};

}   // namespace

TEST_F(Ground, IsAGameWithoutRooms) {
    const ItemInCode& generator = "item_amino_acid"_item;
    Simulation::Start(SimulationOrigin::MainSimulation);
    MeetNeeds(*generator);
    Calculator::GivePayment(Cry::MakeA(1000));
    EXPECT_TRUE(Calculator::BuyItem(*generator, 5));
    BigNumber change = Calculator::bank().a;
    EconomyLoop::instance().Advance(60);
    Cry earned = Calculator::bank();
    EXPECT_GT(earned.a, change);
    EXPECT_TRUE(SaveSystem::SaveGameAndWait());

    Simulation::Start(SimulationOrigin::MainSimulation);
    EXPECT_EQ(Calculator::bank(), earned);
    EXPECT_EQ(generator->owned(), 5);
    Simulation::End();
}
