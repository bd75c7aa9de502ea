// Does each row fit its neighbours? Finds what was copied and never changed, and the zero too many.

#include <gtest/gtest.h>

#include "economy/Counters.h"
#include "economy/IdPattern.h"
#include "engine/system/FilesOfFolders.h"
#include "items/AchievementTable.h"
#include "items/ItemCheck.h"
#include "items/ItemDefs.h"
#include "items/ItemRows.h"
#include "missions/rules/MissionContent.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/Prize.h"
#include "rewards/rules/LootboxInfo.h"
#include "support/files/Content.h"
#include "text/Localization.h"
#include "tutorial/rules/TutorialScript.h"

using namespace game;
using engine::DataNode;

namespace {

// Finds words that stand in two rows.
class Rows {
public:
    explicit Rows(std::string name) : file(std::move(name)) {}

    // The first row with a word passes and the second is reported, as insert tells whether the
    // word is new. Words of SAID_AGAIN are accepted before the insert and so don't enter the set.
    void Add(const std::string& word) {
        static const std::set<std::string_view> SAID_AGAIN = {"|", "w_yes", "d_unlock_8"};   // in logs
        EXPECT_TRUE(SAID_AGAIN.contains(word) || seen.insert(word).second)
            << "two rows of " << file << " have " << word;
    }
    // Adds so many words after the key, of all rows or of those with one of these keys.
    void Read(const DataNode& row, size_t words, const std::set<std::string_view>& keys = {}) {
        // Reading ends at the first word that is missing, so a number larger than the row means
        // the whole row. The key itself isn't added.
        for (size_t i = 1; i <= words && row.Has(i); ++i)
            if (keys.empty() || keys.contains(row.Key())) Add(row.Word(i));
        // The keys choose which rows give words, not where to look: the children of a row with
        // another key are still read.
        for (const DataNode& below : row.Children()) Read(below, words, keys);
    }

private:
    std::string file;
    std::set<std::string> seen;
};

// What a formula or the inserts of a text count.
std::set<Counter> CountersIn(std::string_view text) {
    // Cuts the text into runs of letters and keeps those that name a Counter: "3 * ideaGenerators
    // + 1" gives one. When the text begins with something else, the first run is empty and the
    // search goes on to the next letter.
    std::set<Counter> counters;
    auto isLetter = [](unsigned char c) { return std::isalpha(c); };
    for (auto begin = text.begin(); begin != text.end();) {
        auto end = std::find_if_not(begin, text.end(), isLetter);
        if (auto counter = engine::MemberNamed<Counter>({begin, end})) counters.insert(*counter);
        begin = std::find_if(end, text.end(), isLetter);
    }
    // The sum stands for both of its parts, so a formula with allGenerators also covers a text
    // that names just one kind.
    if (counters.contains(Counter::allGenerators))
        counters.insert({Counter::entropyGenerators, Counter::ideaGenerators});
    return counters;
}

// The first row with a pattern for the id; patterns begin at this word.
const DataNode* FindRow(const std::vector<DataNode>& rows, std::string_view id, size_t firstPattern) {
    // Rows and their patterns are tried in order, and the first that fits wins. The result points
    // into the given rows, so they have to live longer than it does.
    for (const DataNode& row : rows)
        for (size_t i = firstPattern; row.Has(i); ++i)
            if (FitsPattern(row.Word(i), id)) return &row;
    return nullptr;
}

// The player's level at which the glitch of a chapter opens; 0 if it asks for none.
double LevelOfGlitch(std::string_view chapter) {
    // The way leads from the chapter to its linked glitch, and from there to the requirement of
    // that item in the main tree. Without a link the loops find nothing, and the result is 0, just
    // as for a glitch that asks for no level.
    const std::string* glitch = ItemDefs::LinkedGlitchNodes().Find(chapter);
    for (const ItemDefinition& item : LoadedItemRows("trees/main"))
        for (const Req& req : item.required)
            if (glitch && item.type == *glitch && req.id == "stat_total_player_level") return req.need;
    return 0;
}

// For what opens by rank, the last rank at which it is still shut.
std::map<std::string, double> LastRanksWithout(const std::string& tree) {
    // An item that needs rank 4 is stored with 4, so rank 5 is the first that may ask for it.
    // Items without such a requirement are left out; those who look them up with [] get 0, which
    // means open from the first rank on.
    std::map<std::string, double> ranks;
    for (const ItemDefinition& item : LoadedItemRows(tree))
        for (const Req& req : item.required)
            if (req.id == "stat_dino_rank" || req.id == "stat_beyond_rank") ranks[item.type] = req.need;
    return ranks;
}

// "tut_3" counts to 3.
std::optional<std::pair<std::string, int>> CountIn(const std::string& word) {
    // For a word of digits alone, and for an empty one, the search finds nothing, and adding 1 to
    // npos gives 0. This is tested first, as word[number - 1] would reach before the word. "tut_3"
    // gives "tut_" and 3, while "tut3", "12" and "tut_" give nothing.
    size_t number = word.find_last_not_of("0123456789") + 1;
    if (number == 0 || word[number - 1] != '_' || number == word.size()) return {};
    return std::pair(word.substr(0, number), std::stoi(word.substr(number)));
}

}   // namespace

