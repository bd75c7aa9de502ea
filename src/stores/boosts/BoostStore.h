#pragma once

#include "ui/hud/AbstractDashboard.h"

namespace game {

// The boost tab: what Varadodiz buy for the moment. Its template is "ui/dashboard/Boosts". In the simulations with
// cards, the templates "ui/boosts/Cards", "ui/boosts/Science" and "ui/boosts/Lootboxes" fill its other containers.
class BoostStore final : public DashboardPanel, public Quill::Util::IInit {
public:
    engine::Ref<engine::SceneObject> container, mainGameBurstContainer, assistantsContainer;
    engine::Ref<engine::SceneObject> cardContainer, scienceContainer, lootboxContainer;

    // How many offers are free to take; the rows that have some add themselves. The badge counts the free card in the
    // Beyond and the free boxes with the dinosaurs.
    std::vector<std::function<int()>> freeCards, freeLootboxes;

    static engine::SceneObject& Make(engine::SceneObject& parent);

    void Init() override;
    void Cleanup() override {}
    int GetCount() override;
    bool CountsPrizes() const override { return true; }
    bool IsTabShown() const override;

    // Glides to the science rows in a tenth of a second, with the player's hands off.
    engine::Routine ScrollToScience();
};

}   // namespace game
