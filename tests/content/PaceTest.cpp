#include <gtest/gtest.h>

#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/PurchaseAdvice.h"
#include "economy/TapIncome.h"
#include "engine/Stage.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/FreshItems.h"
#include "items/ItemRegistration.h"

using namespace game;

namespace {

// Somebody who plays the main simulation from its start, without a screen.
class Player {
public:
    std::map<std::string, double> reachedAt;   // each item, in seconds of play
    double seconds = 0;
    double longestWaitAtFirst = 0, longestWaitLater = 0;

    void PlayOneSecond() {
        ++seconds;
        EconomyLoop::instance().Advance(1);
        TapIncome::Pay(CurrencyType::ZEZ, TAPS_PER_SECOND);
        PassOpenGates();
        Cry income = Calculator::IncomePerSecond();
        Invest(income, TakeWhatIsNew(income));
    }

private:
    static constexpr double TAPS_PER_SECOND = 2;

    // Answers how long the next new thing will take.
    double TakeWhatIsNew(const Cry& income) {
        while (ItemInfo* next = GetSuggestedPurchase(nullptr)) {
            if (!Buy(*next, 1)) return SecondsToEarn(next->cost() - Calculator::bank(), income);
        }
        return std::numeric_limits<double>::infinity();
    }
    // More of what is there already, if it pays for itself before the next new thing comes, or soon for this stage of
    // play.
    void Invest(const Cry& income, double untilNext) {
        TreeAdvisor advisor;
        advisor.tapsPerSecond = TAPS_PER_SECOND;
        while (PotentialPurchase more = advisor.AffordableNow(income)) {
            double payback = SecondsToEarn(more.cost, income) / more.efficiency.ToDouble();
            if (payback > std::max(untilNext, 60 + seconds / 5) || !Buy(*more.target, more.count)) return;
        }
    }
    bool Buy(ItemInfo& item, int count) {
        if (!Calculator::BuyItem({.item = &item, .count = count, .inBackground = true})) return false;
        if (reachedAt.emplace(item.type, seconds).second) {
            double& longest = seconds <= 600 ? longestWaitAtFirst : longestWaitLater;
            longest = std::max(longest, seconds - lastNew);
            lastNew = seconds;
        }
        return true;
    }

    double lastNew = 0;
};

class Pace : public Stage {
protected:
    FreshItems items;

    Pace() {
        ItemInfo::Clean();
        RegisterItems(SimulationOrigin::MainSimulation);
    }
};

}   // namespace

TEST_F(Pace, OfTheFirstRunIsAsItWasPlanned) {
    constexpr double ENTROPY_OF_THE_FIRST_REBOOT = 15'000'000, AN_HOUR = 3600;
    Player player;
    auto canReboot = [&] {
        return player.reachedAt.contains("item_flat_worm") && Calculator::statTotal >= ENTROPY_OF_THE_FIRST_REBOOT;
    };
    while (!canReboot() && player.seconds < AN_HOUR) player.PlayOneSecond();
    if (canReboot()) player.reachedAt["first_reboot"] = player.seconds;

    for (const engine::DataNode& milestone : engine::DataFile::Load(engine::ContentFolder() / "economy/pace.txt")) {
        double from = milestone.Number(1), to = milestone.Number(2);
        if (milestone.Key() == "longest_wait") {
            fmt::print("{:22} {:5.0f} and {:.0f} s, planned {:g} and {:g}\n", "longest wait", player.longestWaitAtFirst,
                       player.longestWaitLater, from, to);
            EXPECT_LE(player.longestWaitAtFirst, from);
            EXPECT_LE(player.longestWaitLater, to);
            continue;
        }
        auto reached = player.reachedAt.find(milestone.Key());
        if (reached == player.reachedAt.end()) {
            ADD_FAILURE() << milestone.Key() << " was not reached within an hour";
            continue;
        }
        double minutes = reached->second / 60;
        fmt::print("{:22} {:5.1f} min, planned {:g} to {:g}\n", milestone.Key(), minutes, from, to);
        EXPECT_TRUE(minutes >= from && minutes <= to) << milestone.Key() << " after " << minutes << " minutes";
    }
}
