#pragma once

namespace game {

// Gives items the prices, incomes, effects and requirements of a variant of the tree, until the next scene.
class TreeTests {
public:
    static void Init(std::string_view forceTest);   // "A" or "B"; anything else does nothing
};

}   // namespace game
