// Does a restart change anything? Nothing that the player does may wait for the next start: what the game reckons at
// once is what it reckons afresh.

#include "beyond/rules/Constellations.h"
#include "beyond/rules/DispatchManager.h"
#include "core/GameScene.h"
#include "economy/BoostTime.h"
#include "economy/EconomyLoop.h"
#include "engine/canvas/Pointers.h"
#include "game/TransitionUI.h"
#include "hunts/rules/Hunt.h"
#include "items/ItemIncome.h"
#include "items/ItemTiles.h"
#include "items/ItemUnlocks.h"
#include "nanobots/rules/NanobotClock.h"
#include "save/tools/SchemaJson.h"
#include "simulations/rules/Bars.h"
#include "support/AllWorlds.h"
#include "support/worlds/InEvent.h"
#include "support/worlds/Predicting.h"
#include "ui/UIManager.h"

namespace game {

namespace {

class Restart : public AllWorlds {
protected:
    // The player can pay for everything.
    void Begin(SimulationOrigin simulation) {
        world = simulation;
        OpenWithoutScene(world);
        ReachAll();
        for (const char* id : {"stat_constellation_currency", "a_badge_speed_1"})
            if (ItemInfo* item = ItemInfo::FindItemOrNull(id)) item->SetOwned(99);
        for (int start = 0; start < 2; ++start) StartAgain();   // these open what the ranks bring
    }
    void StartAgain() {
        SaveAndKill();
        OpenWithoutScene(world);
        Settle();
    }
    static void Settle() {
        Calculator::RestoreBank({BigNumber(1, 200), BigNumber(1, 200), 1e5, 1e50, 1e5, 1e50, 1e50, 0});
        EconomyLoop::instance().Advance(1.1);
    }
    void ExpectNoChangeByAStart(const std::string& deed) {
        Settle();
        std::vector<Figure> now = ReckonAll();
        StartAgain();
        std::vector<Figure> afresh = ReckonAll();
        for (size_t i = 0; i < now.size(); ++i)
            EXPECT_LE(Abs(afresh[i].value - now[i].value), Abs(afresh[i].value) * 0.01)
                << deed << ": the " << now[i].Name() << " is " << now[i].value.ToString() << ", and "
                << afresh[i].value.ToString() << " after the next start";
    }