TEST(Neighbours, ADearerBoxGivesNoLessOfAnything) {
    for (const LootboxInfo& cheap : LootboxInfo::All()) {
        for (const LootboxInfo& dear : LootboxInfo::All()) {
            // Both loops go through all boxes, so each pair comes up in both orders, and the
            // comparison of costs drops the order in which the dearer box would be called cheap.
            // Boxes of another simulation or series are made for other needs and aren't compared.
            bool canBeCompared = &dear != &cheap && dear.simulation == cheap.simulation && dear.series == cheap.series;
            if (!canBeCompared || dear.IsFree() || dear.purchaseCost < cheap.purchaseCost) continue;
            EXPECT_NE(dear.purchaseCost, cheap.purchaseCost) << dear.id << " costs as much as " << cheap.id;
            // The amount may be a pointer to a member or a function, since std::invoke takes
            // either. So plain fields and amounts for each unit of the price go through the same
            // check.
            auto expectNoLess = [&](std::string_view what, auto amount) {
                EXPECT_GE(std::invoke(amount, dear), std::invoke(amount, cheap))
                    << what << " of " << dear.id << ", which costs more than " << cheap.id;
            };
            expectNoLess("the least currency", &LootboxInfo::minMutagenValue);
            expectNoLess("the most currency", &LootboxInfo::maxMutagenValue);
            expectNoLess("the cards", &LootboxInfo::cardValue);
            expectNoLess("the different cards", &LootboxInfo::maxUniqueCards);
            expectNoLess("the chance of epic cards", &LootboxInfo::epicChance);
            expectNoLess("the chance of rare cards", &LootboxInfo::rareChance);
            expectNoLess("the chance of fragments", &LootboxInfo::constellationChance);
            expectNoLess("the fragments", &LootboxInfo::constellationAmount);
            // The price is the divisor below, so a free box is left out. If a box for 100 has 20
            // cards, one for 200 passes the plain check with 20, but needs 40 to pass this one.
            if (!cheap.IsFree()) {
                auto forEach = [](auto amount) {
                    return [amount](const LootboxInfo& box) { return box.*amount / float(box.purchaseCost); };
                };
                expectNoLess("the currency for each Varadodiz", forEach(&LootboxInfo::minMutagenValue));
                expectNoLess("the cards for each Varadodiz", forEach(&LootboxInfo::cardValue));
            }
            // A fixed amount and a factor of what the rank gives can't be compared.
            if (dear.epicCardValueType == cheap.epicCardValueType)
                expectNoLess("the epic cards", &LootboxInfo::epicCardValue);
            if (dear.rareCardValueType == cheap.rareCardValueType)
                expectNoLess("the rare cards", &LootboxInfo::rareCardValue);
        }
    }
}

TEST(Neighbours, AGeneratorOfAnEventEarnsWhatItsResearchCostsAndMoreThanTheLast) {
    for (const std::string& path : TreesOfEvents()) {
        const ItemRows& tree = LoadedItemRows(path);
        // Kept apart for each currency, as amounts of different ones can't be compared. A currency
        // that is new to the map starts with a null pointer, so its first generator passes.
        std::map<Cry::FieldSelector, const ItemDefinition*> lastToEarn, lastToCost;
        auto expectMore = [](const ItemDefinition& item, Cry ItemDefinition::* amount, auto& last, const char* verb) {
            Cry::Slot slot = Cry::SelectSingle(item.*amount);
            // Puts this item in the place of the last one and hands that one back in the same
            // step. The next generator is then compared with this one even if this one fails.
            const ItemDefinition* before = std::exchange(last[slot.field], &item);
            EXPECT_TRUE(!before || slot.value > (before->*amount).GetField(slot.field))
                << item.type << " " << verb << " no more than " << before->type << " before it";
        };
        for (const ItemDefinition& item : tree) {
            if (!item.IsGenerator()) continue;
            expectMore(item, &ItemDefinition::baseIncomeRate, lastToEarn, "earns");
            expectMore(item, &ItemDefinition::baseCost, lastToCost, "costs");
            // Counts the research that this generator opens, and, of all that it opens or that
            // helps it, how much costs the currency it earns. Of three that it opens, one paid in
            // its currency is enough.
            int opened = 0, paidByIt = 0;
            for (const ItemDefinition& research : tree) {
                bool isOpened = std::ranges::count(research.required, item.type, &Req::id);
                bool isHelp = std::ranges::count(research.effects, item.type, &Effect::id);
                if (research.IsGenerator() || (!isOpened && !isHelp)) continue;
                opened += isOpened;
                paidByIt += research.baseCost.GetField(Cry::SelectSingle(item.baseIncomeRate).field) > 0;
            }
            // A generator that opens no research passes here, whatever helps it.
            EXPECT_TRUE(opened == 0 || paidByIt > 0)
                << item.type << " earns a currency that none of its research costs";
        }
    }
}

TEST(Neighbours, ResearchOfAnEventCostsMoreThanTheLastButNotFarMore) {
    constexpr double MOST = 100;
    for (const std::string& path : TreesOfEvents()) {
        // The comparison starts again after each generator, so the first research behind a new one
        // may be cheaper than the last before it.
        std::map<Cry::FieldSelector, const ItemDefinition*> last;   // since the last generator
        for (const ItemDefinition& item : LoadedItemRows(path)) {
            if (item.IsGenerator()) last.clear();
            if (item.IsGenerator() || !item.IsSoldInTree()) continue;
            Cry::Slot cost = Cry::SelectSingle(item.baseCost);
            // Costs are compared with the last research paid in the same currency, even if others
            // stand between them. After a cost of 20, one of 50 passes as 2.5 times as much; 20
            // again fails, and so does 2000, which is 100 times.
            if (const ItemDefinition* before = std::exchange(last[cost.field], &item)) {
                double growth = (cost.value / before->baseCost.GetField(cost.field)).ToDouble();
                EXPECT_TRUE(growth > 1 && growth < MOST)
                    << item.type << " costs " << growth << " times as much as " << before->type << " before it";
            }
        }
    }
}

TEST(Neighbours, MissionsOfAnEventLeadAlongItsTree) {
    for (const std::string& path : TreesOfEvents()) {
        std::vector<std::string> generators;
        for (const ItemDefinition& item : LoadedItemRows(path))
            if (item.IsGenerator()) generators.push_back(item.type);
        // Iterators into the list serve as positions, so a later generator compares as greater.
        // The list must not change from here on. If it is empty, each mission is passed over
        // before furthest is read.
        auto furthest = generators.begin();
        std::set<std::string> asked;
        // The missions of an event lie beside the file of its tree.
        for (const auto& rank : Content(std::filesystem::path(path).replace_filename("missions.txt"))) {
            for (const DataNode& mission : rank.Children()) {
                auto wanted = std::ranges::find(generators, mission.Word(1));
                // A generator counts when it is first asked for; later missions may return to it.
                // With the generators A, B and C, the missions B, C, B pass, but C, B fail at B.
                // Leaving one out is allowed.
                if (wanted == generators.end() || !asked.insert(*wanted).second) continue;
                EXPECT_GE(wanted, furthest) << *wanted << " is first asked for after " << *furthest;
                furthest = wanted;
            }
        }
    }
}

