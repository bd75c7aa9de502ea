/*
 * Checks the content of the item tree: that its items are defined, reachable, laid out without
 * overlaps, priced and rewarded in a sensible order, and given texts and pictures. Most tests
 * build a MainItems, walk the rows of Tree() and look up required or affected ids among all main
 * items. A broken rule goes through MainItems::Fault, which doesn't stop the test, so one run
 * lists the faults together. Two tests near the middle try out the room that is left for names and
 * incomes with made-up neighbours instead.
 */
#include <gtest/gtest.h>
#include <list>

#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "engine/text/Font.h"
#include "engine/text/TextLayout.h"
#include "items/ItemCheck.h"
#include "items/ItemDefs.h"
#include "items/ItemRows.h"
#include "items/ItemSpriteResolver.h"
#include "items/ItemSprites.h"
#include "text/Localization.h"
#include "tree/nodes/TileFace.h"

using namespace game;
using engine::DataFile;
using engine::DataNode;

namespace {

// The items that the main simulation knows, each with the place where it is written, so that a fault can be found.
class MainItems {
public:
    // Reads the content twice: first as finished item rows, then as plain data files, which know
    // where each item is written. Only pointers to the rows are kept, so the rows have to outlive
    // this object.
    MainItems() {
        for (const char* path : {"trees/main", "items/main.txt", "items/effects.txt", "items/meta"}) {
            for (const ItemDefinition& item : LoadedItemRows(path)) {
                items.push_back(&item);
                // Of two items with the same id the first is found by Find, while both stay in the
                // list, where the search for doubles sees them.
                byId.emplace(item.type, &item);
            }
        }
        for (const auto& entry : std::filesystem::recursive_directory_iterator(engine::ContentFolder())) {
            // Texts and files of other types hold no items to look for.
            if (entry.path().extension() != ".txt" || entry.path().string().find("/text/") != std::string::npos)
                continue;
            for (const DataNode& node : files.emplace_back(DataFile::Load(entry.path()))) {
                if (node.Key() == "item") places.emplace(node.Word(1), &node);
            }
        }
    }

    // Gives null for an unknown id, which several tests use as the very sign of a fault.
    const ItemDefinition* Find(const std::string& id) const {
        auto found = byId.find(id);
        return found == byId.end() ? nullptr : found->second;
    }
    // Fails the test, and logs the fault with the file and line of the item.
    void Fault(const ItemDefinition& item, std::string_view fault) const {
        // An item whose place isn't known still fails the test, just without a file and line.
        if (auto place = places.find(item.type); place != places.end()) place->second->Report(fault);
        ADD_FAILURE() << item.type << ": " << fault;
    }

    std::vector<const ItemDefinition*> items;

private:
    std::unordered_map<std::string, const ItemDefinition*> byId;
    // A list, because it never moves its elements when it grows. In a vector the pointers in
    // places could be left dangling.
    std::list<DataFile> files;   // nodes point into them
    std::unordered_map<std::string, const DataNode*> places;
};

// Fewer items than in MainItems, though requirements may lead out to the others. Some tests
// compare addresses of these rows with those that Find returns, so they count on getting the same
// loaded rows each time.
const ItemRows& Tree() { return LoadedItemRows("trees/main"); }

// Ranks, levels, statistics and achievements come by playing on.
bool ComesByItself(const ItemDefinition& item) {
    return item.category == CategoryType::STAT || item.category == CategoryType::ACHIEVEMENT;
}

// Content that is not ready yet waits behind a lock level above the present one.
bool IsOutOfReach(const Req& req) { return req.id == "primary_lock_level" && req.need > 6; }

}   // namespace

TEST(Tree, IsReadWithoutAFault) {
    // Taken before the files are read, so that only faults found while reading them count here,
    // not earlier ones.
    int before = DataFile::FaultCount();
    MainItems world;
    EXPECT_EQ(DataFile::FaultCount(), before);
    std::unordered_set<std::string> seen;
    for (const ItemDefinition* item : world.items) {
        if (!seen.insert(item->type).second) world.Fault(*item, "this id stands twice");
    }
}

