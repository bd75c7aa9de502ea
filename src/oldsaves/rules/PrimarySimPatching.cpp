/*
 * Brings the main simulation of an old save up to date: nanobots, research, chapters, purchase
 * counts and ascension items. Patch has to run before FutureConversion, which sets futureConverted
 * and thereby closes the first part of the future conversion as well. FutureConversion first
 * decides from statistics or missions which glitches are owned and past, fills the gaps between
 * them, and then sets the missions to agree with the glitches. The remaining functions are
 * separate repairs and grants that don't look at that flag.
 */
#include "oldsaves/rules/PrimarySimPatching.h"

#include "chamber/rules/ChamberGlitches.h"
#include "chamber/rules/FutureBreach.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "items/Achievement.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemSearches.h"
#include "items/ItemTiles.h"
#include "level/rules/PlayerLevel.h"
#include "missions/rules/PrimaryMissionController.h"
#include "oldsaves/rules/ConversionRewards.h"
#include "oldsaves/rules/ConversionTables.h"
#include "oldsaves/rules/MissionsV2Migration.h"
#include "oldsaves/rules/RealityRebootConversion.h"
#include "prestige/rules/ResearchChips.h"
#include "save/SaveSystem.h"
#include "save/migration/SaveConversion.h"
#include "save/migration/SaveMigration.h"

