#pragma once

#include "authoring/editor/ToolKit.h"
#include "authoring/rules/tree/Node.h"

namespace game::AITreeGen {

class NodeEditor;

// A round picture of a node: its own, or the sign of its type on its colour.
class NodeFace final : public engine::Component {
public:
    static NodeFace& AddTo(engine::SceneObject& parent, std::string name, float size);

    void Show(const NodeRecord& node, bool isSelected = false);

private:
    engine::Image *lens = nullptr, *picture = nullptr;
    std::shared_ptr<const engine::OutsidePicture> shown;   // kept alive while its sprite is drawn
};

// A node on the canvas: its face and title, its order, and the handle from which lines are drawn.
class NodeView final : public engine::Component {
public:
    static NodeView& AddTo(engine::SceneObject& layer, Node& node, NodeEditor& editor);

    engine::Ref<Node> node;

    void Refresh();
    bool IsHandle(const engine::SceneObject* object) const { return object == handle; }

private:
    void AddTitle();
    void AddHandle();
    void AddOrderField(NodeEditor& editor);

    engine::CanvasRect* rect = nullptr;
    NodeFace* face = nullptr;
    engine::Label* title = nullptr;
    engine::TextField* orderField = nullptr;
    engine::SceneObject *handle = nullptr, *spinner = nullptr;
    std::optional<int32_t> shownOrder;
    uint64_t raisedAt = 0;   // the selection for which it came to the front
};

}   // namespace game::AITreeGen