TEST(Tree, GrowsFromTheStartToItsLastTile) {
    MainItems world;
    for (const ItemDefinition& item : Tree()) {
        if (item.nodeType == NodeType::NONE) continue;
        if (item.required.empty()) world.Fault(item, "needs nothing, so its price would never refresh");
        for (const Req& req : item.required) {
            if (!world.Find(req.id)) world.Fault(item, fmt::format("needs \"{}\", which is not there", req.id));
            if (IsOutOfReach(req)) world.Fault(item, "needs a lock level that nobody reaches");
        }
    }

    // Adds the items whose requirements are reached, until nothing new is added.
    std::unordered_set<std::string> reached;
    // The first value can't equal any size, so at least one pass is made. Each pass may open items
    // listed before those they need, so the order of the rows doesn't matter. Items that need each
    // other in a circle are never added, and are reported below.
    for (size_t before = size_t(-1); before != reached.size();) {
        before = reached.size();
        for (const ItemDefinition* item : world.items) {
            // An item without requirements is open at once, which gives the search its start.
            // Special requirements hold nothing back, and an id that doesn't exist is never
            // reached.
            bool open = std::ranges::all_of(item->required, [&](const Req& req) {
                return req.type == ConnectionType::SPECIAL || (reached.contains(req.id) && !IsOutOfReach(req));
            });
            if (open || ComesByItself(*item)) reached.insert(item->type);
        }
    }
    for (const ItemDefinition& item : Tree()) {
        if (!reached.contains(item.type)) world.Fault(item, "can never be reached");
    }
}

TEST(Tree, HasGeneratorsOfOneGardenAndOneCurrency) {
    MainItems world;
    std::map<GameViewID, MetaTag> tagOfHome;
    for (const ItemDefinition& item : Tree()) {
        if (!item.IsGenerator()) continue;
        bool entropy = item.baseIncomeRate.a > 0, ideas = item.baseIncomeRate.b > 0;
        // Equal means both or neither, and either is a fault.
        if (entropy == ideas) world.Fault(item, "a generator earns either entropy or ideas");
        if (!(item.baseCost.a > 0) && !(item.baseCost.b > 0)) world.Fault(item, "a generator costs entropy or ideas");
        // The gardens of a currency are a range of tags, so this relies on the order in which
        // MetaTag lists them.
        MetaTag first = entropy ? MetaTag::PRIMORDIAL_SOUP : MetaTag::CIV_GARDEN;
        MetaTag last = entropy ? MetaTag::LAND_GARDEN : MetaTag::FUTURE_GARDEN;
        if (item.tags.size() != 1 || item.tags[0] < first || item.tags[0] > last) {
            world.Fault(item, "stands in no garden of its currency");
            // The first tag is read below, and here there may be none.
            continue;
        }
        std::optional<GameViewID> home = ItemDefs::TryGetMappedGardenView(item.type);
        // The first generator of a home sets its garden, and later ones are held against it. A new
        // entry is compared with itself and passes.
        if (home && tagOfHome.emplace(*home, item.tags[0]).first->second != item.tags[0])
            world.Fault(item, "counts for another garden than those with which it lives");
    }
}

TEST(Tree, HasTraitsThatActOnSomethingAndCountOnce) {
    MainItems world;
    for (const ItemDefinition& item : Tree()) {
        std::map<std::string, int> multipliers;
        for (const Effect& effect : item.effects) {
            const ItemDefinition* target = world.Find(effect.id);
            // A standard effect always needs a target, so one with an empty id isn't skipped here
            // but reported below.
            if (effect.type != EffectMetaType::STANDARD &&
                (effect.id.empty() || effect.type == EffectMetaType::NANOBOT))
                continue;   // the kind of the effect tells on what it acts
            if (!target) world.Fault(item, fmt::format("acts on \"{}\", which is not there", effect.id));
            else if (!target->IsGenerator() && !effect.id.starts_with("effect_"))
                world.Fault(item, fmt::format("acts on {}, which earns nothing", effect.id));
            // Counted for each item by itself; two different items may both multiply the same
            // taps.
            if (effect.id == "effect_zez_tap" || effect.id == "effect_idea_tap") ++multipliers[effect.id];
            // Statistics collect effects by their kind and by what they act on; both at once would count twice.
            static const std::unordered_set<std::string> COLLECTED = {"effect_entropy_mult", "effect_idea_mult",
                                                                      "effect_game_speed",   "effect_ancient_gain",
                                                                      "effect_modern_gain",  "effect_future_gain"};
            if (effect.type != EffectMetaType::STANDARD && COLLECTED.contains(effect.id))
                world.Fault(item, fmt::format("would act on {} twice", effect.id));
        }
        for (const auto& [tap, count] : multipliers) {
            if (count > 1) world.Fault(item, "multiplies taps more than once");
        }
    }
}

