/*
 * Holds the table of holders and the rules by which they become claimable, claimed and revealed.
 * Claims and reveal progress are numbers in the save's states dictionary, and availability is
 * worked out from them and from the owned shards on each call. Buying a shard enters through
 * OnItemBought, which may start a reveal, marks the shard as materialized and tries to finish the
 * introduction of the first holder. That holder follows rules of its own in several methods.
 * Changes are announced through HolderStateChanged, on which the panel refreshes.
 */
#include "research/rules/PredictionMatrix.h"

#include "core/Constants.h"
#include "items/ItemLiterals.h"
#include "research/rules/PredictionMatrixPalette.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "save/SaveSystem.h"
#include "text/LocalizedUiText.h"

namespace game {

using enum PredictionMatrixUnitType;
using Holder = PredictionMatrixHolderDefinition;

namespace {

// Must stay the index of the k_future_space row in HolderDefinitions.
constexpr int SPACE = 0;
// These numbers go into the save and are compared by size, so neither their values nor their order
// can change without misreading existing saves.
enum IntroState { NONE, REVEALING, AWAITING_ACTIVATION };

engine::Lasting<std::optional<int>> revealed;   // the holder whose reveal runs

// A key that was never written reads as 0, which means not claimed, not materialized or NONE.
int State(std::string_view key) {
    const int32_t* value = SaveSystem::statesDictionary().Find(key);
    return value ? *value : 0;
}

void SetState(const std::string& key, int value) {
    SaveSystem::statesDictionary().Set(key, value);
    SaveSystem::QueueSaveAtEndOfFrame();
}

bool IsHolder(int index) { return index >= 0 && index < PredictionMatrix::HolderCount; }
// Does no range check, and -1 from GetHolderIndex would become a huge size_t. Indexes from outside
// go through IsHolder first.
const Holder& HolderAt(int index) { return PredictionMatrix::HolderDefinitions()[size_t(index)]; }

std::string MaterializedKey(int index) {
    return PredictionMatrix::ShardMaterializedStateKeyPrefix + HolderAt(index).SectionItemId;
}

// Sets the claim without raising HolderStateChanged, so that callers can raise it once for several
// claims. An index of -1 is Unavailable and returns before HolderAt is reached.
bool Claim(int index) {
    bool isReady = PredictionMatrix::GetHolderAvailability(index) == PredictionMatrixHolderAvailability::ReadyToUnlock;
    if (!isReady || !research().IsReady()) return false;
    SetState(HolderAt(index).claimKey, 1);
    return true;
}

}   // namespace

// -- The table

int Holder::Index() const { return PredictionMatrix::GetHolderIndex(SectionItemId); }
const std::string& Holder::DisplayName() const { return LocalizedUiText::Get(SectionItemId); }
std::string Holder::LockedMessage() const { return LocalizedUiText::Format("matrix_unlock_holder", DisplayName()); }

engine::Color Holder::SectionColor() const {
    return PredictionMatrixPalette::Current().GetSectionColor(Index(), PredictionMatrix::HolderCount);
}

std::span<const Holder> PredictionMatrix::HolderDefinitions() {
    // The position of a row is its holder index, and the order also decides which unit
    // TryGetNextResearchUnit finds next. The table is static, so references to its rows stay valid
    // after the call.
    static const Holder HOLDERS[HolderCount] = {
        {"k_future_space"_id, {Entropy, Ideas}},
        {"k_future_intelligence"_id, {Metabit, Knowledge}},
        {"k_future_exploration"_id, {EntropyMetabitChambers, IdeaKnowledgeChambers}},
        {"k_future_life"_id, {SimSpeed, CompilerOutput}},
        {"k_future_earth"_id, {ResearchSpeed, TotalEffects}},
    };
    return HOLDERS;
}

const Holder& PredictionMatrix::GetHolderDefinition(Unit unit) {
    for (const Holder& holder : HolderDefinitions())
        if (holder.Contains(unit)) return holder;
    throw std::out_of_range(fmt::format("no holder has the research unit {}", int(unit)));
}

int PredictionMatrix::GetHolderIndex(std::string_view sectionItemId) {
    for (int index = 0; index < HolderCount; ++index)
        if (HolderAt(index).SectionItemId == sectionItemId) return index;
    return -1;
}

// -- Claims

bool PredictionMatrix::IsTabUnlocked() {
    // A shard that was bought once keeps the tab open even if none is owned now.
    const ItemInfo* shard = "k_future_space"_item.OrNull();
    return shard && (shard->OwnsAnyAmountOf() || shard->TimesBought() > 0);
}

bool PredictionMatrix::IsHolderEligible(int index) {
    if (index == SPACE) return IsTabUnlocked() || IsSpaceAwaitingActivation();
    const ItemInfo* shard = IsHolder(index) ? ItemInfo::FindItemOrNull(HolderAt(index).SectionItemId) : nullptr;
    return shard && shard->OwnsAnyAmountOf();
}

bool PredictionMatrix::IsHolderClaimed(int index) {
    if (!IsHolder(index)) return false;
    // The first holder needs no claim key once its shard has been bought. While its own reveal
    // runs, only the key counts, so it can't show as unlocked before the reveal ends.
    return State(HolderAt(index).claimKey) > 0 || (index == SPACE && !IsSpaceIntroPending() && IsTabUnlocked());
}

PredictionMatrixHolderAvailability PredictionMatrix::GetHolderAvailability(int index) {
    using enum PredictionMatrixHolderAvailability;
    // Claimed is asked first, because a claimed holder usually still meets the condition for being
    // eligible.
    return IsHolderClaimed(index) ? Unlocked : IsHolderEligible(index) ? ReadyToUnlock : Unavailable;
}

bool PredictionMatrix::IsUnitUnlocked(Unit unit) {
    // TryGet comes first, because GetHolderDefinition throws for a unit that stands in no row.
    return PredictionMatrixResearchDefinitions::TryGet(unit) && IsHolderClaimed(GetHolderDefinition(unit).Index());
}

int PredictionMatrix::UnlockedHolderCount() {
    int count = 0;
    for (int index = 0; index < HolderCount; ++index) count += IsHolderClaimed(index);
    return count;
}

bool PredictionMatrix::TryUnlockHolder(std::string_view sectionItemId) {
    if (!Claim(GetHolderIndex(sectionItemId))) return false;
    HolderStateChanged.Raise();
    return true;
}

int PredictionMatrix::UnlockEligibleHolders() {
    int count = 0;
    for (int index = 0; index < HolderCount; ++index) count += Claim(index);
    // One event covers the whole batch, and none is raised if nothing was claimed.
    if (count > 0) HolderStateChanged.Raise();
    return count;
}

// Returns 1 or 0, not a number of holders. A claimed holder counts while one of its units can
// still grow: with Entropy maxed and Ideas not, the result is 1. An unclaimed one counts if it can
// be claimed.
int PredictionMatrix::GetCount() {
    if (!IsTabUnlocked() || !research().IsReady() || research().ActiveResearch()) return 0;
    for (int index = 0; index < HolderCount; ++index) {
        bool hasWork =
            IsHolderClaimed(index)
                ? !std::ranges::all_of(HolderAt(index).UnitTypes, PredictionMatrixResearchManager::IsPermanentlyMaxed)
                : IsHolderEligible(index);
        if (hasWork) return 1;
    }
    return 0;
}

std::optional<PredictionMatrixUnitType> PredictionMatrix::TryGetNextResearchUnit(Unit currentUnit,
                                                                                 const std::set<Unit>& maxedUnits) {
    std::vector<Unit> units;
    for (const Holder& holder : HolderDefinitions()) std::ranges::copy(holder.UnitTypes, std::back_inserter(units));
    // Puts the current unit at the front, so the search goes on behind it and wraps round. After
    // Knowledge comes EntropyMetabitChambers, and Metabit is tried last. A unit that isn't found
    // leaves the order unchanged.
    std::ranges::rotate(units, std::ranges::find(units, currentUnit));
    for (Unit unit : units)
        if (unit != currentUnit && !maxedUnits.contains(unit) && IsUnitUnlocked(unit)) return unit;
    return {};
}

// -- A shard is bought

bool PredictionMatrix::WillRevealHolderOnPurchase(const ItemInfo& item) {
    int index = GetHolderIndex(item.type);
    // Asked before the purchase, hence TimesBought of 0. OnItemBought runs after it and allows 1.
    bool isNew = IsHolder(index) && !item.OwnsAnyAmountOf() && item.TimesBought() <= 0;
    return isNew && !Constants::SkipCutscenes && !isAutomated && !IsHolderClaimed(index);
}

void PredictionMatrix::OnItemBought(const ItemInfo& item) {
    int index = GetHolderIndex(item.type);
    if (!IsHolder(index)) return;
    bool isFirst = item.TimesBought() <= 1 && State(HolderAt(index).claimKey) <= 0;
    if (isFirst && !isAutomated && !*revealed) {
        if (index == SPACE) SetState(SpaceIntroStateKey, REVEALING);
        // A listener may create a Reveal during this call. If none did, the next line materializes
        // the shard at once. The test is whether the optional is empty, so a reveal of holder 0
        // counts as running.
        if (!Constants::SkipCutscenes) OnRevealWanted.Raise(index);
        if (!*revealed) SetShardMaterialized(index);
        // Does nothing while the first holder's reveal runs. Buying another shard also comes
        // through here and retries an introduction that is still open.
        FinishIntroduction();
    }
    HolderStateChanged.Raise();
    if (!isAutomated) OnShardBought.Raise();
}

// The reveal lasts as long as this object lives. There is one slot for the index, so reveals must
// not overlap; ending one raises no event.
PredictionMatrix::Reveal::Reveal(int index) { *revealed = index; }
PredictionMatrix::Reveal::~Reveal() { revealed->reset(); }

bool PredictionMatrix::IsSpaceIntroPending() { return *revealed == SPACE; }

bool PredictionMatrix::IsSpaceAwaitingActivation() {
    return State(SpaceIntroStateKey) >= AWAITING_ACTIVATION && !IsHolderClaimed(SPACE);
}

bool PredictionMatrix::IsShardMaterialized(int index) {
    // For the first holder this is true only between materializing and the claim; the others keep
    // their mark in the save.
    return index == SPACE ? IsSpaceAwaitingActivation() : IsHolder(index) && State(MaterializedKey(index)) > 0;
}

void PredictionMatrix::SetShardMaterialized(int index) {
    if (index == SPACE) SetState(SpaceIntroStateKey, AWAITING_ACTIVATION);
    else SetState(MaterializedKey(index), 1);
    HolderStateChanged.Raise();
}

// The introduction is over only once research could start; until then FinishIntroduction tries again.
void PredictionMatrix::ActivateSpaceShard() {
    // FinishIntroduction can come here repeatedly. The check keeps a retry from writing the claim
    // and raising the event again.
    if (State(HolderAt(SPACE).claimKey) <= 0) {
        SetState(HolderAt(SPACE).claimKey, 1);
        HolderStateChanged.Raise();
    }
    if (!research().IsReady()) return;
    SetState(SpaceIntroStateKey, NONE);
    research().TryStartResearch(Entropy);
}

void PredictionMatrix::FinishIntroduction() {
    if (State(SpaceIntroStateKey) > NONE && !IsSpaceIntroPending()) ActivateSpaceShard();
}

}   // namespace game