namespace game::PrimarySimPatching {

using MissionsV2::Chapter;
using MissionsV2::TreeType;
using MissionsV2Migration::ReqAmount;
using MissionsV2Migration::ReqItemId;
using ChapterMission = MissionsV2::Mission;

namespace {

// An item may have been bought and be gone since, so the purchase count is evidence too.
bool WasEverOwned(const ItemInfo& item) { return item.OwnsAnyAmountOf() || item.TimesBought() > 0; }

// --- Nanobots were once counted by one item, and one switch sent them to all other simulations.

void LegacyNanobotConversion() {
    // A counter of 8 becomes six nanobots in slots 0 to 5. If the price list is long enough, the
    // other two are refunded as (3^6 + 3^7) * 2,500,000 = 7.29e9.
    constexpr int SLOTS = 6;
    const std::array side = {&*"a_nanobot_event"_item, &*"a_nanobot_dino"_item, &*"a_nanobot_beyond"_item};
    ItemInfo &counter = *"a_nano"_item, &oldSwitch = *"a_nanobot_side_sim_enabled"_item;
    // The achievement is given directly: a mark would be lost if the game were closed now, and the counter is gone
    // then.
    if (ItemInfo& thanks = *"ach_legacy_nanobot"_item; counter.OwnsAnyAmountOf() && !thanks.OwnsAnyAmountOf())
        thanks.SetOwned(Achievement::EARNED);
    int count = counter.OwnedInt();
    // Owning any of the three new upgrades means that this was done before. Otherwise there must
    // be an old nanobot or the old switch to convert.
    if (std::ranges::any_of(side, &ItemInfo::OwnsAnyAmountOf) || (count < 1 && !oldSwitch.OwnsAnyAmountOf())) return;
    if (oldSwitch.OwnsAnyAmountOf()) engine::LogInfo("Converted old side sim upgrade into the 3 new side sim upgrades");
    for (ItemInfo* nanobot : side) nanobot->SetOwned(1);
    oldSwitch.SetOwned(0);
    // With the old switch alone, the side simulations are all there is to convert.
    if (count < 1) return;
    engine::LogInfo("Needs Nanobot Conversion");
    // The amount was read into count above, so the counter can be emptied before the new nanobots
    // and the refund are worked out from it.
    counter.SetOwned(0);
    for (int slot = 0; slot < std::min(count, SLOTS); ++slot)
        ItemInfo::FindItem(fmt::format("a_nanobot_{}", slot)).SetOwned(1);
    // The refund is what the old game asked for each nanobot, in its own precision. It never sold more than its list of
    // prices.
    double refund = 0;
    for (int i = SLOTS; i < std::min(count, int(Calculator::nanoPrices.size())); ++i)
        refund += std::pow(3.f, float(i)) * 2'500'000.f;
    Calculator::GivePayment(Cry::MakeG(refund));
    engine::LogInfo("Converted {} legacy nanobots to {} new nanobots!", count, std::min(count, SLOTS));
    if (count > SLOTS) engine::LogInfo("Refunded {} Knowledge for {} legacy nanobots!", refund, count - SLOTS);
}

// --- The future

bool ImprovesAge(const ItemInfo& item, std::string_view age) {
    // Research counts for an age if one of its effects names that age. Items of other simulations
    // and those that are never placed stay out.
    bool isResearch = item.category == CategoryType::RESEARCH_TECH || item.category == CategoryType::RESEARCH;
    return isResearch && item.origin == SimulationOrigin::MainSimulation &&
           std::ranges::count(item.effects, age, &Effect::id) > 0 && !IsNeverPlaced(item.type);
}

// One purchase may open the next. Each item is bought once at most: of an amount below 0, as a damaged save may hold
// it, one more is still none.
void BuyResearchOf(std::string_view age) {
    std::set<std::string_view> bought;
    // Each pass clears the flag and a purchase sets it again, so the loop ends after a pass that
    // buys nothing. An item that was locked or couldn't be bought gets another try in the next
    // pass.
    for (bool hasBought = true; std::exchange(hasBought, false);) {
        for (auto& [id, item] : ItemInfo::items()) {
            if (item->OwnsAnyAmountOf() || bought.contains(id) || !ImprovesAge(*item, age) || item->locked()) continue;
            if (!Calculator::BuyItem({.item = item, .sound = false, .inBackground = true})) continue;
            bought.insert(id);
            hasBought = true;
        }
    }
}

void UnlockFutureBreachForPostBreachPlayer() {
    if (!FutureBreach::IsPostFutureBreach()) return;
    // Research is bought just for those ages that the player owns.
    for (const char* age : {"tech_mass_media"_id, "tech_information_technoligy"_id, "tech_emergent_technoligy"_id})
        if (ItemInfo::FindItem(age).OwnsAnyAmountOf()) BuyResearchOf(age);
    "stat_future_breach_progress"_item->SetOwned(1);
}

void FutureConversionPart1() {
    // Clears both the amount and the purchase count, since WasEverOwned would otherwise still see
    // the item. Ids that no longer exist are passed over.
    auto forget = [](std::string_view id) {
        if (ItemInfo* item = ItemInfo::FindItemOrNull(id)) item->SetOwned(0), item->ForgetCount();
    };
    // These go first: if they were forgotten after the next step, any of them that it buys would
    // be lost again.
    for (const std::string& id : ConversionTables::Loaded().futureTechnologies) forget(id);
    UnlockFutureBreachForPostBreachPlayer();
    forget("tech_singularity"_id);
}

// --- Chapters. One is complete when its glitch is owned and marked as past.

constexpr TreeType OLD_TRACKS[] = {TreeType::ZEZ, TreeType::CIV};

bool IsFirstChapter(std::string_view id) {
    // A mission without a chapter id is treated as part of a first chapter.
    return id.empty() || id == "item_amino_acid"_id || id == "item_brain_50"_id || id == "tech_scientific_rev"_id;
}

bool IsComplete(const ItemInfo* glitch) { return glitch && glitch->OwnsAnyAmountOf() && glitch->IsChapterPast(); }

ItemInfo& ReqItem(const ChapterMission& mission) { return ItemInfo::FindItem(ReqItemId(mission)); }

bool IsReached(const ChapterMission& mission) {
    // The larger of the two amounts counts, so spent items aren't held against the player: 3 owned
    // but 12 bought fulfils a mission that asks for 10.
    return std::max(ReqItem(mission).owned(), ReqItem(mission).TimesBought()) >= ReqAmount(mission);
}

bool CheckIfItemCanCompleteMission(const ChapterMission& mission) { return mission.collected || IsReached(mission); }

void ForOldChapters(const std::function<void(Chapter&)>& visit) {
    for (TreeType track : OLD_TRACKS)
        for (Chapter& chapter : primaryMissions()->Unit().Track(track)) visit(chapter);
}

// Collects the mission if the player has what it asks for, and answers the linked glitch; otherwise null.
ItemInfo* CatchUpInFirstChapter(ChapterMission& mission) {
    ItemInfo &item = ReqItem(mission), *glitch = FindLinkedGlitchNode(item);
    // For this item an owned glitch is proof enough. The mission is collected here even if the
    // test below then fails and the answer is null.
    if (item.type == "item_brain_50"_id && glitch && glitch->OwnsAnyAmountOf()) {
        MarkMissionCollected(mission);
        if (item.TimesBought() == 0) item.MarkAsBought();
    }
    if (!IsReached(mission)) return nullptr;
    MarkMissionCollected(mission);
    return glitch;
}

// For a save that is just being converted to reboots: its totals tell which chapters the player has passed.
void DeriveChaptersFromStatistics() {
    std::set<std::string_view> chapters = CollectAllChapters();
    for (const std::string& id : ItemDefs::PreRebootGlitches()) {
        ItemInfo *glitch = ItemInfo::FindItemOrNull(id), &linked = ChamberGlitches::GetItemFromGlitchID(id);
        if (!glitch || linked.IsErrorItem()) continue;
        // Having had the linked item grants the glitch. Without it, a glitch that is already owned
        // is still judged below.
        if (WasEverOwned(linked)) glitch->SetOwned(1);
        if (!glitch->OwnsAnyAmountOf()) continue;
        auto cost = PrimaryMissionStatCompensation::ResolveRuntimeProgressionCost(linked.type);
        // The chapter stays current only if the item begins a chapter, has a known cost and isn't
        // outgrown yet. An item with a base cost of 1000 entropy is past from a total of 1e13 on.
        glitch->EndChapter(!chapters.contains(linked.type) || !cost ||
                           cost->IsOutgrown(Calculator::statTotal, Calculator::statTotalIdeas));
    }
    // The remaining linked glitches aren't granted here. Those already owned are past exactly if
    // their item was ever owned.
    for (const auto& [itemId, glitchId] : ItemDefs::LinkedGlitchNodes()) {
        ItemInfo *item = ItemInfo::FindItemOrNull(itemId), *glitch = ItemInfo::FindItemOrNull(glitchId);
        if (item && glitch && glitch->OwnsAnyAmountOf() && !ItemDefs::PreRebootGlitches().contains(glitchId))
            glitch->EndChapter(WasEverOwned(*item));
    }
    // Comes last, so that a first-chapter mission whose item was reached ends its chapter whatever
    // the loops above decided.
    for (ChapterMission* mission : GetFirstChapterMissions())
        if (ItemInfo* glitch = CatchUpInFirstChapter(*mission)) glitch->EndChapter();
}

// A later chapter is complete if its last two missions are.
void DeriveChapterFromMissions(Chapter& chapter) {
    if (IsFirstChapter(chapter.chapterId)) {
        for (ChapterMission& mission : chapter.missions) {
            ItemInfo* glitch = CatchUpInFirstChapter(mission);
            // Requirements that are themselves the id of a first chapter don't complete their
            // glitch here.
            if (glitch && !IsFirstChapter(ReqItemId(mission))) glitch->SetOwned(1), glitch->EndChapter();
        }
    } else if (ItemInfo* glitch = chapter.Glitch(); glitch && chapter.missions.size() >= 2) {
        // Taking the last two needs at least two missions, which the condition above ensures.
        bool isDone = std::ranges::all_of(std::span(chapter.missions).last(2), CheckIfItemCanCompleteMission);
        glitch->EndChapter(isDone);
        // The last mission follows the result both ways: if the one before it isn't fulfilled, the
        // last is reset even if it had been collected.
        isDone ? MarkMissionCollected(chapter.missions.back()) : ResetMission(chapter.missions.back());
    }
}

void CompleteChaptersBehindProgress(const std::vector<Chapter>& chapters) {
    // Searches from the back, and then goes on towards the front. If chapters 2 and 4 of five are
    // complete, 4, 3, 2 and 1 are marked and 5 is left alone; if none is, nothing happens.
    auto furthest = std::find_if(chapters.rbegin(), chapters.rend(),
                                 [](const Chapter& chapter) { return IsComplete(chapter.Glitch()); });
    std::for_each(furthest, chapters.rend(), MissionsV2Migration::MarkChapterCompleted);
}

void DeriveMissionsFromChapter(Chapter& chapter) {
    const ItemInfo* glitch = chapter.Glitch();
    for (ChapterMission& mission : chapter.missions) {
        // Settled before the glitch is looked at, so the claimed prize counts even in a chapter
        // without a glitch.
        if (mission.id == "stat_entropy_2" && "stat_first_reboot_prize_claimed"_item->OwnsAnyAmountOf()) {
            MarkMissionCollected(mission);
            continue;
        }
        if (!glitch) continue;
        // A complete chapter collects all its missions. With a glitch that is merely owned, a
        // mission must be collected or reached on its own; otherwise it goes back to its
        // beginning.
        if (!IsComplete(glitch) && !(glitch->OwnsAnyAmountOf() && CheckIfItemCanCompleteMission(mission))) {
            ResetMission(mission);
            continue;
        }
        ItemInfo* asked = FindLinkedGlitchNode(ReqItem(mission));
        // The glitch linked to the requested item is past as well, except where that item is the
        // chapter's own.
        if (asked && ReqItemId(mission) != chapter.chapterId) asked->EndChapter();
        MarkMissionCollected(mission);
    }
}

// --- Purchases that weren't counted

int MarkAsBought(Cry::FieldSelector currency, BigNumber threshold) {
    using enum CategoryType;
    constexpr CategoryType LEFT_ALONE[] = {UPGRADE, UPGRADE_TECH, ASCENSION, GLITCH};
    auto isLockedAway = [](const Req& req) {
        // The level must be above the need: with a need of 3, an item is still locked at level 3
        // and open at 4.
        return req.id == "primary_lock_level"_id && req.need + 1 > "primary_lock_level"_item->owned();
    };
    int count = 0;
    std::string names;
    for (auto& [id, item] : ItemInfo::items()) {
        // Items with a purchase count keep it, so a second run doesn't mark them again.
        if (item->origin != SimulationOrigin::MainSimulation || std::ranges::count(LEFT_ALONE, item->category) > 0 ||
            item->TimesBought() != 0 || std::ranges::any_of(item->required, isLockedAway))
            continue;
        // A cost of 0 means that the item isn't sold for this currency, so it can't be judged by
        // it. The commas keep all three steps under the condition.
        if (BigNumber cost = item->cost().GetField(currency); cost != 0 && cost < threshold)
            item->MarkAsBought(), ++count, names += item->DisplayName() + "\n";
    }
    engine::LogInfo("{} {}", count, names);
    return count;
}

}   // namespace

void Patch() {
    LegacyNanobotConversion();
    // The flag is only read here; FutureConversion sets it once the chapters are done.
    if (!futureConverted) FutureConversionPart1();
}

void FutureConversion() {
    if (futureConverted) return;
    MissionsV2::Unit& unit = primaryMissions()->Unit();
    for (const std::string& id : FutureHumansIgnoreList())
        if (ItemInfo* item = ItemInfo::FindItemOrNull(id)) item->SetOwned(0);
    // A save that still awaits completion is judged by its totals, any other by the state of its
    // missions.
    if (SaveConversion::AwaitsCompletion()) DeriveChaptersFromStatistics();
    else ForOldChapters(DeriveChapterFromMissions);
    // Gaps must be closed before the missions are derived, or the missions of an earlier chapter
    // with an unfinished glitch would be reset.
    for (TreeType track : OLD_TRACKS) CompleteChaptersBehindProgress(unit.Track(track));
    ForOldChapters(DeriveMissionsFromChapter);
    // Covers the tracks beyond the two old ones too, and chapters whose missions have all just
    // been collected.
    for (TreeType track : MissionsV2::TRACKS)
        for (const Chapter& chapter : unit.Track(track))
            if (chapter.Glitch() && chapter.AllCollected()) chapter.Glitch()->EndChapter();

    ItemInfo::InvalidateCaches();
    ResearchChips::SyncBonusLevelPoints();
    ResearchChips::AllocateNewResearchChips();
    // Set last, since DeriveChaptersFromStatistics and the other steps run only while it is unset.
    futureConverted = true;
}

std::vector<ChapterMission*> GetMissionsInChapter(std::string_view chapterID) {
    // The pointers lead to the controller's own missions, so changes made through them are changes
    // to the game.
    std::vector<ChapterMission*> missions = primaryMissions()->Unit().AllMissions();
    std::erase_if(missions, [&](const ChapterMission* mission) { return mission->ChapterId != chapterID; });
    return missions;
}

std::vector<ChapterMission*> GetFirstChapterMissions() {
    std::vector<ChapterMission*> missions = primaryMissions()->Unit().AllMissions();
    // Gathers the first chapters of all tracks but the future, which has to be excluded by name
    // because an empty chapter id also passes as a first chapter.
    std::erase_if(missions, [](const ChapterMission* mission) {
        return mission->OwnerTrack == TreeType::FUTURE || !IsFirstChapter(mission->ChapterId);
    });
    return missions;
}

std::set<std::string_view> CollectAllChapters() {
    // Holds views, not copies, so the set must not be kept longer than the chapters whose ids it
    // shows.
    std::set<std::string_view> ids;
    for (TreeType track : MissionsV2::TRACKS)
        for (const Chapter& chapter : primaryMissions()->Unit().Track(track))
            if (!chapter.chapterId.empty()) ids.insert(chapter.chapterId);
    return ids;
}

void PatchAscensionItems() {
    // Research chips are spent on the same two upgrades again and again.
    constexpr std::array TAKES_MANY = {"sim_score_entropy"_id, "sim_score_ideas"_id};
    const ItemInfo& lock = *"primary_lock_level"_item;
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->category != CategoryType::ASCENSION || !item->OwnsAnyAmountOf() ||
            !RealityRebootConversion::IsNotIgnoredType(id))
            continue;
        auto locked = std::ranges::find(item->required, lock.type, &Req::id);
        // An item that needs lock level 5 is taken away at level 4 and kept at 5.
        if (locked != item->required.end() && lock.BigOwned() < locked->need) {
            // Items that may stay are still cut down to one, unless dVar3 is set or they are among
            // the two that take many.
            item->SetOwned(0);
        } else if (item->BigOwned() > 1 && item->dVar3 == 0 && !std::ranges::count(TAKES_MANY, id)) {
            item->SetOwned(1);
        }
    }
}

