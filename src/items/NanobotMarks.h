#pragma once

#include "engine/base/Lock.h"
#include "items/ItemInfo.h"

namespace game {

// The items that nanobots are on their way to buy. Their rows show it whenever they are in view.
class NanobotMarks {
public:
    static void StartNanobotBuy(const ItemInfo& item) { SetFill(item, std::nullopt); }
    // How far the purchase has come, from 0 to 1; none while the nanobots are still on their way.
    static void SetFill(const ItemInfo& item, std::optional<float> fill) { (*marks)[item.type] = fill; }
    static void EndNanobotBuy(const std::string& id) { marks->erase(id); }

    inline static engine::Lock areBuying;   // held during each purchase of theirs

    static std::optional<float> FillOf(const ItemInfo& item) {
        auto found = marks->find(item.type);
        return found == marks->end() ? std::nullopt : found->second;
    }

private:
    inline static engine::Lasting<std::map<std::string, std::optional<float>>> marks;
};

}   // namespace game
