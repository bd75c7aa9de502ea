#include "engine/system/Resources.h"

#include <gmock/gmock.h>

#include <fstream>

#include "engine/base/Log.h"
#include "support/files/TemporaryFolder.h"

using namespace engine;

TEST(Resources, AreFoundWhateverTheirCaseAndNeverOutsideTheirFolder) {
    TemporaryFolder folder;
    std::filesystem::create_directories(folder / "inside/Tree");
    std::ofstream(folder / "secret.txt") << "secret";
    std::ofstream(folder / "inside/Tree/Main.txt") << "item a";
    Resources resources(folder / "inside");

    EXPECT_EQ(*resources.Bytes("tree/MAIN"), "item a");
    EXPECT_EQ(resources.Data("Tree/Main.txt")->Nodes()[0].Word(1), "a");
    EXPECT_EQ(*resources.LoadInBackground("tree/main")->Bytes(), "item a");
    EXPECT_THAT(resources.List("tree"), testing::ElementsAre("tree/main"));

    LogWatch log;
    for (const char* path : {"../secret", "../secret", "tree/../../secret.txt", "nothing"})
        EXPECT_EQ(*resources.Bytes(path), "") << path;
    EXPECT_EQ(log.Errors(), 3) << "each missing resource is told once";
}
