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
#include "support/Chapters.h"
#include "support/InEvent.h"

namespace game {

namespace {

class Resets : public InEvent {
protected:
    // What the player has, together with what waits for them.
    struct Belongings {
        double varadodiz = 0, logits = 0, science = 0, boxes = 0, missionsToStars = 0, hoursOfBoost = 0;
    };
    Belongings Count() const;
    void LetAllWait(bool withMissions);

    double opened = 0;   // boxes
    engine::ScopedConnection rolls =
        PrizeQueue::OnRoll.Connect([this](const PrizeQueue::Prize& prize) { opened += prize.count; });
};

// The prizes of a kind that missions have waiting.
double PrizesWaiting(Reward::Kind kind) {
    double sum = 0;
    if (PrimaryMissionController* chapters = primaryMissions())
        for (const MissionsV2::Mission* mission : chapters->ClaimableMissions())
            for (const auto& prize : mission->prizes)
                if (prize->kind == kind) sum += prize->amount.ToDouble();
    for (const MissionGroup& group : MissionController::GetMissionController()->missionGroups)
        if (group.prizeType == kind && group.IsComplete() && !group.IsCollected()) sum += group.GetPrizeAmount();
    return sum;
}

Resets::Belongings Resets::Count() const {
    const Cry& bank = Calculator::bank();
    // Who has lost the synthesizer gets nothing out of it. Only the main simulation can take it.
    int made = GameScene::IsMainSim() && !FreeRiduviInit::IsUnlocked() ? 0 : FreeRiduviInit::Waiting();
    Belongings all{.varadodiz = bank.c + made + PrizesWaiting(Reward::Kind::Varadodiz),
                   .logits = "stat_durire"_item->owned() + PrizesWaiting(Reward::Kind::Logits),
                   .science = bank.e,
                   .boxes = opened};
    for (auto& [id, item] : ItemInfo::items())
        if (AchievementClaims::SectionOf(*item) && item->owned() == Achievement::EARNED)
            all.varadodiz += AchievementClaims::RewardOf(*item);
    if (GameScene::IsDinosaurSim()) {
        for (const ItemInfo* animal : Bars::All()) all.science += animal->UncollectedScience();
        all.boxes += Missions().CountGeodes();
    }
    for (const ItemInfo* mission : DispatchManager::All())
        all.missionsToStars += DispatchManager::StateOf(*mission) != DispatchManager::State::Idle;
    all.hoursOfBoost = std::round(BoostTime::Current().MinutesLeft() / 60);
    return all;
}

void Resets::LetAllWait(bool withMissions) {
    "a_varadodiz_drip_unlock"_item->SetOwned(1);
    FreeRiduviInit::Init();
    FreeRiduviInit::DebugSkipTime(0, true);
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
        if (GameScene::IsDinosaurSim()) bar->AddScience(100);
    }
    for (Mission& mission : Missions().missions()) mission.complete = true, mission.collected = !withMissions;
    if (GameScene::IsBeyond()) DispatchManager::StartMission(Item("beyond_dispatch_phobos"), 0);
    if (PrimaryMissionController* chapters = primaryMissions()) {
        MissionsV2::Mission& mission = *chapters->Unit().FindMission("item_eukayoitc_cell");
        for (MissionsV2::Mission& before : chapters->GetChapter(mission.ChapterId)->missions) {
            if (&before == &mission) break;
            MarkMissionCollected(before);
        }
        "item_eukayoitc_cell"_item->SetOwned(1);
        chapters->CheckMissionProgress();
    }
    Pass(1);
}

}   // namespace

TEST_F(Resets, TakeNothingThatWaits) {
    using enum SimulationOrigin;
    struct Reset {
        const char* name;
        SimulationOrigin world;
        std::function<void()> begin;
        bool needsAllMissions = false;   // the player has claimed them all
    };
    for (const auto& [name, world, begin, needsAllMissions] :
         std::vector<Reset>{{"the reboot", MainSimulation, AssendReset::BigResetWithoutTransition},
                            // From here on the player is in the engine, between two worlds.
                            {"the legacy protocol", MainSimulation, [] { MegaResetLogic::PerformLegacyProtocol(); }},
                            {"the plain reset", MainSimulation, [] { MegaResetLogic::PerformMainSimulationReset(); }},
                            {"the extinction", Dinosaurs, [] { Dinosaurs::RankUp(); }},
                            {"the prestige", Dinosaurs, Dinosaurs::ResetProgressDinoPrestage},
                            {"the expansion", SimulationOrigin::Beyond, [] { Beyond::RankUp(); }, true},
                            {"the challenge", Event, EventRun::EnhanceSimulation, true},
                            {"the event's end", Event, [this] { WaitForNext("cheese"); }}}) {
        world == Event ? StartRules("tea") : OpenWithoutScene(world);
        if (RunningTraits().hasCards) (*RunningTraits().rank)->SetOwned(20), Missions().ResetRank();
        LetAllWait(!needsAllMissions);
        Belongings before = Count();
        begin();
        Frame();
        if (GameScene::Simulation() == world) {
            Kill();
            if (world == Event) GoOnline(), Enter();
            else OpenWithoutScene(world);
        } else {
            before.hoursOfBoost = 0;   // it was the event's
        }
        Pass(2);
        Belongings after = Count();
        for (auto [what, amount] : {std::pair("Varadodiz", &Belongings::varadodiz),
                                    {"logits", &Belongings::logits},
                                    {"mutagen or dark matter", &Belongings::science},
                                    {"boxes", &Belongings::boxes},
                                    {"missions to the stars", &Belongings::missionsToStars},
                                    {"hours of a boost", &Belongings::hoursOfBoost}})
            EXPECT_GE(after.*amount, before.*amount) << name << " takes " << what;
        Kill();
    }
}

}   // namespace game
