/*
 * Keeps objects in step with the missions and the view. The parent is checked at each frame, while
 * visibility waits for events.
 */
#include "gallery/widgets/MissionWidgets.h"

#include "core/GameController.h"
#include "gallery/effects/SpareObjects.h"
#include "missions/kit/PrizePopup.h"
#include "missions/lanes/MissionLanes.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/Prize.h"
#include "text/LocalizedUiText.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"

namespace game {

using namespace engine;

void ReparentOnThreeMissionTracks::OnFrame() {
    SceneObject* parent = (IsCrowded() ? threeMissionContainer : defaultContainer).Get();
    // Without a container for the present case, the object stays under the parent it has.
    if (parent) ExtensionMethods::ConditionalReparentRect(RectOf(object()), RectOf(*parent));
}

bool PrimaryReparentOnOrientationChange::IsCrowded() const {
    return UIManager::Orientation() == GameOrientation::Portrait && MissionLanes::CurrentNumberOfMissionsActive() == 3;
}

void UIMissionUnlock::OnCreate() {
    MissionsV2::PrimaryMissionRuntime::OnMissionClaimed.Connect(this, [this](auto&, auto) { Refresh(); });
    PrimaryMissionController::onChapterComplete.Connect(this, [this](auto) { Refresh(); });
    // The events tell only of later changes, so the state at the start is read here.
    Refresh();
}

void UIMissionUnlock::Refresh() {
    const PrimaryMissionController* missions = primaryMissions();
    // While there is no mission controller, the target keeps the state it has.
    if (missions && target) target->SetActive(missions->IsUnlockedByMissions(itemdef));
}

void NextMissionGroupUI::OnCreate() {
    GameController::OnViewChange.Connect(
        this, [this](GameViewID view) { mgContainer->SetActive(view != GameViewID::GARDEN_CONSTELLATION); });
}

Color GetMissionTabColor(MissionsV2::TreeType track) {
    // Takes channels from 0 to 255, halves included, and brings them to the range 0 to 1: 52
    // becomes about 0.204.
    auto color = [](float r, float g, float b) { return Color{r / 255, g / 255, b / 255}; };
    switch (track) {
        case MissionsV2::TreeType::ZEZ: return color(48.5f, 57.5f, 67);
        case MissionsV2::TreeType::CIV: return color(52, 45.5f, 36);
        case MissionsV2::TreeType::FUTURE: return color(53, 44.5f, 52);
        case MissionsV2::TreeType::NONE: break;
    }
    return WHITE;
}

}   // namespace game
