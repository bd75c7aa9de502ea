/*
 * Works out what a glitch demands, what lies behind it, and what happens when the player tries to
 * open it. RequirementOf turns an item's different demands into one form that the checks and
 * TryRepair share. TryRepair changes state in a fixed order: unlock, end the chapter if there is
 * none to play, then ask for the cutscene.
 */
#include "missions/rules/Glitches.h"

#include "chamber/rules/ChamberGlitches.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/ChapterCutscene.h"
#include "missions/rules/PrimaryMissionController.h"

namespace game::Glitches {

using enum Requirement::Kind;

// The first tile of the branch behind a glitch, or the wonder itself; null where the tree has none.
static const ItemInfo* FirstTileBehind(const ItemInfo& glitch) {
    // With several matching tiles, the first in the registry's own order wins.
    for (const auto& [id, item] : ItemInfo::items())
        if (item->IsSoldInTree() && std::ranges::count(item->required, glitch.type, &Req::id) > 0) return item;
    return nullptr;
}

// The first demand found wins, in the order below, so a glitch with two reports one. Without any,
// the defaults give kind None, which counts as met.
Requirement RequirementOf(const ItemInfo& glitch) {
    if (glitch.HasSimLevelReq())
        return {SimLevel, glitch.GetRequiredSimScore(), "stat_total_player_level"_item->OwnedInt(),
                glitch.MetSimScoreRequirement()};
    if (glitch.HasDinoRankRequirement())
        return {DinoRank, glitch.GetRequiredDinoRank(), "stat_dino_rank"_item->OwnedInt(),
                glitch.MetDinoRankRequirement()};
    if (glitch.HasBeyondRankRequirement())
        return {BeyondRank, glitch.GetRequiredBeyondRank(), "stat_beyond_rank"_item->OwnedInt(),
                glitch.MetBeyondRankRequirement()};
    return {};
}

bool IsShown(const ItemInfo& glitch) { return !glitch.OwnsAnyAmountOf() && !glitch.locked(); }

bool CanBeRepaired(const ItemInfo& glitch) {
    Requirement requirement = RequirementOf(glitch);
    // A glitch that asks for a Beyond rank doesn't wait for a chapter here; the others do.
    return IsShown(glitch) && requirement.isMet && (requirement.kind == BeyondRank || !WaitsForChapter(glitch));
}

// Tries the chamber's table first, then one fixed pair, then the linked nodes. Callers get the
// glitch itself when all of these fail.
const ItemInfo& ItemBehind(const ItemInfo& glitch) {
    if (const ItemInfo& item = ChamberGlitches::GetItemFromGlitchID(glitch.type); !item.IsErrorItem()) return item;
    if (glitch.type == "glitch_tetrapod"_id) return *"item_lizard"_item;
    for (const auto& [item, linked] : ItemDefs::LinkedGlitchNodes())
        if (linked == glitch.type) return ItemInfo::FindItem(item);
    return glitch;
}

std::string NameBehind(const ItemInfo& glitch) { return ItemBehind(glitch).DisplayName(); }

// False if the first tile is the very item behind the glitch, or if no tile requires it.
bool OpensABranch(const ItemInfo& glitch) {
    const ItemInfo* first = FirstTileBehind(glitch);
    return first && first != &ItemBehind(glitch);
}

Outcome TryRepair(ItemInfo& glitch) {
    Requirement requirement = RequirementOf(glitch);
    if (!IsShown(glitch) || requirement.kind == None) return Outcome::Nothing;
    // A failed unlock counts as refused just when the requirement is unmet; otherwise nothing is
    // reported.
    if (!TryUnlock(glitch)) return requirement.isMet ? Outcome::Nothing : Outcome::Refused;
    // The unlock can be accepted while the glitch is still not owned.
    if (!glitch.OwnsAnyAmountOf()) return Outcome::WaitsForChapter;

    const PrimaryMissionController* missions = primaryMissions();
    bool hasChapter = missions && missions->HasChapter(ItemBehind(glitch).type);
    // Without a chapter to play, the glitch is over at once. The purchase has asked for a save.
    if (!hasChapter) glitch.EndChapter();
    const ItemInfo* first = FirstTileBehind(glitch);
    ChapterCutscene{.kind = hasChapter ? ChapterCutscene::Kind::GlitchOpens : ChapterCutscene::Kind::ChapterCompletes,
                    .glitch = glitch.type,
                    .endOn = first ? first->type : glitch.type,
                    .startInactive = !hasChapter}
        .Ask();
    return Outcome::Opened;
}

}   // namespace game::Glitches
