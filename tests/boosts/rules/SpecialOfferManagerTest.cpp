#include "boosts/rules/SpecialOfferManager.h"

#include "core/GameScene.h"
#include "engine/system/DataFile.h"
#include "items/ItemInfo.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "save/TimerManager.h"
#include "support/services/Online.h"
#include "text/Localization.h"

using namespace engine;
using namespace game;
using Manager = SpecialOfferManager;

namespace {

class Offers : public Online {
protected:
    void OpenWithShop(SimulationOrigin simulation = SimulationOrigin::MainSimulation) {
        Shop::current = std::make_shared<Shop>();
        OpenWithoutScene(simulation);
        Pass(0.1);
    }
    void PassHours(double hours) {
        clock.PassUtc(Manager::HOUR * hours);
        Pass(0.1);
    }
    static std::string On() {
        return Manager::GetInstance().offerActive ? Manager::GetInstance().currentOffer->itemID : "";
    }
    static std::string Flash() {
        return Manager::GetInstance().flashOfferActive ? Manager::GetInstance().curFlashOffer->itemID : "";
    }
    void Reach(const char* rank, int number) {
        ItemInfo::FindItem(rank).SetOwned(number);
        Pass(0.1);
    }
};

}   // namespace

TEST_F(Offers, FollowEachOtherOneADayAtMost) {
    OpenWithShop();
    EXPECT_EQ(On(), "bundle_starter");
    EXPECT_FALSE(Manager::newOfferRevealed());
    for (auto [hours, expected] : {std::pair(47.0, "bundle_starter"),
                                   {1, "bundle_handful"},
                                   {6, ""},
                                   {17.9, ""},
                                   {0.1, "bundle_collector"},
                                   {24, "bundle_hoard"},
                                   {48, "bundle_handful"}}) {
        PassHours(hours);
        EXPECT_EQ(On(), expected) << hours << " hours later";
    }
    Manager::SkipHoursMain(24);
    Pass(0.1);
    EXPECT_EQ(On(), "bundle_collector");
    Manager::ResetBundles();
    RemoteConfigManager::ApplyOverride("starter_bundle_mode", "B");
    Pass(0.1);
    EXPECT_EQ(On(), "bundle_starter_b");
}

TEST_F(Offers, StayTheSameAndSeenAcrossARestart) {
    OpenWithShop();
    PassHours(1);
    Manager::CheckNewOffer();
    Close();
    OpenWithShop();
    EXPECT_EQ(On(), "bundle_starter");
    EXPECT_TRUE(Manager::newOfferRevealed());
    EXPECT_NEAR(TimerManager::GetRemainingTime("ShopOffer") / Manager::HOUR, 47, 0.01);
    RemoteConfigManager::ApplyOverride("starter_bundle_mode", "B");
    Manager::GetInstance().CheckSwapOutStarter();
    EXPECT_EQ(On(), "bundle_starter_b");
}

TEST_F(Offers, FlashForAnHourOnceTheRankIsReached) {
    OpenWithShop(SimulationOrigin::Dinosaurs);
    Reach("stat_dino_rank", 4);
    EXPECT_EQ(Flash(), "");
    Reach("stat_dino_rank", 5);
    for (auto [hours, isOn] : {std::pair(0.9, true), {0.1, false}, {64.9, false}, {0.1, true}}) {
        PassHours(hours);
        EXPECT_EQ(Flash(), isOn ? "bundle_dinosaurs" : "") << hours << " hours later";
    }
    Reach("stat_dino_rank", 1);
    EXPECT_EQ(Flash(), "");
    Reach("stat_dino_rank", 5);
    EXPECT_EQ(Flash(), "bundle_dinosaurs") << "the cooldown went with the offer";

    OpenWithShop(SimulationOrigin::Beyond);
    Reach("stat_beyond_rank", 18);
    EXPECT_EQ(Flash(), "bundle_beyond");
    Reach("stat_beyond_rank", 19);
    EXPECT_EQ(Flash(), "bundle_beyond_2");
    OpenWithShop();
    EXPECT_EQ(Flash(), "");
}

TEST_F(Offers, ComeInTheLastTwelveHoursOfAnEventAndOnlyThere) {
    LteServer::masterLteData = std::vector<LTEData>{{.LTE_Name = "money", .turn = 1}};
    Shop::current = std::make_shared<Shop>();
    clocks().DetachUtc(TimePoint::Date(2026, 1, 2));   // amid a run
    GoOnline();
    auto isOnIn = [](SimulationOrigin simulation) {
        GameScene::SetSimulation(simulation);
        Manager::GetInstance().Step();
        GameScene::SetSimulation(SimulationOrigin::MainSimulation);
        return Manager::GetInstance().endOfEventOfferActive;
    };
    PassHours(LteServer::GetTimeLeftInHours() - 12.05);
    EXPECT_FALSE(isOnIn(SimulationOrigin::Event));
    PassHours(0.1);
    EXPECT_TRUE(isOnIn(SimulationOrigin::Event));
    EXPECT_FALSE(isOnIn(SimulationOrigin::MainSimulation));
}

TEST_F(Offers, LeaveNoTraceWithoutAShop) {
    OpenWithoutScene(SimulationOrigin::Dinosaurs);
    Reach("stat_dino_rank", 9);
    Manager::GetInstance().SwitchSim();
    Manager::ResetEventFlashTimer();
    for (int day = 0; day < 7; ++day) PassHours(24);
    for (const auto& [name, timer] : TimerManager::timers()) EXPECT_FALSE(name.starts_with("ShopOffer")) << name;
    EXPECT_TRUE(Manager::newOfferRevealed());
}

TEST_F(Offers, HaveItemsAndNamesAndAShortListIsNamed) {
    OpenWithoutScene();
    for (const Offer* offer : OfferLists::All().ShopOffers()) {
        EXPECT_TRUE(ItemInfo::FindItemOrNull(offer->itemID)) << offer->itemID;
        EXPECT_NE(localization().Get(offer->itemID), "");
    }
    ExpectError("the list \"beyond\" needs at least 2 offers");
    ExpectError("There is no list");
    OfferLists lists =
        OfferLists::Read(DataFile::Parse("beyond\n\toffer one\n\t\thours 1\n\t\tpayers_only\n", "offers"));
    ASSERT_EQ(lists.beyondOffers.size(), 2u);
    OfferEvent choice{lists.beyondOffers};
    EXPECT_EQ(choice.GetCurrentOffer(), &choice.offers[1]);
}