// Beside it are the generators that its lines lead to without passing another, and the one that lies nearest.
TEST(Tree, HasResearchThatHelpsAGeneratorBesideIt) {
    // These may help a generator anywhere, so their distance isn't judged.
    const std::set<std::string_view> HELP_FROM_AFAR = {"item_tardigrade", "item_moss", "item_brain_100", "tech_money"};
    MainItems world;
    std::unordered_map<const ItemDefinition*, std::vector<const ItemDefinition*>> lines;
    std::vector<const ItemDefinition*> generators;
    for (const ItemDefinition& item : Tree()) {
        if (item.IsGenerator()) generators.push_back(&item);
        for (const Req& req : item.required) {
            const ItemDefinition* before = world.Find(req.id);
            auto isOfLife = [](const ItemDefinition& end) {
                return end.IsSoldInTree() || end.category == CategoryType::GLITCH;
            };
            if (!before || !isOfLife(*before) || !isOfLife(item)) continue;
            lines[before].push_back(&item);
            // Lines are kept in both directions, as a generator may stand before or behind the
            // research that helps it.
            lines[&item].push_back(before);
        }
    }
    for (const ItemDefinition& research : Tree()) {
        if (research.IsGenerator() || !research.IsSoldInTree() || HELP_FROM_AFAR.contains(research.type)) continue;
        std::vector<const ItemDefinition*> reached = {&research};
        // Goes by index, since the list grows during the loop and may move in memory. A generator
        // is reached but not passed: in research, glitch, generator A, generator B, the search
        // stops at A.
        for (size_t i = 0; i < reached.size(); ++i) {
            if (reached[i]->IsGenerator()) continue;
            for (const ItemDefinition* next : lines[reached[i]])
                if (!std::ranges::count(reached, next)) reached.push_back(next);
        }
        // The nearest one is added even without a line to it. If it was reached already, it stands
        // twice in the list, which changes nothing for the search below.
        reached.push_back(*std::ranges::min_element(generators, {}, [&](const ItemDefinition* generator) {
            return glm::distance(generator->position, research.position);
        }));
        for (const Effect& effect : research.effects) {
            const ItemDefinition* helped = world.Find(effect.id);
            // Effects on anything but generators have no place to be near to, so they are left
            // out.
            if (helped && helped->IsGenerator() && !std::ranges::count(reached, helped))
                world.Fault(research, fmt::format("helps {}, far from where it stands", helped->type));
        }
    }
}

TEST(Tree, LeavesRoomBetweenItsTiles) {
    MainItems world;
    for (const ItemDefinition& item : Tree()) {
        for (const ItemDefinition& other : Tree()) {
            // Stops at the item itself, so each pair is compared once, and by the later of the
            // two.
            if (&other == &item) break;
            if (item.nodeType == NodeType::NONE || other.nodeType == NodeType::NONE) continue;
            if ((item.category == CategoryType::ASCENSION) != (other.category == CategoryType::ASCENSION))
                continue;   // they are in two different views
            // The radii leave a gap of 0.2 between the rims: two tiles with a radius of 0.7 have
            // to be at least 1.6 apart.
            if (std::hypot(item.position.x - other.position.x, item.position.y - other.position.y) <
                TileRadius(item) + TileRadius(other) + 0.2f) {
                world.Fault(item, fmt::format("lies on {}", other.type));
            }
        }
    }
}

