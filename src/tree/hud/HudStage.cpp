#include "tree/hud/HudStage.h"

#include "core/GameController.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

Rect HudStage::Area() {
    Rect area = instance ? instance->Get<Hud>()->HudBase::WorldArea() : Rect();
    return area.IsEmpty() ? area : Rect{area.min + instance->low, area.max - instance->high};
}

void HudStage::Settle() {
    if (instance) instance->Follow(1);
}

// The stage changes softly: notes come and go, and the world must not jump when they do.
void HudStage::Follow(float haste) {
    constexpr float MOST = 0.45f;   // the largest part of the area, from either side
    const Hud& hud = *Get<Hud>();
    Rect area = hud.HudBase::WorldArea(), card = GardenObject::HasSelected() ? hud.Tooltips->Area() : Rect();
    Vector2 wantedLow(0), wantedHigh(0);
    if (UIManager::Orientation() == GameOrientation::Landscape) {
        if (!card.IsEmpty()) wantedHigh.x = area.max.x - card.min.x;
    } else if (hud.GetState() == HudState::Split || !card.IsEmpty()) {
        std::vector<Rect> covered = hud.CoveredPlaces();
        covered.push_back(card);
        for (const Rect& place : covered) {
            if (place.max.y <= area.min.y || place.min.y >= area.max.y) continue;
            bool isAbove = place.Center().y > area.Center().y;
            float& taken = isAbove ? wantedHigh.y : wantedLow.y;
            taken = std::max(taken, isAbove ? area.max.y - place.min.y : place.max.y - area.min.y);
        }
        // In the tree the card's place above the open list is kept free: a tile must not move when a click on it brings
        // the card. Its price hangs below it.
        constexpr float PRICE = 48;
        if (GameController::currentViewID == GameViewID::TREE && !area.IsEmpty())
            wantedLow.y = std::max(wantedLow.y, hud.WorldArea().min.y - area.min.y) +
                          PRICE * hud.mainContents->canvas()->ScaleFactor();
    }
    auto follow = [&](Vector2& taken, Vector2 wanted) {
        wanted = glm::clamp(wanted, Vector2(0), area.Size() * MOST);
        taken = glm::distance(taken, wanted) < 1 ? wanted : glm::mix(taken, wanted, haste);
    };
    follow(low, wantedLow);
    follow(high, wantedHigh);
}

}   // namespace game
