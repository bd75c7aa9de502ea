/*
 * Walks the requirements of an item to decide what the tree shows of it and which ancestor to send
 * the player to. Simple checks look at the direct requirements, either as ids in `required` or as
 * items through `reqInfos()`. The searches climb further: one by recursion with a depth limit, two
 * level by level so that the nearest ancestor is found first. The report at the end follows the
 * same requirements and writes out why an item is locked.
 */
#include "items/ItemSearches.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"

namespace game {

using CategoryType::ACHIEVEMENT, CategoryType::ASCENSION, CategoryType::STAT, CategoryType::STORE;

namespace {

constexpr const char* LOCK_LEVEL = "primary_lock_level"_id;

// The result points into the item's own list, so it holds only as long as that list isn't changed.
// Null means that the item asks for no lock level.
const Req* LockLevelReq(const ItemInfo& item) {
    auto found = std::ranges::find(item.required, LOCK_LEVEL, &Req::id);
    return found == item.required.end() ? nullptr : &*found;
}

// Collects the items behind the direct requirements that `accept` agrees to, in the order of the
// requirements. Requirements that no item stands behind are left out.
std::vector<ItemInfo*> Required(const ItemInfo& item, auto&& accept) {
    std::vector<ItemInfo*> accepted;
    for (const RequiredInfoParam& req : item.reqInfos()) {
        if (req.reqInfo && accept(*req.reqInfo)) accepted.push_back(req.reqInfo.Get());
    }
    return accepted;
}

bool IsAnyOpen(const std::vector<ItemInfo*>& items) {
    return std::ranges::any_of(items, [](const ItemInfo* item) { return !item->locked(); });
}

bool IsModule(const ItemInfo& item) { return item.category == ASCENSION; }
bool CostsLogits(const ItemInfo& item) { return item.category == STORE && item.cost().a > 0; }

// Whether a price is lower in every currency that one of the two has.
bool IsCheaper(const Cry& price, const Cry& other) {
    // A price of 5 entropy is cheaper than one of 10, but 5 entropy and 1 idea isn't cheaper than
    // 10 entropy, as 1 < 0 fails for ideas. Two prices can thus each be not cheaper than the
    // other.
    for (Cry::FieldSelector field : Cry::FIELDS) {
        BigNumber one = price.GetField(field), two = other.GetField(field);
        if (!(one.IsZero() && two.IsZero()) && !(one < two)) return false;
    }
    // Reached with two empty prices as well, where every currency was skipped: neither is cheaper
    // then.
    return !other.IsZero();
}

}   // namespace

bool ShouldShowPreviewMarker(const ItemInfo& item) {
    if (!GameScene::IsMainSim()) return false;
    if (HasUnmetFutureClickProgressRequirement(item) || HasPrimaryLockLevelPastConstant(item)) return false;
    if (item.HasSimScoreRequirement() && !Calculator::HasPrestigedMainSim()) return false;
    // Requirements on modules and on logits can each hide the marker, but only if none of the
    // required items of that kind is open. An item without such requirements passes.
    if (HasModuleReq(item) && !ModuleReqIsVisible(item)) return false;
    return !HasLogitReq(item) || LogitReqIsVisible(item);
}

bool HasModuleReq(const ItemInfo& item) { return !Required(item, IsModule).empty(); }
bool ModuleReqIsVisible(const ItemInfo& item) { return IsAnyOpen(Required(item, IsModule)); }
bool HasLogitReq(const ItemInfo& item) { return !Required(item, CostsLogits).empty(); }
bool LogitReqIsVisible(const ItemInfo& item) {
    return "stat_doobers_unlocked"_item->owned() >= 1 && IsAnyOpen(Required(item, CostsLogits));
}

bool HasUnmetFutureClickProgressRequirement(const ItemInfo& item) {
    return std::ranges::any_of(item.reqInfos(), [](const RequiredInfoParam& req) {
        return req.reqInfo && req.reqInfo->type == "stat_future_click_progress"_id && !req.OpensLock();
    });
}

// A depth of 1 looks at the direct requirements only, 2 at theirs as well. The lock level and the
// distance in score are tested again at each ancestor, and one requirement too far ahead ends the
// whole branch, even if another one is owned.
bool SearchForReqUnlockedTypeUpgrade(const ItemInfo& item, int depth) {
    if (depth < 1 || HasPrimaryLockLevelPastConstant(item)) return false;
    auto isTooFar = [](const Req& req) {
        return ItemInfo::IsFarAhead(ItemInfo::FindItem(req.id).GetRequiredSimScore());
    };
    if (std::ranges::any_of(item.required, isTooFar)) return false;
    return std::ranges::any_of(item.required, [&](const Req& req) {
        if (!IsDrawn(req.type)) return false;
        const ItemInfo& ancestor = ItemInfo::FindItem(req.id);
        // Achievements, modules, stats and store items don't count as owned ancestors, but the
        // search still goes on through them.
        bool isInTree = ancestor.category != ACHIEVEMENT && ancestor.category != ASCENSION &&
                        ancestor.category != STAT && ancestor.category != STORE;
        return (isInTree && ancestor.OwnsAnyAmountOf()) || SearchForReqUnlockedTypeUpgrade(ancestor, depth - 1);
    });
}

bool HasPrimaryLockRequirement(const ItemInfo& item) {
    const Req* req = LockLevelReq(item);
    // An item without a lock level counts as having it met.
    return !req || req->IsMet();
}

bool HasPrimaryLockLevelPastConstant(const ItemInfo& item) {
    const Req* req = LockLevelReq(item);
    return req && req->need > Constants::PRIMARY_LOCK_LEVEL;
}

bool HasAllVisibleReqs(const ItemInfo& item) {
    // Requirements without a drawn line are ignored, so an item that has no drawn lines passes.
    return std::ranges::all_of(item.reqInfos(), [](const RequiredInfoParam& req) {
        return !IsDrawn(req.reqConnectionType) || req.OpensLock();
    });
}

std::vector<ItemInfo*> GetModuleReqs(const ItemInfo& item) {
    return Required(
        item, [](const ItemInfo& required) { return required.category == ASCENSION || required.category == STORE; });
}
std::vector<ItemInfo*> GetStoreReqs(const ItemInfo& item) {
    return Required(item, [](const ItemInfo& required) { return required.category == STORE; });
}
bool HasAllStoreReqs(const std::vector<ItemInfo*>& storeReqs) {
    // True for an empty list, so callers have to tell "no store items needed" apart by themselves.
    return std::ranges::all_of(storeReqs, [](const ItemInfo* item) { return item->OwnsAnyAmountOf(); });
}

bool AnyStoreReqCostsRiduvi(const std::vector<ItemInfo*>& storeReqs) {
    return std::ranges::any_of(storeReqs, [](const ItemInfo* item) { return item->cost().c > 0; });
}

bool IsLogitStoreNode(const ItemInfo& item) {
    using enum MetaTag;
    constexpr std::array LOGIT_STORE = {STORE_NODE,         STORE_COSMETIC,    STORE_EARTH,        STORE_FLATWORM,
                                        STORE_ARCHIE,       STORE_SOUNDPACK,   STORE_PROFILE_ICON, STORE_SOUND_OTHER,
                                        STORE_JUKEBOX_PACK, STORE_NANOBOT_SKIN};
    return std::ranges::any_of(LOGIT_STORE, [&](MetaTag tag) { return item.ContainsMetaTag(tag); });
}

// Finishes one level of ancestors before the next, so the first open one is also the nearest;
// among equals, the order of the requirements decides. The item itself isn't tested. Nothing
// remembers which ancestors were visited, so `maxDepth` is what ends the search if requirements
// form a circle.
ItemInfo* GetFirstUnlockedBFS(const ItemInfo& item, int maxDepth) {
    std::vector<const ItemInfo*> level{&item};
    for (int depth = 0; depth < maxDepth; ++depth) {
        std::vector<const ItemInfo*> next;
        for (const ItemInfo* child : level) {
            for (const Req& req : child->required) {
                if (req.type == ConnectionType::SPECIAL) continue;
                ItemInfo& ancestor = ItemInfo::FindItem(req.id);
                if (!ancestor.locked()) return &ancestor;
                next.push_back(&ancestor);
            }
        }
        level = std::move(next);
    }
    return nullptr;
}

// Searches level by level like GetFirstUnlockedBFS, but carries the whole path to each ancestor
// and finishes a level before it answers, so that the cheapest of the nearest can win. `seen` lets
// each ancestor in once, which keeps the shortest path to it and ends the search even in a circle.
std::vector<ItemInfo*> FindClosestUnownedReq(ItemInfo& item) {
    using Path = std::vector<ItemInfo*>;
    constexpr std::array NOT_FOR_SALE = {"stat_total_player_level"_id, "stat_beyond_rank"_id, "stat_dino_rank"_id,
                                         "a_ascension"_id};
    std::unordered_set<const ItemInfo*> seen{&item};
    std::vector<Path> level{{&item}};
    while (!level.empty()) {
        std::vector<Path> next;
        Path closest;
        for (const Path& path : level) {
            for (const Req& req : path.back()->required) {
                ItemInfo* ancestor = req.GetMatchedId();
                if (!ancestor || req.type == ConnectionType::SPECIAL || std::ranges::count(NOT_FOR_SALE, req.id) > 0)
                    continue;
                // Marking the ancestor as seen has to be the last test. It may suffice for one
                // requirement and not for another with a higher need; marked too early, it would
                // be skipped for the second.
                if (ancestor->category == STAT || req.OpensLock() || !seen.insert(ancestor).second) continue;
                Path longer = path;
                longer.push_back(ancestor);
                // Only what stands in the tree can be shown to the player.
                bool canBeBought = !ancestor->locked() && ancestor->lifeTile;
                // A path ends at an ancestor that can be bought; only the others are followed
                // further. On equal or incomparable prices, the one found first stays.
                if (!canBeBought) next.push_back(std::move(longer));
                else if (closest.empty() || IsCheaper(ancestor->cost(), closest.back()->cost()))
                    closest = std::move(longer);
            }
        }
        if (!closest.empty()) return closest;
        level = std::move(next);
    }
    // Also reached if something is missing but no path leads to an ancestor that can be bought.
    return {};
}

ItemInfo* FindLinkedGlitchNode(const ItemInfo& item) {
    const std::string* glitch = ItemDefs::LinkedGlitchNodes().Find(item.type);
    // Null also if a glitch is linked but not registered at the moment.
    return glitch ? ItemInfo::FindItemOrNull(*glitch) : nullptr;
}

// --- The report for developers

namespace {

using Items = std::vector<const ItemInfo*>;

// The first test that applies decides: a locked item is called locked even if enough of it is
// owned. FormatReqsHelper compares with the word "locked", so both have to change together.
std::string StatusOf(const ItemInfo& item, const Items& parents, int numNeeded) {
    if (std::ranges::count(parents, &item) > 0) return "<DUPLICATE>";
    if (item.locked()) return "locked";
    if (!item.OwnsAnyAmountOf()) return "not owned";
    if (item.OwnedInt() >= numNeeded) return fmt::format("sufficent(only need x{})", numNeeded);
    return item.MaxPlayerCanBuy() < 1 ? "cant afford" : "need more";
}

// One line for the item and, when it is locked, one for each requirement.
std::string FormatReqsHelper(const ItemInfo& item, std::string indent, const Items& parents, int numNeeded) {
    std::string status = StatusOf(item, parents, numNeeded);
    indent += '\t';
    // A locked item that is needed 3 times and owned once gives "locked", its id, "x3" and
    // "owned=1", one tab deeper than its parent. The top item is called with -1, which leaves out
    // the "x" part.
    std::string report = fmt::format("{}{} {}", indent, status, item.type);
    if (numNeeded > 0) report += fmt::format(" x{}", numNeeded);
    if (item.OwnedInt() > 0) report += fmt::format(" owned={}", item.OwnedInt());
    report += '\n';
    if (status != "locked") return report;

    Items family = parents;
    family.push_back(&item);
    auto add = [&](const std::string& line) { report += indent + "\t" + line + "\n"; };
    for (const Req& req : item.required) {
        const ItemInfo* required = req.GetMatchedId();
        if (!required) {
            // Requirements are sorted out from the plainest case on: no such item, a circle, met,
            // a stat. Only what remains is opened up by a further call.
            add(fmt::format("<no item>: {}, need {}, type {}", req.id, req.need, engine::NameOf(req.type)));
        } else if (std::ranges::count(parents, required) > 0) {
            add("<!ERROR RECURSION!>" + req.id);
        } else if (required->OwnedInt() >= req.need) {
            add(fmt::format("OK: {} need {}, have {}", req.id, req.need, required->OwnedInt()));
        } else if (required->category == STAT) {
            add(fmt::format("requires stat {} x{}", req.id, int(req.need)));
        } else {
            // The family includes the item itself. If an item requires itself, it passes the test
            // against `parents` above, and the next call ends with "<DUPLICATE>" instead of going
            // on forever.
            report += FormatReqsHelper(*required, indent, family, int(req.need));
        }
    }
    return report;
}

}   // namespace

std::string FormatReqs(const ItemInfo* item) { return item ? FormatReqsHelper(*item, "", {}, -1) : "<null iteminfo>"; }

// Looks at the regular items only, in the order of the registry; synthetic ones aren't visited.
std::vector<ItemInfo*> Debug_GetOwnedAndLocked(SimulationOrigin findOrigin) {
    std::vector<ItemInfo*> found;
    for (auto& [id, item] : ItemInfo::items()) {
        bool isAsked = findOrigin == SimulationOrigin::Invalid || item->origin == findOrigin;
        if (isAsked && item->OwnsAnyAmountOf() && item->locked()) found.push_back(item);
    }
    return found;
}

std::string Debug_GatherAllOwnedButLockedReqs(SimulationOrigin findOrigin) {
    std::string report = fmt::format("#GatherAllOwnedButLockedReqs({}):\n", engine::NameOf(findOrigin));
    for (const ItemInfo* item : Debug_GetOwnedAndLocked(findOrigin)) report += FormatReqs(item) + "\n";
    return report;
}

}   // namespace game
