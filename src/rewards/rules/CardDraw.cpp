/*
 * Draws the cards of a box and foretells how many it can hold. GetCardRewards runs epics, rares
 * and ordinary cards through one CardDraw, in that order, because the entries and the count of
 * copies carry over and the last step only fills what is left. GetCardOutlook draws nothing and
 * works out bounds from the same pools and caps, so a change to the rules of the draw must be
 * matched there.
 */
#include "rewards/rules/CardDraw.h"

#include "core/GameScene.h"
#include "items/ItemCards.h"
#include "rewards/rules/CardPools.h"
#include "rewards/rules/LootboxInfo.h"
#include "rewards/rules/LootboxRolls.h"

#include <set>

namespace game {

using engine::random;

namespace {

// Ends the draw for a box that can't get full, because all its cards have the copies for their next level.
constexpr int MOST_TURNS = 5000;

// A card that is already picked is not replaced by another, so three draws may give fewer than
// three cards. The pool must not be empty.
void PickAnother(CardPool& picks, const CardPool& pool) {
    ItemInfo* card = random().Pick(pool);
    if (std::ranges::count(picks, card) == 0) picks.push_back(card);
}

CardPool PickEpics(const LootboxInfo& box) {
    CardPool pool = GetAvailableEpics(box), picks;
    for (int i = 0; !pool.empty() && i < box.epicDraws; ++i) PickAnother(picks, pool);
    return picks;
}

CardPool PickRares(const LootboxInfo& box) {
    // In the Beyond ShareAmong ignores the limit on different cards, so the number of rare ones is
    // bounded here.
    int most = GameScene::IsBeyond() ? std::min(box.mostRareDraws, box.maxUniqueRareCards) : box.mostRareDraws;
    CardPool pool = GetAvailableRares(box), picks;
    // The bound is drawn anew for each turn, so that each further card is less likely than the one before.
    for (int i = 0; !pool.empty() && i < random().Range(1, most + 1); ++i) PickAnother(picks, pool);
    return picks;
}

// Holds one entry for each card drawn, in the order of first draws. ShareAmong must run before the
// one call of FillGeode or FillStar, which goes on from `counted`.
class CardDraw {
public:
    explicit CardDraw(const LootboxInfo& box) : box(box), limit(size_t(box.maxUniqueCards)) {}

    void ShareAmong(const CardPool& picks, int copies);
    void FillGeode(const CardPool& ordinary, int copies);
    void FillStar(const CardPool& ordinary, const CardPool& first, int copies);
    DrawnCards Result() const;

private:
    struct Entry {
        ItemInfo* card;
        // The cap is the number of copies that the next level needs, taken when the card is first
        // drawn.
        int copies, cap;
        bool isCommon;
    };

    // The pointer holds only until the next Begin, which may move the entries.
    Entry* Find(const ItemInfo* card) {
        auto entry = std::ranges::find(entries, card, &Entry::card);
        return entry == entries.end() ? nullptr : &*entry;
    }
    void Begin(ItemInfo& card) {
        EffectMetaType kind = getManagerEffectType(card);
        bool isCommon = kind == EffectMetaType::STANDARD || kind == EffectMetaType::PAYOUT;
        // The first copy is added at once, so no entry is ever without one.
        AddCopy(entries.emplace_back(&card, 0, CopiesNeeded(card), isCommon));
    }
    void AddCopy(Entry& entry) { ++entry.copies, ++counted; }
    bool AddCopyToAnyCommon(bool keepsCap);
    // Draws from whatever `pool` answers, and hands each card to `take`, until the box is full.
    void Fill(int copies, auto pool, auto take);

