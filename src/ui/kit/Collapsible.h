#pragma once

#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"

namespace game {

// A heading with a value, which opens and closes the part below it. The heading is pressed by its term; the part begins
// closed.
class Collapsible final : public engine::Component {
public:
    static Collapsible& Add(engine::SceneObject& parent, const std::string& term, const std::string& value);

    engine::Ref<engine::SceneObject> body;   // a column
    engine::Ref<engine::Label> value;

    bool IsCollapsed() const { return isCollapsed; }
    void SetCollapsed(bool collapsed, engine::Duration duration = engine::Duration::Seconds(0.1));

private:
    void ShowOpen(float part);

    engine::Ref<engine::SceneObject> arrow;
    engine::Ref<engine::LayoutElement> window;
    engine::Tween moving, turning;
    bool isCollapsed = true;
    float open = 0;
};

}   // namespace game
