/*
 * Reads the avatar tables and builds an index that leads from any known value of an avatar to its
 * one definition. Read only sorts the lines into lists; Build registers the entries first and then
 * attaches icons, packs and free avatars to them by lookup. Definitions are stored under their
 * stable id, while older values map to that id, so a lookup takes at most two steps. Faults in the
 * content are collected as texts, and building goes on with what is usable.
 */
#include "social/rules/profile/AvatarTable.h"

#include "engine/base/Log.h"
#include "engine/system/DataFile.h"

namespace game {

using namespace engine;

namespace {

// Collects the words from index `first` to the end of the line; a shorter line gives an empty
// list.
std::vector<std::string> WordsFrom(const DataNode& line, size_t first) {
    std::vector<std::string> words;
    for (size_t i = first; line.Has(i); ++i) words.push_back(line.Word(i));
    return words;
}

}   // namespace

AvatarContent AvatarContent::Read(const DataFile& file) {
    AvatarContent content;
    for (const DataNode& node : file) {
        if (node.Key() == "avatars") {
            bool isFree = node.Word(2) == "free";
            for (const DataNode& line : node.Children()) {
                // The third word is the value. A line without one is listed by its first word.
                if (isFree) content.FreeAvatarValues.push_back(line.Word(line.Has(2) ? 2 : 0));
                content.registry.entries.push_back({line.Key(), line.Word(2),
                                                    ItemSpriteReference::Content(node.Word(1), line.Word(1)),
                                                    WordsFrom(line, 3)});
            }
        } else if (node.Key() == "icon") {
            content.profileIcons.push_back({node.Word(1), node.Word(2), node.Word(3)});
        } else if (node.Key() == "pack") {
            content.profilePacks.push_back({node.Word(1), WordsFrom(node, 2)});
        } else {
            node.Report("this is neither \"avatars\", \"icon\" nor \"pack\"");
        }
    }
    return content;
}

// Starts from an empty table, errors included, so building again leaves nothing behind. Pointers
// from earlier lookups are invalid afterwards.
void AvatarTable::Build(const AvatarContent& content) {
    *this = {};
    if (content.registry.entries.empty())
        return buildErrors.push_back("AvatarIdRegistry asset not found at tables/avatars.txt");
    for (const AvatarIdRegistry::Entry& entry : content.registry.entries) Register(entry);
    // Runs after all entries are in, since the clashing id may come later than the alias. Lookup
    // tries stable ids first, so such an alias would never lead to its owner.
    for (const auto& [alias, owner] : byLegacyValue) {
        if (alias != owner && byStableId.contains(alias))
            buildErrors.push_back(
                fmt::format("token '{0}' is stable id for '{0}' but a legacy value/alias for '{1}'", alias, owner));
    }
    for (const ProfileIcon& icon : content.profileIcons) {
        AvatarDef* def = Require(icon.iconURL, fmt::format("ProfileIcon '{}'", icon.itemInfoReqID));
        if (!def) continue;
        def->SourceIcon = icon;
        // An icon's own item is set before the packs are read, and they only fill gaps. An avatar
        // with its own item keeps it, and of two packs the first wins.
        if (!icon.itemInfoReqID.empty()) def->UnlockItemId = icon.itemInfoReqID;
    }
    for (const ProfileIconPack& pack : content.profilePacks) {
        for (const std::string& value : pack.iconURLs) {
            AvatarDef* def = Require(value, fmt::format("pack '{}'", pack.itemInfoReqID));
            if (def && def->UnlockItemId.empty()) def->UnlockItemId = pack.itemInfoReqID;
        }
    }
    // Called only for its error: a free value that nobody registered is reported.
    for (const std::string& value : content.FreeAvatarValues) Require(value, "free avatar");
}

void AvatarTable::Register(const AvatarIdRegistry::Entry& entry) {
    constexpr size_t LIMIT = AvatarIdRegistry::MAX_STABLE_ID_LENGTH;
    const std::string& id = entry.stableId;
    if (id.empty())
        return buildErrors.push_back(fmt::format("registry entry with empty stableId (value='{}')", entry.value));
    // A long id is reported but still registered; CanonicalizeForPublish deals with the length
    // later.
    if (id.size() > LIMIT) buildErrors.push_back(fmt::format("stableId '{}' exceeds {} chars", id, LIMIT));
    // The first entry with an id stays. A duplicate is dropped together with its value and
    // aliases.
    if (!byStableId.emplace(id, AvatarDef{id, entry.value, entry.spriteReference}).second)
        return buildErrors.push_back(fmt::format("duplicate stableId '{}'", id));
    AddAlias(entry.value, id);
    for (const std::string& alias : entry.legacyAliases) AddAlias(alias, id);
}

void AvatarTable::AddAlias(const std::string& alias, const std::string& stableId) {
    if (alias.empty()) return;
    // emplace leaves an existing owner in place, so the first claim holds. The same alias given
    // twice for one id is no fault.
    const std::string& owner = byLegacyValue.emplace(alias, stableId).first->second;
    if (owner != stableId)
        buildErrors.push_back(fmt::format("value/alias '{}' claimed by both '{}' and '{}'", alias, owner, stableId));
}

AvatarTable::AvatarDef* AvatarTable::Require(std::string_view value, std::string_view namedBy) {
    // The second lookup gets a definition that can be changed, as ResolveAvatar hands out const
    // ones.
    if (const AvatarDef* def = ResolveAvatar(value)) return &byStableId.at(def->StableId);
    buildErrors.push_back(fmt::format("{} value '{}' is missing from AvatarIdRegistry", namedBy, value));
    return nullptr;
}

const AvatarTable::AvatarDef* AvatarTable::ResolveAvatar(std::string_view idOrLegacyValue) const {
    if (auto def = byStableId.find(idOrLegacyValue); def != byStableId.end()) return &def->second;
    auto alias = byLegacyValue.find(idOrLegacyValue);
    // at() finds the id, because Register adds aliases only after the definition itself is stored.
    return alias == byLegacyValue.end() ? nullptr : &byStableId.at(alias->second);
}

std::string AvatarTable::Canonicalize(std::string_view idOrLegacyValue) const {
    const AvatarDef* def = ResolveAvatar(idOrLegacyValue);
    return def ? def->StableId : "";
}

std::string AvatarTable::CanonicalizeForPublish(std::string_view idOrLegacyValue, size_t maxLength) const {
    std::string id = Canonicalize(idOrLegacyValue);
    if (id.empty() && !idOrLegacyValue.empty())
        LogWarning("Avatar value '{}' is unknown; publishing default avatar instead", idOrLegacyValue);
    // An id of exactly maxLength passes. A longer one isn't cut, since the shortened text would be
    // a different value.
    if (id.size() <= maxLength) return id;
    LogError("Canonical avatar id '{}' exceeds publish limit {}; publishing default avatar instead", id, maxLength);
    return "";
}

}   // namespace game
