#pragma once

#include "engine/canvas/Pointers.h"
#include "research/rules/PredictionMatrixResearchDefinitions.h"
#include "tree/cards/ItemCard.h"

namespace game {

class FutureShardWorldObject;
class PredictionMatrixCardPresentation;

// The card of the matrix as a whole: what it predicts, and how long that will take.
ItemCard PredictionMatrixTooltipStatus();

// The prediction matrix as it stands in the engine's view: the rings of the running research, and the five shards
// around them. A tap opens its panel.
class PredictionMatrixWorldObject final : public engine::Component, public engine::PointerClickHandler {
public:
    static PredictionMatrixWorldObject& AddTo(engine::SceneObject& view);
    static PredictionMatrixWorldObject* Find() { return instance.Get(); }   // null until the engine's tree is built

    bool interactable = true;

    FutureShardWorldObject& GetShard(int holderIndex) const { return *shards.at(size_t(holderIndex)); }
    void CheckUnlock();                     // shows all as the save has it
    void CelebrateClaim(int holderIndex);   // a shard that had no reveal grows now
    void ShowTooltip();

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnCreate() override;
    void OnEnable() override { CheckUnlock(); }
    void OnFrame() override;
    void OnAfterFrame() override;

private:
    void Build();
    void SetSelected(bool value);

    inline static engine::Ref<PredictionMatrixWorldObject> instance;
    engine::Ref<engine::SceneObject> visualRoot, selectedGlow;
    engine::Ref<PredictionMatrixCardPresentation> ringPresentation;
    std::vector<engine::Ref<FutureShardWorldObject>> shards;
    std::optional<PredictionMatrixUnitType> displayedResearch;
    bool selected = false;
    double nextTooltipRefresh = 0;
};

}   // namespace game
