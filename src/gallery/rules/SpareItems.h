#pragma once

#include "items/ItemInfo.h"

// What can be asked about items, though nothing in the game does.
namespace game {

// --- What an item needs

bool HasRequiredSimScore(const ItemInfo& item);   // the main simulation runs, and its level is high enough
double GetSimLevelReq(const ItemInfo& item);      // that level; 0 for an item that needs none

// The first rank of another simulation that the item needs.
struct RankedStat {
    double need = 0;
    ItemInfo* foundInfo = nullptr;
};
std::optional<RankedStat> FindRankedStat(const ItemInfo& item);

// How many lines it takes to tell what the tree draws no line to, and the numbers above one.
int GetInvisibleReqCount(const ItemInfo& item);
inline bool ShouldTraverseUnlockPreview(const Req& requirement) { return IsDrawn(requirement.type); }

// --- What it acts on

// For each effect the tag that it names; the first tag of all for an effect that names none.
std::vector<MetaTag> GetSpecialEffectTargets(const ItemInfo& card);
std::vector<ItemInfo*> GetMyManagers(const ItemInfo& bar);        // the cards of this bar alone
bool IsItemInfoEffectOnAnotherItem(const ItemInfo& storeEntry);   // the entry tells what another item does

// --- Pieces of its texts

std::string PerSecondUnit();
const char* PickFormatSpec(double number);   // large numbers show three digits

}   // namespace game
