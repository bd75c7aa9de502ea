#include "tree/photo/rules/PhotoCredit.h"

#include "items/ItemInfo.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/PrimaryMissionController.h"
#include "save/SaveSystem.h"

namespace game {

static bool CreditChapters(PrimaryMissionController& chapters, const PhotoSubjects& subjects) {
    std::set<std::string> credited = chapters.GetCurrentPhotoMissions();
    std::erase_if(credited, [&](const std::string& id) { return !subjects.inSight.contains(id); });
    if (subjects.selected) credited.insert(subjects.selected->type);
    for (const std::string& id : credited) chapters.CreditPhoto(id);
    return !credited.empty();
}

static bool CreditRank(MissionController& controller, const ItemInfo* selected) {
    bool hasCredited = false;
    for (Mission& mission : controller.missions()) {
        if (mission.type != Mission::MissionType::Photo || &mission.reqItem() != selected) continue;
        mission.currentTrackedValue = ++mission.earned;
        engine::LogInfo("Updating photo mission for {}", selected->type);
        hasCredited = true;
    }
    if (hasCredited) controller.UpdateMission();
    return hasCredited;
}

void CreditPhoto(const PhotoSubjects& subjects) {
    MissionController* controller = MissionController::GetMissionController();
    if (!controller) return;
    PrimaryMissionController* chapters = controller->PrimaryMissions();
    if (chapters ? CreditChapters(*chapters, subjects) : CreditRank(*controller, subjects.selected))
        SaveSystem::QueueSave();
}

}   // namespace game