TEST(Neighbours, BarsGrowEvenly) {
    constexpr double MOST = 4;
    for (const char* path : {"trees/dinosaurs/10_life.txt", "trees/beyond/10_bodies.txt"}) {
        const ItemDefinition* before = nullptr;
        for (const ItemDefinition& bar : LoadedItemRows(path)) {
            if (bar.nodeType != NodeType::PROGRESS_BAR) continue;
            // A price of 100 with an income of 20 takes 5 cycles. This number can be compared
            // between bars even when their prices lie far apart.
            auto cyclesToPay = [](const ItemDefinition& one) {
                return (Cry::SelectSingle(one.baseCost).value / Cry::SelectSingle(one.baseIncomeRate).value).ToDouble();
            };
            // The star is still kept as the last bar below, so the bars after it are measured by
            // it and not by those before.
            if (before && bar.type != "s_barnard_star") {   // the stars begin anew
                // The number of cycles may rise or fall, but by less than four times. The duration
                // must not fall at all: after a dVar3 of 2, values from 2 up to just below 8 pass.
                double growth = cyclesToPay(bar) / cyclesToPay(*before), slowdown = bar.dVar3 / before->dVar3;
                EXPECT_TRUE(growth > 1 / MOST && growth < MOST)
                    << bar.type << " pays its price in " << growth << " times as many cycles as " << before->type;
                EXPECT_TRUE(slowdown >= 1 && slowdown < MOST)
                    << bar.type << " takes " << slowdown << " times as long as " << before->type;
                // The part above 1 is what makes the next one dearer. From 1.1 to 1.3 this part
                // grows threefold, though the multipliers themselves differ by less than a fifth.
                // If the bar before has exactly 1, the division gives no finite number and the
                // check fails.
                double steepness = (bar.multiplier - 1) / (before->multiplier - 1);
                EXPECT_TRUE(steepness > 1 / MOST && steepness < MOST)
                    << "each " << bar.type << " makes the next dearer by " << bar.multiplier;
            }
            before = &bar;
        }
        EXPECT_TRUE(before) << path;
    }
}

TEST(Neighbours, AnAnimalOfTheValleyLivesAsItsTagsSay) {
    using engine::NameOf;
    using enum MetaTag;
    std::set<std::string> twoLegged;   // figures; these two kits are pairs of legs
    for (const DataNode& figure : Content("figures/animals/dinosaurs.txt")) {
        for (const DataNode& line : figure.Children())
            if (line.Key() == "use" && (line.Word(1) == "hunter" || line.Word(1) == "runner"))
                twoLegged.insert(figure.Word(1));
    }
    // Goes from the legs to the animals: a figure uses one of the two kits, a row of the models
    // has that figure as its first word, and the key of this row is the item.
    std::set<std::string> walksOnTwo;
    for (const DataNode& model : Content("tables/item_models.txt"))
        if (twoLegged.contains(model.Word(1))) walksOnTwo.insert(model.Key());

    const ItemRows& animals = LoadedItemRows("trees/dinosaurs/10_life.txt");
    engine::DataFile valley = Content("gardens/dinos.txt");
    // Reads the direct children of the first garden in the file; items that stand deeper in it
    // aren't looked at.
    for (const DataNode& line : valley.Nodes().front().Children()) {
        if (line.Key() != "item") continue;
        auto animal = std::ranges::find(animals, line.Word(1), &ItemDefinition::type);
        ASSERT_NE(animal, animals.end()) << line.Word(1);
        // What circles below 0 swims, and what circles at 0 or higher flies, whatever its legs
        // are. Just for the others does the figure decide between two legs and four.
        MetaTag life = line.Word(5) == "circles"           ? line.Number(7) < 0 ? DINO_AQUATIC : DINO_FLIGHT
                       : walksOnTwo.contains(animal->type) ? DINO_BIPEDAL
                                                           : DINO_QUADRUPEDAL;
        // All four tags are compared, so an animal fails when its own tag is missing and also when
        // it has a second one, such as a swimmer that is tagged as a biped, too.
        for (MetaTag tag : {DINO_AQUATIC, DINO_FLIGHT, DINO_BIPEDAL, DINO_QUADRUPEDAL})
            EXPECT_EQ(animal->ContainsMetaTag(tag), tag == life)
                << animal->type << " is at home as " << NameOf(life) << "; its tags disagree about " << NameOf(tag);
    }
}

TEST(Neighbours, AchievementsThatCountTheSameAreTiersOfOneRow) {
    using enum AchievementRow::Asks;
    // Cuts the digits off the end, so tiers such as "name_1" and "name_12" have the same series
    // "name_". A key of digits alone gives an empty series.
    auto series = [](const std::string& key) { return key.substr(0, key.find_last_not_of("0123456789") + 1); };
    // What is asked for and the whole list of items form the key. Two rows with the same items in
    // another order therefore count as different.
    std::map<std::pair<AchievementRow::Asks, std::vector<std::string>>, const AchievementRow*> last;
    for (const auto& [key, row] : AchievementTable()) {
        if (row.asks != Owned && row.asks != Rank && row.asks != Finished) continue;
        // Each row is compared with the last that counts the same, in the order of the table.
        // Amounts of 10, 25, 50 pass within one series; an equal or smaller amount fails, and so
        // does a key from another series.
        const AchievementRow* before = std::exchange(last[{row.asks, row.items}], &row);
        EXPECT_TRUE(!before || (series(key) == series(before->key) && row.amount > before->amount))
            << key << " counts " << row.items.front() << " up to " << row.amount << ", after " << before->key;
    }
}

