#include <gmock/gmock.h>

#include "authoring/rules/files/RandomTree.h"
#include "authoring/rules/files/SceneObjectTree.h"
#include "authoring/rules/playing/TreeTerms.h"
#include "engine/system/Files.h"
#include "items/ItemDefs.h"
#include "support/files/TemporaryFolder.h"
#include "text/Localization.h"

using namespace engine;
using testing::HasSubstr;

namespace game::LTE::Editor {
namespace {

const std::string TREE = R"(# The head.

common
	category upgrade

item fire   # the first
	cost 15.0 first
	position 1.50 2   # by the hearth

# About flint.
item flint
	needs a_module
	needs stat_ascend above 2
	# Why it needs fire.
	needs fire line thick
	cycle 3

item ash
	needs primary_lock_level above 4 line none
	sprite_index 8001
)";

class TreeFiles : public testing::Test {
protected:
    TreeFiles() { Open(TREE); }

    void Open(const std::string& text) {
        WriteFile(file, text);
        hierarchy.tree = LTE_Tree::Open(file);
        hierarchy.children.clear();
        hierarchy.Import();
    }
    SceneObjectNode& Node(size_t index) { return *hierarchy.children.at(index); }
    void Rename(size_t index, const std::string& name) { Node(index).name = name, Node(index).Track(); }
    std::string Commit() {
        std::string error;
        hierarchy.TryCommit(error);
        return error;
    }
    static std::string With(std::string text, std::initializer_list<std::pair<const char*, const char*>> changes) {
        for (auto [from, to] : changes) text = ReplaceAll(text, from, to);
        return text;
    }

    LogWatch log;
    TemporaryFolder folder;
    std::filesystem::path file = folder / "tree.txt";
    SceneObjectTree hierarchy;
};

TEST_F(TreeFiles, ACommitChangesOnlyTheLinesOfWhatChanged) {
    EXPECT_EQ(Commit(), "");
    EXPECT_EQ(ReadFile(file), TREE);

    Rename(0, "Ash");   // another id than "ash"
    Node(0).position = {-3.2f, 4, 0};
    Node(1).position = {1, 1, 0};
    Node(2).isActive = false;
    EXPECT_EQ(Commit(), "");
    std::string changed =
        With(TREE, {{"item fire", "item Ash"}, {"1.50 2", "-3.2 4"}, {"cycle 3\n", "cycle 3\n\tposition 1 1\n"}});
    EXPECT_EQ(ReadFile(file), changed.substr(0, changed.find("\nitem ash")));
    Node(2).isActive = true;
    EXPECT_EQ(Commit(), "");
    EXPECT_EQ(ReadFile(file), changed);
}

TEST_F(TreeFiles, ARefusedCommitLeavesTheFileAsItWas) {
    auto isRefused = [&](const char* reason, const std::string& text = TREE) {
        EXPECT_THAT(Commit(), HasSubstr(reason));
        EXPECT_EQ(ReadFile(file), text);
        EXPECT_EQ(hierarchy.tree->nodes().at(1).type, "flint");
    };
    Rename(1, "fire");
    isRefused("Duplicate node stable ID 'fire'");
    Rename(1, " ");
    isRefused("empty stable ID");
    Node(1).info.reset();
    isRefused("no ItemInfo");
    hierarchy.children.clear();
    isRefused("contains no nodes");

    hierarchy.Import();
    WriteFile(file, TREE + "# Somebody else's.\n");
    isRefused("has changed since it was opened", TREE + "# Somebody else's.\n");

    std::string shared = With(TREE, {{"category upgrade", "needs a_module"}});
    Open(shared);
    Node(0).info->required.clear();
    isRefused("fire can't be said in its own lines", shared);
}

TEST_F(TreeFiles, AnImportKeepsPlacesAndBringsTheNodesInLineWithTheFile) {
    Node(0).position = {9, 9, 0};
    Node(0).info->baseCost = {};
    Rename(1, "stranger");
    hierarchy.Import();
    ASSERT_EQ(hierarchy.children.size(), 3u);
    EXPECT_EQ(std::tuple(Node(0).position, Node(0).info->baseCost), std::tuple(Vector3(9, 9, 0), Cry::MakeA(15)));
    EXPECT_EQ(Node(2).name, "flint");
    EXPECT_EQ(Commit(), "");
    EXPECT_EQ(ReadFile(file), With(TREE, {{"1.50 2", "9 9"}}));
}

TEST_F(TreeFiles, RequirementsAreHiddenDroppedAndListed) {
    hierarchy.HideAscendLines();
    hierarchy.RemoveModuleReqs();
    EXPECT_EQ(ReadFile(file), With(TREE, {{"above 2", "above 2 line none"}, {"\tneeds a_module\n", ""}}));
    EXPECT_EQ(hierarchy.tree->PrintInfo(), "fire,0,0,0\nflint,3,0,0\nash,0,0,0\n");
    EXPECT_EQ(hierarchy.tree->TempSearch(), "ash,0,0,0\n");

    auto [id, statistic] = ItemDefs::FactoryStatIDs().At(0);
    Open(fmt::format("common\n\tcategory upgrade\n\tneeds glitch_1\n\tneeds glitch_2\nitem {}\nitem other\n", id));
    hierarchy.PrintMajorGlitches();
    EXPECT_EQ(log.Lines().back().text, fmt::format("glitch_1\t{}\t{}\n", id, statistic));
    EXPECT_EQ(log.Count("no factory stat for other"), 2);
}

TEST_F(TreeFiles, ASecondTreeIsComparedAndGetsThePrices) {
    hierarchy.Xfer();
    EXPECT_EQ(hierarchy.journal.LastWarning(), "Tree can't be null");
    std::string other = With(TREE, {{"cost 15.0 first", "cost 1 first\n\tneeds spark"}, {"above 4", "above 9"}});
    WriteFile(folder / "other.txt", other + "\nitem ash\n");
    hierarchy.tree2 = LTE_Tree::Open(folder / "other.txt");
    hierarchy.Compare();
    EXPECT_EQ(log.Lines().back().text,
              "fire mismatch: NONE 0 spark 0\nash mismatch: primary_lock_level 4 primary_lock_level 9\n");
    hierarchy.Xfer();
    EXPECT_EQ(ReadFile(folder / "other.txt"), With(other, {{"cost 1 ", "cost 15 "}, {"above 9", "above 4"}}));
    EXPECT_EQ(ReadFile(file), TREE);
}

TEST(RandomTestTree, IsAChainThatEndsBeforeTheErrorItem) {
    ItemRows items = BuildRandomTree();
    ASSERT_EQ(items.size(), 100u);
    EXPECT_EQ(std::tuple(items[0].required[0].id, items[98].required[0].id, items[99].type),
              std::tuple("0", "97", "item_error"));
    EXPECT_THAT(localization().Get("98"), HasSubstr("Title 98"));
    TreeTerms::Clear();
}

}   // namespace
}   // namespace game::LTE::Editor
