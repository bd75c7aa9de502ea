#pragma once

#include "engine/base/Vector.h"

namespace Tarn::Quill::Gamepad {

// The ways that a stick can take through a tree: along the lines, and from each node to others nearby. The graph works
// out only the links of the node that a caller asks about, so it is cheap enough to be made for one move.
class TreeGraph {
public:
    static constexpr float NEAR = 25;            // in units of the tree
    static constexpr float maxDotError = 0.8f;   // how well the stick must point at a neighbour: some 37 degrees
    static constexpr float MIN_STICK = 0.2f;

    struct Node {
        engine::Vector2 position;
        bool isUnlocked = true;
        std::vector<int> lines{};   // the lines to other nodes, whichever node requires the other
    };
    std::vector<Node> nodes;
    void AddLine(int first, int second);

    struct Neighbour {
        int node;
        std::optional<int> hiddenBy{};   // a nearer one, which is unlocked and within 16 degrees of the way there
    };
    // The nodes around this one, also the locked and hidden ones. The ends of its lines come first.
    std::vector<Neighbour> AllNeighbours(int from) const;
    std::vector<int> Neighbours(int from) const;   // those to which a stick can lead
    std::optional<int> Choose(int from, engine::Vector2 stick) const;
    float Score(int from, int to, engine::Vector2 stick) const;   // how well the stick points there: 1 for straight

private:
    std::vector<int> Near(int from) const;        // the nearest first
    std::optional<int> Nearest(int from) const;   // the nearest node that is unlocked
    bool IsLone(int node) const;
    engine::Vector2 Way(int from, int to) const;   // the direction, with a length of 1
    float Distance(int from, int to) const;
};

// In seconds
inline constexpr float panDurationBase = 0.25f, panDurationExtraTimePerDistance = 0.05f, maxAllowedPanDuration = 0.5f;
// How long the camera takes to a node so far away.
float PanDuration(float distance);

}   // namespace Tarn::Quill::Gamepad
