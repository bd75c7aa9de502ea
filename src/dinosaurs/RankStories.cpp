/*
 * Tells the player in panels what an extinction has brought and what the new rank unlocks. The
 * stories stand in a table and are picked by rank. One routine shows them right after the
 * extinction and waits for each panel; the other queues them later if they weren't heard to the
 * end. Both finish with Dinosaurs::EndStory, which clears the saved mark, so an interrupted story
 * can be told again. The hint about mutagen is separate and keeps its own flag.
 */
#include "dinosaurs/RankStories.h"

#include "items/ItemInfo.h"
#include "rewards/rules/PrizeQueue.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"
#include "ui/panels/UIDecisionPanelParams.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

namespace {

struct Story {
    int rank;   // the rank that was reached
    // Without a picture or a header, PanelOf leaves that part of the panel unset.
    const char *text, *picture = nullptr, *header = nullptr;
    int height = 160;   // of the picture
};

constexpr const char* NEW_ANIMAL = "d_unlock_8";

// Rows of the same rank are told in the order in which they stand here: rank 27 gives five panels,
// one after the other. A rank without a row, such as 4, gives none.
constexpr Story STORIES[] = {
    {2, "d_rank_2", "ach_rip_dinos_square"},
    {3, "d_rank_14", "ach_newbranch_square", "d_unlock_1"},
    {3, "d_unlock_3", "ach_turtle_square", NEW_ANIMAL},
    {5, "d_rank_5", "ach_pterodactyl"},
    {6, "d_unlock_4", "ach_croco_square", NEW_ANIMAL},
    {9, "d_unlock_5", "ach_lizard_square", NEW_ANIMAL},
    {12, "d_unlock_6", "ach_snake_square", NEW_ANIMAL},
    {15, "d_rank_22", "ach_newbranch_square"},
    {15, "d_unlock_2", "ach_bird_flight", NEW_ANIMAL},
    {18, "d_rank_18", "skull_dotted"},
    {18, "d_unlock_9", "ach_chicken_square", NEW_ANIMAL},
    {21, "d_unlock_10", "ach_duck_square", NEW_ANIMAL},
    {24, "d_unlock_11", "ach_ostrich_square", NEW_ANIMAL},
    {27, "d_rank_26_A", "dino_bird_square_solid", nullptr, 180},
    {27, "d_rank_26_B", "footprints"},
    {27, "d_rank_26_B2"},
    {27, "d_rank_26_C", "footprints"},
    {27, "d_unlock_12", "ach_bluejay_square", NEW_ANIMAL},
    {31, "d_rank_31", "ach_ripdinos2fatstroke"},
};

// Sets the button and the pause itself, so whatever the caller put there is lost.
Ref<UIDecisionPanel> Tell(UIDecisionPanelParams panel) {
    panel.buttonParams = {{.color = Look::DISMISS, .text = "w_ok"}};
    panel.pause = false;
    return ui().ShowDecisionPanel(panel);
}

// The reference turns empty once the panel is gone, and the loop looks for that once a frame.
Routine TellAndWait(UIDecisionPanelParams params) {
    Ref<UIDecisionPanel> panel = Tell(std::move(params));
    while (panel) co_await NextFrame();
}

UIDecisionPanelParams PanelOf(const Story& story) {
    UIDecisionPanelParams panel{.bodyText = story.text, .spriteHeight = story.height};
    if (story.header) panel.headerText = fmt::format("<color=#c0ff90>{}</color>", LocalizedUiText::Get(story.header));
    if (story.picture) panel.spriteURL = std::string("sprites/ach/dino/") + story.picture;
    return panel;
}

// What the rank brings. After a prestige the player has heard it before.
std::vector<Story> StoriesOf(int rank) {
    // The list stays empty after a prestige. Then an extinction shows its summary alone, and the
    // later routine goes straight on to EndStory.
    std::vector<Story> stories;
    if (ItemInfo::GetPrestigeRank() == 0)
        std::ranges::copy_if(STORIES, std::back_inserter(stories),
                             [rank](const Story& story) { return story.rank == rank; });
    return stories;
}

Lasting<bool> bTutMutgenShown = false;

}   // namespace

Routine TellOfExtinction(Dinosaurs::Extinction outcome) {
    using LocalizedUiText::Format;
    std::string animals = Readable(double(outcome.animals));
    UIDecisionPanelParams summary{
        .headerText = Format("rank_number", outcome.rank),
        .subheaderText = "d_endTxt2",
        .bodyText =
            Format("d_endTxt3", Counted{double(outcome.animals), fmt::format("<color=yellow>{}</color>", animals)}),
        .spriteURL = "sprites/ui/render_tree1063388",
        .spriteHeight = 180};
    // RankUp has saved the mark before this show. If the game ends between two panels, EndStory
    // isn't reached and the mark remains for TellRestOfExtinction.
    co_await TellAndWait(summary);
    for (const Story& story : StoriesOf(outcome.rank)) co_await TellAndWait(PanelOf(story));
    Dinosaurs::EndStory();
}

Routine TellRestOfExtinction() {
    constexpr const char* TOPIC = "stories of the rank";
    // Withdraws what an earlier call may have left waiting, so that the same story isn't queued
    // twice.
    UnaskedPanels::TakeBack(TOPIC);
    int rank = Dinosaurs::UntoldRank();
    if (rank == 0 || !opensUnaskedPanels) co_return;
    // The hold lives as long as this routine, which is why the routine waits at its end instead of
    // returning once the panels are queued.
    PrizeQueue::Hold geode = PrizeQueue::HoldBack();   // it comes after the last panel, as in the extinction itself
    // Each function keeps its own copy of the story, because the list is gone before the panels
    // open.
    for (const Story& story : StoriesOf(rank)) UnaskedPanels::Open([story] { Tell(PanelOf(story)); }, TOPIC);
    UnaskedPanels::Open(Dinosaurs::EndStory, TOPIC);   // once the last panel has been read
    // The wait also ends if a prestige sets the rank back, since UntoldRank is 0 when the mark
    // belongs to another rank.
    co_await Until{[] { return Dinosaurs::UntoldRank() == 0; }};
}

void TutShowFirstMutegenEarned() {
    bool isFirstRun = ItemInfo::GetCurrentRank() == 1 && ItemInfo::GetPrestigeRank() == 0;
    // The exchange stands last, so the flag is used up only if the other conditions let the hint
    // through.
    if (!opensUnaskedPanels || !isFirstRun || std::exchange(*bTutMutgenShown, true)) return;
    CallLater(ui(), 2.5_s, [] {
        UnaskedPanels::Open([] {
            Tell({.headerText = "d_tut_mut1",
                  .bodyText = "d_tut_mut2",
                  .spriteURL = "sprites/ui/mutagen",
                  .spriteHeight = 90});
        });
    });
}

}   // namespace game
