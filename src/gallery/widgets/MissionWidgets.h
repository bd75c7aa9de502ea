#pragma once

#include "missions/lanes/MissionLanes.h"

namespace game {

// Moves its object to another parent while all three lanes of missions are shown.
class ReparentOnThreeMissionTracks : public engine::Component {
public:
    engine::Ref<engine::SceneObject> threeMissionContainer, defaultContainer;
    void OnFrame() override;

private:
    virtual bool IsCrowded() const { return MissionLanes::CurrentNumberOfMissionsActive() == 3; }
};

// Moves its object to the other parent only on a narrow screen.
class PrimaryReparentOnOrientationChange final : public ReparentOnThreeMissionTracks {
    bool IsCrowded() const override;
};

// Shows an object once the missions have unlocked what it stands for. This component stands on a parent of that object.
class UIMissionUnlock final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> target;
    std::string itemdef;

    void OnCreate() override;
    void Refresh();
};

// Hides the next missions of the Beyond while the player looks at the constellations.
class NextMissionGroupUI final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> mgContainer;

    void OnCreate() override;
};

// Another set of colours for the rows of the tracks; white for no track.
engine::Color GetMissionTabColor(MissionsV2::TreeType track);

}   // namespace game
