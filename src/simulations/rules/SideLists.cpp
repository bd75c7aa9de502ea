/*
 * Defines the side simulations' stores as shared lists, each created on first use and told apart
 * by its filter. Sells adds what they have in common: an item must belong to the running
 * simulation and can't be a statistic. OnListed and Sort then arrange the entries through
 * SetOrder.
 */
#include "simulations/rules/SideLists.h"

#include "core/GameScene.h"
#include "items/EventData.h"

namespace game {

using enum CategoryType;

static bool IsPlain(const ItemInfo& item, CategoryType category) {
    return item.nodeType == NodeType::BASE && item.category == category;
}

SideList& SideList::Bars() {
    static SideList list([](const ItemInfo& item) { return item.nodeType == NodeType::PROGRESS_BAR; });
    return list;
}

SideList& SideList::Research() {
    static SideList list([](const ItemInfo& item) { return IsPlain(item, RESEARCH) || IsPlain(item, TROPHY); }, true);
    return list;
}

SideList& SideList::Generators() {
    static SideList list([](const ItemInfo& item) {
        // Read at each call, because the list outlives a single event. Without an event no
        // generator is held back.
        const LTEData* event = LTEData::playing;
        return IsPlain(item, UPGRADE) && !(event && item.type == event->secretGenerator);
    });
    return list;
}

SideList& SideList::Goals() {
    static SideList list([](const ItemInfo& item) { return IsPlain(item, GOAL); });
    return list;
}

bool SideList::Sells(const ItemInfo& item) const {
    return item.origin == GameScene::Simulation() && item.category != STAT && filter(item);
}

void SideList::OnListed() { SetOrder({Entries().rbegin(), Entries().rend()}); }

void SideList::Sort() {
    Items sorted = Entries();
    // The stable sort keeps bars of equal output in their present order.
    std::ranges::stable_sort(sorted, {}, [](const auto& item) { return item->output.a; });
    SetOrder(std::move(sorted));
}

}   // namespace game
