/*
 * Ties one animation channel to one thing in the scene. The constructor finds the child, and a
 * function for the channel's kind notes the value at rest and a writer that applies new values;
 * Show then calls that writer. Place, turn and size are relative to how the child stood when it
 * was bound, while the other kinds are set outright. If nothing fits, the binding stays without a
 * target and Show does nothing.
 */
#include "engine/animation/ChannelBinding.h"

#include "engine/animation/Tint.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/render/Renderer.h"

namespace engine {

using Kind = ClipChannel::Kind;

static SceneObject* FindBelow(SceneObject& root, const std::string& name) {
    // A dot means the root itself, and a name with a slash is looked up as a path.
    if (name == ".") return &root;
    return name.find('/') == std::string::npos ? root.FindDescendant(name) : root.FindChild(name);
}

ChannelBinding::ChannelBinding(const ClipChannel& channel, SceneObject& root) {
    SceneObject* child = FindBelow(root, channel.child);
    if (!child) return;
    switch (channel.kind) {
        case Kind::Place:
        case Kind::Turn:
        case Kind::Size:
        case Kind::Shown: BindTransform(channel.kind, *child); break;
        case Kind::Alpha:
        case Kind::Color: BindColor(channel.kind, *child); break;
        case Kind::Shape: BindShape(channel.name, *child); break;
        case Kind::Value: BindValue(channel.name, *child); break;
    }
}

// Writers keep plain references and pointers, so the target has to be the object whose life they
// depend on.
void ChannelBinding::Bind(const Mortal& to, const Vector4& atRest, std::function<void(const Vector4&)> writer) {
    target = &to;
    rest = shown = atRest;
    write = std::move(writer);
}

void ChannelBinding::Show(const Vector4& value) {
    // Equal values aren't written again, so what other code sets in between stays until the
    // channel's value changes.
    if (value == shown || !target) return;
    shown = value;
    write(value);
}

void ChannelBinding::BindTransform(Kind kind, SceneObject& child) {
    if (kind == Kind::Shown) {
        // A blend between hidden and shown switches at the halfway point.
        Bind(child, Vector4(child.IsActive()), [&child](const Vector4& is) { child.SetActive(is.x >= 0.5f); });
    } else if (kind == Kind::Size) {
        // Size is a factor with 1 at rest: a start of 2 and a value of 1.5 give 3.
        Bind(child, {1, 1, 1, 0},
             [&child, start = child.Scale()](const Vector4& by) { child.SetScale(start * Vector3(by)); });
    } else if (kind == Kind::Turn) {
        // Rest is the turn that changes nothing. The channel's turn is applied within the starting
        // one, about the child's own axes; the constructor takes w first.
        Bind(child, {0, 0, 0, 1}, [&child, start = child.Rotation()](const Vector4& by) {
            child.SetRotation(start * Quaternion(by.w, by.x, by.y, by.z));
        });
    } else if (CanvasRect* rect = child.Get<CanvasRect>()) {
        // The place is measured from the rectangle's anchors, so that it stays right when the parent is laid out anew.
        Bind(*rect, Vector4(0), [rect, start = rect->AnchoredPosition()](const Vector4& by) {
            rect->SetAnchoredPosition(start + Vector2(by));
        });
    } else {
        Bind(child, Vector4(0),
             [&child, start = child.Position()](const Vector4& by) { child.SetPosition(start + Vector3(by)); });
    }
}

void ChannelBinding::BindColor(Kind kind, SceneObject& child) {
    Tint tint(child);
    if (!tint) return;
    if (kind == Kind::Alpha)
        return Bind(child, Vector4(tint.Alpha()), [tint](const Vector4& a) { tint.SetAlpha(a.x); });
    Color start = tint.Get();
    Bind(child, {start.r, start.g, start.b, start.a}, [tint](const Vector4& c) { tint.Set({c.r, c.g, c.b, c.a}); });
}

void ChannelBinding::BindShape(const std::string& name, SceneObject& child) {
    // The first renderer that has the shape gets the channel, even an inactive one; others with
    // the same shape stay as they are.
    for (MeshRenderer* renderer : child.GetAllInChildren<MeshRenderer>(Inactive::Include)) {
        int shape = renderer->FindBlendShape(name);
        if (shape < 0) continue;
        return Bind(*renderer, Vector4(renderer->GetBlendShapeWeight(shape)),
                    [renderer, shape](const Vector4& weight) { renderer->SetBlendShapeWeight(shape, weight.x); });
    }
}

void ChannelBinding::BindValue(const std::string& name, SceneObject& child) {
    // A number offered by a component goes before a property of the renderer with the same name.
    for (auto& component : child.Components()) {
        auto* values = dynamic_cast<ClipValues*>(component.get());
        if (float* number = values ? values->FindClipValue(name) : nullptr)
            return Bind(*component, Vector4(*number), [number](const Vector4& value) { *number = value.x; });
    }
    Renderer* renderer = child.Get<Renderer>();
    if (!renderer) return;
    PropertyId id(name);
    // Only the first part of the property is used, and it rests at 0 if it has no value yet.
    Bind(*renderer, Vector4(ShownProperty(*renderer, id).value_or(Vector4(0)).x),
         [renderer, id](const Vector4& value) { renderer->overrides.Set(id, value.x); });
}

}   // namespace engine
