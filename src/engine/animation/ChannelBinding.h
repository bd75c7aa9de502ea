#pragma once

#include "engine/animation/Clips.h"
#include "engine/base/Ref.h"

namespace engine {

class SceneObject;

// A component with numbers that clips may move: "value CHILD NAME" in a clip. A name that no component of the child
// knows is a property of its renderer.
class ClipValues {
public:
    virtual float* FindClipValue(std::string_view name) = 0;   // null if the component has no number of this name

protected:
    ~ClipValues() = default;
};

// A channel together with the child that it moves. Places, turns and sizes count from those of the child when the
// binding was made.
class ChannelBinding {
public:
    ChannelBinding(const ClipChannel& channel, SceneObject& root);

    bool IsBound() const { return bool(target); }
    const Vector4& Rest() const { return rest; }   // the value in a clip without keys; a turn is a quaternion
    const Vector4& Shown() const { return shown; }
    void Show(const Vector4& value);   // costs only a comparison if the value is shown already

private:
    void BindTransform(ClipChannel::Kind kind, SceneObject& child);
    void BindColor(ClipChannel::Kind kind, SceneObject& child);
    void BindShape(const std::string& name, SceneObject& child);
    void BindValue(const std::string& name, SceneObject& child);
    void Bind(const Mortal& to, const Vector4& atRest, std::function<void(const Vector4&)> writer);

    Ref<const Mortal> target;
    std::function<void(const Vector4&)> write;
    Vector4 rest{0, 0, 0, 0}, shown{0, 0, 0, 0};
};

}   // namespace engine
