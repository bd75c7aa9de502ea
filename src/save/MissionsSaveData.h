#pragma once

#include "core/Cry.h"

// The chapter missions of the main simulation, as the save keeps them. The "complete" of missions, chapters and units
// is there for whoever reads a save; the game works it out anew.
namespace MissionsV2 {

struct ObjectiveSaveData {
    std::string objectiveId;
    bool complete = false;
    double currentValue = 0;
    bool statBaselineCaptured = false;
    double statBaselineValue = 0;

    bool operator==(const ObjectiveSaveData&) const = default;
};

struct MissionSaveData {
    std::string missionId;
    bool active = false;
    bool collected = false;
    bool complete = false;
    std::vector<ObjectiveSaveData> objectives;

    bool operator==(const MissionSaveData&) const = default;
};

struct ChapterSaveData {
    std::string chapterId;
    bool complete = false;
    std::vector<MissionSaveData> missions;

    bool operator==(const ChapterSaveData&) const = default;
};

struct UnitSaveData {
    bool complete = false;
    game::BigNumber tuningElapsed;
    game::Cry tuningCryCollected;
    float tuningEpicSpeedMult = 0, tuningEpicPayoutMult = 0, tuningEpicDiscountMult = 0;
    double tuningEpicCards = 0, tuningRareCards = 0, tuningCommonCards = 0;
    std::vector<ChapterSaveData> trackOne, trackTwo, trackThree;

    bool operator==(const UnitSaveData&) const = default;
};

struct SaveData {
    std::vector<UnitSaveData> units;

    bool operator==(const SaveData&) const = default;
};

}   // namespace MissionsV2
