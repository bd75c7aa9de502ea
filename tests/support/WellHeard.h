#pragma once

#include <string_view>

namespace game {

// Listens to one press, from before it until its sounds have begun.
class WellHeard {
public:
    WellHeard();
    void NoteWhatWasHit();
    // Fails the test if a button that can be pressed was silent, or if a sound came twice at once, or can't be heard
    // beside the others.
    void ExpectOneAnswer(std::string_view pressed) const;

private:
    int64_t frame;
    bool isButton = false;
};

}   // namespace game
