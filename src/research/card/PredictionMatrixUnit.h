#pragma once

#include "core/ChangeNotifiers.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "items/ItemTypes.h"
#include "research/rules/PredictionMatrixResearchDefinitions.h"

namespace game {

class PredictionMatrixCardPresentation;
class PredictionMatrixHeaderParticles;
class PredictionMatrixRankLevelDisplay;
class PredictionRings;
class UIDecisionPanel;

// What a unit's boost is good for.
enum class PredictionMatrixUpgradeType : int {
    Entropy,
    Ideas,
    SimulationSpeed,
    ResearchSpeed,
    TotalEffects,
    CompilerOutput,
    EntropyMetabitChambers,
    IdeaKnowledgeChambers,
};

// One research unit on the panel. A press starts it, pauses it, or asks whether to refine it. It has two looks: the
// card of the game, and a plainer row that stands in the gallery.
class PredictionMatrixUnit final : public engine::Component {
public:
    enum class Form { Card, Row };
    static constexpr float HEIGHT = 116;

    static PredictionMatrixUnit& AddTo(engine::SceneObject& parent, PredictionMatrixUnitType unit,
                                       Form form = Form::Card);

    PredictionMatrixUnitType UnitType() const { return definition->UnitType; }
    engine::SceneObject& SuggestionAnchor() const { return *suggestionAnchor; }
    void SetHolderPresentation(const engine::Color& sectionColor) { iconBackground->SetColor(sectionColor); }

    void Refresh();
    bool BeginResearch();          // what a press does
    void OnButton_SetResearch();   // BeginResearch, and selects the unit in the engine's view
    bool CancelResearch();

    void OnCreate() override;
    void OnEnable() override { Refresh(); }
    void OnFrame() override;
    void OnDisable() override { countUp.Finish(); }

    // --- For tests and tools

    EffectMetaType BoostType() const;   // what the unit's item multiplies
    PredictionMatrixUpgradeType UpgradeType() const { return UpgradeTypeOf(BoostType()); }
    static PredictionMatrixUpgradeType UpgradeTypeOf(EffectMetaType boost);

private:
    // PredictionMatrixUnitLooks.cpp
    void Build(Form form);
    void BuildCard();
    void BuildRow();
    void ShowRow(float progress);

    // PredictionMatrixUnitPanels.cpp
    void ShowRefinePanel();
    void ShowMaximumPanel();
    void Refine(int fromPromotion);

    bool Start();
    void ShowMultiplier(double multiplier);
    void RefreshMultiplier();
    void RefreshProgress();
    void RefreshCountdowns();

    const PredictionMatrixResearchDefinition* definition = nullptr;
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Image> background, iconBackground;
    engine::Ref<engine::Label> descriptionText, multiplierText, levelsUntilPromotionText;
    engine::Ref<PredictionMatrixRankLevelDisplay> rankLevelDisplay;
    engine::Ref<engine::SceneObject> suggestionAnchor;
    engine::Ref<PredictionMatrixCardPresentation> cardPresentation;   // only the card has it
    // Parts of the row
    engine::Ref<PredictionRings> radialProgress;
    engine::Ref<engine::Image> slider;
    engine::Ref<engine::Label> researchButtonText;
    engine::Ref<PredictionMatrixHeaderParticles> headerParticles;

    // The unit's state at the last refresh.
    int level = 0, maximumLevel = 0, promotion = 0;
    bool isFocused = false, isPromotionReady = false, isMaxed = false;
    engine::Duration futurePredictionTime;   // the time of the levels after the next
    double nextCountdownRefresh = 0;

    std::optional<double> lastMultiplier;
    double shownMultiplier = 1;
    engine::Tween countUp;
    Tarn::Util::LightweightCacheInvalidator texts;
    engine::Ref<UIDecisionPanel> refinementPanel;
    bool showsNewTier = false;   // the card stands still while the panel plays the refinement
};

}   // namespace game
