#pragma once

#include <set>
#include <string>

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

// What goes on until something ends it, besides the music.
std::multiset<std::string> LastingSounds();
bool IsMusicHeard();

}   // namespace game
