/*
 * Puts the player at the end of the experiment by owning items first, then playing chapters, and
 * checking the missions last.
 */
#pragma once

#include "support/worlds/Chapters.h"

namespace game {

inline void ReachTheEmergentNodes() {
    for (const char* id :
         {"tech_emergent_technoligy", "tech_biotech", "tech_nanotech", "t_space_probe", "tech_neural_net",
          "k_2d_materials", "k_brain_computer_interface", "tech_machine_learning", "k_spaceplane", "k_clean_energy"})
        ItemInfo::FindItem(id).SetOwned(1);
}

// Brings the experiment to 100 %, so that it can be validated.
inline void FinishTheExperiment() {
    ReachTheEmergentNodes();
    "a_ascension"_item->SetOwned(1);
    "stat_ascend"_item->SetOwned(10);
    for (const char* last : {"item_ungulates", "tech_emergent_technoligy"}) {
        PlayChaptersUpToTheEndOf(last);
        // PlayChaptersUpToTheEndOf stops before it sets this on the glitch of the chapter it is
        // given, so the last chapter needs it here.
        primaryMissions()->GetChapter(last)->Glitch()->dVar4 = 1;
    }
    primaryMissions()->CheckMissionProgress();
}

}   // namespace game
