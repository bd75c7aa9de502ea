/*
 * Makes, resets and checks scene objects, and moves canvas rectangles to other parents. The checks
 * only write to the log and leave the object as it is. ReparentRect sets the parent first, so that
 * the turn and place written after it count against the new parent.
 */
#include "gallery/effects/SpareObjects.h"

#include "engine/base/Log.h"
#include "engine/render/Renderer.h"

using namespace engine;

namespace game {

void AngleUtil::SetIdentity(SceneObject& t) {
    t.SetPosition({0, 0, 0});
    t.SetRotation(Quaternion(1, 0, 0, 0));
    t.SetScale(1);
}

void AngleUtil::SetIdentityIfNotNull(SceneObject* t) {
    if (t) SetIdentity(*t);
}

SceneObject& AngleUtil::CreateZeroedChildGO(SceneObject* parent, std::string goName) {
    return parent ? parent->AddChild(std::move(goName)) : world().Active().Add(std::move(goName));
}

SceneObject& AngleUtil::CreatePrimitiveChild(SceneObject* parent, std::string goName, std::shared_ptr<Mesh> shape) {
    SceneObject& child = CreateZeroedChildGO(parent, std::move(goName));
    // The callback holds shape by reference and empties it, so it must run before this function
    // returns.
    child.Add<MeshRenderer>([&](MeshRenderer& renderer) {
        renderer.mesh = std::move(shape);
        renderer.materials = {Material::Find("painted")};
    });
    return child;
}

// The mask's bits add up: 5 leaves out position and scale, so just the rotation is checked. A null
// object is logged as an error and ends the check.
void AngleUtil::CheckIsIdentity(std::string_view lbl, const SceneObject* t, int ignoreMask) {
    if (!t) return LogError("{}: missing transform!", lbl);
    // Compares squared distances, so 1e-10 allows a gap of 0.00001. The negated test also reports
    // a value that is not a number, which a plain "greater than" would let through.
    auto differs = [](Vector3 v, Vector3 wanted) { return !(glm::dot(v - wanted, v - wanted) < 1e-10f); };
    const Vector3 &place = t->Position(), &size = t->Scale();
    const Quaternion& turn = t->Rotation();
    if (!(ignoreMask & MaskPosition) && differs(place, Vector3(0)))
        LogInfo("{}: WARN non-zero localpos({}, {}, {}) on {}", lbl, place.x, place.y, place.z, t->name);
    // For a unit quaternion w is the cosine of half the angle, so turns up to about 0.16 degrees
    // pass.
    if (!(ignoreMask & MaskRotation) && !(turn.w > 0.999999f))
        LogInfo("{} localrotation ({}, {}, {}, {}) on {}", lbl, turn.x, turn.y, turn.z, turn.w, t->name);
    if (!(ignoreMask & MaskScale) && differs(size, Vector3(1)))
        LogInfo("{} has localScale({}, {}, {}) on {}", lbl, size.x, size.y, size.z, t->name);
}

void AngleUtil::WarnOfComponent(const std::string& type, const Component& component) {
    LogError("WARN: likely problematic component of type {} on {}", type, component.object().name);
}

void Utility::ReparentRect(CanvasRect& parent, CanvasRect& rectTransform) {
    rectTransform.object().SetParent(&parent.object());
    rectTransform.object().SetRotation(Quaternion(1, 0, 0, 0));
    // A size delta of zero gives the rectangle exactly the extent of its anchors, which stay as
    // they were.
    rectTransform.SetSizeDelta({0, 0}).SetAnchoredPosition({0, 0});
}

// The size delta is left alone here, so with anchors that coincide the rectangle keeps its size.
void Utility::ReparentRect(SceneObject& parent, CanvasRect& rectTransform, Vector2 anchorMin, Vector2 anchorMax,
                           Vector2 pivot, Vector2 pos) {
    rectTransform.object().SetParent(&parent);
    rectTransform.object().SetRotation(Quaternion(1, 0, 0, 0));
    rectTransform.SetAnchors(anchorMin, anchorMax).SetPivot(pivot).SetAnchoredPosition(pos);
}

// A rectangle that already has this parent keeps its turn, size and place.
void ExtensionMethods::ConditionalReparentRect(CanvasRect& rectTransform, CanvasRect& parent) {
    if (rectTransform.Parent() != &parent) Utility::ReparentRect(parent, rectTransform);
}

}   // namespace game
