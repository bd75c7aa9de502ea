#pragma once

#include "items/ItemInfo.h"

// What the tree shows of an item that can't be had yet, and where it leads the player instead.
namespace game {

// --- Whether a locked item is announced at all

bool ShouldShowPreviewMarker(const ItemInfo& item);
bool HasUnmetFutureClickProgressRequirement(const ItemInfo& item);
bool HasModuleReq(const ItemInfo& item);         // it needs a module of the reality engine
bool ModuleReqIsVisible(const ItemInfo& item);   // and one of these is open
bool HasLogitReq(const ItemInfo& item);          // it needs something that is sold for logits
bool LogitReqIsVisible(const ItemInfo& item);    // and one of these is open, in an open store
// Whether one of its ancestors, up to `depth` steps away, is owned.
bool SearchForReqUnlockedTypeUpgrade(const ItemInfo& item, int depth);

// The lock level of the main simulation keeps the latest content closed. It is met at the level itself.
bool HasPrimaryLockRequirement(const ItemInfo& item);
bool HasPrimaryLockLevelPastConstant(const ItemInfo& item);   // needs a lock level that there isn't yet

// Every required item that the tree draws a line to is owned in the number that is needed.
bool HasAllVisibleReqs(const ItemInfo& item);

// --- Items that other shops sell

std::vector<ItemInfo*> GetModuleReqs(const ItemInfo& item);   // required items that the reality engine or a store sells
std::vector<ItemInfo*> GetStoreReqs(const ItemInfo& item);    // required items that a store sells
bool HasAllStoreReqs(const std::vector<ItemInfo*>& storeReqs);
bool AnyStoreReqCostsRiduvi(const std::vector<ItemInfo*>& storeReqs);   // Varadodiz, that is
bool IsLogitStoreNode(const ItemInfo& item);

// --- Where to go first

// The nearest ancestor that is missing and could be bought, the cheapest if there are several. The path leads from the
// item to it, both included; it is empty when nothing is missing.
std::vector<ItemInfo*> FindClosestUnownedReq(ItemInfo& item);

// The nearest ancestor that isn't locked, up to `maxDepth` steps away; null if there is none.
ItemInfo* GetFirstUnlockedBFS(const ItemInfo& item, int maxDepth);

// The glitch that stands for the item's chapter; null if there is none.
ItemInfo* FindLinkedGlitchNode(const ItemInfo& item);

// For developers: each item that is owned and locked all the same, and why. Invalid stands for all simulations.
std::string Debug_GatherAllOwnedButLockedReqs(SimulationOrigin findOrigin);
std::vector<ItemInfo*> Debug_GetOwnedAndLocked(SimulationOrigin findOrigin);
std::string FormatReqs(const ItemInfo* item);   // the part of the report on this item

}   // namespace game
