#pragma once

#include "engine/base/Time.h"
#include "engine/canvas/Label.h"
#include "research/card/PredictionRings.h"

namespace game {

class PredictionMatrixCardPresentation;

// What refining a unit takes and brings, in the question whether to do it; or that it has reached its top.
class PredictionMatrixPromotionComparison final : public engine::Component {
public:
    static constexpr const char* PATH = "ui/PredictionMatrixPromotionComparison";
    static engine::SceneObject& Build(engine::SceneObject& parent);

    struct Tier {
        const engine::Sprite* icon;
        int number, maximumLevel;
        double boost;
    };
    struct Refinement {
        double resetBoost, maximumBoost, nextMaximumBoost;
        engine::Duration timeToMaximum;
        bool isSuggested;
        bool pausesAnother;   // a prediction runs, which waits from then on
    };
    void ConfigureMaximum(const Tier& tier);
    void Configure(const Tier& tier, const Refinement& refinement);
    void MirrorCardRings(const PredictionMatrixCardPresentation* card);   // follows the card's rings; null is ignored

    // The tier rolls on and the old ceiling fades. It lasts as long as the card's own show at least.
    static engine::Routine PlayRefinementAnimation(engine::Ref<PredictionMatrixPromotionComparison> view,
                                                   engine::Duration ringAnimationDuration);

    void OnCreate() override;
    void OnAfterFrame() override;

private:
    void ShowTier(const Tier& tier, bool canRefine);
    void ShowRoll(float way);
    void RefreshLocalizedTime();

    engine::Ref<PredictionRings> rings;
    engine::Ref<const PredictionRings> mirrored;
    engine::Ref<engine::Label> tierValueText, nextTierValueText, currentBoostValueText, resetBoostValueText;
    engine::Ref<engine::Label> boostCurrentValueText, boostNextValueText, timeToMaximumText;
    engine::Ref<engine::SceneObject> refinementOnly, pauseNote, ruzizudedSuggestionRow, maximumStatusRow;
    engine::Duration timeToMaximum;
};

}   // namespace game