// Names stand above their tiles, as LifeTile and TileFace draw them.
TEST(Tree, LeavesRoomForNames) {
    MainItems world;
    Localization texts;
    std::vector<std::pair<const ItemDefinition*, engine::Rect>> names;
    for (const ItemDefinition& item : Tree()) {
        if (item.nodeType == NodeType::NONE || !item.IsSoldInTree()) continue;
        float top = TileRadius(item);
        // Width and height are measured for a font size of one and then scaled to the size of the
        // name.
        engine::Vector2 size = engine::Vector2(TileFace::WidthOfName(texts.Get(item.type)), 1.25f) *
                               (item.IsGenerator() ? TileFace::GENERATOR_NAME_SIZE : TileFace::NAME_SIZE);
        engine::Vector2 corner(item.position.x - size.x / 2, item.position.y + top);
        // Made a little smaller, so that names which merely touch are no fault.
        engine::Rect place = engine::Rect::Of(corner, size).Grown(-0.03f);
        for (const auto& [other, taken] : names) {
            // Two rectangles are apart as soon as one lies wholly beside or wholly above the
            // other, so a single true part is enough.
            bool isApart = place.max.x < taken.min.x || taken.max.x < place.min.x || place.max.y < taken.min.y ||
                           taken.max.y < place.min.y;
            if (!isApart) world.Fault(item, fmt::format("has a name that lies on that of {}", other->type));
        }
        names.emplace_back(&item, place);
    }
}

TEST(Tree, HangsNoPriceOverAName) {
    constexpr float LINE = 0.45f, PRICE = 0.67f, HALF_PRICE = 0.95f, LEAST_NAME = 2;
    MainItems world;
    Localization texts;
    for (const ItemDefinition& item : Tree()) {
        float top = item.position.y + TileRadius(item);
        // A name counts with its own width, but with no more than 2, so half of it is at most 1.
        // Longer ones can be broken or made smaller, as the next test shows.
        float halfName = std::min(TileFace::WidthOfName(texts.Get(item.type)) * TileFace::NAME_SIZE, LEAST_NAME) / 2;
        for (const ItemDefinition& other : Tree()) {
            if (!item.IsSoldInTree() || !other.IsSoldInTree()) continue;
            float bottom = other.position.y - TileRadius(other);
            // The name reaches 0.45 above its tile and the price 0.67 below the other, so they
            // meet when the gap between the two tiles is less than 1.12. An item is never compared
            // with itself, as its top isn't below its own bottom.
            bool isBelow = top < bottom && top + LINE > bottom - PRICE;
            if (isBelow && std::abs(item.position.x - other.position.x) < HALF_PRICE + halfName)
                world.Fault(item, fmt::format("has its name behind the price of {}", other.type));
        }
    }
}

TEST(Tree, FitsLongNamesIntoTheirRoom) {
    struct Case {
        const char* name;
        float neighbour;   // how far away the next tile to the right is, at the same height
        size_t lines;
        bool isSmaller;
    };
    // Two words can be put on two lines at full size, but a single long word can't, so it has to
    // shrink. The same word with a neighbour at 8 instead of 3.5 keeps its size, which shows that
    // the room decides and not the length.
    for (auto [words, neighbour, lines, isSmaller] : {Case{"Zelle", 3, 1, false},
                                                      {"Eukaryotische Zelle", 3, 2, false},
                                                      {"Informationszeitalter", 3.5f, 1, true},
                                                      {"Informationszeitalter", 8, 1, false}}) {
        SCOPED_TRACE(words);
        NameRoom room;
        room.MakeWay(0.7f, neighbour, 0, 0.7f);
        engine::TextLayout name;
        name.SetText(words);
        // This has to come first, as it sets the lines and the font size that are checked after
        // it.
        EXPECT_LT(TileFace::FitName(name, {.size = TileFace::NAME_SIZE}, room).x, neighbour);
        EXPECT_EQ(name.Lines().size(), lines);
        EXPECT_EQ(name.FontSize() < TileFace::NAME_SIZE, isSmaller);
    }
}

