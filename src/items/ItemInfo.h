#pragma once

#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "items/ItemDefinition.h"

namespace engine {
struct Sprite;
}

namespace game {

class IUINode;
class NodeBase;
class UIDecisionPanel;
class UIItem;
struct BeyondCards;
struct ItemSaveData;

// A requirement with its item at hand.
struct RequiredInfoParam {
    engine::Ref<ItemInfo> reqInfo;   // the error item when no item has the required id
    ConnectionType reqConnectionType = ConnectionType::NONE;
    double reqNeed = 0;

    bool OpensLock() const;   // more than `reqNeed` are owned
};

// What the player has made of an item, beside the owned amount.
struct ItemState {
    double progress = 0;    // of a progress bar, the part of the cycle that is done; of a card, the copies collected
    bool running = false;   // a progress bar is under way
    int automationLevel = 0;
    bool didShowCutscene = false;    // its one-time presentation was shown
    int currentLevelReached = 0;     // rank of a progress bar in the Beyond
    int maxLevelReached = 0;         // the highest rank that the bar has had
    std::vector<int> hasCollected;   // for each level, -1 once its award was collected
    double dVar4 = 0;                // its meaning depends on the kind of item: see ItemInfo
    Cry output;                      // what the last cycle paid
};

// One thing that the game counts: a generator, a progress bar, a card, an upgrade, a statistic, an achievement, an
// entry of a store, a flag. It is what its definition says, plus what the player has made of it.
//
// All records of the loaded simulation lie in one registry, which owns them and is built anew with every scene. What is
// kept longer than a call is therefore a Ref, an id, or something that looks again: "item_fish"_item (ItemLiterals.h)
// and the lists of ItemMatchers.h.
//
// Rules that only few ask for have headers of their own: ItemSorting, ItemSearches, ItemUnlocks, ItemEffectText and
// others.
class ItemInfo : public engine::Mortal, public ItemDefinition, public ItemState {
public:
    explicit ItemInfo(ItemDefinition definition);
    ~ItemInfo() override;

    const std::string& GetId() const { return type; }

    // --- The registry. Its order is that of the registration and decides results.

    // An id that nobody has gives the item "item_error". It shows that something is wrong; changing it has no effect.
    static ItemInfo& FindItem(std::string_view id);
    static ItemInfo* FindItemOrNull(std::string_view id);
    static const engine::OrderedMap<std::string, ItemInfo*>& items();

    // A second item with the same id takes the place of the first.
    static ItemInfo& RegisterMe(ItemDefinition definition);

    // Takes all items out of the registry. They live on until the scene that may still show them is gone.
    static void Clean(bool preserveSynthetics = false);
    // Keeps the items, but lets everybody forget what was worked out from them when progress was reset.
    static void InvalidateCaches();
    void OnResetInstanceCaches();

    // Counts cleanings and invalidations. Who keeps something about items asks before each use whether it still holds:
    //     if (ItemInfo::DidCleaningCountChange(madeFor)) cache.clear();
    static int64_t GetCleaningCount() { return cleaningCount; }
    static bool DidCleaningCountChange(int64_t& fromCleaningCount) {
        return std::exchange(fromCleaningCount, cleaningCount) != cleaningCount;
    }
    inline static engine::Event<> CleanListeners;
    // Grows whenever items came or went; see ItemMatchers.h.
    static int64_t RegistryVersion() { return registryVersion; }

    // Synthetic items are made while the game runs, often as a stand-in that looks and costs like another one. FindItem
    // doesn't know them, and they outlast a cleaning that preserves them.
    static ItemInfo& MakeSynthetic(std::string id, const ItemInfo* copyStuffFrom = nullptr);
    static ItemInfo& FindItemIncludingSynthetics(std::string_view id);
    bool IsSyntheticItem() const { return isSynthetic; }
    bool IsErrorItem() const { return isErrorItem; }

    // --- How many the player has. A change tells nobody and saves nothing: that is up to whoever makes it.

    const BigNumber& BigOwned() const { return bigOwned; }
    double owned() const { return haveOwnedDouble ? ownedDouble : NarrowOwned(); }
    int OwnedInt() const;
    bool OwnsAnyAmountOf() const { return bigOwned.Mantissa() > 0; }
    void SetOwned(BigNumber amount);
    void ModifyOwned(BigNumber delta);
    static void ModifyOwned(std::string_view id, BigNumber delta);   // an unknown id is reported

    void LoadData(ItemSaveData& saveData);
    bool isAutomated() const { return automationLevel > 0; }