// Assumes that a player would have bought whatever costs less than a tenth of their total: with
// 1000 entropy, items below 100 are marked. PatchIdea_DVAR4 does the same with ideas.
int PatchEntropy_DVAR4() { return MarkAsBought(Cry::FieldSelector::A, Calculator::statTotal / 10); }
int PatchIdea_DVAR4() { return MarkAsBought(Cry::FieldSelector::B, Calculator::statTotalIdeas / 10); }

int Check_DVAR4_Patch() {
    int count = 0;
    // One early item for each currency serves as the probe: if it has no purchase count, that
    // currency's items are gone through.
    if ("item_enzymes"_item->TimesBought() == 0) count += PatchEntropy_DVAR4();
    if ("tech_abstract_thinking"_item->TimesBought() == 0) count += PatchIdea_DVAR4();
    SaveSystem::QueueSave();
    return count;
}

double GrantLegacyLevelTargetConversionRewards() {
    constexpr double FROM_LEVEL = 23, BELOW_LEVEL = 100, PAYOUT = 200;
    // Levels 23 to 99 are paid; 22 and 100 get nothing. The result is the amount given of each
    // currency, not their sum.
    if (PlayerLevel::currentLevel() < FROM_LEVEL || PlayerLevel::currentLevel() >= BELOW_LEVEL) return 0;
    GrantAggregatedRewards({.Varadodiz = PAYOUT, .Logits = PAYOUT});
    return PAYOUT;
}

void GrantFutureAchievement() {
    engine::LogInfo("Grant achievement");
    // Goes through a mark, whereas the nanobot conversion has to set its achievement directly.
    Achievement::Mark("ach_welcome_to_the_future"_id);
}

}   // namespace game::PrimarySimPatching
