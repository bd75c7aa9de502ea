/*
 * Builds a save by hand, starting from a fresh one. A card, a mission and a rank are filled first
 * and then put into the lists that hold their kind; variables, timers and primary missions get
 * entries of their own after that.
 */
#pragma once

#include "save/SaveFile.h"

namespace game {

// A record in which every field of every class holds something.
inline SaveFile SampleSave() {
    SaveFile save = SaveFile::Fresh();
    ItemSaveData card(BigNumber(1.5, 30));
    card.progress = 0.25;
    card.dVar1 = 1;
    card.dVars = {3, 99};
    card.automationLevel = 2;
    MissionSaveData mission;
    mission.earned = 12.5;
    mission.collected = true;
    mission.stardustPerSec = BigNumber(2, 400);
    RankSaveData rank{.completed = 3, .collected = 2, .missions = {mission, MissionSaveData()}};

    // The lists are named one by one here and in the loop below, so a list that is new in the save
    // stays empty until it is added.
    for (SaveFile::Items* items : {&save.metaVars, &save.mainItems, &save.dinoItems, &save.beyondItems,
                                   &save.beyondPrestigeItems, &save.eventItems}) {
        items->Set("a_dna", card);
        items->Set("item_of_nobody", ItemSaveData(1));
    }
    for (SaveFile::Ranks* ranks :
         {&save.mainRanks, &save.dinoRanks, &save.beyondRanks, &save.beyondPresigeRanks, &save.eventRanks}) {
        *ranks = {rank, rank};
    }
    // These 17 significant digits are as many as a double needs to come back from text unchanged.
    save.customVars.Set("bank", "1.2345678901234567e25");
    save.customVars.Set("bank_c", "12");
    save.timers.Set("CardStore", {engine::TimePoint::Date(2026, 2, 28), engine::Duration::Seconds(14400)});
    save.stateVars.Set("seen_intro", 1);

    MissionsV2::MissionSaveData opening{.missionId = "m_first",
                                        .active = true,
                                        .collected = true,
                                        .complete = true,
                                        .objectives = {{"o_tap", true, 10, true, 4}}};
    MissionsV2::UnitSaveData unit;
    // Above the largest float, which is about 3.4e38.
    unit.tuningElapsed = 1e40;
    // The numbers differ, so two fields that change places can be told apart.
    unit.tuningCryCollected = Cry(BigNumber(3, 100), 2, 3, 4, 5, 6, 7, 8);
    unit.tuningEpicSpeedMult = 1.5f;
    unit.trackOne = {{.chapterId = "glitch_fish", .complete = true, .missions = {opening}}};
    save.primaryMissions = MissionsV2::SaveData{{unit}};
    return save;
}

}   // namespace game
