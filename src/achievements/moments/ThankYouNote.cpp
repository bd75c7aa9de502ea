/*
 * Shows thanks in a decision panel, chosen by a supporter level or by the type of an achievement.
 * Every path ends in the local `Show`, which fixes the common look of the panel. Supporter notes
 * get their text and picture names from the level, while the reboot notes come from a table.
 */
#include "achievements/moments/ThankYouNote.h"

#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "ui/UIManager.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

namespace {

void Show(std::string header, std::string text, std::string_view picture, bool dismissOnBackgroundTouch) {
    ui().ShowDecisionPanel({.headerText = std::move(header),
                            .bodyText = std::move(text),
                            .spriteURL = fmt::format("sprites/uiNobake/{}", picture),
                            .spriteHeight = 200,
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = dismissOnBackgroundTouch});
}

}   // namespace

void ThankYouNote::ShowMessage(int lvl, Duration delay, bool pDismissOnBackgroundTouch) {
    auto show = [lvl, pDismissOnBackgroundTouch] {
        // The picture name has a fixed 0 before the level, so level 3 gives "thankyou_note_03".
        // That fits levels of one digit only.
        Show(fmt::format("w_supporter_level_{}", lvl), fmt::format("w_supporter_note_{}", lvl),
             fmt::format("thankyou_note_0{}", lvl), pDismissOnBackgroundTouch);
    };
    if (delay > Duration()) CallLater(ui(), delay, show);
    else show();
}

// After the wait the note goes through `UnaskedPanels` and not straight to the screen. The inner
// call passes no delay, since the waiting is over by then.
void ThankYouNote::AchievmentUnlocked(int lvl, bool instant) {
    CallLater(ui(), instant ? 0_s : 1.01_s, [lvl] { UnaskedPanels::Open([lvl] { ShowMessage(lvl, {}, false); }); });
}

void ThankYouNote::ShowRebootMessage(const ItemInfo& ach) {
    struct Note {
        const char *key, *header, *text, *picture;
    };
    constexpr Note NOTES[] = {
        {"ach_you_were_here"_id, "w_you_were_here_title", "w_you_were_here_note", "thankyou_reboot_player"},
        {"ach_neutrino"_id, "w_neutrino_title", "w_neutrino_note", "thankyou_reboot_neutrino"},
        {"ach_legacy_nanobot"_id, "w_legacy_nanobots_title", "w_legacy_nanobots_note", "thankyou_legacy_nanobots"},
        {"ach_welcome_to_the_future"_id, "w_welcome_to_the_future_title", "w_welcome_to_the_future_note",
         "thankyou_future"},
        {"ach_reboot_beta"_id, "w_reboot_beta_title", "w_reboot_beta_note", "thankyou_reboot_tester"}};
    // The keys differ from each other, so one achievement opens at most one panel; without a match
    // nothing happens.
    for (auto [key, header, text, picture] : NOTES) {
        if (key == ach.type) Show(header, text, picture, true);
    }
}

void ThankYouNote::ShowFor(const ItemInfo& achievement) {
    ShowRebootMessage(achievement);
    for (int level = 1; level <= 3; ++level) {
        // The type "ach_supporter_2" matches at level 2 and shows that level's note at once.
        if (achievement.type == fmt::format("ach_supporter_{}", level)) ShowMessage(level, {}, true);
    }
}

}   // namespace game