    const LootboxInfo& box;
    std::vector<Entry> entries;
    std::vector<Entry*> candidates;
    size_t limit;   // the most different cards
    int counted = 0, missing = 0;
};

// Here `copies` is a number of turns and not a promise: a turn is lost when its card is full or
// finds no room. With capped duplicates, the first card filled by a further copy ends the sharing.
// If 10 copies go to a single card with a cap of 4, it gets 4, and the other 6 are left to the
// ordinary cards.
void CardDraw::ShareAmong(const CardPool& picks, int copies) {
    for (int turn = 0; !picks.empty() && turn < copies; ++turn) {
        ItemInfo* card = random().Pick(picks);
        Entry* entry = Find(card);
        if (!entry) {
            if (GameScene::IsBeyond() || entries.size() < limit) Begin(*card);
        } else if (!box.isDuplicateCapped || entry->copies < entry->cap) {
            AddCopy(*entry);
            if (box.isDuplicateCapped && entry->copies == entry->cap) return;
        }
    }
}

bool CardDraw::AddCopyToAnyCommon(bool keepsCap) {
    // The list is built anew each time, since Begin may have moved the entries and some may be
    // full by now.
    candidates.clear();
    for (Entry& entry : entries)
        if (entry.isCommon && (!keepsCap || entry.copies < entry.cap)) candidates.push_back(&entry);
    if (!candidates.empty()) AddCopy(*random().Pick(candidates));
    return !candidates.empty();
}

// Copies from ShareAmong count too: with 5 of 20 drawn and an empty pool, 15 are missing. The pool
// is asked again on each turn because FillStar switches it. `take` may leave `counted` as it is,
// and then only MOST_TURNS ends the loop.
void CardDraw::Fill(int copies, auto pool, auto take) {
    for (int turn = 0; counted < copies; ++turn) {
        if (turn == MOST_TURNS) return engine::LogInfo("COMMON CARD ERROR");
        if (pool().empty()) {
            missing = copies - counted;
            return;
        }
        take(*random().Pick(pool()));
    }
}

// A geode gives no more copies of a card than its next level takes, and makes room for another card instead.
void CardDraw::FillGeode(const CardPool& ordinary, int copies) {
    auto pool = [&]() -> const CardPool& { return ordinary; };
    Fill(copies, pool, [&](ItemInfo& card) {
        if (Entry* entry = Find(&card)) {
            if (entry->copies >= entry->cap) return;
            AddCopy(*entry);
            if (entry->copies == entry->cap) ++limit;
        } else if (entries.size() < limit) {
            Begin(card);
        } else if (!AddCopyToAnyCommon(true)) {
            // AddCopyToAnyCommon may fill a card without raising the limit, so it is raised here
            // once no common card has room. With a limit of 1 and a common card A with a cap of 2,
            // draws A, B, B, B give A two copies, then raise the limit to 2, then begin B.
            ++limit;
        }
    });
}

// A star draws its first few cards from a pool of their own. Epic and rare cards don't count against its limit.
void CardDraw::FillStar(const CardPool& ordinary, const CardPool& first, int copies) {
    int added = 0;
    auto pool = [&]() -> const CardPool& { return added < box.minUniqueRecentCard ? first : ordinary; };
    Fill(copies, pool, [&](ItemInfo& card) {
        if (Entry* entry = Find(&card)) {
            AddCopy(*entry);
        } else if (size_t(added) < limit) {
            Begin(card);
            ++added;
        } else if (!AddCopyToAnyCommon(false)) {
            // No card gets this copy, but it is counted, so the box comes closer to its end.
            // `missing` doesn't include it.
            ++counted;
        }
    });
}

DrawnCards CardDraw::Result() const {
    DrawnCards drawn{.missing = missing};
    for (const Entry& entry : entries) drawn.awards.push_back({entry.card, entry.copies});
    return drawn;
}

// An empty pool gives the greatest int, which leaves mayFallShort false in GetCardOutlook.
int LowestCap(const CardPool& pool) {
    int lowest = std::numeric_limits<int>::max();
    for (const ItemInfo* card : pool) lowest = std::min(lowest, CopiesNeeded(*card));
    return lowest;
}

int SumOfCaps(const CardPool& pool) {
    int sum = 0;
    // A weighed pool names a card several times, and the set counts its cap once.
    for (const ItemInfo* card : std::set(pool.begin(), pool.end())) sum += CopiesNeeded(*card);
    return sum;
}

}   // namespace

DrawnCards GetCardRewards(const LootboxInfo& box, std::string_view generatorID) {
    CardDraw draw(box);
    if (PassesChance(box.epicChance)) draw.ShareAmong(PickEpics(box), GetNumEpicCardsInLootbox(box));
    if (PassesChance(box.rareChance)) draw.ShareAmong(PickRares(box), GetNumRareCardsInLootbox(box));

    CardPool ordinary = GetOrdinaryPool(box, generatorID);
    // This is the total for the box: of 50 copies, 5 epic and 10 rare ones leave 35 to fill.
    int copies = GetNumCardsInLootBox(box, generatorID);
    if (GameScene::IsBeyond()) {
        const ItemInfo* geometry = ItemInfo::FindItemOrNull("s_cosmic_geometry");
        CardPool first = geometry && geometry->owned() >= 1
                             ? WeighByValue(ordinary, box)
                             : WeighByRank(GetRecentPool(ordinary, box, !generatorID.empty()));
        draw.FillStar(WeighByRank(ordinary), first, copies);
    } else {
        draw.FillGeode(WeighByRank(ordinary), copies);
    }
    return draw.Result();
}

CardOutlook GetCardOutlook(const LootboxInfo& box) {
    CardOutlook outlook{.mostCopies = GetNumCardsInLootBox(box)};
    auto share = [&](float chance, const CardPool& pool, int copies) {
        if (chance <= 0 || pool.empty()) return 0;
        outlook.mostEpicsAndRares += copies;
        // When all copies go to the card with the lowest cap, sharing stops there: 10 copies and a
        // lowest cap of 4 make only 4 sure.
        return box.isDuplicateCapped ? std::min(copies, LowestCap(pool)) : copies;
    };
    outlook.sureEpics = share(box.epicChance, GetAvailableEpics(box), GetNumEpicCardsInLootbox(box));
    outlook.sureRares = share(box.rareChance, GetAvailableRares(box), GetNumRareCardsInLootbox(box));
    if (GameScene::IsBeyond()) return outlook;

    CardPool ordinary = WeighByRank(GetOrdinaryPool(box, ""));
    // This must be compared before the next line lowers mostCopies. If 50 copies meet caps that
    // sum to 20 and 15 epics and rares, 35 remain.
    outlook.mayFallShort = LowestCap(ordinary) < outlook.mostCopies;
    outlook.mostCopies = std::min(outlook.mostCopies, SumOfCaps(ordinary) + outlook.mostEpicsAndRares);
    return outlook;
}

}   // namespace game