TEST(Neighbours, AGlitchLooksLikeWhatItStandsFor) {
    std::map<std::string, std::set<std::string>> looks;
    // Several items can share a glitch, so all their models are gathered before any glitch is
    // judged. Each allows two looks: the model itself, and the one with "Glitch" at its end.
    for (const auto& [item, glitch] : ItemDefs::LinkedGlitchNodes())
        if (const std::string* model = ItemDefs::TryGetModelURL(item))
            looks[glitch].insert({*model, *model + "Glitch"});
    for (const auto& [glitch, models] : looks)
        if (const std::string* model = ItemDefs::TryGetModelURL(glitch))
            EXPECT_TRUE(models.contains(*model)) << glitch << " looks like " << *model << ", not " << *models.begin();
    EXPECT_FALSE(looks.empty());
}

TEST(Neighbours, WhatATreeSellsLooksLikeNothingElseInIt) {
    // Asks with a name that is no item to learn which model is given to those without one of their
    // own. Items that share it would otherwise be reported as copies of each other.
    const std::string& ofAllOthers = ItemDefs::GetModelURL("nothing");
    for (const char* tree : {"trees/main", "trees/dinosaurs", "trees/beyond"}) {
        std::map<std::string, std::string> looks;
        for (const ItemDefinition& item : LoadedItemRows(tree)) {
            const std::string& model = ItemDefs::GetModelURL(item.type);
            if (!item.IsSoldInTree() || model == ofAllOthers) continue;
            // When the model is taken, emplace changes nothing and hands back the entry that is
            // there, so the message can name the item that had it first. The map is new for each
            // tree: different trees may use the same model.
            auto [other, isNew] = looks.emplace(model, item.type);
            EXPECT_TRUE(isNew) << item.type << " and " << other->second << " both look like " << model;
        }
        EXPECT_FALSE(looks.empty()) << tree;
    }
}

// "tech_colossus stat_great_wall" is wrong where "stat_colossus" and "tech_great_wall" stand, too.
TEST(Neighbours, NamesakesGoTogether) {
    // Cuts off everything up to the first underscore. An id without one stays whole, since npos +
    // 1 is 0.
    auto nameIn = [](const std::string& id) { return id.substr(id.find('_') + 1); };
    for (const char* table : {"tables/item_links.txt", "tables/avatars.txt"}) {
        for (const DataNode& group : Content(table)) {
            std::set<std::string> keys, values;
            // The names of the whole group are gathered first, as the row that proves a mistake
            // may come after the wrong one.
            for (const DataNode& row : group.Children())
                if (row.Has(1)) keys.insert(nameIn(row.Key())), values.insert(nameIn(row.Word(1)));
            for (const DataNode& row : group.Children()) {
                if (!row.Has(1)) continue;
                std::string key = nameIn(row.Key()), value = nameIn(row.Word(1));
                // A row whose names differ fails when both have a partner elsewhere in its group.
                // In the example above, "colossus" is also among the values and "great_wall" among
                // the keys. If just one of them is, the row may be meant so and passes.
                EXPECT_TRUE(key == value || !values.contains(key) || !keys.contains(value))
                    << row.Key() << " has " << row.Word(1) << ", which belongs to another row of " << table;
            }
        }
    }
}

TEST(Neighbours, NoPrizeHasAZeroTooManyOrTooFew) {
    for (const char* ranks : {"missions/ranks_beyond.txt", "missions/ranks_dinosaurs.txt"}) {
        // Lives through all ranks of one file, with a last amount for each currency. The first
        // amount is compared with 0. After 100, a prize of 51 passes and one of 50 fails; there is
        // no upper limit here.
        std::map<std::string, double> last;
        for (const DataNode& rank : Content(ranks))
            for (const DataNode& mission : rank.Children())
                for (const DataNode& prize : mission.Children()) {
                    if (prize.Word(1) != "dark_matter" && prize.Word(1) != "varadodiz") continue;
                    double before = std::exchange(last[prize.Word(1)], prize.Number(2));
                    EXPECT_GT(prize.Number(2), before / 2)
                        << rank.Word(1) << " pays less " << prize.Word(1) << " than the rank before";
                }
    }
    constexpr double MOST = 5;
    for (const std::string& path : TreesOfEvents()) {
        std::map<std::string, double> last;
        for (const DataNode& rank : Content(std::filesystem::path(path).replace_filename("missions.txt")))
            for (const DataNode& mission : rank.Children())
                for (const DataNode& prize : mission.Children()) {
                    if (prize.Word(1) != "logits" && prize.Word(1) != "varadodiz") continue;
                    // The first prize of a currency is put in and then compared with itself, which
                    // gives a growth of 1. After 20, the next has to be more than 4 and less than
                    // 100.
                    double& before = last.try_emplace(prize.Word(1), prize.Number(2)).first->second;
                    double growth = prize.Number(2) / std::exchange(before, prize.Number(2));
                    EXPECT_TRUE(growth > 1 / MOST && growth < MOST)
                        << mission.Word(1) << " of " << path << " pays " << growth << " times as many " << prize.Word(1)
                        << " as the mission before";
                }
    }
    std::map<std::string, std::pair<double, double>> range;   // of each prize in the calendar
    for (const DataNode& week : Content("tables/calendar.txt"))
        for (const DataNode& day : week.Children()) {
            // The names refer to the pair in the map, so the next lines widen the stored range. It
            // is checked after each day, and the message names the day that broke it. With 5 as
            // the least, 45 passes and 50 fails; a day with 0 fails, too.
            auto& [least, most] = range.try_emplace(day.Key(), day.Number(1), day.Number(1)).first->second;
            least = std::min(least, day.Number(1)), most = std::max(most, day.Number(1));
            EXPECT_LT(most, 10 * least) << day.Key() << " in week " << week.Key() << " has a zero too many or too few";
        }
}

