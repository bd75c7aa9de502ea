#pragma once

namespace game {

// The room of maps, where the chapters of the terminus are laid out.
class GameViewMapRoom {
public:
    static int CompletedTerminusChamberGlitches() { return 0; }   // of the present chapter
};

}   // namespace game
