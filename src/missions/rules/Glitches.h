#pragma once

namespace game {

class ItemInfo;

// The glitches that stand in the tree, each before the branch that it opens.
namespace Glitches {

// What a glitch waits for, beside its chapter.
struct Requirement {
    enum class Kind { None, SimLevel, DinoRank, BeyondRank };
    Kind kind = Kind::None;
    int needed = 0, reached = 0;
    bool isMet = true;
};
Requirement RequirementOf(const ItemInfo& glitch);

bool IsShown(const ItemInfo& glitch);   // the tree has grown up to the glitch, which is still shut
bool CanBeRepaired(const ItemInfo& glitch);
// The name of what the glitch opens, in the player's language.
std::string NameBehind(const ItemInfo& glitch);
const ItemInfo& ItemBehind(const ItemInfo& glitch);   // the glitch itself if there is nothing behind it
bool OpensABranch(const ItemInfo& glitch);

enum class Outcome { Nothing, Opened, Refused, WaitsForChapter };
// Opens the glitch if its requirement is met, and asks for its cutscene.
Outcome TryRepair(ItemInfo& glitch);

}   // namespace Glitches

}   // namespace game
