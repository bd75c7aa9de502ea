#pragma once

#include "engine/base/Color.h"

namespace game {

class Hunt;

// How a hunt that counts its finds speaks to the player. All texts are terms.
struct HuntLook {
    Hunt& hunt;
    const char* words;   // what the hunt's own terms begin with, such as WORDS_title, WORDS_tracker and WORDS_story_1
    engine::Color color;
    int firstChapter;       // chapter 0 comes with the first find, the others with every tenth
    bool hasOwnChapters;    // each chapter has its title and its picture
    bool tracksByView;      // the tracker counts what is left where the player is
    bool liesInTheValley;   // the hunt's things lie in the valley of the dinosaurs

    static const HuntLook& Eggs();
    static const HuntLook& Ghosts();

    std::string Term(std::string_view end) const { return fmt::format("{}_{}", words, end); }
    std::optional<int> ChapterAt(int progress) const;   // a chapter shows only at its exact count

    // -- Panels of the hunt

    void ShowPopup() const;   // how far the player is, with the way to the hidden things or the offer of a replay
    void ShowFind() const;
    void ResetEventConfirmationPopup() const;
};

}   // namespace game
