/*
 * Reads the tables about items from content files and answers questions about single ids from
 * them. The first call that needs a table builds the one Tables object, which loads all of them
 * and then adds what the main tree sells through the store. The accessors hand out references and
 * pointers into that object, which stays unchanged until the program ends. The item rows
 * themselves come from LoadedItemRows, and only the meta rows are put together here.
 */
#include "items/ItemDefs.h"

#include "core/GameViewID.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/Badge_Info.h"
#include "items/ItemLiterals.h"
#include "items/ProfileAvatarStoreCatalog.h"

namespace game {

using engine::DataFile;
using engine::DataNode;

namespace {

using IdSet = ItemDefs::IdSet;
using IdLinks = ItemDefs::IdLinks;

DataFile Load(std::string_view table) { return DataFile::Load(engine::ContentFolder() / "tables" / table); }

// The lines of the group with this name.
const std::vector<DataNode>& Group(const DataFile& file, std::string_view name) {
    // The result points into the file, so the file must outlive it. If two groups have the same
    // name, the first one counts.
    for (const DataNode& node : file)
        if (node.Key() == name) return node.Children();
    engine::LogError("content/tables has no group \"{}\"; it counts as empty", name);
    // Static, because the caller gets a reference to it that must stay valid.
    static const std::vector<DataNode> none;
    return none;
}

IdSet Ids(const DataFile& file, std::string_view name) {
    IdSet ids;
    for (const DataNode& line : Group(file, name)) ids.insert(line.Key());
    return ids;
}

// Of two lines for one id, the first counts.
template <typename Value>
void Add(engine::OrderedMap<std::string, Value>& table, const DataNode& line, Value value) {
    // A second line for an id is reported and dropped, and loading goes on.
    if (table.Has(line.Key())) line.Report("this table has a line for this id already");
    else table.Set(line.Key(), std::move(value));
}

IdLinks Links(const std::vector<DataNode>& lines) {
    IdLinks links;
    for (const DataNode& line : lines) Add(links, line, line.Word(1));
    return links;
}

// Works for 0 to 39: 14 gives TENS[1] and ONES[4], so "XIV", while 0 gives an empty text. From 40
// on, at() throws.
std::string Roman(size_t number) {
    static constexpr std::array TENS = {"", "X", "XX", "XXX"};
    static constexpr std::array ONES = {"", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX"};
    return fmt::format("{}{}", TENS.at(number / 10), ONES[number % 10]);
}

// All tables in one object. Members are initialised in the order of their declaration, so "sets"
// and "links" must stay above the members that are read from them. The constructor's body runs
// after that and can add to what the files gave.
struct Tables {
    engine::OrderedMap<std::string, GameViewID> views;
    // The loaded file is a temporary that lasts until the end of this initialiser, which is
    // enough, since Links copies the words into its own map.
    IdLinks models = Links(Load("item_models.txt").Nodes());
    engine::OrderedMap<std::string, ItemDefs::AscensionTitleInfo> titles;
    IdLinks explanations;

    DataFile sets = Load("item_sets.txt");
    std::unordered_set<std::string> meta;   // every item is looked up with every save
    IdSet newInStore = Ids(sets, "new_in_store");
    IdSet logitItems = Ids(sets, "logit_items");
    IdSet realityEngineItems = Ids(sets, "reality_engine_items");
    IdSet futureShards = Ids(sets, "future_shards");
    IdSet singularityGlitches = Ids(sets, "singularity_glitches");
    IdSet preRebootGlitches = Ids(sets, "pre_reboot_glitches");
    IdSet givenIcons = Ids(sets, "given_icons");
    IdSet neverPlaced = Ids(sets, "never_placed");

    DataFile links = Load("item_links.txt");
    IdLinks glitches = Links(Group(links, "glitches"));
    IdLinks moduleGlitches = Links(Group(links, "module_glitches"));
    IdLinks storeWonders = Links(Group(links, "store_wonders"));
    IdLinks factoryStats = Links(Group(links, "factory_stats"));
    IdLinks storeEffects = Links(Group(links, "store_effects"));
    IdLinks titleTerms = Links(Group(links, "title_terms"));

    Tables() {
        for (const DataNode& garden : Load("item_views.txt")) {
            // The key of each block must be the name of a member of GameViewID. With an unknown
            // name the whole block is skipped, so its items have no view in the table.
            auto view = engine::MemberNamed<GameViewID>(garden.Key());
            if (!view) garden.Report("there is no such view");
            else
                for (const DataNode& line : garden.Children()) Add(views, line, *view);
        }
        for (const DataNode& series : Load("upgrade_titles.txt")) {
            for (size_t i = 0; i < series.Children().size(); ++i) {
                const DataNode& line = series.Children()[i];
                // A number written in the line wins. Otherwise the first line of a series gets
                // none and the later ones count on from two: the second line has i = 1 and gets
                // Roman(2), "II".
                std::string number = line.Has(1) ? line.Word(1) : i ? Roman(i + 1) : "";
                Add(titles, line, {series.Key(), number});
            }
        }
        for (const DataNode& term : Load("upgrade_explanations.txt"))
            for (const DataNode& line : term.Children()) Add(explanations, line, term.Key());
        for (const std::string& id : Ids(sets, "meta")) meta.insert(id);
        // GetMetaDefs runs while the Tables object is still being built, so neither it nor
        // anything it calls may use tables().
        for (const ItemDefinition& item : ItemDefs::GetMetaDefs()) meta.insert(item.type);
        // An item of the main tree that requires a "store_" id is entered as sold in the store, so
        // the files needn't list it again.
        for (const ItemDefinition& item : LoadedItemRows("trees/main"))
            for (const Req& needed : item.required)
                if (needed.id.starts_with("store_")) SellInStore(item.type, needed.id);
    }

    // Fills only gaps, so lines from the files win over what is derived here. If several items
    // require the same entry, the first one in the tree is linked to it.
    void SellInStore(const std::string& item, const std::string& entry) {
        logitItems.insert(item);
        if (!storeWonders.Has(item)) storeWonders.Set(item, "");
        if (!storeEffects.Has(entry)) storeEffects.Set(entry, item);
    }
};

// Loads everything at the first call and keeps it. Changes to the files after that aren't seen.
const Tables& tables() {
    static const Tables loaded;
    return loaded;
}

}   // namespace

const ItemRows& ItemDefs::GetMainDefs() { return LoadedItemRows("items/main.txt"); }
const ItemRows& ItemDefs::GetTagDefs() { return LoadedItemRows("items/effects.txt"); }
const ItemRows& ItemDefs::GetMetaDefs() {
    // The badge database works on the rows of items/meta first, and the avatar catalogue on its
    // result, so the catalogue also sees the badge items. The finished list is static because
    // callers keep references and addresses of its rows.
    static const ItemRows rows = ProfileAvatarStoreCatalog::LoadedCatalog().AppendMissingItemInfos(
        Badge_Info::LoadedDatabase().AppendMissingItemInfos(LoadedItemRows("items/meta")));
    return rows;
}
const ItemRows& ItemDefs::GetDinoAchievementDefs() { return LoadedItemRows("items/mesozoic_achievements.txt"); }
const ItemRows& ItemDefs::GetBeyondAchievementDefs() { return LoadedItemRows("items/beyond_achievements.txt"); }

// An item counts as meta if its id is in the set, or through one of three achievement tags or a
// nanobot effect. The last two ways need no entry in a table.
bool ItemDefs::IsMetaVar(const ItemDefinition& item) {
    return tables().meta.contains(item.type) || item.ContainsMetaTag(MetaTag::ACHIEVEMENT_STORY) ||
           item.ContainsMetaTag(MetaTag::ACHIEVEMENT_SECRET) || item.ContainsMetaTag(MetaTag::ACHIEVEMENT_SUPPORTER) ||
           item.ContainsEffect(EffectMetaType::NANOBOT);
}

GameViewID ItemDefs::GetItemView(const ItemDefinition& item) {
    // Research has no garden, but for the player's own shark, which swims in one.
    bool research = item.category == CategoryType::RESEARCH || item.category == CategoryType::RESEARCH_TECH;
    // The shark is recognised by the address of its registered record. A copy of its definition
    // counts as ordinary research and gets the tree, and so does all research when no such item is
    // registered.
    if (research && &item != "item_shark"_item.OrNull()) return GameViewID::TREE;
    // Tested before the table, so a line in item_views.txt has no effect on the view of an
    // ascension item.
    if (item.category == CategoryType::ASCENSION) return GameViewID::ASCENSION;
    // Whatever the table doesn't name lives in the garden of the Earth.
    return TryGetMappedGardenView(item.type).value_or(GameViewID::EARTH);
}

// Tells "no line in the table" apart from a view, which GetItemView can't do, as it falls back to
// EARTH.
std::optional<GameViewID> ItemDefs::TryGetMappedGardenView(std::string_view id) {
    const GameViewID* view = tables().views.Find(id);
    return view ? std::optional(*view) : std::nullopt;
}

const std::string& ItemDefs::GetModelURL(std::string_view id) {
    // Static, since the function returns a reference to it for every id without a model of its
    // own.
    static const std::string shared = "model/node_temp";
    const std::string* own = TryGetModelURL(id);
    return own ? *own : shared;
}

// Null if the table has no line for the id. GetModelURL is for callers that need a path in any
// case.
const std::string* ItemDefs::TryGetModelURL(std::string_view id) { return tables().models.Find(id); }

const ItemDefs::AscensionTitleInfo* ItemDefs::FindAscensionTitle(std::string_view id) {
    return tables().titles.Find(id);
}
const std::string* ItemDefs::FindAscensionExplanation(std::string_view id) { return tables().explanations.Find(id); }
const IdLinks& ItemDefs::LinkedItemTitleTerms() { return tables().titleTerms; }

const IdSet& ItemDefs::newStoreItems() { return tables().newInStore; }
// Holds more than the group "logit_items" of the file: SellInStore has added the items of the main
// tree that require a store entry.
const IdSet& ItemDefs::LogitItemIDs() { return tables().logitItems; }
const IdSet& ItemDefs::RealityEngineItemIDs() { return tables().realityEngineItems; }
const IdSet& ItemDefs::SpecialBorderItemIDs() { return tables().futureShards; }
const IdSet& ItemDefs::SingularityGlitchIDs() { return tables().singularityGlitches; }
const IdSet& ItemDefs::PreRebootGlitches() { return tables().preRebootGlitches; }
const IdSet& ItemDefs::NeverPlacedIDs() { return tables().neverPlaced; }
bool ItemDefs::IsGrantOnlyProfileIcon(std::string_view id) { return tables().givenIcons.contains(id); }

const IdLinks& ItemDefs::LinkedGlitchNodes() { return tables().glitches; }
const IdLinks& ItemDefs::LinkedModulesToGlitch() { return tables().moduleGlitches; }
// The linked id is empty for items that only SellInStore has entered, so callers must expect that.
const IdLinks& ItemDefs::LinkedLogitStoreReqs() { return tables().storeWonders; }
const IdLinks& ItemDefs::FactoryStatIDs() { return tables().factoryStats; }
const IdLinks& ItemDefs::LinkedStoreEffects() { return tables().storeEffects; }

// Lists the ids for a check against the defined items. One table can appear in several pairs, one
// for each group that was read from it.
std::vector<std::pair<std::string, std::vector<std::string>>> ItemDefs::IdsInTables() {
    const Tables& all = tables();
    std::vector<std::pair<std::string, std::vector<std::string>>> result;
    auto add = [&](const char* table, const auto& entries) {
        // Takes only the keys. Where the values are ids as well, they are appended afterwards.
        auto& ids = result.emplace_back(table, std::vector<std::string>()).second;
        for (const auto& [id, value] : entries) ids.push_back(id);
    };
    add("item_views.txt", all.views);
    add("item_models.txt", all.models);
    add("upgrade_titles.txt", all.titles);
    add("upgrade_explanations.txt", all.explanations);
    // For these links both sides are ids. The call of add() has just made the last entry of the
    // result, so back() puts the linked ids into the same list as their keys. That includes empty
    // ones, which FindUndefinedItems passes over.
    for (const IdLinks* links : {&all.glitches, &all.moduleGlitches, &all.storeWonders, &all.factoryStats}) {
        add("item_links.txt", *links);
        for (const auto& [id, linked] : *links) result.back().second.push_back(linked);
    }
    // The store entries themselves are left out, since some of them are sold nowhere.
    for (const auto& [entry, item] : all.storeEffects) result.back().second.push_back(item);
    for (const IdSet* set : {&all.newInStore, &all.logitItems, &all.realityEngineItems, &all.futureShards,
                             &all.singularityGlitches, &all.preRebootGlitches, &all.givenIcons, &all.neverPlaced})
        result.emplace_back("item_sets.txt", std::vector(set->begin(), set->end()));
    return result;
}

std::string ItemDefs::CreateUniqueifiedId(std::string_view baseName) {
    // The counter keeps ids apart that are made within the same tick, and the clock those of
    // different runs, where the counter starts again. The first call with "fish" gives "fish_u1_n"
    // and the ticks.
    static int64_t counter = 0;
    if (!baseName.data()) baseName = "unique";   // no name, which is not the same as an empty one
    return fmt::format("{}_u{}_n{}", baseName, ++counter, engine::clocks().Utc().Ticks());
}

}   // namespace game