TEST(Tree, KnowsOnWhichSideOfATileItsIncomeHasRoom) {
    // One room is used for all three steps, so their order matters: both sides can only be equal
    // before a neighbour has narrowed one of them.
    SideRoom room;
    room.MakeWay(1.2f, 0, 2.8f, 0.7f);
    EXPECT_EQ(room.left, room.right) << "a tile right above leaves both sides free";
    room.MakeWay(1.2f, 2.8f, 0, 0.7f);
    // Of the 2.8 to the neighbour the two radii take 1.2 and 0.7, which leaves 0.9.
    EXPECT_LT(room.right, 1);
    // This neighbour is to the left and a little higher, so its price hangs beside the tile. What
    // is left is 3.5 - 1.2 - 0.85 = 1.45, less than its radius of 0.7 alone would leave.
    room.MakeWay(1.2f, -3.5f, 1.2f, 0.7f);
    EXPECT_NEAR(room.left, 3.5f - 1.2f - 0.85f, 0.01f) << "a price hangs in the way";
}

TEST(Tree, DrawsLinesThatOneCanFollow) {
    MainItems world;
    struct Line {
        const ItemDefinition *from, *to;
        engine::Vector2 start, end;
        // Tells whether the ends of the other line lie on opposite sides of this one, by the sign
        // of a cross product. For a line from (0, 0) to (2, 0) the ends (1, -1) and (1, 1) give -2
        // and 2, so it is cut. This line counts as endless here, so a real crossing has to be
        // asked for both ways round. An end right on the line gives zero and doesn't count.
        bool IsCutBy(const Line& other) const {
            auto side = [&](engine::Vector2 place) {
                engine::Vector2 way = end - start, there = place - start;
                return way.x * there.y - way.y * there.x;
            };
            return side(other.start) * side(other.end) < 0;
        }
    };
    std::vector<Line> lines;
    for (const ItemDefinition& item : Tree()) {
        for (const Req& req : item.required) {
            // A requirement that isn't drawn has no line that could be too long or cross another.
            const ItemDefinition* from = IsDrawn(req.type) ? world.Find(req.id) : nullptr;
            if (!from || from->nodeType == NodeType::NONE || item.nodeType == NodeType::NONE) continue;
            if ((from->category == CategoryType::ASCENSION) != (item.category == CategoryType::ASCENSION)) continue;
            lines.push_back({from, &item, from->position, item.position});
        }
    }
    for (const Line& line : lines) {
        // The main tree grows to the right, so its lines are short. The reality engine grows outwards, and may have
        // longer ones.
        bool isOfLife = line.to->category != CategoryType::ASCENSION;
        if (glm::distance(line.start, line.end) > (isOfLife ? 12 : 30))
            world.Fault(*line.to, fmt::format("is out of sight from {}, which leads to it", line.from->type));
        // A small step back to the left, up to 3, is allowed.
        if (isOfLife && line.end.x < line.start.x - 3)
            world.Fault(*line.to, fmt::format("lies back from {}, which leads to it", line.from->type));
        for (const Line& other : lines) {
            if (&other == &line) break;
            if ((other.to->category != CategoryType::ASCENSION) != isOfLife) continue;
            // Lines that share a tile meet there, and that is no crossing.
            bool haveOneEnd =
                line.from == other.from || line.from == other.to || line.to == other.from || line.to == other.to;
            if (!haveOneEnd && line.IsCutBy(other) && other.IsCutBy(line))
                world.Fault(*line.to, fmt::format("has a line that crosses the one to {}", other.to->type));
        }
    }
}

TEST(Tree, DefinesWhatTheGameAsksFor) {
    for (const UndefinedItem& item : FindUndefinedItems()) {
        bool isAskedForByATest = item.id == "stat_misspelt";
        if (!isAskedForByATest) ADD_FAILURE() << item.askedBy << " relies on " << item.id;
    }
}

TEST(Tree, HasTheUpgradesThatTheGameReadsByTheirFirstEffect) {
    MainItems world;
    std::vector<std::string> ids = {"a_entropy_kickstarter", "a_flux_2", "store_riduvi_uprgade_stack_2"};
    for (const char* currency : {"entropy", "idea", "metabit", "knowledge"})
        ids.push_back(fmt::format("a_{}_timechamber_max_increase_0", currency));
    for (int i = 2; i <= 7; ++i) ids.push_back(fmt::format("a_boost_{}", i));
    for (int i = 4; i <= 12; ++i) ids.push_back(fmt::format("store_riduvi_uprgade_stack_{}", i));
    for (const std::string& id : ids) {
        const ItemDefinition* item = world.Find(id);
        // Ends the test at the first missing id, because the item is used right after.
        ASSERT_TRUE(item) << id;
        if (item->effects.empty()) world.Fault(*item, "has no effect, and the game reads its first");
    }
    // Begins at 1, as each is asked for the one numbered just before it. Together the steps make
    // one unbroken chain from 0 to 11.
    for (int i = 1; i < 12; ++i) {
        const ItemDefinition* nanobot = world.Find(fmt::format("a_nanobot_{}", i));
        ASSERT_TRUE(nanobot) << i;
        std::string before = fmt::format("a_nanobot_{}", i - 1);
        if (std::ranges::none_of(nanobot->required, [&](const Req& req) { return req.id == before; }))
            world.Fault(*nanobot, "comes without the nanobot before it");
    }
}

