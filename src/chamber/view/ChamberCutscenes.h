#pragma once

namespace game {

struct ChapterCutscene;

// The cutscenes of the chamber, which play when a glitch opens or a chapter ends: the camera finds the glitch's glass
// node, the node changes, and the semblance has something to say. All that counts has happened before.
class ChamberCutscenes {
public:
    // False where there is nothing to play: the glitch has no glass node in this era, its opening was shown before, or
    // another sequence has the chamber.
    static bool Play(const ChapterCutscene& cutscene);
    static void Stop();   // takes the player back to where they came from
};

}   // namespace game
