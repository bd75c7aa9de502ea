#pragma once

#include "engine/base/Event.h"
#include "rewards/rules/LootboxResult.h"

namespace game {

class ItemInfo;

// The Beyond without its screen: how it starts, how bodies and the whole universe rise in rank, and when its story goes
// on. Functions that change something also save it.
namespace Beyond {

constexpr int LAST_RANK = 30;
constexpr int LAST_RANK_WITHOUT_PRESTIGE = 16;

// Repairs a loaded save, before anybody reads its rank.
void Start(const engine::Mortal& simulation);

// --- The universe

// What leaving a rank has brought about, for the flight that follows.
struct Passage {
    int rank = 0;            // the rank that was left
    std::string title;       // the term of that rank's title
    int prestigeLevel = 0;   // the level that the prestige card reaches; 0 without such a card
    bool isLast = false;     // there is no further rank: nothing is granted, and nothing reset
};
bool IsRankDone();
// Grants the star and the prestige card of the old rank, and begins the next one.
Passage RankUp();
inline engine::Event<> OnBeyondReset;   // raised before RankUp changes anything
Passage Preview(int rank);              // the passage out of a rank, for a flight that is only shown

std::string_view TargetOf(int rank);         // the body from which the flight out of a rank starts
std::optional<int> CheckpointOf(int rank);   // the piece of story that is told when a rank is left

// --- Bodies

struct BodyRankUp {
    int from = 0, count = 0;
    double payoutBefore = 1, payoutAfter = 1;
    LootboxResult won{};   // the contents of a box for each rank
};
BodyRankUp ApplyRankUps(ItemInfo& bar);   // applies all ranks that the body has earned

// Some sights open when the player owns fifty of a certain body.
void CheckForBeyondUnlockException(const ItemInfo& bought);
inline engine::Event<ItemInfo&> OnBeyondUnlockExceptionFound;

// --- The story. Each function answers what is to be told now, and marks what is told only once.

enum class Cutscene { None, Edge, Ending };
Cutscene CutsceneOf(const ItemInfo& completed);       // the one that follows it now
Cutscene TakeCutsceneOf(const ItemInfo& completed);   // the same, and marks it as told
bool TakeRank1Message();
// The passage into the player's rank, until its story has been told to the end; also if the game ends before that.
std::optional<Passage> UntoldPassage();
void EndStory();
// The story begins with the checkpoint, if there is one. Whoever leaves later, at the prizes, doesn't hear it again.
bool IsCheckpointTold();
void EndCheckpoint();
// Whether the last body has come, and its story is still to be told to the end; also if the game ended before that.
bool IsEndingDue();
void SetEndingDue(bool isDue);
// Whether the player is still to be told what star fragments are for. That the first ones have come is noted in the
// save, so the next visit knows it, too.
bool IsConstellationTutorialDue();
void EndConstellationTutorial();

// --- Beginning again

void ResetProgress();   // back to rank 1; what missions have brought stays
// Wipes all progress in the Beyond but the achievements, and with `clearFactory` those, too. A copy of the save is kept
// first. False, with everything as it was, if the copy can't be written.
bool PurgeSaveData(bool clearFactory);

// --- For tests and tools

// Sets the universe's rank without its missions. Upwards the player gets one of each body that the rank brings;
// downwards they lose the bodies that it doesn't bring.
void JumpToRank(int rank, bool isDown = false);

}   // namespace Beyond

}   // namespace game
