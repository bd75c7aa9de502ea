/*
 * Answers questions about an item from its requirements, its effects and its place in the item
 * tables. The functions keep no state of their own and don't depend on each other.
 */
#include "gallery/rules/SpareItems.h"

#include "core/GameScene.h"
#include "engine/base/EnumNames.h"
#include "items/ItemDefs.h"
#include "items/ItemEffectText.h"
#include "items/ItemMatchers.h"
#include "text/LocalizedUiText.h"

namespace game {

// Outside the main simulation the item isn't asked at all, and the answer is false.
bool HasRequiredSimScore(const ItemInfo& item) { return GameScene::IsMainSim() && item.MetSimScoreRequirement(); }
double GetSimLevelReq(const ItemInfo& item) { return item.GetRequiredSimScore(); }

std::optional<RankedStat> FindRankedStat(const ItemInfo& item) {
    // The order of the list decides: a later rank is not looked at, even if it needs more.
    for (const Req& req : item.required) {
        if (req.id == ItemDefs::STAT_DINO_RANK || req.id == ItemDefs::STAT_BEYOND_RANK)
            return RankedStat{req.need, &ItemInfo::FindItem(req.id)};
    }
    return {};
}

int GetInvisibleReqCount(const ItemInfo& item) {
    int count = 0;
    for (const RequiredInfoParam& req : item.reqInfos()) {
        bool isSoldElsewhere = req.reqInfo && (req.reqInfo->category == CategoryType::STORE ||
                                               req.reqInfo->category == CategoryType::ASCENSION);
        // The two tests add up, so one requirement can count twice: a STORE item without a
        // connection and with reqNeed 3 adds 2, a connected one with reqNeed 0 adds nothing.
        count += (req.reqConnectionType == ConnectionType::NONE && isSoldElsewhere) + (req.reqNeed > 0);
    }
    return count;
}

std::vector<MetaTag> GetSpecialEffectTargets(const ItemInfo& card) {
    std::vector<MetaTag> tags;
    // An unknown name still adds a tag, which keeps the result in step with card.effects, index by
    // index.
    for (const Effect& effect : card.effects)
        tags.push_back(engine::MemberNamed<MetaTag>(effect.id).value_or(MetaTag()));
    return tags;
}

std::vector<ItemInfo*> GetMyManagers(const ItemInfo& bar) {
    return ItemEffectMatcher([&bar](const ItemInfo& card, const Effect& effect) {
               return card.nodeType == NodeType::MANAGER && effect.id == bar.type;
           })
        .GetUniqueItems();
}

bool IsItemInfoEffectOnAnotherItem(const ItemInfo& storeEntry) {
    // Compares addresses, not contents: getting the entry itself back means that no other item is
    // involved.
    return &GetEffectFromOtherItem(storeEntry) != &storeEntry;
}

std::string PerSecondUnit() { return LocalizedUiText::Get("w_sec"); }
// The limit itself already takes the short form: 9,999,999 gets "G" and 10,000,000 gets "G3".
const char* PickFormatSpec(double number) { return number < 1e7 ? "G" : "G3"; }

}   // namespace game
