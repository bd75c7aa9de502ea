#include "tree/nodes/TileState.h"

#include "chamber/rules/FutureBreach.h"
#include "economy/Calculator.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemSearches.h"
#include "items/SharkProgression.h"
#include "nanobots/rules/AutomationManager.h"

namespace game {

// Whether the story brings the item. The player can't buy such an item, also when everything it needs is there.
static bool IsBroughtByStory(const ItemInfo& item) { return item.category == CategoryType::STORY_EVENT; }

static bool IsSoldInStore(const ItemInfo& item) { return ItemDefs::LinkedLogitStoreReqs().Find(item.type); }
static bool AreAllNeedsOpen(const ItemInfo& item) {
    return std::ranges::none_of(item.reqInfos(),
                                [](const RequiredInfoParam& req) { return req.reqInfo && req.reqInfo->locked(); });
}

void NameRoom::MakeWay(float ownRadius, float across, float up, float radius) {
    constexpr float LINE = 0.45f, PRICE = 0.6f, HALF_PRICE = 0.85f, GAP = 0.25f, LEAST = 2;
    float apart = std::abs(across);
    auto narrow = [&](float& room, float height) {
        auto isBeside = [&](float bottom, float top) { return bottom < ownRadius + height && top > ownRadius; };
        if (isBeside(up + radius, up + radius + 2 * LINE)) room = std::min(room, std::max(apart - GAP, LEAST));
        float taken = isBeside(up - radius, up + radius)           ? radius
                      : isBeside(up - radius - PRICE, up - radius) ? HALF_PRICE
                                                                   : 0;
        // A neighbour right above only rules out a second line: a narrower name would still touch the neighbour.
        float left = 2 * (apart - taken) - GAP;
        if (taken > 0 && (left >= LEAST || height > LINE)) room = std::min(room, std::max(left, 0.1f));
    };
    narrow(oneLine, LINE);
    narrow(twoLines, 2 * LINE);
}

void SideRoom::MakeWay(float ownRadius, float across, float up, float radius) {
    constexpr float PRICE = 0.6f, HALF_PRICE = 0.85f, BOTTOM = -0.4f, TOP = 0.4f;
    auto isBeside = [&](float bottom, float top) { return bottom < TOP && top > BOTTOM; };
    float taken = isBeside(up - radius - PRICE, up - radius) ? HALF_PRICE : 0;
    if (isBeside(up - radius, up + radius)) taken = std::max(taken, radius);
    if (taken == 0) return;
    float& room = across < 0 ? left : right;
    room = std::min(room, std::max(std::abs(across) - taken - ownRadius, 0.f));
}

float TileRadius(const ItemDefinition& item) {
    if (item.IsGenerator()) return 1.2f;
    if (item.type == "a_ascension"_id) return 1.5f;
    return item.category == CategoryType::TROPHY ? 0.85f : 0.74f;
}

bool CanHaveMore(const ItemInfo& item) {
    if (IsBroughtByStory(item)) return false;
    if (item.category == CategoryType::ASCENSION) return item.owned() < std::max(1.0, item.StackSize());
    return item.IsGenerator() || !item.OwnsAnyAmountOf();
}

bool RepeatsWhenHeld(const ItemInfo& item) {
    return item.category != CategoryType::GLITCH && item.type != "a_ascension"_id && item.type != "a_nano"_id;
}

TileState TileStateOf(const ItemInfo& item) {
    // Sharks are also given as prizes, long before the tree has grown to them.
    if (item.OwnsAnyAmountOf() && !SharkProgression::ShouldHideFromPrimaryTree(item))
        return CanHaveMore(item) ? TileState::Owned : TileState::Complete;
    // The experiment stands in its place, then the rock.
    if (item.type == "item_the_future"_id) return TileState::Hidden;
    if (!item.locked()) {
        if (IsBroughtByStory(item)) return TileState::ToCome;
        if (item.IsSimScoreLocked()) return TileState::BehindLevel;
        return Calculator::CanPlayerAffordItem(item) ? TileState::CanBeBought : TileState::NotYet;
    }
    // Generators are announced three steps ahead, upgrades one step, and what a store sells once all that it needs is
    // open.
    bool isAnnounced =
        item.IsGenerator()
            ? SearchForReqUnlockedTypeUpgrade(item, 3) && !ItemInfo::IsFarAhead(item.GetRequiredSimScore())
            : (IsSoldInStore(item) ? AreAllNeedsOpen(item) : item.AnyReqUnlocked()) &&
                  !AutomationManager::isAutomationBuyModeOn && ShouldShowPreviewMarker(item);
    return isAnnounced && !FutureBreach::IsPreviewHidden(item) ? TileState::ToCome : TileState::Hidden;
}

}   // namespace game