TEST(Tree, HasAGlitchForEachChapter) {
    MainItems world;
    // The pieces are joined into one text, so each needs the space at its end, or two ids would
    // become one. The ids are spelt just as in the content, odd spellings included, because they
    // are looked up letter by letter.
    std::istringstream chapters(
        "item_fish item_humen item_brain_50 tech_economy item_ungulates tech_mass_production tech_emergent_technoligy "
        "item_marsupials item_caniformes tech_stonehenge item_cetaceans tech_catalhoyuk tech_ziggurat item_monotremes "
        "k_reusable_rocket tech_parthenon item_feliformes tech_rapa_nui tech_machu_picchu item_amphibians "
        "k_artificial_intelligence tech_uraniborg item_mollusc tech_eiffel item_crustaceans k_lunar_base "
        "k_augmented_human k_earth_optimization");
    for (std::string chapter; chapters >> chapter;) {
        EXPECT_TRUE(world.Find(chapter)) << chapter;
        const std::string* glitch = ItemDefs::LinkedGlitchNodes().Find(chapter);
        // The link alone isn't enough: the glitch it names must be an item too.
        EXPECT_TRUE(glitch && world.Find(*glitch)) << chapter << " has no glitch";
    }
}

TEST(Tree, AsksMoreForWhatComesLater) {
    MainItems world;
    for (const ItemDefinition& item : Tree()) {
        for (const Req& req : item.required) {
            const ItemDefinition* before = world.Find(req.id);
            if (!before || !before->IsSoldInTree() || !item.IsSoldInTree()) continue;
            // The two amounts are compared apart, and only where the later item asks for that one.
            // An item that turns to the other currency is therefore no fault.
            bool isCheaper = (item.baseCost.a > 0 && item.baseCost.a < before->baseCost.a) ||
                             (item.baseCost.b > 0 && item.baseCost.b < before->baseCost.b);
            if (isCheaper) world.Fault(item, fmt::format("costs less than {}, which it needs", before->type));
        }
    }
}

