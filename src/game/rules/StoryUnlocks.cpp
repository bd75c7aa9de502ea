/*
 * Grants items whose conditions are met, either by holding a count against a table or by going
 * through the pairs of module and glitch. What is already owned is skipped there, so both can run
 * again at any time. Only the glitch update queues a save itself.
 */
#include "game/rules/StoryUnlocks.h"

#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "save/SaveSystem.h"

namespace game {

namespace {

struct Unlock {
    double from;   // the count that brings the item
    const ItemInCode& item;
};

// An item that was claimed already stays claimed.
void Bring(std::span<const Unlock> unlocks, double count) {
    // Each row is judged by itself, so a jump in the count skips nothing: rank 10 brings the rows
    // from 3, 6 and 10, and 15 waits.
    for (const Unlock& unlock : unlocks) {
        if (count >= unlock.from && unlock.item->owned() < 1) unlock.item->SetOwned(1);
    }
}

}   // namespace

int SetPrimarySimLockLevel() {
    constexpr int ALL_CONTENT = 7;
    "primary_lock_level"_item->SetOwned(ALL_CONTENT);
    return ALL_CONTENT;
}

void CheckReptileUnlock() {
    static const Unlock UNLOCKS[] = {
        {3, "achievement_turtle"_item},        {6, "achievement_crocodillians"_item},
        {10, "achievement_lizards"_item},      {15, "achievement_snakes"_item},
        {23, "achievement_galliformes"_item},  {28, "achievement_anseriformes"_item},
        {33, "achievement_paleognathae"_item}, {38, "achievement_neoaves"_item},
    };
    bool hasPrestiged = "stat_dino_prestige"_item->OwnsAnyAmountOf();
    // After a prestige the rank no longer counts: the largest double passes every threshold.
    Bring(UNLOCKS, hasPrestiged ? std::numeric_limits<double>::max() : "stat_dino_rank"_item->owned());
}

void CheckMammalUnlock() {
    static const Unlock UNLOCKS[] = {
        {1, "achievement_glires"_item},      {2, "achievement_marsupials"_item}, {4, "achievement_caniformes"_item},
        {6, "achievement_monotremes"_item},  {8, "achievement_ungulates"_item},  {8, "achievement_apes"_item},
        {10, "achievement_feliformes"_item},
    };
    Bring(UNLOCKS, "stat_ascend"_item->owned());
}

void UpdateGlitchNodes() {
    bool hasNew = false;
    for (const auto& [module, glitch] : ItemDefs::LinkedModulesToGlitch()) {
        ItemInfo *cause = ItemInfo::FindItemOrNull(module), *brought = ItemInfo::FindItemOrNull(glitch);
        // Pairs with an item that can't be found are passed over.
        if (!cause || !brought || !cause->OwnsAnyAmountOf() || brought->owned() == 1) continue;
        brought->SetOwned(1);
        hasNew = true;
    }
    // One save for the whole pass, and none if nothing changed.
    if (hasNew) SaveSystem::QueueSave();
}

}   // namespace game
