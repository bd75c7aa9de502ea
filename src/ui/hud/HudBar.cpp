#include "ui/hud/HudBar.h"

#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

void HudBar::OnCreate() {
    place = RectOf(object()).AnchoredPosition();
    HudBase::OnStateChanged.Connect(this, [this](HudState) { Refresh(); });
    Refresh();
}

void HudBar::OnFixedStep() {
    Refresh();
    isNew = false;
}

void HudBar::Refresh() {
    if (isHeld) return;
    if (!hud) hud = object().GetInParents<HudBase>(Inactive::Include);
    bool wanted = (!hud || isWanted(hud->GetState())) && (!gate || gate());
    if (isNew) {
        isLoaded = wanted;
        Place(wanted ? 1 : 0);
    } else if (std::exchange(isLoaded, wanted) != wanted) {
        sliding = DriveValue(*this, shown, wanted ? 1 : 0, 0.15_s, [this](float progress) { Place(progress); })
                      .Ease(wanted ? OutExpo : OutSine)
                      .InRealTime();
    } else if (!isLoaded && !sliding.IsRunning()) {
        Place(0);   // the way out of the screen depends on the window's size
    }
}

void HudBar::Place(float progress) {
    shown = progress;
    RectOf(object()).SetAnchoredPosition(place + away * (1 - progress));
}

void HudBar::ShowAt(std::optional<float> progress) {
    isHeld = progress.has_value();
    if (!isHeld) return Refresh();
    sliding.Cancel();
    isLoaded = *progress > 0;
    Place(*progress);
}

HudBar& MakeHudBar(CanvasRect& part, Vector2 away, std::function<bool(HudState)> isWanted, Gate gate) {
    return part.object().Add<HudBar>([&](HudBar& bar) {
        bar.away = away;
        bar.isWanted = std::move(isWanted);
        bar.gate = std::move(gate);
    });
}

}   // namespace game
