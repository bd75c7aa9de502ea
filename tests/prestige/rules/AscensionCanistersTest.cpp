#include "prestige/rules/AscensionCanisters.h"

#include <gtest/gtest.h>

#include "economy/UpgradeStatsManager.h"
#include "items/ItemLiterals.h"
#include "items/ItemRegistration.h"
#include "support/FreshItems.h"

using namespace game;
using enum AscensionCanisters::Type;

namespace {

// The second run, with empty canisters.
class Canisters : public testing::Test {
protected:
    Canisters() {
        ItemInfo::Clean();
        RegisterItems(SimulationOrigin::MainSimulation);
        "stat_ascend"_item->SetOwned(1);
    }

    FreshItems items;
    const ItemInCode &entropy = "stat_entropy_this_sim"_item, &entropyFills = "stat_total_entropy_bit_fill_count"_item,
                     &ideaFills = "stat_total_idea_bit_fill_count"_item;
};

}   // namespace

TEST_F(Canisters, AskForMoreWithEachFill) {
    struct Case {
        AscensionCanisters::Type type;
        double fills, requirement;
    };
    for (auto [type, fills, requirement] : {Case{Entropy, 0, 2.5e6},
                                            {Entropy, 9, 1e10},
                                            {Entropy, 10, 61134382655},
                                            {Entropy, 80, 33565528085704},
                                            {Idea, 0, 1e6},
                                            {Idea, 12, 73107368156}}) {
        SCOPED_TRACE(fills);
        (type == Entropy ? entropyFills : ideaFills)->SetOwned(fills);
        EXPECT_DOUBLE_EQ(AscensionCanisters::FillRequirement(type).ToDouble(), requirement);
    }
}

TEST_F(Canisters, AreFullOnlyWithMoreThanTheyAskFor) {
    entropy->SetOwned(2.5e6);
    AscensionCanisters::Fill();
    EXPECT_EQ(AscensionCanisters::FillCount(Entropy), 0);
    EXPECT_EQ(AscensionCanisters::GetFillTarget(Entropy), 1);
    entropy->SetOwned(2.5e6 + 1);
    AscensionCanisters::Fill();
    EXPECT_EQ(AscensionCanisters::FillCount(Entropy), 1);
    EXPECT_EQ(AscensionCanisters::BitsOnReboot(Entropy), 1);
    EXPECT_LT(AscensionCanisters::GetFillTarget(Entropy), 0.01);

    "stat_idea_this_sim"_item->SetOwned(1e9);
    AscensionCanisters::Fill();
    EXPECT_EQ(AscensionCanisters::FillCount(Idea), 0) << "without its compiler";
    "a_ideabit_compiler"_item->SetOwned(1);
    AscensionCanisters::Fill();
    EXPECT_GT(AscensionCanisters::FillCount(Idea), 4) << "all at once";
}

TEST_F(Canisters, EndHoweverMuchASaveClaims) {
    for (BigNumber earned : {BigNumber(1, 1000), BigNumber(9, 1'000'000'000)}) {
        entropyFills->SetOwned(0);
        "stat_total_entropy_spent_on_fills_so_far"_item->SetOwned(0);
        entropy->SetOwned(earned);
        AscensionCanisters::Fill();
        EXPECT_GT(AscensionCanisters::FillCount(Entropy), 1000);
        EXPECT_LE(AscensionCanisters::FillCount(Entropy), 40'000);
    }
}

TEST_F(Canisters, PayMoreTheOftenerTheyWereFilled) {
    struct Case {
        double fills, metabits;
    };
    for (auto [fills, metabits] : {Case{1, 1}, {4, 4}, {40, 40}, {100, 162}}) {
        entropyFills->SetOwned(fills);
        AscensionCanisters::UpdateBankTotals();
        EXPECT_EQ(AscensionCanisters::BitsOnReboot(Entropy), metabits) << fills;
    }
    EXPECT_EQ(AscensionCanisters::BaseBits(std::numeric_limits<double>::infinity()), 0) << "in a damaged save";
    EXPECT_TRUE(AscensionCanisters::AlertPlayerToEntrobitReboot()) << "more than a beginner's hundred";
    "stat_total_entropy_bits_total_earned_lifetime"_item->SetOwned(200);
    EXPECT_FALSE(AscensionCanisters::AlertPlayerToEntrobitReboot());
}

TEST_F(Canisters, PayForTheNextFillWhatTheySaid) {
    "a_ideabit_compiler"_item->SetOwned(1);
    for (auto [type, earned] : {std::pair(Entropy, &entropy), {Idea, &"stat_idea_this_sim"_item}}) {
        for (int fill = 0; fill < 60; ++fill) {
            BigNumber said = AscensionCanisters::BitsOfNextFill(type), due = AscensionCanisters::BitsOnReboot(type),
                      lifetime = AscensionCanisters::LifetimeBits(type);
            (*earned)->ModifyOwned(AscensionCanisters::FillRequirement(type) * 1.001);
            AscensionCanisters::Fill();
            ASSERT_EQ(AscensionCanisters::FillCount(type), fill + 1);
            EXPECT_NEAR((AscensionCanisters::BitsOnReboot(type) - due).ToDouble(), said.ToDouble(), 0.01) << fill;
            EXPECT_NEAR((AscensionCanisters::LifetimeBits(type) - lifetime).ToDouble(), said.ToDouble(), 0.01) << fill;
        }
    }
}

TEST_F(Canisters, KeepWhatFillsHaveEarnedWhenUpgradesGo) {
    auto own = [](int doublers) {
        "a_entrobit_doubler"_item->SetOwned(doublers);
        upgradeStats().MarkStale();
        AscensionCanisters::UpdateBankTotals();
        return AscensionCanisters::BitsOnReboot(Entropy);
    };
    entropyFills->SetOwned(400);
    BigNumber once = own(0), twice = own(1), next = AscensionCanisters::BitsOfNextFill(Entropy) / 2;
    EXPECT_EQ(twice, once * 2);
    EXPECT_EQ(own(0), twice);
    entropy->SetOwned(AscensionCanisters::FillRequirement(Entropy) * 1.01);
    AscensionCanisters::Fill();
    EXPECT_EQ(AscensionCanisters::BitsOnReboot(Entropy), twice + next)
        << "what comes later follows the upgrades of then";
    EXPECT_EQ(own(0), twice + next);
    EXPECT_EQ(own(1), twice + next * 2) << "nothing counts twice";
}

TEST_F(Canisters, AllowARebootWithSoManyFillsOfBoth) {
    struct Case {
        int reboots, fills;
    };
    for (auto [reboots, fills] : {Case{1, 3}, {2, 4}, {20, 22}, {99, 97}, {100, 138}, {149, 204}, {150, 3}}) {
        "stat_ascend"_item->SetOwned(reboots);
        EXPECT_EQ(AscensionCanisters::GetFillsToReboot(), fills) << reboots;
    }
    entropyFills->SetOwned(1);
    ideaFills->SetOwned(1);
    EXPECT_FALSE(AscensionCanisters::HaveEnoughToReboot());
    ideaFills->SetOwned(2);
    EXPECT_TRUE(AscensionCanisters::HaveEnoughToReboot());
}
