/*
 * Derives the state of a module from its owned count: 0 is not unlocked, 1 is unlocked, more is
 * activated. Level, bank and objectives are looked at anew on each call, so no state is stored
 * beside the count. Advance asks StateOf first and is the one method here that changes the count.
 */
#include "prestige/rules/EngineModules.h"

#include "economy/Calculator.h"
#include "items/ItemMatchers.h"
#include "save/SaveSystem.h"

namespace game {

using enum EngineModules::State;

bool EngineModules::IsEngineModule(const ItemInfo& item) {
    using enum MetaTag;
    return item.category == CategoryType::ASCENSION && item.nodeType == NodeType::BASE &&
           (item.ContainsMetaTag(RE_MODULE) || item.ContainsMetaTag(RE_LOGIT) || item.ContainsMetaTag(RE_PREMIUM));
}

EngineModules::State EngineModules::StateOf(const ItemInfo& node) {
    if (node.owned() > 1) return Activated;
    // A module without objectives is Ready as soon as it is unlocked, since 0 of 0 are open.
    if (node.owned() == 1) return CompletedObjectives(node) < std::ssize(Objectives(node)) ? Researching : Ready;
    if (!node.MetSimScoreRequirement()) return NeedsLevel;
    return Calculator::CanPlayerAffordPrice(node.cost()) ? CanBeUnlocked : NeedsBank;
}

// Null if no module is between unlocking and activation. Of two with the same level, the one met
// first stays.
ItemInfo* EngineModules::Current() {
    static const ItemInfoMatcher nodes(IsEngineModule);
    ItemInfo* current = nullptr;
    for (ItemInfo* node : nodes)
        if (node->owned() == 1 && (!current || node->GetRequiredSimScore() < current->GetRequiredSimScore()))
            current = node;
    return current;
}

std::vector<ItemInfo*> EngineModules::Objectives(const ItemInfo& node) {
    std::vector<ItemInfo*> objectives;
    // The effects of a module name its objectives; those after the third are passed over.
    for (const Effect& effect : node.effects)
        if (objectives.size() < MOST_OBJECTIVES) objectives.push_back(&ItemInfo::FindItem(effect.id));
    return objectives;
}

// Purchases from an earlier world count, too.
bool EngineModules::IsComplete(const ItemInfo& objective) {
    if (objective.OwnsAnyAmountOf()) return true;
    const ItemInfo* stat = Calculator::GetFactoryStat(objective.type);
    return objective.category != CategoryType::ACHIEVEMENT && stat && stat->OwnsAnyAmountOf();
}

int EngineModules::CompletedObjectives(const ItemInfo& node) {
    return int(
        std::ranges::count_if(Objectives(node), [](const ItemInfo* objective) { return IsComplete(*objective); }));
}

bool EngineModules::Advance(ItemInfo& node) {
    State state = StateOf(node);
    if (state != CanBeUnlocked && state != Ready) return false;
    // The same step serves both moves, 0 to 1 and 1 to 2. The count changes before the event, so
    // listeners already see the new state.
    node.ModifyOwned(1);
    Calculator::OnItemBought.Raise(node);
    Calculator::CallOnUpdate();
    SaveSystem::QueueSave();
    return true;
}

}   // namespace game
