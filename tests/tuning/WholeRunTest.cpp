#include <gtest/gtest.h>

#include "economy/Calculator.h"
#include "save/SaveSystem.h"
#include "support/WholeGame.h"
#include "tuning/rules/autosim/AutoSimComplete.h"

using namespace game;

using PlayThroughByItself = WholeGame;

static std::map<std::string, double> ItemsOfTheTrees() {
    std::map<std::string, double> owned;
    for (auto& [id, item] : ItemInfo::items())
        if (item->IsSoldInTree() || item->category == CategoryType::ASCENSION) owned[id] = item->owned();
    return owned;
}

TEST_F(PlayThroughByItself, ReachesTheEndAndLeavesASaveThatTheGameStartsOn) {
    OpenWithoutScene();
    AutoSimComplete run;
    run.Play();
    fmt::print("{}\n{} reboots\n", run.StatusLine(), Calculator::GetMainSimPrestigeCount());
    ASSERT_TRUE(run.HasReachedEnd()) << run.warnings;
    std::map<std::string, double> owned = ItemsOfTheTrees();
    Close();

    Open();
    EXPECT_EQ(ItemsOfTheTrees(), owned);
}