    // The numbers dVar3 and dVar4 mean something else for each kind of item. The meanings of dVar3:
    double CycleSeconds() const { return dVar3; }   // of a progress bar, before cards speed it up; of a mission
    double StackSize() const { return dVar3; }      // of a store entry or ascension upgrade: how many there can be
    bool IsOpenedBySimLevel() const { return dVar3 >= 1; }
    void PassSimLevelGate() { dVar3 = 99; }
    void OpenBySimLevel() { PassSimLevelGate(), dVar4 = std::max(dVar4, 1.0); }   // a glitch's chapter is past, too
    // The meanings of dVar4:
    double TimesBought() const { return dVar4; }   // of what the tree sells, in all runs together
    void CountBought(double times) { dVar4 += times; }
    void MarkAsBought(double times = 1) { dVar4 = times; }
    double UncollectedScience() const { return dVar4; }   // of a progress bar outside the Beyond
    void AddScience(double amount) { dVar4 += amount; }
    double TakeScience() { return std::exchange(dVar4, 0); }
    double UnplayedRankUps() const { return dVar4; }   // of a progress bar in the Beyond
    void AddRankUps(int count) { dVar4 += count; }
    bool IsChapterPast() const { return dVar4 > 0; }   // of a glitch, which stands for a chapter of the story
    void EndChapter(bool isPast = true) { dVar4 = isPast; }
    void ForgetCount() { dVar4 = 0; }   // whichever of these the item has
    // Constellations and missions keep their state among their levels.
    bool IsFinishedConstellation() const { return levels.size() > 2 && levels[2] > 0; }

    // --- Prices (ItemPrices.cpp)

    Cry cost() const;               // the price of the next one
    Cry costOrder(int buy) const;   // the price of the next `buy` together
    // The price of the next `buy` as far as the item alone decides it, from any owned count on. For plans of later
    // purchases.
    Cry CostOrderBackground(int buy, int ownedOverride = -1) const;
    int MaxPlayerCanBuy() const;   // how many the bank pays for; 1 if it is free

    // Prices are divided by these discounts, which come from cards and finished missions.
    float CalculateRareDiscount() const;
    float CalculateEpicDiscount() const;
    double CalculateHistoricDiscount() const;

    int GetPurchaseCap() const;   // how many can be owned; -1 for any number
    int MaxCanEverOwn() const;    // GetPurchaseCap, but 1 for kinds that can't be had twice
    bool CanOwnMultiple() const;
    int CalcHowManyMoreCouldEverBeBought() const;   // -1 for any number
    static int LimitedCap(int value, int limit) { return limit != -1 && limit < value ? limit : value; }

    // --- Income (ItemIncome.cpp). Generators earn every second, progress bars at the end of each cycle.

    Cry incomeRate() const;   // what a generator earns a second; kept until Calculator::IncomeVersion changes
    BigNumber incomeMultiplier() const;
    BigNumber GetRealityEngineMult() const;          // the part of incomeRate that permanent upgrades give
    Cry incomeIncreaseFromPurchase(int buy) const;   // what `buy` more would add
    Cry incomeIncreaseBackground(int buy) const;     // a quick estimate of what `buy` more would add

    Cry ProgressBarCompletePayment();   // what one cycle pays; kept in `output`
    Cry ProgressBarCompletePaymentForAmount(double amount) const;
    Cry ProgressBarPaymentIncomeRate(double buyOrder) const;   // per cycle, or per second if a cycle is shorter
    double PayoutMultiplier(bool showDebug = false) const;     // for developers, it can log its factors
    const BeyondCards& Cards() const;                          // in the Beyond, all that acts on the progress bar
    double CalcPayoutCurved(const Effect& effect) const;
    double CalcPayoutScaled(const Effect& effect) const;

    // The speed of a progress bar is the product of three factors; 0 stands for none. The "Cal" functions work them
    // out. The "read" functions and GetClock, the seconds of a cycle, use what came out last.
    BigNumber CalAndReadIncomeMultiplier() const;
    float CalEpicSpeedMultiplier() const;
    float CalRareSpeedMultipler() const;
    BigNumber GetClock() const;
    const BigNumber& readIncomeMultiplier() const;
    const Cry& readIncomeRate() const;

    // --- Levels of a progress bar, which it reaches by owned counts, in the Beyond by ranks (ItemIncome.cpp)

