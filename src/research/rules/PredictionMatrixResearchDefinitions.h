#pragma once

namespace game {

// The research units of the prediction matrix.
class PredictionMatrixResearchDefinitions {
public:
    // What the unit of this item multiplies with after so many levels; none for an item that is no research unit.
    static std::optional<double> TryGetMultiplier(std::string_view, int /*completedLevels*/) { return {}; }

    // How much research strengthens the time chambers.
    static double EntropyMetabitChambers() { return 1; }
    static double IdeaKnowledgeChambers() { return 1; }
};

}   // namespace game
