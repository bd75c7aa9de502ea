#include "chamber/rules/Singularity.h"

#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"
#include "save/SaveSystem.h"
#include "text/NumberFormat.h"

namespace game {

using enum SingularityPhase;

namespace {

ItemInfo& Item() { return *"k_real_singularity"_item; }

// A damaged save may hold any number.
int AsLevel(double saved) { return std::isfinite(saved) ? int(std::clamp(saved, 0.0, 1e9)) : 0; }

void Store(int level, ItemInfo& item = Item()) {
    item.SetOwned(level);
    item.progress = level;
}

void SetLevel(int level) {
    Store(level);
    SaveSystem::QueueSaveAtEndOfFrame();
    Singularity::OnChanged.Raise();
}

void RaiseLevel() {
    SetLevel(Singularity::Level() + 1);
    Calculator::OnItemBought.Raise(Item());
}

}   // namespace

int Singularity::Level() { return AsLevel(Item().owned()); }

SingularityPhase Singularity::Phase() { return SingularityPhase(std::min(Level(), int(Final))); }

bool Singularity::IsUnlocked() { return Phase() == AfterFutureOfEarth || Phase() == Final; }

float Singularity::ProgressPercentAt(int level) {
    return SingularityMissionProgress::GetPercent(primaryMissions() ? &primaryMissions()->Unit() : nullptr, level);
}

std::string Singularity::PercentText(float percent) { return InPercent(fmt::to_string(int(std::nearbyint(percent)))); }

void Singularity::Restore() {
    Store(std::max(Level(), AsLevel(Item().progress)));
    SyncSingularityProgress();
}

// The last chapter that is over sets the level, also when an earlier chapter is still open.
void Singularity::SyncSingularityProgress() {
    const PrimaryMissionController* missions = primaryMissions();
    if (!missions) return;
    int earned = 0;
    for (SingularityPhase phase : RuzizudedPhaseModels::AuthoringPhases) {
        const MissionsV2::Chapter* chapter = missions->GetChapter(RuzizudedPhaseModels::ChapterEndItemId(phase));
        if (chapter && chapter->AllCollected() && PrimaryMissionController::IsChapterComplete(*chapter))
            earned = int(phase) + 1;
    }
    if (Level() < earned) SetLevel(earned);
}

void Singularity::EmulateSingularityFirstPurchase() { SetLevel(std::max(Level(), int(Default))); }

void Singularity::UpgradeSingularity() {
    if (Phase() < AfterFutureOfEarth) RaiseLevel();
}

std::optional<SingularityPhase> Singularity::EndChapter(const ItemInfo& glitch) {
    if (!ItemDefs::SingularityGlitchIDs().contains(glitch.type)) return {};
    SingularityPhase before = Phase();
    bool rises = RuzizudedPhaseModels::IsChapterPhase(before);
    if (rises) UpgradeSingularity();
    SyncSingularityProgress();   // as the next start of the game would do
    return rises ? std::optional(before) : std::nullopt;
}

Singularity::Purchase Singularity::DoUnlockableBehavior(ItemInfo& info) {
    if (!info.OwnsAnyAmountOf() && Calculator::BuyPrice(info.cost())) {
        bool isFirst = AsLevel(info.progress) == 0;
        if (isFirst) info.progress = 1;
        info.SetOwned(info.progress);
        EmulateSingularityFirstPurchase();
        Calculator::OnItemBought.Raise(info);
        return isFirst ? Purchase::First : Purchase::Again;
    }
    if (Level() < 1 || !HasShard()) {
        engine::LogError("no muny");
        return Purchase::Nothing;
    }
    "stat_singularity_shard"_item->ModifyOwned(-1);
    RaiseLevel();
    return Purchase::Shard;
}

bool Singularity::HasShard() { return "stat_singularity_shard"_item->owned() >= 1; }

void Singularity::GetShard() { "stat_singularity_shard"_item->ModifyOwned(1); }

bool Singularity::TryCompleteFinalProgress(ItemInfo* info) {
    if (!info || AsLevel(info->progress) < int(AfterFutureOfEarth) || AsLevel(info->progress) >= int(Final))
        return false;
    Store(int(Final), *info);
    return true;
}

bool Singularity::CompleteFinalSequence() {
    if (!TryCompleteFinalProgress(&Item())) return false;
    SetLevel(int(Final));
    return true;
}

}   // namespace game
