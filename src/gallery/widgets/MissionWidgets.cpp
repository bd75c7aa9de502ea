#include "gallery/widgets/MissionWidgets.h"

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
    if (parent && parent != object().Parent()) object().SetParent(parent, Place::Drop);
}

bool PrimaryReparentOnOrientationChange::IsCrowded() const {
    return UIManager::Orientation() == GameOrientation::Portrait && MissionLanes::CurrentNumberOfMissionsActive() == 3;
}

void UIMissionUnlock::OnCreate() {
    MissionsV2::PrimaryMissionRuntime::OnMissionClaimed.Connect(this, [this](auto&, auto) { Refresh(); });
    PrimaryMissionController::onChapterComplete.Connect(this, [this](auto) { Refresh(); });
    Refresh();
}

void UIMissionUnlock::Refresh() {
    const PrimaryMissionController* missions = primaryMissions();
    if (missions && target) target->SetActive(missions->IsUnlockedByMissions(itemdef));
}

}   // namespace game
