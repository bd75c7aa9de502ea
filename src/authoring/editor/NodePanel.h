#pragma once

#include "authoring/editor/CanvasOverlays.h"

namespace game::AITreeGen {

// One effect of the node in the panel: whom it boosts, and by how much.
class EffectItem final : public ToolPart {
public:
    void Build(Node& node, size_t index, std::vector<std::string> titles);

private:
    NodeEffect* Effect() const;   // null once it has gone

    engine::Ref<Node> node;
    size_t index = 0;
};

// Edits the node that was selected last. Type and texts can be undone; prices and effects can't.
class NodePanel final : public ToolPart {
public:
    static constexpr const char *TYPE_GENERATOR = "Generator", *TYPE_RESEARCH = "Research";

    void Build();

private:
    void AddTypeAndTexts();
    engine::Foldout& AddAmounts(const std::string& name, const char* text, NodeCost NodeRecord::* amount);
    void AddEffects();
    void Refresh() override;
    void RefreshEffects(Node& node);

    struct Slot {
        engine::NumberField* field;
        NodeCost NodeRecord::* amount;
        double NodeCost::* slot;
    };

    engine::SceneObject *noNode = nullptr, *editGroup = nullptr;
    engine::DropDown* type = nullptr;
    engine::Label* keyHead = nullptr;
    std::vector<NodeTextField> texts;
    std::vector<Slot> slots;
    engine::SceneObject *production = nullptr, *effects = nullptr, *effectGroup = nullptr;

    // The node whose effects the rows show.
    engine::Ref<Node> rowsNode;
    size_t rowCount = 0;
    std::vector<std::string> nodeTitles;
};

}   // namespace game::AITreeGen
