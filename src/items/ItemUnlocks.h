#pragma once

#include "items/ItemInfo.h"

// Items that are not bought: levels, ranks and missions bring them. Each function decides, pays, marks and saves in one
// step, and then raises events, that of a purchase among them. Shows listen to these.
namespace game {

// --- Nodes of the main simulation behind a gate. False when the gate is still closed, or nothing was left to open. A
// glitch whose chapter is yet to come answers true and stays as it is.

bool TrySimScoreUnlock(ItemInfo& item);
bool TryDinoRankUnlock(ItemInfo& item);
bool TryBeyondRankUnlock(ItemInfo& item);
bool TryUnlock(ItemInfo& item);   // through the gate that it stands behind, whichever that is

bool WaitsForChapter(const ItemInfo& item);   // a glitch, or a gate of the future, whose chapter hasn't begun
inline engine::Event<> OnSimScoreUnlock, OnSimScoreUnlockFail;
inline engine::Event<ItemInfo&> OnOpenedBySimLevel;   // never a glitch; the item is owned and saved by then
inline engine::Event<> OnDinoRankUnlock, OnDinoRankUnlockFail;
inline engine::Event<> OnBeyondRankUnlock, OnBeyondRankUnlockFail;

// Whether the item is a gate of the future whose chapter hasn't begun: nobody can buy it before.
bool PreventFutureGateUnlock(const ItemInfo& item);

// --- Prizes of missions, in events and in the Beyond

// Whether only missions bring the first one: of each body in the Beyond, and of the generators of some events.
bool NeedsMissionUnlock(const ItemInfo& item);

// What missions take when their prize is collected: currencies, and items by their number.
class MissionPrice {
public:
    void Add(const std::string& id, double amount);
    bool CanBePaid() const;
    void Pay() const;

private:
    Cry currencies;
    std::map<std::string, double> items;
};
void BringByMission(ItemInfo& item);

// How much of a requirement on this item is met, from 0 to 1: by its level, and by how many are owned.
float GetUnlockRankProgress(const ItemInfo& item, const Req& req);
float GetUnlockCostProgress(const ItemInfo& item, const Req& req);
BigNumber GetUnlockCostAmt(const ItemInfo& item);

// --- Badges of events. The first one starts at level 2.

void UnlockBadge(ItemInfo& badge);
inline engine::Event<ItemInfo&> OnBadgeUnlocked;

// --- What progress bars have gathered

// Pays the science of all levels that the bar reached, and answers how much that was.
Cry GiveScincePayout(ItemInfo& bar);
inline engine::Event<ItemInfo&, const Cry&> OnSciencePaid;
// Brings the next of the ranks that a bar of the Beyond has earned. False when there is none.
bool TakeRankUp(ItemInfo& bar);

}   // namespace game
