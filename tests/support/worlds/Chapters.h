#pragma once

#include "chamber/rules/Singularity.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"

namespace game {

// Ends all chapters of the track before this one, and collects all missions of this one, so that it can be ended.
inline void PlayChaptersUpToTheEndOf(std::string_view chapterId) {
    PrimaryMissionController& missions = *primaryMissions();
    for (MissionsV2::Chapter& chapter : missions.Unit().Track(missions.GetTreeTypeOfChapter(chapterId))) {
        for (MissionsV2::Mission& mission : chapter.missions) MarkMissionCollected(mission);
        ItemInfo* glitch = chapter.Glitch();
        if (glitch) glitch->SetOwned(1);
        if (chapter.chapterId == chapterId) break;
        if (glitch) glitch->dVar4 = 1;
    }
    missions.CheckMissionProgress();
}

// Mends the crash and opens the rock.
inline void PassTheBreach() {
    for (const char* id : {"stat_future_breach_progress", "stat_future_click_progress", "item_the_future"})
        ItemInfo::FindItem(id).SetOwned(1);
    Singularity::EmulateSingularityFirstPurchase();
}

}   // namespace game