    SimulationOrigin world = SimulationOrigin::MainSimulation;
};

using Leaving = InEvent;

// The player is in the middle of everything.
class HalfDone : public AllWorlds {
protected:
    void BeginAll(const World& world);
    // What stood still before a start does so after it, and what moved goes on at its pace.
    void ExpectNoLeapByAStart(const World& world);

private:
    // All that is saved, by its path.
    using Record = std::map<std::string, std::string>;
    static void Add(Record& record, const std::string& path, const engine::Json& json);
    Record PassTwoSeconds();
};

void HalfDone::Add(Record& record, const std::string& path, const engine::Json& json) {
    try {
        record[path] = json.Text();
    } catch (const engine::JsonError&) {   // it has parts
        bool isList = json.ToString().front() == '[';
        for (size_t i = 0; isList && i < json.Elements().size(); ++i)
            Add(record, fmt::format("{}/{}", path, i), json.Elements()[i]);
        if (isList) return;
        for (const auto& [name, member] : json.Members()) Add(record, path + "/" + name, member);
        const engine::Json& exponent = json["ownedExponent"];
        if (!exponent.IsNull()) record[path + "/owned"] += "e" + exponent.Text();
        record.erase(path + "/ownedExponent");
    }
}

HalfDone::Record HalfDone::PassTwoSeconds() {
    Pass(2, 0.1);
    SaveSystem::SaveGameAndWait();
    Record record = {{"the nanobots' rest", fmt::to_string(boostTimer().timer)}};
    SaveFile save = SaveSystem::save();
    save.primaryMissions.reset();   // a test of their own asks about them
    Add(record, "", SchemaJson::Write(save));
    return record;
}

void HalfDone::BeginAll(const World& world) {
    Enter(world);
    ReachAll();
    for (int start = 0; start < 2; ++start) {   // these open what the ranks bring
        Pass(2, 0.1);
        SaveAndKill();
        Enter(world);
    }
    boostTimer().Trigger();
    boostTimer().EndRun();
    Pass(120, 0.25);   // a rest that began anew would leap by that much
    for (ItemInfo* bar : Bars::All()) {
        bar->SetOwned(1);
        ReadSpeed(*bar);
        if (bar->GetClock() > 20) Bars::Start(*bar);
        else bar->SetOwned(0);
    }
    for (Mission& mission : Missions().missions()) mission.earned = mission.reqAmount / 2;
    BoostTime::Current().Add(100);
    for (Hunt* hunt : {&Hunt::Eggs(), &Hunt::Ghosts(), &Hunt::Gifts()}) hunt->SetEntryFound(hunt->Places().front());
    if (world.simulation == SimulationOrigin::Beyond) DispatchManager::StartMission(Item("beyond_dispatch_phobos"), 0);
    if (world.simulation != SimulationOrigin::MainSimulation) return;
    OwnShards(5);
    research().TryStartResearch(PredictionMatrixUnitType::Entropy);
}

void HalfDone::ExpectNoLeapByAStart(const World& world) {
    PassTwoSeconds();
    Record before = PassTwoSeconds(), last = PassTwoSeconds();
    Kill();
    Enter(world);
    Record first = PassTwoSeconds();
    auto step = [](const std::string& from, const std::string& to) {
        return std::abs(std::atof(to.c_str()) - std::atof(from.c_str()));
    };
    for (const auto& [path, value] : last) {
        bool stoodStill = value == before[path];
        EXPECT_TRUE(stoodStill ? first[path] == value : step(value, first[path]) <= 3 * step(before[path], value))
            << path << ": " << before[path] << ", " << value << " and after the start " << first[path];
    }
}

}   // namespace

// Everything is bought, and after the first purchase with an effect of its kind the game starts again.
TEST_F(Restart, ChangesNothingAfterAPurchase) {
    using enum SimulationOrigin;
    for (SimulationOrigin simulation : {MainSimulation, Dinosaurs, Beyond}) {
        Begin(simulation);
        std::set<std::string> tried;
        std::set<std::set<EffectMetaType>> kinds;
        auto isNext = [&](const ItemInfo& item) {
            bool isSold =
                item.category == CategoryType::ASCENSION ? HasTile(item) : item.IsSoldInTree() && item.origin == world;
            return isSold && !item.OwnsAnyAmountOf() && Calculator::CanPlayerAffordItem(item) &&
                   tried.insert(item.type).second;
        };
        auto next = [&] {
            auto found = std::ranges::find_if(ItemInfo::items(), [&](auto& entry) { return isNext(*entry.second); });
            return found == ItemInfo::items().end() ? nullptr : found->second;
        };
        while (ItemInfo* item = next()) {
            std::set<EffectMetaType> kind;
            for (const Effect& effect : item->effects) kind.insert(effect.type);
            std::string id = item->type;
            Calculator::BuyItem(*item);
            if (kinds.insert(kind).second) ExpectNoChangeByAStart(id);
        }
        EXPECT_GT(kinds.size(), 5u);
    }
}

TEST_F(Restart, ChangesNothingAfterABadgeOrAConstellation) {
    Begin(SimulationOrigin::MainSimulation);
    for (int i = 0; i < 2; ++i) UnlockBadge(Item("ach_badge_tea"));
    ExpectNoChangeByAStart("a badge");
    Begin(SimulationOrigin::Beyond);
    ItemInfo& constellation = *Constellations::All().front();
    Constellations::Light(constellation, Constellations::StarCount(constellation));
    ExpectNoChangeByAStart("a constellation");
}

TEST_F(HalfDone, GoesOnWhereItStood) {
    for (const World& world : Simulations()) {
        SCOPED_TRACE(world.Name());
        BeginAll(world);
        ExpectNoLeapByAStart(world);
    }
}

// Only the missions of the present chapters can be half done, so there is a start for each.
TEST_F(HalfDone, MissionsOfAllChaptersGoOn) {
    using namespace MissionsV2;
    OpenWithoutScene();
    size_t chapters = 1;
    for (size_t i = 0; i < chapters; ++i) {
        std::map<std::string, ChapterSaveData> before;
        auto forEach = [&](auto&& act) {
            for (TreeType track : TRACKS) {
                std::vector<Chapter>& all = primaryMissions()->Unit().Track(track);
                chapters = std::max(chapters, all.size());
                if (i < all.size()) act(all[i]);
            }
        };
        forEach([](Chapter& chapter) {
            for (MissionsV2::Mission& mission : chapter.missions)
                for (Objective& objective : mission.objectives) {
                    objective.currentValue = objective.reqAmount / 2;
                    objective.statBaselineCaptured = true;
                    objective.statBaselineValue = 7;
                }
        });
        Pass(1, 0.1);
        forEach([&](const Chapter& chapter) { before[chapter.chapterId] = chapter.GetSaveData(); });
        SaveAndKill();
        OpenWithoutScene();
        Pass(1, 0.1);
        forEach([&](Chapter& chapter) {
            EXPECT_TRUE(chapter.GetSaveData() == before[chapter.chapterId]) << chapter.chapterId;
            std::ranges::for_each(chapter.missions, MarkMissionCollected);
        });
    }
}

// Whatever way leads out of a world, the player takes along what they had in the last moment.
TEST_F(Leaving, KeepsAllVaradodiz) {
    struct Way {
        const char *name, *from;
        std::function<void()> leave;
        bool isOver = false;   // the event has ended meanwhile
    };
    auto home = UIManager::ExitCurrentSceneAndLoadMain;
    auto goOn = [] { EXPECT_TRUE(engine::Press("w_ok")); };
    for (const auto& [name, from, leave, isOver] : {Way{"to the dinosaurs", "main", UIManager::EnterLteScene},
                                                    {"to the Beyond", "main", UIManager::EnterBeyond},
                                                    {"home from the dinosaurs", "lte_template", home},
                                                    {"home from the Beyond", "lte_beyond", home},
                                                    {"home from an event", "EventGame", home},
                                                    {"home from an event that is over", "EventGame", goOn, true}}) {
        SCOPED_TRACE(name);
        Kill();
        from == std::string_view("EventGame") ? OpenScene("philo") : Open(from);
        if (isOver) clock.PassUtc(engine::Duration::Seconds(7 * 86400));
        Pass(2);
        int64_t start = GameScene::StartCount();
        Calculator::GivePayment(Cry::MakeC(777));
        double varadodiz = Calculator::bank().c;
        leave();
        PassUntil([&] { return GameScene::StartCount() != start && !TransitionUI::IsUnderWay(); });
        EXPECT_EQ(Calculator::bank().c, varadodiz);
    }
}

}   // namespace game
