/*
 * Builds a small bar with a label and keeps it above an object of the map room. The numbers are
 * worked out only in OnEnable, so a mission collected while the bar is showing appears after the
 * next enabling. OnFrame merely looks for the object to follow until it has one.
 */
#include "gallery/widgets/ChamberFillbar.h"

#include "chamber/view/ChamberView.h"
#include "economy/Calculator.h"
#include "missions/rules/MissionController.h"
#include "text/LocalizedUiText.h"
#include "tree/hud/Hud.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

TerminusFillbar& TerminusFillbar::AddTo(SceneObject& layer) {
    SceneObject& column = Look::AddColumn(layer, "terminus fill bar", 4);
    RectOf(column).PlaceAt(CENTER, {0, 0}, {160, 36});
    // OnEnable and OnFrame use these members without a check, so they are filled in here.
    return column.Add<TerminusFillbar>([&](TerminusFillbar& bar) {
        bar.label = Look::AddPlain(column);
        Look::Align(*bar.label, TextAlign::Center);
        bar.slider = Look::AddBar(column, Look::METABITS);
        bar.overlayTracker = column.Add<OverlayTracker>();
        bar.overlayTracker->worldOffset = {0, 6, 0};
    });
}

void TerminusFillbar::OnEnable() {
    constexpr int BEFORE_THE_SINGULARITY = 30;
    MissionController* controller = MissionController::GetMissionController();
    std::span<const Mission> missions;
    if (controller) missions = controller->missions();
    // Before the singularity only the first 30 missions count. With 12 of them collected, the
    // label says "12/30" and the bar is filled to 0.4.
    int total = Calculator::HasReachedSingularity() ? int(missions.size()) : BEFORE_THE_SINGULARITY;
    // The smaller of the two sizes is taken, because `first` must not reach past the end of a
    // shorter list.
    auto count = std::ranges::count_if(missions.first(std::min(missions.size(), size_t(total))), &Mission::collected);
    label->SetText(missions.empty() ? "" : fmt::format("{}/{}", count, total));
    slider->SetFillAmount(missions.empty() ? 0 : float(count) / float(total));
}

void TerminusFillbar::OnFrame() {
    if (overlayTracker->target) return;
    if (GameViewMapRoom* room = GameViewMapRoom::GetInstance()) overlayTracker->target = room->ruzizudedHolder;
}

}   // namespace game