TEST(Neighbours, AMissionFitsItsTrackItsChapterAndItsId) {
    constexpr double FEW = 10;   // each chapter counts anew
    const MissionsV2::Unit& unit = MissionContent::Chapters().units.front();
    // Each track is paired with the currency that its prizes must not pay.
    for (const auto& [track, foreign] : {std::pair(&unit.trackOne, Reward::Kind::Ideas),
                                         {&unit.trackTwo, Reward::Kind::Entropy},
                                         {&unit.trackThree, Reward::Kind::Entropy}}) {
        double lastLevel = 0;
        // Lives as long as the track, while the map asked below is new for each chapter. So
        // amounts have to rise within a chapter, but may fall somewhat at the start of the next
        // one.
        std::map<std::string, double> askedBefore;
        for (const MissionsV2::Chapter& chapter : *track) {
            double level = LevelOfGlitch(chapter.chapterId);
            // The exchange runs just for chapters that ask for a level, so others don't reset the
            // last one. Levels 5, 0, 8 pass, while 5, 0, 5 fail at the third.
            EXPECT_TRUE(level == 0 || level > std::exchange(lastLevel, level))
                << chapter.chapterId << " opens at level " << level << ", before the chapter that it follows";
            std::map<std::string, double> asked;
            for (const MissionsV2::Mission& mission : chapter.missions) {
                const MissionsV2::Objective& goal = mission.objectives.front();
                std::string wanted = goal.reqItemId.Id();
                std::string_view opener = PrimaryMissionController::ChapterOfFutureGate(wanted);
                EXPECT_TRUE(opener.empty() || opener == chapter.chapterId)
                    << mission.id << " asks for a gate that opens with the chapter " << opener;
                // A photo of a thing and the thing itself are counted apart from here on, and the
                // id of the mission has to begin with the same prefix.
                if (goal.type == MissionsV2::ObjectiveType::Photo) wanted = "photo_" + wanted;
                // Both ways of counting entropy go under one name, so a mission with either is
                // compared with the one before it.
                if (wanted == "stat_entropy_this_sim") wanted = "stat_entropy";
                EXPECT_TRUE(mission.id.starts_with(wanted)) << "the mission " << mission.id << " asks for " << wanted;
                // The first amount in a chapter is compared with 0 and has to be greater. The
                // exchange stores the new amount even when the check fails, so one mistake doesn't
                // repeat itself in all that follow.
                EXPECT_GT(goal.reqAmount, std::exchange(asked[wanted], goal.reqAmount))
                    << mission.id << " asks for no more than the one before it";
                // After 1000, the next amount for the same thing has to be above 500. An amount of
                // up to 10 sets no limit for the next, as small counts may start again at 1.
                double before = std::exchange(askedBefore[wanted], goal.reqAmount);
                EXPECT_TRUE(before <= FEW || goal.reqAmount > before / 2)
                    << mission.id << " asks for " << goal.reqAmount << ", an earlier chapter for " << before;
                for (const auto& prize : mission.prizes)
                    EXPECT_NE(prize->kind, foreign) << mission.id << " pays a currency that its track doesn't earn";
            }
        }
    }
}

TEST(Neighbours, StepsOfTutorialsSayAndShowWhatTheyWaitFor) {
    Localization texts;
    // The key is the text as the player reads it, so two terms with the same words count as one.
    std::map<std::string, std::pair<std::string, std::string>> said;   // what for, and by which step
    for (const auto& file : std::filesystem::directory_iterator(engine::ContentFolder() / "tutorials")) {
        TutorialScript script = TutorialScript::Load(file.path().filename().string());
        for (const auto* steps : {&script.steps, &script.groupA, &script.groupB}) {
            for (const TutorialStep& step : *steps) {
                // Joins all objectives of the step into one string, such as "2 some_id 5 ", which
                // stands for the whole goal in the checks below.
                std::string goal;
                for (const TutorialOjective& objective : step.objectives)
                    goal += fmt::format("{} {} {} ", int(objective.tutAction), objective.item.Id(), objective.reqAmt);
                for (const HintRow& hint : step.shownObjects) {
                    // The spaces on both sides keep an id from being found within a longer one.
                    // They are there for each objective, since a number and a space come before
                    // the id and a space after it.
                    EXPECT_TRUE(hint.kind != HintRow::Kind::Buy ||
                                goal.find(fmt::format(" {} ", hint.target)) != goal.npos)
                        << step.stepName << " points at " << hint.target << ", but waits for " << goal;
                    // A text that asks for a tap is about the thing it points at, so steps with
                    // other goals may share it. Any other text is about the goal, and must not be
                    // said for a different one.
                    const std::string& about = hint.kind == HintRow::Kind::Tap ? hint.target : goal;   // what to earn
                    std::string name = fmt::format("{}: {}", file.path().stem().string(), step.stepName);
                    // The first step with a text stays in the map together with what it was about.
                    // Later ones are compared with it, and the message names both.
                    const auto& [otherAbout, other] = said.try_emplace(texts.Get(hint.term), about, name).first->second;
                    EXPECT_EQ(about, otherAbout) << name << " says " << hint.term << ", as " << other << " does";
                }
            }
        }
    }
}

