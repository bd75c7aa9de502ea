#pragma once

namespace game {

// Lets the game play itself from a new save, and keeps a record of each milestone on the way in CannedSaves::Folder():
// the testers' files with their manifest, and from among them the templates and the saves for fairs and the press.
// It needs the main simulation, and no scene.
class CannedSaveMaker {
public:
    // Stops at the milestone `last`. False if a milestone was not reached, or a file not written.
    static bool Make(std::string_view last = "end");
};

}   // namespace game
