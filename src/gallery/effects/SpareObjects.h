#pragma once

#include "core/Singleton.h"
#include "engine/canvas/Label.h"
#include "engine/motion/Tween.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

// Helpers for the objects of a scene.

namespace game::AngleUtil {

using engine::SceneObject;

inline constexpr const char *DefaultGOName = "Untitled GameObject", *StringOfNull = "null";

// Moves an object to its parent's place, without a turn and in its own size.
void SetIdentity(SceneObject& t);
void SetIdentityIfNotNull(SceneObject* t);
// A new object in its parent's place, or in the active scene when there is no parent.
SceneObject& CreateZeroedChildGO(SceneObject* parent, std::string goName = DefaultGOName);
SceneObject& CreatePrimitiveChild(SceneObject* parent, std::string goName, std::shared_ptr<engine::Mesh> shape);

// Warns of an object that isn't where SetIdentity puts it. The mask leaves out what may differ.
enum : int { MaskPosition = 1, MaskRotation = 2, MaskScale = 4 };
void CheckIsIdentity(std::string_view lbl, const SceneObject* t, int ignoreMask = 0);

void WarnOfComponent(const std::string& type, const engine::Component& component);
template <class T>
void WarnIfFindComponents(const SceneObject& tFrom, bool includeInactive) {
    for (T* found : tFrom.GetAllInChildren<T>(engine::Inactive::Include))
        if (includeInactive || found->IsActive()) WarnOfComponent(TypeName<T>(), *found);
}

}   // namespace game::AngleUtil

namespace game::Utility {

// Moves a rectangle to this place on another parent, or lets it fill its anchors there. The kit's function of this name
// lets it fill the whole parent.
void ReparentRect(engine::CanvasRect& parent, engine::CanvasRect& rectTransform);
void ReparentRect(engine::SceneObject& parent, engine::CanvasRect& rectTransform, engine::Vector2 anchorMin,
                  engine::Vector2 anchorMax, engine::Vector2 pivot, engine::Vector2 pos);

}   // namespace game::Utility

namespace game::ExtensionMethods {

void ConditionalReparentRect(engine::CanvasRect& rectTransform, engine::CanvasRect& parent);
inline engine::Tween ColorTextMesh(engine::Label& textMesh, const engine::Color& to, engine::Duration time) {
    return engine::ColorTo(textMesh, to, time);
}

inline void ConditionalSetActive(engine::SceneObject& go, bool value) {
    if (go.IsActive() != value) go.SetActive(value);
}
template <class T>
T& AddMissingComponent(engine::SceneObject& go) {
    return go.GetOrAdd<T>();
}
template <class T>
T* GetComponentInImmediateChildren(const engine::SceneObject& parent) {   // null if no child has one
    for (const auto& child : parent.Children())
        if (T* found = child->Get<T>()) return found;
    return nullptr;
}

}   // namespace game::ExtensionMethods

namespace game {

// Hides or destroys another object, for buttons and clips.
class SetGoActiveFalse final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> toSetActiveFalse;

    void HideGo() const {
        if (toSetActiveFalse) toSetActiveFalse->SetActive(false);
    }
    void DestoryGo() const {
        if (toSetActiveFalse) toSetActiveFalse->Destroy();
    }
};

// Hide their own object: one as it is made, the other at its first frame.
class ShowOnWeb final : public engine::Component {
public:
    void OnCreate() override { object().SetActive(false); }
};
class Disable_On_Play final : public engine::Component {
public:
    void OnStart() override { object().SetActive(false); }
};

}   // namespace game

namespace Tarn::Util::StringUtil {

// The name for a line in the log.
inline std::string NameOf(const engine::SceneObject* obj) { return obj ? obj->name : "<null>"; }

}   // namespace Tarn::Util::StringUtil
