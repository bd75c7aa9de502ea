#include "items/ItemNeeds.h"

#include "items/AchievementTable.h"
#include "items/ItemSearches.h"
#include "text/LocalizedUiText.h"

namespace game {

using LocalizedUiText::Format;
using LocalizedUiText::Get;

namespace {

// Some achievements are better known by the item that earns them.
const std::string& NameOf(const ItemInfo& required) {
    const AchievementRow* achievement = AchievementTable().Find(required.type);
    const ItemInfo* keyItem = achievement ? ItemInfo::FindItemOrNull(achievement->keyItem) : nullptr;
    return (keyItem ? *keyItem : required).DisplayName();
}

// The text of a requirement without a line in the tree. Stores, reboots and the story have words of their own; other
// requirements, such as a glitch of an earlier run, are named.
std::string TextOfHidden(const ItemInfo& required) {
    if (required.category == CategoryType::STORE) return Get("needs_store");
    const std::string* words = localization().Find(fmt::format("needs_{}", required.type));
    if (words) return *words;
    const std::string& name = NameOf(required);
    return name.empty() ? "" : Format("card_needs", name);
}

}   // namespace

std::string GetMissingNeeds(const ItemInfo& item) {
    std::vector<std::string> names;
    std::string hidden;
    for (const RequiredInfoParam& req : item.reqInfos()) {
        if (!req.reqInfo || req.OpensLock() || req.reqConnectionType == ConnectionType::SPECIAL) continue;
        if (IsDrawn(req.reqConnectionType)) {
            // The lock level has no name: the player never hears of it.
            const std::string& name = NameOf(*req.reqInfo);
            bool isCounted = req.reqNeed > 0 && req.reqInfo->category != CategoryType::STAT;
            if (!name.empty()) names.push_back(isCounted ? fmt::format("{} ×{}", name, req.reqNeed + 1) : name);
        } else if (hidden.empty()) {
            hidden = TextOfHidden(*req.reqInfo);
        }
    }
    if (names.empty() && hidden.empty() && item.category == CategoryType::STORY_EVENT) return Get("needs_story");
    return names.empty() ? hidden : Format("card_needs", fmt::format("{}", fmt::join(names, ", ")));
}

ItemInfo* FindNextOnTheWay(ItemInfo& item) {
    std::vector<ItemInfo*> way = FindClosestUnownedReq(item);
    if (!way.empty()) return way.back();
    for (const RequiredInfoParam& req : item.reqInfos()) {
        bool isInTree = req.reqInfo && req.reqInfo->lifeTile && req.reqInfo->category != CategoryType::ASCENSION;
        if (isInTree && !req.OpensLock()) return req.reqInfo.Get();
    }
    return nullptr;
}

}   // namespace game
