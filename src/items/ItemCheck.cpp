/*
 * Compares the ids that content defines with those that items, tables, achievements and code rely
 * on. FindUndefinedItems first gathers all definitions, event trees included, and only then asks
 * for each id, so the order of the files doesn't matter. ReportUndefinedItems groups what is left
 * by who asked for it and logs it.
 */
#include "items/ItemCheck.h"

#include "engine/base/Log.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/FilesOfFolders.h"
#include "items/AchievementTable.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"

namespace game {

std::vector<const ItemRows*> AllItemRows() {
    std::vector<const ItemRows*> all{&ItemDefs::GetMainDefs(), &ItemDefs::GetTagDefs(), &ItemDefs::GetMetaDefs(),
                                     &ItemDefs::GetDinoAchievementDefs(), &ItemDefs::GetBeyondAchievementDefs()};
    // With an error code, a missing folder gives an empty loop instead of an exception.
    std::error_code none;
    for (const auto& tree : std::filesystem::directory_iterator(engine::ContentFolder() / "trees", none))
        if (tree.is_directory()) all.push_back(&LoadedItemRows("trees/" + tree.path().filename().string()));
    all.push_back(&LoadedItemRows("events/items.txt"));
    return all;
}

std::vector<std::string> TreesOfEvents() {
    std::vector<std::string> trees;
    // Paths are made relative to the content folder and get forward slashes on every platform,
    // since they serve as names for LoadedItemRows.
    for (const auto& path : engine::FilesOfFolders(engine::ContentFolder() / "events", "tree.txt"))
        trees.push_back(path.lexically_relative(engine::ContentFolder()).generic_string());
    return trees;
}

std::vector<std::string>& ItemIdsInCode() {
    // A static inside the function exists as soon as someone calls it, even while the statics of
    // other files are still being set up.
    static std::vector<std::string> ids;
    return ids;
}

std::vector<UndefinedItem> FindUndefinedItems() {
    // The views point into the loaded rows, which must stay in place while this set is in use.
    std::unordered_set<std::string_view> defined;
    for (const ItemRows* rows : AllItemRows())
        for (const ItemDefinition& item : *rows) defined.insert(item.type);
    // Tables also name items of events, so the trees of all events are read.
    for (const std::string& tree : TreesOfEvents())
        for (const ItemDefinition& item : LoadedItemRows(tree)) defined.insert(item.type);

    std::vector<UndefinedItem> undefined;
    // An empty id means that nothing is asked for. An id that is asked for twice is listed twice.
    auto ask = [&](const std::string& id, std::string_view who) {
        if (!id.empty() && !defined.contains(id)) undefined.push_back({id, std::string(who)});
    };
    for (const ItemRows* rows : AllItemRows()) {
        for (const ItemDefinition& item : *rows) {
            for (const Req& req : item.required) ask(req.id, item.type);
            // Some effects act on all items with a tag, or on all.
            for (const Effect& effect : item.effects)
                if (effect.id != "all" && !engine::MemberNamed<MetaTag>(effect.id)) ask(effect.id, item.type);
            ask(item.displayType, item.type);
        }
    }
    for (const auto& [table, ids] : ItemDefs::IdsInTables())
        for (const std::string& id : ids) ask(id, table);
    for (const auto& [key, row] : AchievementTable()) {
        // The key of an achievement is looked up like any other id, so each achievement needs an
        // item of its own.
        ask(key, "achievements.txt");
        for (const std::string& id : row.items) ask(id, "the achievement " + key);
        ask(row.keyItem, "the achievement " + key);
    }
    for (const auto& stats : {ItemDefs::LastRebootGardenLevelStats, ItemDefs::LastRebootGardenIncomeStats})
        for (const char* id : stats) ask(id, "the code");
    for (const std::string& id : ItemIdsInCode()) ask(id, "the code");
    return undefined;
}

void ReportUndefinedItems() {
    engine::OrderedMap<std::string, std::vector<std::string>> byAsker;
    for (const UndefinedItem& item : FindUndefinedItems()) byAsker[item.askedBy].push_back(item.id);
    for (const auto& [who, ids] : byAsker) {
        // Keeps the line short: of 11 ids, 8 are named, followed by "and 3 more".
        size_t named = std::min<size_t>(ids.size(), 8);
        std::string list = fmt::format("{}", fmt::join(ids.begin(), ids.begin() + ptrdiff_t(named), ", "));
        if (ids.size() > named) list += fmt::format(" and {} more", ids.size() - named);
        engine::LogWarning("[Items] {} relies on what no content defines: {}", who, list);
    }
}

void PrintKeys() {
    engine::LogInfo("KEYS in ItemInfo's");
    std::string keys;
    // All ids are joined first, so that they make one log message instead of one for each item.
    for (const auto& [id, item] : ItemInfo::items()) keys += id + "\n";
    engine::LogInfo("{}", keys);
}

}   // namespace game
