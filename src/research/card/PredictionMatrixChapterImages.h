#pragma once

#include "research/rules/PredictionMatrixResearchDefinitions.h"

namespace game {

// The picture of its future that a unit shows (content/pictures/coloured/predictions.txt). Each level has another one,
// and never the one that the holder's other unit has.
class PredictionMatrixChapterImages {
public:
    static const engine::Sprite* GetImage(PredictionMatrixUnitType prediction, int completedPredictions, int promotion);
    static std::vector<const engine::Sprite*> PicturesOf(std::string_view sectionItemId);
};

}   // namespace game
