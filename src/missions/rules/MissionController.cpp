/*
 * Credits, completes, groups and pays out the missions of the running simulation, and tells the
 * displays when something has changed. Loading fills the ranks; taking one up makes it current,
 * rebuilds the groups and notes what the player owns as the base for later growth. From then on
 * steps and purchases lead to the same update: credit, count, reveal the current group, raise the
 * change event. The chapters have a controller of their own, which this one owns and calls for
 * saving, loading and polling.
 */
#include "missions/rules/MissionController.h"

#include "core/BigDoubleUtil.h"
#include "core/BySimulation.h"
#include "core/Constants.h"
#include "core/Currencies.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"
#include "nanobots/rules/AssistantGroup.h"
#include "online/rules/telemetry/Analytics.h"
#include "rewards/rules/PrizeQueue.h"
#include "save/SaveFile.h"

namespace game {

using MissionType = Mission::MissionType;

namespace {

struct Running {
    std::shared_ptr<MissionController> controller;
    int64_t ofStart = -1;
};
engine::Lasting<Running> running;

template <class Save>
auto& RanksIn(Save& save) {
    // The running simulation's traits choose the member of the save. As a template this serves the
    // const save of Load and the writable one of Store.
    return save.*RunningTraits().ranks;
}

bool IsCurrency(const ItemById& id) {
    return !GameScene::IsMainSim() && FindCurrency(GameScene::Simulation(), id.Id());
}

// Whether a collecting mission counts what the player has saved up already. Of the other currencies, it counts only
// what comes in.
bool CountsSavings(const ItemById& id) {
    constexpr const char* KEYS[] = {"stat_currency"_id, "stat_stardust"_id, "stat_energy"_id, "stat_currency_event"_id,
                                    "stat_currency_event_2"_id};
    // A listed key must also be a currency of the running simulation, so in the main simulation
    // this is false.
    return IsCurrency(id) && std::ranges::count(KEYS, id.Id()) > 0;
}

// A bank that holds more than a double can counts as the largest double.
double AmountOf(const ItemInfo& item) {
    return std::max(0.0, BigDoubleUtil::TryDowncast(item.BigOwned(), BigDoubleUtil::Silently).value);
}

// Credits what has grown. A drop takes nothing away.
void CreditCollect(Mission& mission) {
    const ItemInfo& item = mission.reqItem();
    // The amount now owned becomes the base for the next call. From a base of 100, owning 130
    // earns 30; a drop to 50 earns nothing but lowers the base, so a rise to 70 earns 20 more.
    double owned = AmountOf(item), before = std::exchange(mission.currentTrackedValue, owned);
    mission.earned += std::max(0.0, owned - before);
    // In Beyond, a player who already held the whole amount at the last call gets the goal in
    // full, without having to gain it again.
    if (GameScene::IsBeyond() && before >= mission.reqAmount)
        mission.earned = std::max(mission.earned, mission.reqAmount);

    bool isGenerator = item.nodeType == NodeType::PROGRESS_BAR ||
                       (item.nodeType == NodeType::BASE && item.category == CategoryType::UPGRADE);
    // For these, what is owned counts even if it was there before the mission: with 5 owned and 0
    // earned, earned becomes 5.
    if (isGenerator || CountsSavings(mission.reqItemId)) mission.earned = std::max(mission.earned, owned);
}

void Credit(Mission& mission) {
    switch (mission.type) {
        case MissionType::Rank:
            // Rank and cost missions are judged anew on each call, so completion can be lost again
            // until the mission is collected.
            mission.earned = mission.currentTrackedValue = mission.reqItem().GetCurrentLevel();
            mission.complete = mission.earned >= mission.reqAmount;
            return;
        case MissionType::Cost:
            mission.currentTrackedValue = AmountOf(mission.reqItem());
            if (IsCurrency(mission.reqItemId)) mission.earned = mission.currentTrackedValue;
            mission.complete = mission.earned >= mission.reqAmount;
            return;
        default:
            // Completion is kept once reached. It is tested before crediting, so a collecting
            // mission that reaches its goal in this call turns complete in the next. Other types
            // that land here get no credit from this function.
            if (mission.earned >= mission.reqAmount) mission.complete = true;
            if (!mission.complete && mission.type == MissionType::Collect) CreditCollect(mission);
    }
}

bool IsRevealedByPurchase(const ItemInfo& item) {
    if (GameScene::IsEventScene()) return !item.locked();
    // Beyond reveals at exactly 1 owned, or for a dispatch as soon as it is unlocked.
    return GameScene::IsBeyond() && (item.owned() == 1 || (item.category == CategoryType::DISPATCH && !item.locked()));
}

bool HasGeode(const Mission& mission) { return mission.complete && !mission.collected; }

}   // namespace

// --- Start and end

MissionController* MissionController::GetMissionController() {
    // A controller from an earlier start counts as gone, though it is still held here.
    return running->ofStart == GameScene::StartCount() ? running->controller.get() : nullptr;
}

MissionController& MissionController::Start(RankRule rule) {
    running =
        Running{std::shared_ptr<MissionController>(new MissionController(std::move(rule))), GameScene::StartCount()};
    return *running->controller;
}

MissionController& MissionController::Start(RankRule rule, MissionsV2::MissionData chapters) {
    MissionController& controller = Start(std::move(rule));
    controller.primary = std::make_unique<PrimaryMissionController>(std::move(chapters));
    return controller;
}

void MissionController::End() { running = Running(); }

MissionController::MissionController(RankRule rule) : rankRule(std::move(rule.ranks)) {
    // currentRank() indexes the list without a test, so there must be at least one rank, even one
    // without missions.
    if (rankRule.empty()) rankRule.emplace_back();
    Calculator::OnItemBought.Connect(this, [this](ItemInfo&) {
        // Purchases reach a controller for as long as it is connected, so one that no longer runs
        // must ignore them.
        if (GetMissionController() != this || isPaused || missions().empty()) return;
        RevealMissions(true);
        UpdateMission();
    });
}

MissionController::~MissionController() = default;

void MissionController::Load(const SaveFile& save) {
    const SaveFile::Ranks& ranks = RanksIn(save);
    // Ranks are matched by position. With 4 rules and 3 saved ranks the fourth stays as it was;
    // surplus saved ranks are ignored.
    for (size_t i = 0; i < std::min(rankRule.size(), ranks.size()); ++i) rankRule[i].LoadSaveData(ranks[i]);
    if (primary && save.primaryMissions) primary->LoadSaveData(*save.primaryMissions);
}

void MissionController::Store(SaveFile& save) const {
    SaveFile::Ranks& ranks = RanksIn(save);
    ranks.clear();
    for (const Rank& rank : rankRule) ranks.push_back(rank.GetSaveData());
    if (primary) save.primaryMissions = primary->Runtime().data.GetSaveData();
}

void MissionController::Step(double seconds) {
    if (isPaused) return;
    if (primary) primary->PollCurrencyProgress(seconds);
    // While the timers are held, added seconds aren't used up either; they wait for the next call
    // that passes time.
    if (!AssistantGroup::HoldsMissionTimers()) PassTime(seconds);
    UpdateMission();
    // The exchange runs only once everything is collected, and the flag isn't reset when a rank is
    // taken up, so one controller raises the event once.
    if (allMissionsCollected && !std::exchange(wereAllCollected, true)) OnAllMissionsCollected.Raise();
}

void MissionController::PassTime(double seconds) {
    // The time scale applies to the step alone: 0.1 seconds at scale 2 with 3600 added make
    // 3600.2. The exchange with 0 keeps the added time from counting twice.
    double passed =
        seconds * Constants::DEBUG_TIME_SCALE->ToDouble() + std::exchange(*secondsAddedToTimerOnNextFrame, 0);
    for (Mission& mission : missions())
        if (!mission.complete) mission.timeToComplete += passed;
    currentRank().tuningElapsed += passed;
}

// --- The rank

void MissionController::ReadRank() {
    if (!RunningTraits().hasCards) return;
    if (RunningTraits().rank->OrNull()) rankLevel = std::max(ItemInfo::GetCurrentRank(), 1);
    else engine::LogError("MISSING {} RANK STAT", GameScene::IsBeyond() ? "Beyond" : "DINO");
}

void MissionController::ResetRank() {
    ReadRank();
    // A level beyond the last rank stays on the last: level 5 with 3 ranks gives index 2. The
    // level must be at least 1, as the subtraction is unsigned.
    TakeUp(std::min(size_t(rankLevel), rankRule.size()) - 1);
}

void MissionController::PrestigeAllRank() {
    ReadRank();
    TakeUp(0);
}

void MissionController::TakeUp(size_t rank) {
    rankIndex = rank;
    double challengeLevel = GameScene::IsEventScene() ? "stat_enhancement_level"_item->owned() : 0;
    // Must come before the grouping, which compares the prizes and copies them. Taking up the same
    // rank again doesn't convert twice, because the new prize kind is skipped.
    if (challengeLevel > 1) TurnPrizesIntoPoints(missions(), challengeLevel);
    RefreshMissionGroups();

    // Sets the base for growth, so that what is owned now isn't credited as newly earned.
    for (Mission& mission : missions())
        mission.currentTrackedValue = mission.type == MissionType::Photo ? 0 : AmountOf(mission.reqItem());
    RevealMissions(false);
    // Forgetting what was shown makes the next update raise OnUpdated if the rank has missions.
    // Until that update, curMissionGroup is null.
    shown.clear();
    OnRankReset.Raise();
}

void MissionController::TurnPrizesIntoPoints(std::vector<Mission>& missions, double challengeLevel) {
    int badges = 0;
    for (Mission& mission : missions) {
        double points = 0;
        if (mission.prizeType == Reward::Kind::Logits) {
            // The prize's id holds the amount as text: 100 logits at level 3 give 100 * 5 * 2 =
            // 1000 points. Text that doesn't parse gives 0.
            points = BigNumber::Parse(mission.prizeID).value_or(0).ToDouble() * 5 * (challengeLevel - 1);
        } else if (mission.prizeType == Reward::Kind::Badge) {
            // Each further badge is worth more: at level 3 the first gives 200 points, the second
            // 400. Fractions of the level are dropped here, but not for logits.
            points = (100 * std::trunc(challengeLevel) - 100) * ++badges;
        } else {
            continue;
        }
        mission.prizeType = Reward::Kind::EventScore;
        mission.prizeID = fmt::format("{}", points);
    }
}

void MissionController::RevealMissions(bool afterPurchase) {
    for (Mission& mission : missions()) {
        if (!mission.hidden) continue;
        // A purchase reveals only by its own narrower rule; when a rank is taken up, any unlocked
        // item will do. Nothing is hidden again.
        if (IsRevealedByPurchase(mission.reqItem()) || (!afterPurchase && !mission.reqItem().locked()))
            mission.hidden = false;
    }
}

void MissionController::UpdateMission() {
    if (!GameScene::IsMainSim()) {
        for (Mission& mission : missions()) {
            // The player may have spent the savings on the prize, and isn't asked for them again.
            if (mission.collected) mission.active = false, mission.complete = true;
            else Credit(mission);
        }
    }
    // Sets curMissionGroup, so it must run before the group is revealed, and the comparison comes
    // last to see the final state.
    Count();
    if (curMissionGroup)
        for (Mission* mission : curMissionGroup->missions) mission->hidden = false;
    TellIfChanged();
}

void MissionController::Count() {
    Rank& rank = currentRank();
    auto count = [&](const auto& parts, auto isComplete, auto isCollected) {
        rank.completed = int(std::ranges::count_if(parts, isComplete));
        rank.collected = int(std::ranges::count_if(parts, isCollected));
        // A rank without missions counts as complete and collected, since 0 >= 0.
        allMissionsComplete = rank.completed >= int(parts.size());
        allMissionsCollected = rank.collected >= int(parts.size());
    };
    // The rank's two numbers count groups where there are groups, otherwise single missions.
    if (missionGroups.empty()) count(rank.missions, &Mission::complete, &Mission::collected);
    else count(missionGroups, &MissionGroup::IsComplete, &MissionGroup::IsCollected);

    auto open = std::ranges::find_if_not(missionGroups, &MissionGroup::IsCollected);
    curMissionGroup = open == missionGroups.end() ? nullptr : &*open;
}

void MissionController::TellIfChanged() {
    bool isChanged = shown.size() != missions().size();
    shown.resize(missions().size());
    for (size_t i = 0; i < shown.size(); ++i) {
        const Mission& mission = missions()[i];
        std::tuple now(mission.earned, mission.complete, mission.collected, mission.hidden);
        // The exchange must run for each mission, even after a change was found, or the later
        // entries would go stale. Timers aren't compared, so passing time alone raises nothing.
        isChanged |= std::exchange(shown[i], now) != now;
    }
    if (isChanged) OnUpdated.Raise();
}

void MissionController::CheckMissionProgress() {
    if (primary) primary->CheckMissionProgress();
    // With chapters this shortcut is off. For rank and cost missions the update below judges
    // completion again by their own measure.
    for (Mission& mission : missions())
        if (!primary && mission.active && mission.reqItem().owned() >= mission.reqAmount) mission.complete = true;
    UpdateMission();
}

int MissionController::MissionsNeededToRankUp(int numMissions) {
    // Spares 2 missions from 10 on and 3 from 13 on: 9 need 9, 10 need 8, 12 need 10, 13 need 10.
    return numMissions - (numMissions < 10 ? 0 : numMissions <= 12 ? 2 : 3);
}

// Finished missions of the dinosaurs leave the rows; the button that opens their geodes stands for them.
std::vector<Mission*> MissionController::MissionsForRows(size_t rows) {
    bool hasButton = !HasGroups();
    // The button takes a row of its own: 3 rows with geodes waiting list 2 missions. The test for
    // 0 keeps the unsigned count from wrapping.
    if (hasButton && rows > 0 && CountGeodes() > 0) --rows;
    std::vector<Mission*> listed;
    for (Mission& mission : missions())
        if (listed.size() < rows && !mission.collected && !(hasButton && mission.complete)) listed.push_back(&mission);
    return listed;
}

Mission* MissionController::GetCurrentPhotoMission(size_t rows) {
    // Only listed missions are considered, so a photo mission that doesn't fit the rows isn't
    // current yet.
    for (Mission* mission : MissionsForRows(rows))
        if (mission->type == MissionType::Photo) return mission;
    return nullptr;
}

void MissionController::PatchMission(std::string_view statID, std::string_view itemID) {
    if (!ItemInfo::FindItem(statID).OwnsAnyAmountOf()) return;
    auto mission = std::ranges::find_if(missions(), [&](const Mission& each) { return each.reqItemId == itemID; });
    if (mission == missions().end()) return;
    // Stays at 1 whatever the goal is, because an update doesn't credit a collected mission.
    mission->earned = 1;
    mission->active = false;
    mission->complete = mission->collected = true;
}

// --- Groups

bool MissionController::HasGroups() { return !GameScene::IsDinosaurSim(); }

int MissionController::MaxMissionsPerGroup() {
    constexpr BySimulation<int> MOST{.main = 1, .dinosaurs = 3, .beyond = 3, .event = 3};
    return *MOST;
}

void MissionController::RefreshMissionGroups() {
    missionGroups.clear();
    curMissionGroup = nullptr;
    if (!HasGroups()) return;
    for (Mission& mission : missions()) {
        const MissionGroup* last = missionGroups.empty() ? nullptr : &missionGroups.back();
        // Only neighbours with the same prize join, up to the limit: with a limit of 3, four in a
        // row make groups of 3 and 1. The amount isn't compared; the group takes that of its first
        // mission.
        bool joins = last && last->prizeType == mission.prizeType && last->prizeID == mission.prizeID &&
                     int(last->missions.size()) < MaxMissionsPerGroup();
        if (!joins)
            missionGroups.push_back(
                {mission.prizeType, mission.prizeID, mission.prizeAmount, RequiredMissionGroups() + 1});
        // Points into the current rank's list, so that list must not grow or shrink while the
        // groups are in use.
        missionGroups.back().missions.push_back(&mission);
    }
}

MissionGroup* MissionController::GetUnlockMissionGroupForItem(const ItemInfo& item) {
    MissionController* controller = GetMissionController();
    if (!controller) return nullptr;
    // A matching id isn't enough: the prize must also have unlock info. The pointer holds until
    // the groups are rebuilt.
    for (MissionGroup& group : controller->missionGroups)
        if (group.prizeID == item.type && group.GetPrizeUnlockInfo()) return &group;
    return nullptr;
}

// --- Geodes

int MissionController::CountGeodes() { return int(std::ranges::count_if(missions(), HasGeode)); }

int MissionController::CollectGeodes() {
    int count = CountGeodes();
    if (count == 0) return 0;
    // Goes by index because the telemetry names a mission by its place in the rank, starting at 1.
    for (size_t i = 0; i < missions().size(); ++i) {
        if (!HasGeode(missions()[i])) continue;
        missions()[i].collected = true;
        Analytics::LogDinoMissionComplete(std::to_string(i + 1));
    }
    // One grant covers the whole count, taken before the loop, since collecting makes HasGeode
    // false.
    PrizeQueue::GrantBox("stone", count);
    UpdateMission();
    return count;
}

bool MissionController::waitingForLootbox() { return PrizeQueue::IsWaiting(); }

}   // namespace game