// The least that the game's own prices and incomes keep to; a zero too many or too few doesn't.
TEST(Tree, GivesMoreForMore) {
    constexpr double MOST_TIMES = 5;
    MainItems world;
    // The map sorts by currency and then by price, so that the last loop meets the generators of a
    // currency from the cheapest up. Of two with the same price only the first is kept.
    std::map<std::pair<Cry::FieldSelector, BigNumber>, const ItemDefinition*> generators;   // by currency and price
    // Cuts the number at the end, so that "a_boost_2" and "a_boost_3" both belong to "a_boost_".
    // An id without a number is a series by itself.
    auto series = [](const ItemDefinition& item) {
        return item.type.substr(0, item.type.find_last_not_of("0123456789") + 1);
    };
    for (const ItemDefinition& item : Tree()) {
        Cry::Slot price = Cry::SelectSingle(item.baseCost);
        if (item.IsGenerator()) generators.emplace(std::pair(price.field, price.value), &item);
        for (const Req& req : item.required) {
            const ItemDefinition* before = world.Find(req.id);
            if (!before || item.category != CategoryType::ASCENSION || series(item) != series(*before)) continue;
            // Being somewhat cheaper is allowed, down to half: after a price of 100, 50 passes and
            // 40 is a fault.
            if (price.value * 2 < before->baseCost.GetField(price.field))
                world.Fault(item, fmt::format("is far cheaper than {}, which it follows", before->type));
            // A far stronger one has a picture of its own.
            if (item.spriteReference.SpriteName() != before->spriteReference.SpriteName()) continue;
            for (size_t i = 0; i < std::min(item.effects.size(), before->effects.size()); ++i) {
                const Effect &effect = item.effects[i], &last = before->effects[i];
                // Effects are paired by their place in the list. Where the kinds differ or the
                // earlier effect is zero, there is nothing to divide, and 1 lets the pair pass.
                double times =
                    effect.type == last.type && last.production != 0 ? effect.production / last.production : 1;
                // Holds in both directions, from a fifth to five times the earlier effect.
                if (times > MOST_TIMES || times < 1 / MOST_TIMES)
                    world.Fault(item,
                                fmt::format("has {} times the effect of {}, which looks alike", times, before->type));
            }
        }
    }
    std::map<Cry::FieldSelector, const ItemDefinition*> last;
    for (const auto& [price, generator] : generators) {
        // Puts this generator in as the latest of its currency and takes out the one before, which
        // is null for the first.
        const ItemDefinition* cheaper = std::exchange(last[price.first], generator);
        auto income = [](const ItemDefinition& item) { return Cry::SelectSingle(item.baseIncomeRate).value; };
        // A dearer generator may earn up to a tenth less: after an income of 100, 95 passes and 80
        // doesn't.
        if (cheaper && income(*generator) < income(*cheaper) * 0.9)
            world.Fault(*generator, fmt::format("earns less than {}, which is cheaper", cheaper->type));
    }
}

// Each set says in its first line what it changes.
TEST(Tree, HasPricesToTestThatFollowItsOwn) {
    MainItems world;
    auto expectRatio = [&](const ItemDefinition& row, BigNumber amount, BigNumber ownAmount, double planned) {
        double ratio = (amount / ownAmount).ToDouble();
        // The ratio may be off by a twentieth of what is planned, so 0.8 allows about 0.76 to
        // 0.84. This leaves room for rounded amounts.
        if (std::abs(ratio / planned - 1) > 0.05)
            world.Fault(row, fmt::format("should have {} times its amount in a set of prices, not {}", planned, ratio));
    };
    // The first set changes only prices and the second only incomes, so each is compared by its
    // own amount. Every row has to bear the id of a main item, whose amount it is measured
    // against.
    for (const ItemDefinition& row : LoadedItemRows("economy/prices_a.txt"))
        expectRatio(row, row.baseCost.a, world.Find(row.type)->baseCost.a, 0.8);
    for (const ItemDefinition& row : LoadedItemRows("economy/prices_b.txt"))
        expectRatio(row, row.baseIncomeRate.a, world.Find(row.type)->baseIncomeRate.a, 1.25);
}

TEST(Tree, TellsAStoryOnEachTile) {
    MainItems world;
    Localization texts;
    // Keyed by the whole text, with the item that told it first. Only stories that are the same to
    // the letter count as one.
    std::unordered_map<std::string, std::string> told;
    for (const ItemDefinition& item : Tree()) {
        if (item.nodeType == NodeType::NONE || item.category == CategoryType::ASCENSION) continue;
        if (!texts.Find(item.type)) world.Fault(item, "has no name");
        // Placed after the check of the name, so glitches still need one.
        if (item.category == CategoryType::GLITCH) continue;   // all say that they cannot be rendered
        const std::string* story = texts.Find(item.type + "_desc");
        if (!story) world.Fault(item, "tells no story");
        else if (auto [other, isNew] = told.emplace(*story, item.type); !isNew)
            world.Fault(item, fmt::format("tells the story of {}", other->second));
    }
}

TEST(Tree, HasAPictureOnEachTile) {
    MainItems world;
    for (const ItemDefinition& item : Tree()) {
        if (item.nodeType == NodeType::NONE || item.category == CategoryType::GLITCH) continue;
        // An item without a valid picture of its own falls back to the default one for it, and
        // that has to be found as well.
        ItemSpriteReference sprite = item.spriteReference.IsValid() ? item.spriteReference : DefaultSprite(item);
        if (!ItemSpriteResolver::TryResolve(sprite))
            world.Fault(item, fmt::format("finds no picture \"{}\"", sprite.SpriteName()));
    }
}
