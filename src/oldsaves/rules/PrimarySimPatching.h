#pragma once

namespace MissionsV2 {
struct Mission;
}

// Brings the main simulation of older saves up to date: their nanobots, their future, and the chapters that they never
// had. The missions are judged by what the player has reached, and pay no prizes.
namespace game::PrimarySimPatching {

void Patch();              // at every load; it finds nothing to do in a save of the present game
void FutureConversion();   // once for each save, after Patch
// At every load, too: most upgrades of the reality engine are had once, and not before their lock opens.
void PatchAscensionItems();

// The missions of a chapter, and those of the three chapters that the game begins with.
std::vector<MissionsV2::Mission*> GetMissionsInChapter(std::string_view chapterID);
std::vector<MissionsV2::Mission*> GetFirstChapterMissions();
std::set<std::string_view> CollectAllChapters();   // the ids of all chapters

// --- Repairs that only the debug menu starts

// For a save that didn't count purchases: marks the items as bought once that the player must have bought. Answers how
// many.
int Check_DVAR4_Patch();
int PatchEntropy_DVAR4();   // only items that cost entropy
int PatchIdea_DVAR4();      // only items that cost ideas
// Pays Varadodiz and as many logits for a high level, and answers how many.
double GrantLegacyLevelTargetConversionRewards();
void GrantFutureAchievement();

}   // namespace game::PrimarySimPatching
