// What the events about mathematics, legends, thinking machines, plagues and the air do that others don't.

#include <gmock/gmock.h>

#include "core/Constants.h"
#include "core/GameController.h"
#include "economy/TapIncome.h"
#include "events/rules/BadgeBoosts.h"
#include "items/ItemUnlocks.h"
#include "nanobots/rules/SimulationBuyers.h"
#include "simulations/rows/ProgBarDetailUI.h"
#include "simulations/rules/Bars.h"
#include "simulations/rules/SideLists.h"
#include "support/looks/Words.h"
#include "support/worlds/InEvent.h"
#include "tree/hud/BankGroupUI.h"
#include "tree/nodes/LifeTile.h"
#include "tree/views/GameView.h"
#include "ui/panels/UIDecisionPanel.h"

namespace game {
namespace {

using namespace engine;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

class EventPeculiarities : public InEvent {
protected:
    void OpenGarden(const std::string& key) {
        OpenScene(key);
        Constants::SkipCutscenes = true;
        EXPECT_TRUE(Tap("Garden"));
    }
};

TEST_F(EventPeculiarities, MathematicsBeginsWithHundredthsOfRealNumbersOnly) {
    StartRules("math");
    auto worth = [](CurrencyType currency) { return TapIncome::ValueOf(currency).ToDouble(); };
    EXPECT_NEAR(worth(CurrencyType::ZEZ), 0.01, 1e-9);
    EXPECT_NEAR(worth(CurrencyType::IDEA), 1, 1e-9);
    for (int taps = 1; taps <= 11; ++taps) {
        TapIncome::Pay(CurrencyType::ZEZ);
        if (taps != 10) EXPECT_EQ(Calculator::CanPlayerAffordItem(Item("lte_math_g_counting")), taps > 10) << taps;
    }
}

TEST_F(EventPeculiarities, OneOfSeveralOrnamentsIsShownAndEveryFifthCountAddsASheep) {
    OpenGarden("math");
    const auto& ornaments = FindLoadedObject("one of these")->Children();
    EXPECT_GT(ornaments.size(), 1u);
    EXPECT_EQ(std::ranges::count_if(ornaments, [](const auto& one) { return one->IsActive(); }), 1);
    for (auto [owned, sheep] : {std::pair(23, 4u), {25, 5u}, {200, 15u}, {1, 15u}}) {
        Item("lte_math_g_counting").SetOwned(owned);
        Pass(1);
        EXPECT_EQ(FindLoadedObject("copies")->Children().size(), sheep) << owned;
    }
}

TEST_F(EventPeculiarities, TheEyesInTheBushAreGoneOnceTheirOwnerIsOut) {
    OpenGarden("cryptid");
    const SceneObject& eyes = *FindLoadedObject("until lte_cryptid_g_bigfoot");
    EXPECT_TRUE(eyes.IsActiveInScene());
    Buy("lte_cryptid_g_bigfoot");
    Pass(0.1);
    EXPECT_FALSE(eyes.IsActiveInScene());
}

TEST_F(EventPeculiarities, OnlyBronzeHelpsWithTheLegends) {
    StartRules("cryptid");
    ClaimUpTo("ach_badge_cryptid");
    SaveSystem::SaveGame();
    StartRules("cryptid");
    EXPECT_EQ(Item("stat_event_rerun_boost").owned(), 5);

    for (const char* tier : {"stat_event_rerun_badge_1", "stat_event_rerun_badge_2", "stat_event_rerun_badge_3"})
        Item(tier).SetOwned(5);
    EXPECT_EQ(BadgeBoostCalculator::GetBadgeBoostForEvent(true).totalBoost, 20);
}

TEST_F(EventPeculiarities, AThinkingMachineIsWonAndRunsOnceAStartUntilItHasAProgram) {
    OpenGarden("ai");
    ItemInfo& machine = Item("lte_ai_g_ai");
    EXPECT_TRUE(NeedsMissionUnlock(machine));
    Buy("lte_ai_r_automata");
    ASSERT_TRUE(Missions().curMissionGroup->ClaimPrize(true));
    EXPECT_EQ(machine.owned(), 1);
    EXPECT_TRUE(FindLoadedObject("life of lte_ai_g_ai")->IsActiveInScene());

    auto runs = [&] {
        Bars::Start(machine);
        BigNumber before = Calculator::bank().a;
        Pass(20, 0.1);
        return ((Calculator::bank().a - before) / machine.ProgressBarCompletePayment().a).ToDouble();
    };
    EXPECT_NEAR(runs(), 1, 0.01);
    Buy("lte_ai_r_program");
    EXPECT_NEAR(runs(), 10, 1.01);
    Item("lte_ai_r_winter").SetOwned(1);
    EXPECT_NEAR(runs(), 5, 1.01);
}

TEST_F(EventPeculiarities, AMachinesPanelTellsOfItsEventAndNotOfDinosaurs) {
    OpenScene("ai");
    for (const char* id : {"lte_ai_g_ai", "lte_ai_r_logic", "lte_ai_r_program"}) Item(id).SetOwned(1);
    ProgBarDetailUI::ShowPopup(Item("lte_ai_g_ai"));
    Pass(1);
    std::string words = WordsOn(ProgBarDetailUI::Current->object().GetInParents<UIDecisionPanel>()->object());
    EXPECT_THAT(words, AllOf(HasSubstr("GENERATOR"), HasSubstr("RESEARCH"), HasSubstr("Laws of Thought"),
                             HasSubstr("×2 payout")));
    EXPECT_THAT(words,
                AllOf(Not(HasSubstr("DINOSAUR")), Not(HasSubstr("Common")), Not(HasSubstr("The Universal Machine"))));
}

TEST_F(EventPeculiarities, WhatMissionsBringHasNoNameOnTheTreeUntilThen) {
    OpenScene("ai");
    ItemInfo& machine =
        ItemInfo::RegisterMe({.type = "lte_ai_g_loom", .displayType = "item_fish", .category = CategoryType::UPGRADE});
    auto& tile = GameController::GetView(GameViewID::TREE)->object().AddChild("loom").Add<LifeTile>();
    tile.Init(machine);
    EXPECT_EQ(tile.Face().GetContent().name, TileFace::VEILED_NAME);
    machine.SetOwned(1);
    tile.Refresh();
    EXPECT_EQ(tile.Face().GetContent().name, machine.DisplayName());
}

TEST_F(EventPeculiarities, TheBankTellsWhatABarEarnsOfTheSecondCurrency) {
    OpenScene("ai");
    Item("lte_ai_r_experts").SetOwned(1);
    Item("lte_ai_g_analytic").SetOwned(7);
    Calculator::GivePayment(Cry::MakeB(1));
    Pass(2);
    EXPECT_THAT(BankGroupUI::GetBank(CurrencyType::IDEA)->textIncomePerSecond->Text(), testing::HasSubstr("7"));
}

TEST_F(EventPeculiarities, AmongPlaguesIdleNanobotsWaitWithTheImmunity) {
    StartRules("plague");
    EXPECT_EQ(EventAutomationManager(*EventRun::Playing()).Home(), &Item("lte_plague_g_immunity"));
}

TEST_F(EventPeculiarities, TheExosphereIsInNoStoreAndNoMissionButEarnsItsSecret) {
    OpenGarden("atmos");
    ItemInfo& exosphere = Item("lte_atmos_g_exosphere");
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->origin != SimulationOrigin::Event || !item->IsSoldInTree() || item == &exosphere) continue;
        Buy(id, item->IsGenerator() ? 20 : 1);
    }
    EXPECT_TRUE(Item("lte_atmos_t_line").OwnsAnyAmountOf() && !exosphere.locked());
    for (const Mission& mission : Missions().missions()) EXPECT_NE(&mission.reqItem(), &exosphere);
    for (const auto& listed : SideList::Generators().Entries()) EXPECT_NE(listed.Get(), &exosphere);

    Buy(exosphere.type);
    PassUntil([] { return Item("achievement_exosphere").OwnsAnyAmountOf(); });
}

}   // namespace
}   // namespace game