// These words set a row apart. Where one stands twice, a row was copied, and then not changed everywhere.
TEST(Neighbours, CopiedRowsHaveWordsOfTheirOwn) {
    // More than a row is expected to have. Read stops at the last word, so the number needn't be
    // exact.
    constexpr size_t ALL = 99;
    struct Case {
        const char* file;
        size_t words;
        std::set<std::string_view> keys;
    };
    for (const auto& [file, words, keys] : {Case{"dialogs/beyond_ranks.txt", ALL, {}},
                                            {"dialogs/beyond_checkpoints.txt", ALL, {}},
                                            {"gardens/ocean.txt", 2, {"kind"}},
                                            {"logs/main.txt", ALL, {"chapter", "text"}},
                                            {"logs/dinosaurs.txt", ALL, {"chapter", "text"}},
                                            {"logs/beyond.txt", ALL, {"chapter", "text"}},
                                            {"notifications.txt", 1, {}},
                                            {"tables/beyond_music.txt", ALL, {}},
                                            {"tables/narrator.txt", 1, {}}}) {
        // Made anew for each file, so the same word may stand in two files, but not in two of the
        // rows read from one.
        Rows rows(file);
        for (const auto& row : Content(file)) rows.Read(row, words, keys);
    }
    // These are filled from nested rows or from several files, and so live longer than one pass of
    // a loop. A word that stands twice fails as soon as it is added again.
    Rows avatars("tables/avatars.txt"), modules("tables/stores.txt"), events("events/*/event.txt");
    Rows achievements("tables/achievements.txt");
    // Empty names and pictures are left out, or the second row without one would fail. Effects
    // with music are left out as well, so that several may name the same piece.
    for (const auto& [key, achievement] : AchievementTable())
        for (const AchievementEffect& effect : achievement.effects)
            for (const std::string& word : {effect.name, effect.picture})
                if (!word.empty() && effect.kind != AchievementEffect::Kind::Music) achievements.Add(word);
    for (const auto& group : Content("tables/avatars.txt"))
        if (group.Key() == "avatars")
            for (const auto& avatar : group.Children()) avatars.Read(avatar, 1);
    for (const auto& shelf : Content("tables/stores.txt"))
        for (const auto& row : shelf.Children())
            for (const auto& module : row.Children()) modules.Read(module, 2);   // not its colour
    for (const auto& group : Content("tables/item_links.txt")) {
        // Made anew for each group, since one item can be a value in several tables of links.
        // Within a group two rows must not lead to the same value, except in the two groups named
        // below.
        Rows links("tables/item_links.txt");
        bool maySeveralHaveOne = group.Key() == "store_wonders" || group.Key() == "glitches";
        if (!maySeveralHaveOne) links.Read(group, 1);
    }
    std::filesystem::path folder = engine::ContentFolder() / "events";
    // All events share one collection, so a turn must not return in another event. The gardens
    // below have one each, and may repeat what another garden spawns.
    for (const auto& path : engine::FilesOfFolders(folder, "event.txt"))
        for (const auto& row : engine::DataFile::Load(path)) events.Read(row, 1, {"turn"});
    for (const auto& path : engine::FilesOfFolders(folder, "garden.txt")) {
        Rows garden(path.parent_path().filename().string() + "/garden.txt");
        for (const auto& row : engine::DataFile::Load(path)) garden.Read(row, 1, {"spawns"});
    }
}

TEST(Neighbours, AStoryGoesOnFromTermToTerm) {
    // A set drops doubles and sorts the paths, so failures come in the same order on each run.
    std::set<std::filesystem::path> stories =
        engine::FilesOfFolders(engine::ContentFolder() / "events", "event.txt");   // with an opening and a closing
    for (const char* folder : {"dialogs", "logs"})
        for (const auto& file : std::filesystem::directory_iterator(engine::ContentFolder() / folder))
            stories.insert(file);
    std::function<void(const DataNode&)> visit = [&](const DataNode& row) {
        // Starts at 2 because each word is compared with the one before it, and word 1 is the
        // first after the key. "tut_3 tut_5" passes, as numbers may be left out; "tut_4 tut_4"
        // fails. Where the name changes or a word has no number, nothing is compared.
        for (size_t i = 2; i < row.Size(); ++i) {
            auto last = CountIn(row.Word(i - 1)), next = CountIn(row.Word(i));
            EXPECT_TRUE(!last || !next || last->first != next->first || last->second < next->second)
                << "after " << row.Word(i - 1) << " comes " << row.Word(i);
        }
        for (const DataNode& below : row.Children()) visit(below);
    };
    for (const std::filesystem::path& story : stories)
        for (const DataNode& row : engine::DataFile::Load(story)) visit(row);
}

TEST(Neighbours, ALogGoesOnFromRankToRank) {
    for (const char* log : {"logs/dinosaurs.txt", "logs/beyond.txt"}) {
        std::vector<double> ranks;
        // Looks at the rows on the top level whose condition counts a rank; other conditions say
        // nothing about the order.
        for (const DataNode& row : Content(log))
            if (row.Key() == "when" && row.Word(2).ends_with("_rank")) ranks.push_back(row.Number(3));
        // Has to stop the test here, as front and back of an empty list must not be read.
        ASSERT_FALSE(ranks.empty()) << log;
        // The first and the last rank tell the direction: 9, 5, 2 becomes 2, 5, 9. One rank out of
        // place then shows as unsorted, whichever way the log is written. Equal ranks may follow
        // each other.
        if (ranks.front() > ranks.back()) std::ranges::reverse(ranks);   // the newest comes first
        EXPECT_TRUE(std::ranges::is_sorted(ranks))
            << log << " tells of the ranks " << fmt::format("{}", fmt::join(ranks, " "));
    }
}

// A reminder without the name of its world is for everybody, also for those who have never been there.
TEST(Neighbours, EachPoolOfLaterRemindersSpeaksOfBothOtherWorlds) {
    int pools = 0;
    for (const auto& pool : Content("notifications.txt")) {
        if (pool.Number(1) <= 24) continue;   // the first day, or no reminders
        std::set<std::string> worlds;
        for (const DataNode& reminder : pool.Children())
            if (reminder.Has(2)) worlds.insert(reminder.Word(2));
        // Comparing the whole set finds a missing world and also a misspelt one, which would be a
        // third member or stand in place of the right one.
        EXPECT_EQ(worlds, (std::set<std::string>{"beyond", "dinosaurs"})) << "in the pool " << pool.Key();
        ++pools;
    }
    // If all pools were passed over above, nothing would have been compared, and this makes the
    // test fail.
    EXPECT_GT(pools, 0);
}

TEST(Neighbours, ClipsOfASetAreTurnedUpAlike) {
    std::map<std::string, double> volumes;
    for (const auto& clip : Content("sounds/ambience.txt")) {
        const DataNode* volume = clip.Find("volume");
        // The folder is the set: "rain/a" and "rain/b" both belong to "rain". A name without a
        // slash stays whole and forms a set of its own.
        std::string set = clip.Word(1).substr(0, clip.Word(1).rfind('/'));
        // Stops the test before the pointer is used in the next check.
        ASSERT_TRUE(volume) << clip.Word(1) << " has no volume";
        // The first clip sets the volume of its set. Comparing exactly is fine here, as the same
        // number written in two rows is read as the same value.
        EXPECT_EQ(volume->Number(1), volumes.try_emplace(set, volume->Number(1)).first->second)
            << clip.Word(1) << " isn't turned up like the others of its set";
    }
    EXPECT_FALSE(volumes.empty());
}

