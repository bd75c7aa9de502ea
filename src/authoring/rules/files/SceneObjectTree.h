#pragma once

#include "authoring/rules/Journal.h"
#include "authoring/rules/files/TreeFile.h"
#include "engine/base/Color.h"

namespace game::LTE::Editor {

// An item of a tree's file, laid out for its author to move and rename. It holds a copy of the item.
struct SceneObjectNode : engine::Mortal {
    inline static engine::Lasting<bool> logEvents = false;

    std::string name;
    engine::Vector3 position{0, 0, 0};
    bool isActive = true;   // commands pass over an inactive one, and a commit leaves its item out
    std::optional<TreeRow> info;

    // How the node is drawn, in units of the world.
    struct Preview {
        enum class Frame { Default, Generator, Trophy };

        Frame frame = Frame::Default;
        float size = 2.5f;
        bool hasGlitchHandle = false;
        std::string label;
        float labelHeight = -1.8f, labelScale = 1;
        engine::Color labelColor = engine::Color::Hex(0xbfbaa4);
    };

    void Init(const TreeRow& item);
    Preview Refresh();
    void Track();   // gives the item the node's name and place
};

// The file of a tree while it is edited. Nothing reaches the file before a commit; the journal tells what the commands
// have done, or why they haven't.
class SceneObjectTree {
public:
    std::optional<LTE_Tree> tree;
    std::optional<LTE_Tree> tree2;   // the tree to compare with, which prices are transferred to
    std::vector<std::unique_ptr<SceneObjectNode>> children;
    Journal journal;

    bool HasUncommittedChanges() const;
    void Commit();
    bool TryCommit(std::string& error);
    bool TryBuildCommitSnapshot(std::vector<TreeRow>& snapshot, std::string& error) const;
    // Gives the nodes the file's items anew. Nodes that exist already keep their places.
    void Import();

    void Xfer();      // writes costs, incomes and needed levels into the second tree's file
    void Compare();   // logs where the requirements of the two trees differ

    // HideAscendLines and RemoveModuleReqs end with a commit.
    void HideAscendLines();
    void RemoveModuleReqs();
    void PrintMajorGlitches();

private:
    std::vector<SceneObjectNode*> Nodes() const;   // the nodes that are active and have an item
    bool HasTrees(bool both);
    std::vector<TreeRow> FirstOfEachId(const LTE_Tree& from, std::string_view name);
    void Transfer(const TreeRow& from, TreeRow& to);
};

}   // namespace game::LTE::Editor
