#pragma once

#include "core/Cry.h"
#include "engine/scene/Component.h"

// The history of purchases, for balancing. The game itself keeps none: a developer connects a tracker to
// Calculator::OnItemBought, and exports the tracker's records.
namespace game {

class ItemInfo;
class SheetReporter;

// The state of the game when an item was bought.
struct BasePurchaseEvent {
    BasePurchaseEvent(std::string itemKey, const ItemInfo& item);

    double time;   // how long the run or the rank had lasted, in seconds
    std::string itemKey;
    int itemCount;
    Cry itemProduction, cost, income, bankAmount;
    float boostAmount;
    double badgeBoost, productionBoost;
};

struct MainPurchaseEvent : BasePurchaseEvent {
    MainPurchaseEvent(const ItemInfo& item, bool firstPurchase);
    std::string PrintRow(int step) const;

    double prestigeNum;
    bool firstPurchase;
};

struct EventPurchaseEvent : BasePurchaseEvent {
    explicit EventPurchaseEvent(const ItemInfo& item);
    std::string PrintRow(int step) const;
};

struct TuningData {
    std::vector<MainPurchaseEvent> main;
    std::vector<EventPurchaseEvent> explore;
    std::map<std::string, std::vector<std::vector<std::string>>> reportData;
};

class EventTuningTracker {
public:
    struct PurchaseEvent : BasePurchaseEvent {
        PurchaseEvent(std::string itemKey, const ItemInfo& item);

        // The event as a row for the reporter, as a line of a file, and as one with its time in days. Only milestones
        // have the last one; for others it is "".
        std::vector<std::string> AddRowToQueue(int index) const { return Cells(index, fmt::to_string(time)); }
        std::string PrintRow(int index) const;
        std::string PrintRowMeta(int index) const;

        double metabitEarned;

    private:
        std::vector<std::string> Cells(int index, const std::string& elapsed) const;
    };

    std::vector<PurchaseEvent> events;
    engine::Ref<SheetReporter> reporter;   // this reporter gets the virtual player's first purchases

    void Init() const { engine::LogWarning("EventTuningTracker is commented out"); }
    void SubmitToSheet() const { engine::LogInfo("SUBMIT TO SHEET"); }
    void ResetPurchase();
    void OnItemBought(const ItemInfo& item);

    // Each function writes a file into the data folder and returns its path: all purchases, or the milestones in days.
    std::filesystem::path PrintPurchaseData() const;
    std::filesystem::path PrintPurchaseDataMeta() const;

private:
    int sendIndex = 0;
};

}   // namespace game

namespace Dunmore::Scripts {

// How many of each item of an event the player owned at some time. Later records share the counts of the record that
// they follow.
struct PurchaseEvent {
    explicit PurchaseEvent(const std::vector<std::string>& eventKeys);
    PurchaseEvent(const PurchaseEvent& before, const std::map<std::string, int>& changed);

    double time;
    std::shared_ptr<std::map<std::string, int>> itemCounts;
};

// Finds the items of an event by the event's name, once there are any.
class RuntimeTuningLog final : public engine::Component {
public:
    std::string eventName = "philo";
    std::vector<std::string> eventKeys;

    void OnFrame() override;
};

}   // namespace Dunmore::Scripts
