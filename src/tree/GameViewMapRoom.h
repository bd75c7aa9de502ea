#pragma once

namespace game {

// The room of maps, where the chapters of the terminus are laid out.
class GameViewMapRoom {
public:
    static bool IsCurrentTerminusChamberGlitch(std::string_view) { return false; }
};

}   // namespace game
