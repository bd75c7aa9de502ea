#pragma once

#include "items/ItemInfo.h"
#include "items/ItemUnlocks.h"

// What all stores ask about an item.
namespace game {

// The first requirement that isn't exceeded; null for none. The lock level and unknown items don't count.
const Req* FirstUnmetLockRequirement(const std::vector<Req>& required);
// "Reach level 5"; "" for no requirement, or one that has no name.
std::string LockedRequirementText(const Req* req);

// In some events generators die out, or come of age; there is no use in more of them then.
bool HasStoppedEarning(const ItemInfo& item);
// Why a generator has stopped earning. Two events end their generators: one by extinctions, one as the child outgrows
// them.
enum class GeneratorEnd { None, DiedOut, Outgrown };
GeneratorEnd EndOf(const ItemInfo& item);

// Whether a store's badge counts the item once it can be paid.
bool IsOnOffer(const ItemInfo& item, bool hideIfOwned);

// The items that nanobots are on their way to buy. Their rows show it whenever they are in view.
class NanobotMarks {
public:
    static void StartNanobotBuy(const ItemInfo& item) { SetFill(item, std::nullopt); }
    // How far the purchase has come, from 0 to 1; none while the nanobots are still on their way.
    static void SetFill(const ItemInfo& item, std::optional<float> fill) { (*marks)[item.type] = fill; }
    static void EndNanobotBuy(const std::string& id) { marks->erase(id); }

    static std::optional<float> FillOf(const ItemInfo& item) {
        auto found = marks->find(item.type);
        return found == marks->end() ? std::nullopt : found->second;
    }

private:
    inline static engine::Lasting<std::map<std::string, std::optional<float>>> marks;
};

}   // namespace game
