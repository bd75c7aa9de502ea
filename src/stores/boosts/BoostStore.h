#pragma once

#include "ui/hud/AbstractDashboard.h"

namespace game {

// The boost tab: bursts, time warps and cards for Varadodiz. Its template is "ui/dashboard/Boosts". In the simulations
// with cards, the templates "ui/boosts/Cards", "ui/boosts/Science" and "ui/boosts/Lootboxes" fill its other containers.
class BoostStore final : public DashboardPanel, public Quill::Util::IInit {
public:
    engine::Ref<engine::SceneObject> container, mainGameBurstContainer, assistantsContainer;
    engine::Ref<engine::SceneObject> cardContainer, scienceContainer, lootboxContainer;

    // Each function counts the offers of one row that are free to take; the rows add them. The badge counts the free
    // card in the Beyond and the free boxes with the dinosaurs.
    std::vector<std::function<int()>> gifts;

    static engine::SceneObject& Make(engine::SceneObject& parent);

    void Init() override;
    void Cleanup() override {}
    int GetCount() override;
    bool CountsPrizes() const override { return true; }
    bool IsTabShown() const override;

    // Glides to the science rows in a tenth of a second, and holds the input meanwhile.
    engine::Routine ScrollToScience();
};

}   // namespace game
