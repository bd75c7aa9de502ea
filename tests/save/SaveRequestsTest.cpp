#include "save/SaveSystem.h"

#include <gtest/gtest.h>

namespace game {

TEST(AutoSavePause, LastsUntilItsOwnOwnerEndsIt) {
    AutoSavePause panel = SaveSystem::PauseAutoSave();
    {
        AutoSavePause sequence = SaveSystem::PauseAutoSave();
    }
    EXPECT_FALSE(SaveSystem::IsAutoSaveActive()) << "the end of the sequence must not end the panel's pause";
    panel.End();
    EXPECT_TRUE(SaveSystem::IsAutoSaveActive());
}

TEST(AutoSavePause, OfASceneThatIsGoneEndsWhenTheNextOneStarts) {
    AutoSavePause forgotten = SaveSystem::PauseAutoSave();
    AutoSavePause controller = SaveSystem::PauseAutoSave();
    AutoSavePause younger = SaveSystem::PauseAutoSave();
    controller.EndWithOlder();
    EXPECT_FALSE(forgotten.IsHeld());
    EXPECT_FALSE(SaveSystem::IsAutoSaveActive());
    younger.End();
    EXPECT_TRUE(SaveSystem::IsAutoSaveActive());
}

}   // namespace game