TEST(Neighbours, PicturesOfAStoreBelongToWhatIsPaidThere) {
    for (const ItemDefinition& item : ItemDefs::GetMetaDefs()) {
        const std::string& picture = item.spriteReference.AtlasResourcePath();
        // A picture that ends with neither group isn't from these two stores, and its item isn't
        // judged.
        for (auto [store, isForVaradodiz] : {std::pair(ItemSpriteReference::VARADODIZ_STORE_GROUP, true),
                                             {ItemSpriteReference::DURIRE_STORE_GROUP, false}})
            if (picture.ends_with(store))
                EXPECT_EQ(item.baseCost.c > 0, isForVaradodiz) << item.type << " is sold in another store";
    }
}

// An upgrade that grows with something tells the player how much there is of that.
TEST(Neighbours, TextsOfUpgradesNameWhatTheirFormulasCount) {
    auto formulas = Content("economy/upgrades.txt");
    auto texts = Content("economy/upgrade_texts.txt");
    for (const ItemDefinition& upgrade : LoadedItemRows("trees/main")) {
        // In a row of texts the first word holds the inserts, so the patterns begin at the second.
        // In a formula row the key is the formula, and they begin right after it.
        const DataNode* text = FindRow(texts.Nodes(), upgrade.type, 2);
        if (upgrade.category != CategoryType::ASCENSION || !text) continue;
        // Gathers the counters of all groups that have a formula for this upgrade, so its text may
        // name something from any of them.
        std::set<Counter> counted;
        for (const DataNode& group : formulas)
            if (const DataNode* formula = FindRow(group.Children(), upgrade.type, 1))
                counted.merge(CountersIn(formula->Key()));
        // The text may name less than the formula counts, but nothing else. An upgrade whose
        // formulas count nothing passes. std::ranges::includes needs sorted ranges, which sets
        // are.
        EXPECT_TRUE(counted.empty() || std::ranges::includes(counted, CountersIn(text->Word(1))))
            << upgrade.type << " says \"" << text->Word(1) << "\", but its formula counts something else";
    }
    for (const DataNode& text : texts) {
        std::vector<std::string> inserts = engine::Split(text.Word(1), ' ');
        // The last insert may be a total and is left out. Written with i + 1, as size() - 1 would
        // wrap round to a huge number for an empty list.
        for (size_t i = 0; i + 1 < inserts.size(); ++i)
            EXPECT_EQ(inserts[i].find("total"), std::string::npos)
                << text.Key() << " tells the total before " << inserts[i + 1] << ", others do at the end";
    }
    // The text key stands for what an upgrade does. One without a text gives an empty string, so a
    // title or an explanation must not be shared between upgrades with a text and those without.
    auto textOf = [&texts](const DataNode& upgrade) {
        const DataNode* text = FindRow(texts.Nodes(), upgrade.Key(), 2);
        return text ? text->Key() : "";
    };
    for (const char* file : {"tables/upgrade_titles.txt", "tables/upgrade_explanations.txt"})
        for (const DataNode& group : Content(file))
            for (const DataNode& upgrade : group.Children())
                EXPECT_EQ(textOf(upgrade), textOf(group.Children().front()))
                    << upgrade.Key() << " does something else than the others with " << group.Key();
}

TEST(Neighbours, ARankAsksForWhatIsOpenAndBringsEachBodyOnce) {
    using enum SimulationOrigin;
    for (auto [simulation, tree] : {std::pair(Dinosaurs, "trees/dinosaurs"), {Beyond, "trees/beyond"}}) {
        std::map<std::string, double> lastRankWithout = LastRanksWithout(tree);
        // Ranks are counted from 1 in the order of the file, which fits the numbers in the
        // requirements.
        int number = 0;
        std::set<std::string> brought;
        std::string last;
        for (const Rank& rank : MissionContent::Ranks(simulation).ranks) {
            ++number;
            for (const Mission& mission : rank.missions) {
                // Something that is still shut at rank 4 may be asked for from rank 5 on. What has
                // no such requirement is added by [] with 0 and passes at each rank.
                EXPECT_GT(number, lastRankWithout[mission.reqItemId.Id()])
                    << "rank " << number << " asks for " << mission.reqItemId.Id() << ", which a later one opens";
                std::string body = mission.prizeType == Reward::Kind::Unlock ? mission.prizeID : "";
                // Missions that follow each other directly may bring the same body, which then
                // counts once. A mission with another prize sets last to an empty string, so body,
                // currency, body fails at the end.
                EXPECT_TRUE(body.empty() || body == last || brought.insert(body).second)
                    << "rank " << number << " brings " << body << " again";
                last = body;
            }
        }
        EXPECT_GT(number, 0);
    }
}

// Finds an exponent that was mistyped.
TEST(Neighbours, RanksAskForMoreAndMoreSavings) {
    constexpr size_t SOON = 3;
    for (auto [simulation, savings] :
         {std::pair(SimulationOrigin::Dinosaurs, "stat_currency"), {SimulationOrigin::Beyond, "stat_stardust"}}) {
        std::vector<std::pair<int, double>> asked;   // by which rank, and how much at most
        int number = 0;
        for (const Rank& rank : MissionContent::Ranks(simulation).ranks) {
            ++number;
            for (const Mission& mission : rank.missions) {
                if (mission.reqItemId != savings) continue;
                // Starts a new entry at the first mission for savings in a rank. Further ones in
                // this rank change the same entry, so they are compared with each other and not
                // with the ranks before.
                if (asked.empty() || asked.back().first != number) asked.emplace_back(number, 0);
                double before = std::exchange(asked.back().second, mission.reqAmount);
                EXPECT_GT(mission.reqAmount, before) << "rank " << number << " asks again, but not for more";
            }
        }
        EXPECT_FALSE(asked.empty());
        // The last rank in the list has none after it to compare with, and is left out.
        for (size_t i = 0; i + 1 < asked.size(); ++i) {
            double soon = 0;
            // Looks at up to three ranks that follow and takes the largest amount. So 100, 80, 150
            // passes, as 150 comes soon enough, while a mistyped 1000000 before 80, 150 and 200 is
            // reported.
            for (size_t next = i + 1; next < std::min(i + 1 + SOON, asked.size()); ++next)
                soon = std::max(soon, asked[next].second);
            EXPECT_LT(asked[i].second, soon)
                << "rank " << asked[i].first << " asks for more " << savings << " than those after it";
        }
    }
}

