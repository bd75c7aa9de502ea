#pragma once

#include "core/Cry.h"
#include "engine/base/Event.h"
#include "engine/base/Lasting.h"

namespace game {

class BuyPass;
class ItemInfo;
class NanobotTapController;

enum class NanobotAssignmentState { AllTap, AllBuy, Mixed };

// The fleet of nanobots: how many the player has, which of them tap and which buy, and what they do while they run.
// BoostTimerManager says when that is. Each simulation has a manager of its own; none of this needs a screen.
class AutomationManager final : public engine::Mortal {
public:
    static constexpr int MaxNanobotSlots = 12;

    inline static engine::Ref<AutomationManager> I;   // the one of the running simulation
    AutomationManager();                              // becomes the manager of the running simulation
    ~AutomationManager() override;

    // The fleet works in the main simulation, and in those that the player has bought it for. Elsewhere the timer is
    // the assistants'.
    static bool UsesSharedBoostTimerForCurrentSimulation();
    static bool IsNanobotTimerRunning();

    // --- Which nanobots tap, and which buy: a preference, which holds in all simulations

    static int GetTotalNanobots();
    static ItemInfo* GetNanobotItem(int index);   // null for what is no slot
    static bool CanNanobotsBuyNodes();
    static bool IsNanobotAssignedToBuying(int index);
    static int GetAssignedBuyerCount();
    static NanobotAssignmentState GetNanobotAssignmentState();

    // A running fleet follows at once. Nanobots without a slot follow the last order to all.
    void SetNanobotBuying(int index, bool isBuying);
    void SetAllNanobotsBuying(bool isBuying);
    inline static engine::Event<> OnNanobotAssignmentChanged;

    // --- A run

    bool isNanobotTimerActive = false;
    bool isAutomationOn = false;   // a run is on, and some nanobots buy
    int nanobotsTapping = 0, nanobotsBuying = 0;
    Cry earnedInRun;   // by tapping, in this run or, until the next begins, in the last
    // The run began by itself. It stays a gift wherever the player goes meanwhile.
    inline static engine::Lasting<bool> nanobotsTriggeredByAutoStart = false;

    void ActivateNanobots();
    void DeactivateNanobots();   // what was chosen but not yet bought is given up
    inline static engine::Event<> OnDeactivated;
    bool quickDespawn = false;   // while OnDeactivated is raised: the bodies are to be gone at once

    // Lets so much game time pass: the fleet works for as much of it as the run has left.
    void Step(double seconds);

    BuyPass& Buyer() const { return *buyer; }
    void AttemptToRunAutomation();   // makes one pass, if anybody buys

    void ReceiveStartSimulationTrigger();   // a new universe has begun
    // A run that began in another simulation goes on here in a moment, unless a tutorial keeps the player busy.
    void RestoreNanobotsWhenReady();
    // The dinosaurs or the Beyond begin a new rank: the run ends, and the fleet is ready.
    void ResetForNewRank();

    // --- Automation levels, which the tree sells in a mode of its own (AutomationLevels.cpp)

    static constexpr int maxGeneratorAutomationLevel = 25;
    inline static engine::Lasting<bool> isAutomationBuyModeOn = false;
    inline static engine::Event<bool> OnAutomationBuyModeChanged;   // raised by each call, also if nothing changes
    static void TurnAutomationBuyModeOnOff(bool isOn);              // on only for nanobots that can buy
    static bool IsAutomationDisabledThisVersion() { return false; }
    static void UnlockAutomationInitially();

    static Cry GetCost(const ItemInfo& item);   // the price of the item's next level
    static bool CanPlayerAffordAutomation(const ItemInfo& item);
    static bool Automation_IsItemAtMaxAutomationLevel(const ItemInfo& item);
    static bool Automation_IsItemHidden(const ItemInfo& item) { return Automation_IsItemAtMaxAutomationLevel(item); }
    static bool IsAvailableForPurchase(const ItemInfo& item);   // what comes before it is automated
    static bool IsItemShownOnTree(const ItemInfo& item);
    static bool IsPurchasable(const ItemInfo& item);
    static bool BuyAutomation(ItemInfo& item);
    inline static engine::Event<ItemInfo&> OnAutomationBought;

    static bool IsItemPrimaryMainSim(const ItemInfo& item);
    static double GetAutomationSort(const ItemInfo& item);   // the lowest first
    static ItemInfo& GetHighestAutomatedGameObjectOnTree();

    // --- For tests and tools

    static bool IsAutomationUnlocked();

private:
    void UpdateNanobots();
    void ApplyAssignment();
    void SetToWork();

    std::unique_ptr<NanobotTapController> tapController;
    std::unique_ptr<BuyPass> buyer;
    std::optional<double> untilRestore;   // seconds
};

}   // namespace game
