/*
 * Finds the numbered pictures of a holder and remembers which one each of its units shows.
 * GetImage asks PicturesOf for the candidates when a unit's level or promotion has changed and
 * otherwise answers from memory, so it can be called in each frame.
 */
#include "research/card/PredictionMatrixChapterImages.h"

#include "engine/base/Random.h"
#include "engine/pictures/Sprite.h"
#include "research/rules/PredictionMatrix.h"

using namespace engine;

namespace game {

std::vector<const Sprite*> PredictionMatrixChapterImages::PicturesOf(std::string_view sectionItemId) {
    std::vector<const Sprite*> pictures;
    // Numbers start at 1 and the first one missing ends the list: with 1, 2 and 4 there, only two
    // pictures are found.
    while (const Sprite* next = FindSprite(fmt::format("predictions/{}/{}", sectionItemId, pictures.size() + 1)))
        pictures.push_back(next);
    return pictures;
}

const Sprite* PredictionMatrixChapterImages::GetImage(PredictionMatrixUnitType prediction, int completedPredictions,
                                                      int promotion) {
    struct Selection {
        int completedPredictions = -1, promotion = -1;
        const Sprite* image = nullptr;
    };
    static Lasting<std::map<PredictionMatrixUnitType, Selection>> selections;
    static Lasting<Random> dice;

    Selection& own = (*selections)[prediction];
    if (own.completedPredictions == completedPredictions && own.promotion == promotion) return own.image;

    const auto& holder = PredictionMatrix::GetHolderDefinition(prediction);
    std::vector<const Sprite*> candidates = PicturesOf(holder.SectionItemId);
    // This also strikes out the unit's own last picture, so a new level brings a change. If
    // nothing is left, the old picture stays. New map entries don't move the one that own refers
    // to.
    for (PredictionMatrixUnitType unit : holder.UnitTypes) std::erase(candidates, (*selections)[unit].image);
    own = {completedPredictions, promotion, candidates.empty() ? own.image : dice->Pick(candidates)};
    return own.image;
}

}   // namespace game