TEST(Neighbours, ACardComesWithWhatItHelps) {
    for (const char* tree : {"trees/dinosaurs", "trees/beyond"}) {
        std::map<std::string, double> lastRankWithout = LastRanksWithout(tree);
        for (const ItemDefinition& card : LoadedItemRows(tree)) {
            if (card.nodeType != NodeType::MANAGER) continue;
            // An effect on something that doesn't open by rank isn't found in the map and sets no
            // rule for the card.
            for (const Effect& effect : card.effects)
                if (auto helped = lastRankWithout.find(effect.id); helped != lastRankWithout.end()) {
                    // A card without a rank of its own is added here with 0 and then differs from
                    // what it helps. Adding to a std::map leaves the iterator helped valid.
                    EXPECT_EQ(lastRankWithout[card.type], helped->second)
                        << card.type << " doesn't come with " << effect.id << ", which it helps";
                    // The same rank isn't enough: the card also has to name the thing itself among
                    // its requirements.
                    EXPECT_TRUE(std::ranges::count(card.required, effect.id, &Req::id))
                        << card.type << " comes without " << effect.id << ", which it helps";
                }
        }
    }
}

TEST(Neighbours, ATileStandsNearWhatItNeeds) {
    constexpr float FAR = 20;
    for (const char* tree : {"trees/dinosaurs", "trees/beyond"}) {
        // The keys are views of names in the loaded rows, so these rows have to stay loaded as
        // long as the map is used.
        std::map<std::string_view, engine::Vector2> tiles;
        // Items of the type NONE have no tile, and lines to or from them aren't measured.
        for (const ItemDefinition& item : LoadedItemRows(tree))
            if (item.nodeType != NodeType::NONE) tiles[item.type] = engine::Vector2(item.position);
        for (const ItemDefinition& item : LoadedItemRows(tree))
            for (const Req& req : item.required)
                if (IsDrawn(req.type) && tiles.contains(item.type) && tiles.contains(req.id))
                    EXPECT_LT(glm::distance(tiles[item.type], tiles[req.id]), FAR)
                        << item.type << " needs " << req.id << ", which stands far away";
    }
}

// A line that runs behind a tile seems to begin there.
TEST(Neighbours, AShortLineOfATreePassesNoOtherTile) {
    constexpr float SHORT = 12, TILE = 0.6f;
    std::vector<std::string> trees = {"trees/main", "trees/dinosaurs/10_life.txt", "trees/beyond/10_bodies.txt"};
    // Trees of events are checked along with the others, each one by itself, since tiles of
    // different trees aren't seen together.
    for (const std::string& tree : TreesOfEvents()) trees.push_back(tree);
    for (const std::string& tree : trees) {
        std::map<std::string_view, const ItemDefinition*> tiles;
        for (const ItemDefinition& item : LoadedItemRows(tree))
            if (item.nodeType != NodeType::NONE) tiles[item.type] = &item;
        for (const auto& [id, item] : tiles) {
            for (const Req& req : item->required) {
                if (!IsDrawn(req.type) || !tiles.contains(req.id)) continue;
                engine::Vector2 start(tiles[req.id]->position), way = engine::Vector2(item->position) - start;
                float length = glm::length(way);
                // A long line can hardly avoid all tiles on its way, so just the short ones are
                // checked.
                if (length > SHORT) continue;
                for (const auto& [other, tile] : tiles) {
                    // The reality engine has a view of its own.
                    bool isBeside =
                        (tile->category == CategoryType::ASCENSION) == (item->category == CategoryType::ASCENSION);
                    // The two tiles at the ends of the line touch it by their nature, and would
                    // fail without this.
                    if (!isBeside || other == id || other == req.id) continue;
                    engine::Vector2 there = engine::Vector2(tile->position) - start;
                    // How far along the line the tile lies, by projection. For a line from (0, 0)
                    // to (10, 0) and a tile at (4, 0.5) this is 4; the nearest point is (4, 0),
                    // and the distance of 0.5 is below 0.6, so it fails. Tiles that lie before the
                    // start or behind the end are passed over.
                    float along = glm::dot(there, way) / length;
                    if (along > 0 && along < length)
                        EXPECT_GT(glm::distance(there, way * (along / length)), TILE)
                            << "the line from " << req.id << " to " << id << " runs through " << other;
                }
            }
        }
    }
}

TEST(Neighbours, AModuleCostsALittleMoreThanTheOneBeforeIt) {
    constexpr double MOST = 2;
    const ItemRows& items = LoadedItemRows("trees/main");
    // Carries the last cost over rows and shelves, so the first module of a row is compared with
    // the last of the row before. 0 means that there was none yet.
    double before = 0;
    for (const DataNode& shelf : Content("tables/stores.txt")) {
        if (shelf.Key() != "shelf" || shelf.Word(1) != "modules") continue;
        for (const DataNode& row : shelf.Children())
            for (const DataNode& module : row.Children()) {
                // Each module has to be an item of the main tree, as the result of the search is
                // used without a check.
                double cost = std::ranges::find(items, module.Key(), &ItemDefinition::type)->baseCost.c;
                // After a cost of 100, one of 199 passes; 100 and 200 both fail.
                EXPECT_TRUE(before == 0 || (cost > before && cost < before * MOST))
                    << module.Word(2) << " costs " << cost << " after one of " << before;
                before = cost;
            }
    }
    EXPECT_GT(before, 0);
}
