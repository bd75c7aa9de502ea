// What does each new beginning take? Whatever waits for the player is paid before it, or goes on waiting.

#include "achievements/rules/AchievementClaims.h"
#include "beyond/rules/Beyond.h"
#include "beyond/rules/DispatchManager.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "dinosaurs/rules/Dinosaurs.h"
#include "economy/BoostTime.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/Prize.h"
#include "prestige/rules/MegaResetLogic.h"
#include "prestige/rules/RealityReboot.h"
#include "rewards/rules/PrizeQueue.h"
#include "simulations/rules/Bars.h"
#include "stores/rules/Synthesizer.h"
#include "support/worlds/Chapters.h"
#include "support/worlds/InEvent.h"

namespace game {

namespace {

class Resets : public InEvent {
protected:
    // What the player has, together with what waits for them.
    struct Belongings {
        double varadodiz = 0, logits = 0, badges = 0, science = 0, geodes = 0, missionsToStars = 0, hoursOfBoost = 0;
    };
    // A new player, who only has the synthesizer, comes to this world.
    void BeginAnew(SimulationOrigin world);
    Belongings Count() const;
    void LetAllWait(bool withMissions);
    static void LetMissionWait(std::string_view id);

    double opened = 0;   // geodes of missions
    engine::ScopedConnection rolls = PrizeQueue::OnRoll.Connect([this](const PrizeQueue::Prize& prize) {
        if (prize.id == "stone") opened += prize.count;
    });
};

void Resets::BeginAnew(SimulationOrigin world) {
    Kill();
    for (const std::string& file : Files()) std::filesystem::remove_all(folder / file);
    engine::preferences().Open(folder / "preferences.txt");
    opened = 0;
    OpenWithoutScene();
    "a_varadodiz_drip_unlock"_item->SetOwned(1);
    SaveSystem::SaveGameAndWait();
    world == SimulationOrigin::Event ? StartRules("tea") : OpenWithoutScene(world);
    if (RunningTraits().hasCards) (*RunningTraits().rank)->SetOwned(20), Missions().ResetRank();
}

// The prizes of a kind that missions have waiting.
double PrizesWaiting(Reward::Kind kind) {
    double sum = 0;
    if (PrimaryMissionController* chapters = primaryMissions())
        for (const MissionsV2::Mission* mission : chapters->ClaimableMissions())
            for (const auto& prize : mission->prizes)
                if (prize->kind == kind) sum += prize->amount.ToDouble();
    for (const MissionGroup& group : MissionController::GetMissionController()->missionGroups)
        if (group.prizeType == kind && group.IsComplete() && !group.IsCollected())
            sum += Reward::Of(kind).isSingle ? 1 : group.GetPrizeAmount();
    return sum;
}

Resets::Belongings Resets::Count() const {
    const Cry& bank = Calculator::bank();
    int made = FreeRiduviInit::IsReady() ? FreeRiduviInit::Waiting() : 0;   // a reset may take the synthesizer
    Belongings all{.varadodiz = bank.c + made + PrizesWaiting(Reward::Kind::Varadodiz),
                   .logits = "stat_durire"_item->owned() + PrizesWaiting(Reward::Kind::Logits),
                   .badges = Calculator::TotalBadgeCount() + PrizesWaiting(Reward::Kind::Badge),
                   .science = bank.e,
                   .geodes = opened};
    for (auto& [id, item] : ItemInfo::items())
        if (AchievementClaims::SectionOf(*item) && item->owned() == Achievement::EARNED)
            all.varadodiz += AchievementClaims::RewardOf(*item);
    if (GameScene::IsDinosaurSim()) {
        for (const ItemInfo* animal : Bars::All()) all.science += animal->UncollectedScience();
        all.geodes += Missions().CountGeodes();
    }
    for (const ItemInfo* mission : DispatchManager::All())
        all.missionsToStars += DispatchManager::StateOf(*mission) != DispatchManager::State::Idle;
    all.hoursOfBoost = std::round(BoostTime::Current().MinutesLeft() / 60);
    return all;
}

void Resets::LetAllWait(bool withMissions) {
    BoostTime::Current().Add(600);
    for (auto& [id, item] : ItemInfo::items()) {
        using enum AchievementClaims::Section;
        auto section = AchievementClaims::SectionOf(*item);
        // The first tool is made anew in each game, and pays again.
        if ((section == Story || section == Life) && id != "achievement_first_tech")
            item->SetOwned(Achievement::EARNED);
    }
    for (ItemInfo* bar : Bars::All()) {
        bar->SetOwned(30);
        if (GameScene::IsDinosaurSim()) bar->AddScience(1e5);   // far more than boxes hold
    }
    for (Mission& mission : Missions().missions()) mission.complete = true;
    if (!withMissions)
        for (MissionGroup& group : Missions().missionGroups) group.ClaimPrize(true);
    if (GameScene::IsDinosaurSim()) Item("d_mesozoic").SetOwned(1);   // the first card would complete a mission
    if (GameScene::IsBeyond()) DispatchManager::StartMission(Item("beyond_dispatch_phobos"), 0);
    if (GameScene::IsMainSim())
        for (const char* id : {"item_eukayoitc_cell", "tech_plow"}) LetMissionWait(id);
    Pass(1);
}

// Completes a mission of a chapter, after those before it.
void Resets::LetMissionWait(std::string_view id) {
    PrimaryMissionController& chapters = *primaryMissions();
    MissionsV2::Mission& mission = *chapters.Unit().FindMission(id);
    for (MissionsV2::Mission& before : chapters.GetChapter(mission.ChapterId)->missions) {
        if (&before == &mission) break;
        MarkMissionCollected(before);
    }
    "stat_first_idea"_item->SetOwned(1);
    Item(id).SetOwned(1);
    chapters.CheckMissionProgress();
}

}   // namespace

TEST_F(Resets, TakeNothingThatWaits) {
    using enum SimulationOrigin;
    struct Kind {
        const char* name;
        double Belongings::* amount;
        std::set<SimulationOrigin> worlds;   // in which it waits
    };
    const std::set<SimulationOrigin> all(std::begin(SIMULATIONS), std::end(SIMULATIONS));
    const Kind kinds[] = {{"Varadodiz", &Belongings::varadodiz, all},
                          {"logits", &Belongings::logits, {MainSimulation, Event}},
                          {"badges", &Belongings::badges, {Event}},
                          {"mutagen or dark matter", &Belongings::science, {Dinosaurs, SimulationOrigin::Beyond}},
                          {"geodes", &Belongings::geodes, {Dinosaurs}},
                          {"missions to the stars", &Belongings::missionsToStars, {SimulationOrigin::Beyond}},
                          {"hours of a boost", &Belongings::hoursOfBoost, all}};
    struct Reset {
        const char* name;
        SimulationOrigin world;
        std::function<void()> begin;
        bool needsAllMissions = false;   // the player has claimed them all
    };
    for (const auto& [name, world, begin, needsAllMissions] :
         std::vector<Reset>{{"the reboot", MainSimulation, AssendReset::BigResetWithoutTransition},
                            // These begin in the engine, between two worlds, where nobody can claim a mission.
                            {"the legacy protocol", MainSimulation,
                             [] { Calculator::isAscending = true, MegaResetLogic::PerformLegacyProtocol(); }},
                            {"the plain reset", MainSimulation,
                             [] { Calculator::isAscending = true, MegaResetLogic::PerformMainSimulationReset(); }},
                            {"the extinction", Dinosaurs, [] { Dinosaurs::RankUp(); }},
                            {"the prestige", Dinosaurs, Dinosaurs::ResetProgressDinoPrestage},
                            {"the expansion", SimulationOrigin::Beyond, [] { Beyond::RankUp(); }, true},
                            {"the challenge", Event, EventRun::EnhanceSimulation, true},
                            {"the event's end", Event, [this] { WaitForNext("cheese"); }}}) {
        BeginAnew(world);
        Belongings none = Count();
        LetAllWait(!needsAllMissions);
        Belongings before = Count();
        begin();
        Frame();
        bool isSameWorld = GameScene::Simulation() == world;
        if (isSameWorld) {
            Kill();
            if (world == Event) GoOnline(), Enter();
            else OpenWithoutScene(world);
        }
        Pass(2);
        Belongings after = Count();
        for (const auto& [what, amount, worlds] : kinds) {
            if (worlds.contains(world))
                EXPECT_GT(before.*amount, none.*amount) << "no " << what << " wait for " << name;
            if (isSameWorld || amount != &Belongings::hoursOfBoost)   // each world has a boost of its own
                EXPECT_GE(after.*amount, before.*amount) << name << " takes " << what;
        }
    }
}

}   // namespace game