    int GetCurrentLevel() const;                      // the first level whose award was not collected
    int GetScienceStartIndex() const;                 // the first level that was not reached
    int GetBarLevelIndex() const;                     // the level that is filling, at most the last
    int GetReducedCountRange(int levelIndex) const;   // the owned count at which that level begins to fill
    double BarSpanRange() const;                      // how many more the level needs than the one before
    double OwnedInRange() const;                      // how many of BarSpanRange the player has
    float GetRankPayoutMultiplier(int rankOffset = 0) const;

    // --- Locks and ranks (ItemLocks.cpp)

    bool locked() const;
    bool AnyReqUnlocked() const;   // a required item that the tree draws a line to is not locked
    // All requirements but the ranks of other simulations and the first reboot, with their items.
    const std::vector<RequiredInfoParam>& reqInfos() const;

    // Gates of the main simulation: its own level ("sim level", "sim score") and the ranks of the other simulations.
    // Without such a gate, the "required" functions answer 0 and the "met" ones yes.
    int GetRequiredSimScore() const;
    bool HasSimLevelReq() const { return GetRequiredSimScore() > 0; }
    bool HasSimScoreRequirement() const;   // HasSimLevelReq, but only while the main simulation runs
    bool MetSimScoreRequirement() const;
    bool IsSimScoreLocked() const;
    int GetRequiredDinoRank() const;
    bool HasDinoRankRequirement() const { return GetRequiredDinoRank() > 0; }
    bool MetDinoRankRequirement() const;   // always, once the dinosaurs were prestiged
    bool IsDinoRankLocked() const;
    int GetRequiredBeyondRank() const;
    bool HasBeyondRankRequirement() const { return GetRequiredBeyondRank() > 0; }
    bool MetBeyondRankRequirement() const;
    bool IsBeyondRankLocked() const;
    // A store entry opens once its rank is exceeded, so players are told the next one.
    int GetPlayerFacingStoreRank(int requiredRank) const;
    int GetPlayerFacingRequiredDinoRank() const { return GetPlayerFacingStoreRank(GetRequiredDinoRank()); }
    int GetPlayerFacingRequiredBeyondRank() const { return GetPlayerFacingStoreRank(GetRequiredBeyondRank()); }

    // Ranks of the simulation that is played, if that is the dinosaurs or the Beyond.
    bool HasRequiredRank() const;
    bool UnlockedInLastNRanks(int n) const;
    static int GetCurrentRank();
    static int GetPrestigeRank();
    static int GetTotalDinoRanks();            // a prestige counts for all ranks before it
    static double GetSimLevel();               // the player's level in the main simulation
    static bool IsFarAhead(double simLevel);   // what needs such a level stays hidden for now

    // --- Texts in the player's language (ItemTexts.cpp); what the item does is told by ItemEffectText.h.

    const std::string& DisplayName() const;
    std::string Description() const;   // "" if there is none
    std::string Explanation() const;

    // The item's picture (ItemSprites.cpp); null for statistics and flags. An item shows the picture that it names;
    // else the one with its id in the atlas of its kind; else the one of its old number. A missing picture has a
    // stand-in.
    const engine::Sprite* icon() const;

    // --- Where the item is shown. Each reference is null once the place is gone.

    engine::Ref<NodeBase> lifeTile;   // its node in the tree
    engine::Ref<UIItem> uiView;       // its row in a panel
    engine::Ref<IUINode> triggerable_tree, triggerable_ui;
    engine::Ref<UIDecisionPanel> view;   // the panel that was last opened for it

    // --- For tests and tools

    int GetRequiredRank() const;   // -1 if there is none; in the main simulation, the sim level

    // --- Called by nobody today

    static int GetTotalBeyondRank();
    void ResetCache();             // looks at the item's lock anew
    std::string DebugId() const;   // tells two records of one id apart: the registry's generation and a serial number
    float readEpicSpeedMultiplier() const;
    float readRareSpeedMultipler() const;

private:
    struct Caches;   // in ItemCaches.h

    void LoadBeyondData(const ItemSaveData& saveData);
    double NarrowOwned() const;
    bool RefuseChange() const;   // true for the error item
    bool IsLockedByRank() const;

    inline static int64_t cleaningCount = 1;
    inline static int64_t registryVersion = 0;
    inline static int lastInstanceId = 0;

    const int itemInfoInstanceId = ++lastInstanceId;
    const int64_t fromClean = cleaningCount;
    BigNumber bigOwned;
    mutable double ownedDouble = 0;   // `bigOwned` as a plain number, while haveOwnedDouble
    mutable bool haveOwnedDouble = false;
    bool isSynthetic = false;
    bool isErrorItem = false;
    std::unique_ptr<Caches> caches;   // what was worked out about the item, for as long as it holds
};

}   // namespace game
