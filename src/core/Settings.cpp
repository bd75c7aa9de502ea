/*
 * Answers settings by name from one map, which the first access fills: the content file comes
 * first, then the player's own file over it. Overrides write into the same map and so win over
 * both.
 */
#include "core/Settings.h"

#include "engine/base/Lasting.h"
#include "engine/system/Application.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

namespace game {

namespace {

using Settings = std::map<std::string, std::string, std::less<>>;

Settings& settings() {
    static engine::Lasting<Settings> read;
    // A filled map is returned as it is; reading again would undo overrides.
    if (!read->empty()) return read;
    for (const engine::DataNode& node : engine::DataFile::Load(engine::ContentFolder() / "settings.txt"))
        (*read)[node.Key()] = node.Word(1);
    std::filesystem::path own = engine::application().dataFolder / "settings.txt";
    std::error_code ignored;
    if (!std::filesystem::exists(own, ignored)) return read;
    for (const engine::DataNode& node : engine::DataFile::Load(own)) {
        auto known = read->find(node.Key());
        // The player's file can change known settings but adds none.
        if (known == read->end()) node.Report("there is no such setting");
        else known->second = node.Word(1);
    }
    return read;
}

}   // namespace

const std::string& Setting(std::string_view name) {
    // Static, because the caller gets a reference.
    static const std::string none;
    auto found = settings().find(name);
    return found == settings().end() ? none : found->second;
}

void OverrideSetting(std::string name, std::string value) { settings()[std::move(name)] = std::move(value); }

}   // namespace game
