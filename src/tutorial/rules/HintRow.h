#pragma once

#include <string>

namespace engine {
class DataNode;
}

namespace game {

// What a hint says, and what it points at. A step of a tutorial shows such rows while it runs.
struct HintRow {
    enum class Kind {
        Tile,      // an arrow at an item's tile
        Buy,       // an arrow at an item's tile while the bank pays the item
        Rank,      // an arrow at an item's tile while its bar has a new rank to take
        Start,     // an arrow at the button that starts the item's bar
        Button,    // an arrow at a button of the screen, found by its name
        OnPanel,   // an arrow at a button of the open panel
        Tap,       // words, and a mouse that clicks; with an item, only until the bank pays it
        Note,      // words alone
    };
    Kind kind = Kind::Note;
    std::string target{}, term{};
    const engine::DataNode* line = nullptr;

    bool IsArrow() const { return kind < Kind::Tap; }
    bool IsAtTile() const { return kind < Kind::Button; }
};

}   // namespace game
