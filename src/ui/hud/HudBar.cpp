#include "ui/hud/HudBar.h"

#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

void HudBar::OnCreate() {
    place = RectOf(object()).AnchoredPosition();
    HudBase::OnStateChanged.Connect(this, [this](HudState) { Refresh(); });
}

void HudBar::Refresh() {
    HudBase* hud = object().GetInParents<HudBase>(Inactive::Include);
    bool wanted = (!hud || isWanted(hud->GetState())) && (!gate || gate());
    if (std::exchange(isLoaded, wanted) == wanted) return;
    sliding = MoveAnchoredTo(RectOf(object()), wanted ? place : place + away, 0.15_s)
                  .Ease(wanted ? OutExpo : OutSine)
                  .InRealTime();
}

HudBar& MakeHudBar(CanvasRect& part, Vector2 away, std::function<bool(HudState)> isWanted, Gate gate) {
    return part.object().Add<HudBar>([&](HudBar& bar) {
        bar.away = away;
        bar.isWanted = std::move(isWanted);
        bar.gate = std::move(gate);
    });
}

}   // namespace game
