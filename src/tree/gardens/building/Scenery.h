#pragma once

#include <deque>

#include "engine/scene/Component.h"

namespace game {

struct Terrain;

// The work that a garden still needs before it looks right: its ground, its props, the figures of what the player owns.
// Each frame does a little of the work, while the garden is still hidden or, at the latest, when it is shown.
class Scenery final : public engine::Component {
public:
    // Adds a piece of work, which waits until the named model has been read.
    void Add(std::function<void()> make, std::string model = "") {
        pieces.push_back({std::move(make), std::move(model)});
    }

    std::shared_ptr<const Terrain> terrain;   // for callers that put something on the ground later

    // Does as much work as this frame has time for. True when nothing is left.
    bool WarmUp();
    bool IsDone() const { return hasFigures && pieces.empty(); }
    void Finish();   // does all the work at once, however long it takes

    void OnEnable() override { StartRoutine(Build()); }

private:
    struct Piece {
        std::function<void()> make;
        std::string model;
    };

    bool IsNextAtHand();
    void MakeNext();
    void AddFiguresOfWhatIsOwned();
    engine::Routine Build();

    std::deque<Piece> pieces;
    bool hasFigures = false;
};

}   // namespace game
