/*
 * Works out for the stores what keeps an item locked, how that is told to the player, and whether
 * an item is still worth offering. A store finds the first unmet requirement and can hand it
 * straight on for its text, null included. The test for items that earn nothing feeds both the
 * offer rule and the question of how a generator ended. Nothing is stored here: the answers come
 * from the item, the scene and the event being played.
 */
#include "stores/rules/StoreRules.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "events/rules/EventSchedule.h"
#include "items/Achievement.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "text/LocalizedUiText.h"

namespace game {

const Req* FirstUnmetLockRequirement(const std::vector<Req>& required) {
    auto found = std::ranges::find_if(required, [](const Req& req) {
        return req.id != "primary_lock_level"_id && req.GetMatchedId() && !req.OpensLock();
    });
    // The pointer leads into the caller's vector, so it holds only while that vector lives and is
    // not changed.
    return found == required.end() ? nullptr : &*found;
}

// Achievements and statistics go by the name of the item that they are about.
static std::string RequirementDisplayName(const std::string& id) {
    // The achievement's item is tried first, then the item of the statistic. If what was found is
    // the error item, the id itself is looked up as an item.
    const ItemInfo* named = ItemInfo::FindItemOrNull(Achievement::KeyItemType(id));
    if (!named) named = &Calculator::GetItemFromFactoryStatID(id);
    if (named->IsErrorItem()) named = ItemInfo::FindItemOrNull(id);
    return named ? named->DisplayName() : "";
}

static std::string TellRequirement(const Req& req) {
    using LocalizedUiText::Format;
    // A requirement has to be exceeded, not just reached, so a need of 4 is told as 5.
    double needed = req.need + 1;
    if (req.id == "stat_total_player_level"_id) return Format("w_locked_upgrade_lvl", needed);
    if (req.id == "stat_ascend"_id) return Format("w_locked_upgrade_reboots", needed);
    std::string name = RequirementDisplayName(req.id);
    return engine::Trim(name).empty() ? "" : Format("w_locked_upgrade_req", name);
}

std::string LockedRequirementText(const Req* req) {
    std::string text = req ? TellRequirement(*req) : "";
    return engine::Trim(text).empty() ? "" : text;   // a translation may be blank
}

bool HasStoppedEarning(const ItemInfo& item) {
    if (!GameScene::IsEventScene() || !item.OwnsAnyAmountOf() || item.nodeType == NodeType::PROGRESS_BAR) return false;
    Cry rate = item.incomeRate();   // also right after the first purchase, when the last known rate is still 0
    return rate.a <= 0 && rate.b <= 0 && rate.e <= 0 && rate.f <= 0;
}

GeneratorEnd EndOf(const ItemInfo& item) {
    if (!item.IsGenerator() || !HasStoppedEarning(item)) return GeneratorEnd::None;
    const LTEData* event = LTEData::playing;
    return event ? event->generatorEnd : GeneratorEnd::None;
}

bool IsOnOffer(const ItemInfo& item, bool hideIfOwned) {
    // Owned items of other categories stay on offer unless hideIfOwned is set or a later test
    // rules them out.
    bool isBoughtOnce = hideIfOwned || item.category == CategoryType::GLITCH ||
                        (item.category == CategoryType::TROPHY && GameScene::IsBeyond());
    if (item.locked() || (isBoughtOnce && item.OwnsAnyAmountOf()) || HasStoppedEarning(item)) return false;
    return !NeedsMissionUnlock(item) && !PreventFutureGateUnlock(item) && item.MetDinoRankRequirement() &&
           item.MetBeyondRankRequirement() && item.MetSimScoreRequirement();
}

}   // namespace game
