/*
 * Keeps the tree of scene objects in order: who owns whom, which objects are active, and where
 * each one is. A change is written to the fields first and then told to the components, through
 * hooks that may change the tree again. Places are worked out late: a move marks the object and
 * all below it, and the next call of WorldMatrix computes what it needs from the parents down.
 * Components added inside a build scope wait in a list of the world instead of waking at once.
 */
#include "engine/scene/SceneObject.h"

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtx/matrix_decompose.hpp>

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace engine {

SceneObject::~SceneObject() = default;

SceneObject& SceneObject::AddChild(std::string childName) {
    std::unique_ptr<SceneObject> child(new SceneObject(std::move(childName)));
    child->layer = layer;
    child->building = world().building > 0 ? world().buildings : 0;
    child->ended = ended;
    child->SetHome(*home);
    SceneObject& added = Adopt(std::move(child));
    // A new object starts as inactive in the scene; this switches it on under an active parent,
    // before the parent's hooks look at it.
    added.RefreshActive();
    NotifyChildrenChanged();
    return added;
}

SceneObject& SceneObject::Adopt(std::unique_ptr<SceneObject> child) {
    SceneObject& added = *child;
    added.parent = this;
    children.push_back(std::move(child));
    added.MarkMoved();
    return added;
}

std::unique_ptr<SceneObject> SceneObject::Release() {
    auto place = parent->children.begin() + static_cast<std::ptrdiff_t>(SiblingIndex());
    std::unique_ptr<SceneObject> released = std::move(*place);
    parent->children.erase(place);
    parent = nullptr;
    return released;
}

SceneObject* SceneObject::Parent() const { return parent == home->root.get() ? nullptr : parent; }

void SceneObject::SetParent(SceneObject* newParent, Place place) {
    SceneObject& target = newParent ? *newParent : *home->root;
    if (&target == parent) return;
    // IsChildOf counts the object itself, so this also refuses an object as its own parent. In a
    // ring, the loops that climb the parents wouldn't end.
    if (target.IsChildOf(*this)) {
        LogError("\"{}\" can't become a child of its own child \"{}\"", name, target.name);
        return;
    }
    if (ended || target.ended) {
        LogWarning("\"{}\" can't move to \"{}\": one of them is being destroyed", name, target.name);
        return;
    }
    // A copy, taken while the old parent is still linked; Adopt marks the object's own matrix as
    // out of date.
    glm::mat4 before = WorldMatrix();
    SceneObject& left = *parent;
    // Both parents are in order again before the first hook looks at them.
    std::unique_ptr<SceneObject> self = Release();
    if (home != target.home) SetHome(*target.home);
    target.Adopt(std::move(self));
    left.NotifyChildrenChanged();
    RefreshActive();
    target.NotifyChildrenChanged();
    // A hook may have moved the object on to another parent; that inner call has settled the
    // place, and the old matrix no longer applies.
    if (place == Place::Keep && parent == &target) TakePlace(before);
    NotifyParentChanged();
}

// In a parent with a scale of 0, all places are the same.
static bool HasRoom(const glm::mat4& parent) {
    // The limit is about 1.2e-38: a scale of 0.001 on each axis gives 1e-9 and has room, 1e-13
    // gives 1e-39 and has none. Mirrored parents have a negative determinant, hence the absolute
    // value.
    return std::abs(glm::determinant(parent)) >= std::numeric_limits<float>::min();
}

void SceneObject::TakePlace(const glm::mat4& inWorld) {
    if (!HasRoom(parent->WorldMatrix())) return;
    // With an unturned, unscaled parent at x = 10, an object at x = 12 in the world gets the local
    // x = 2. Skew has no field and is dropped.
    glm::mat4 local = glm::inverse(parent->WorldMatrix()) * inWorld;
    glm::vec3 newScale, newPosition, skew;
    glm::vec4 perspective;
    glm::quat newRotation;
    // An object with a scale of 0 keeps its size and rotation, and takes only the place.
    if (!glm::decompose(local, newScale, newRotation, newPosition, skew, perspective)) return SetPosition(local[3]);
    SetPosition(newPosition);
    SetRotation(newRotation);
    SetScale(newScale);
}

size_t SceneObject::SiblingIndex() const {
    if (!parent) return 0;   // the object is just being removed
    auto& siblings = parent->children;
    return static_cast<size_t>(
        std::find_if(siblings.begin(), siblings.end(), [this](auto& child) { return child.get() == this; }) -
        siblings.begin());
}

void SceneObject::SetSiblingIndex(size_t index) {
    if (!parent) return;
    auto siblings = parent->children.begin();
    auto from = static_cast<std::ptrdiff_t>(SiblingIndex());
    auto to = static_cast<std::ptrdiff_t>(std::min(index, parent->children.size() - 1));
    if (from == to) return;
    if (from < to) {
        // Of A B C D, moving A from 0 to 2 gives B C A D; below, moving D from 3 to 1 gives A D B
        // C.
        std::rotate(siblings + from, siblings + from + 1, siblings + to + 1);
    } else {
        std::rotate(siblings + to, siblings + from, siblings + from + 1);
    }
    parent->NotifyChildrenChanged();
}

bool SceneObject::IsChildOf(const SceneObject& other) const {
    for (const SceneObject* object = this; object; object = object->parent) {
        if (object == &other) return true;
    }
    return false;
}

// Goes down one name per call: for row/icon it finds row among the children and asks it for icon.
// Siblings may share a name, so if the first row has no icon, the next row is tried.
SceneObject* SceneObject::FindChild(std::string_view path) const {
    std::string_view first = path.substr(0, path.find('/'));
    for (auto& child : children) {
        if (child->name != first) continue;
        if (first.size() == path.size()) return child.get();
        if (SceneObject* found = child->FindChild(path.substr(first.size() + 1))) return found;
    }
    return nullptr;
}

SceneObject* SceneObject::FindDescendant(std::string_view searched) const {
    for (auto& child : children) {
        if (child->name == searched) return child.get();
        if (SceneObject* found = child->FindDescendant(searched)) return found;
    }
    return nullptr;
}

void SceneObject::KeepAcrossScenes() {
    Scene& persistent = world().Persistent();
    if (home == &persistent) return;
    SetParent(persistent.root.get());
}

void SceneObject::SetHome(Scene& scene) {
    home = &scene;
    for (auto& child : children) child->SetHome(scene);
}

// -- Life

void SceneObject::Attach(std::unique_ptr<Component> component) {
    Component& added = *component;
    components.push_back(std::move(component));
    // Inside a build scope the hooks have to wait, since other parts of the object may still be
    // missing.
    if (world().building > 0) {
        world().pending.push_back(added);
    } else {
        world().Wake(added);
    }
}

void SceneObject::SetActive(bool value) {
    if (active == value) return;
    active = value;
    RefreshActive();
    if (parent) parent->NotifyChildrenChanged();
}

// Brings activeInScene in line with the object's own switch and its parent's state, and passes a
// change on to the components, then to the children. An object switched on below an inactive
// parent stays off here.
void SceneObject::RefreshActive() {
    bool now = active && (!parent || parent->activeInScene);
    if (now == activeInScene) return;
    activeInScene = now;
    // Hooks may add components and children: the new ones find the new state by themselves.
    for (size_t i = 0, count = components.size(); i < count; ++i) {
        if (activeInScene != now) return;   // a hook has switched the object back
        if (now) {
            world().Wake(*components[i]);
        } else {
            world().Stop(*components[i]);
        }
    }
    for (size_t i = 0; i < children.size();) {
        SceneObject* child = children[i].get();
        child->RefreshActive();
        // If a hook has moved children, all are asked once more; for those that know already, that costs nothing.
        i = i < children.size() && children[i].get() == child ? i + 1 : 0;
    }
}

void SceneObject::SetLayer(int value, bool withChildren) {
    layer = std::clamp(value, 0, LAYERS - 1);
    if (!withChildren) return;
    for (auto& child : children) child->SetLayer(value, true);
}

// A delayed call leaves the destroyed flag alone, so a call without delay can still come first.
// With the clock at 10 and a delay of 2 seconds, the entry is due at 12.
void SceneObject::Destroy(Duration delay) {
    if (destroyed) return;
    if (delay > Duration()) {
        world().doomedLater.push_back({*this, clocks().Time() + delay.Seconds()});
    } else {
        destroyed = true;
        world().doomed.push_back(*this);
    }
}

void Destroy(Component& component) {
    if (component.destroyed) return;
    component.destroyed = true;
    world().doomedComponents.push_back(component);
}

SceneObject& SceneObject::CopyLook(SceneObject* newParent) const {
    // Holds back the hooks of the copied components until the whole tree of copies stands.
    BuildScope building;
    SceneObject& copy = (newParent ? *newParent : *home->root).AddChild(name);
    copy.position = position;
    copy.rotation = rotation;
    copy.scale = scale;
    copy.layer = layer;
    copy.SetActive(active);
    for (auto& component : components) {
        if (component->enabled && !component->destroyed) component->CopyLookTo(copy);
    }
    for (auto& child : children) child->CopyLook(&copy);
    return copy;
}

// Goes through the whole subtree, since the chain of parents has changed for everything below,
// too.
void SceneObject::NotifyParentChanged() {
    for (size_t i = 0; i < components.size(); ++i) {
        Component& component = *components[i];
        if (component.created && component.Overrides(Component::ParentChanged)) component.OnParentChanged();
    }
    for (size_t i = 0; i < children.size(); ++i) children[i]->NotifyParentChanged();
}

void SceneObject::NotifyChildrenChanged() {
    for (size_t i = 0; i < components.size(); ++i) {
        Component& component = *components[i];
        if (component.created && component.Overrides(Component::ChildrenChanged)) component.OnChildrenChanged();
    }
}

// -- Place

void SceneObject::MarkMoved() {
    // A marked object has marked descendants, because reading a child's matrix brings its parents
    // up to date first. So the walk can stop here.
    if (moved) return;
    moved = true;
    for (auto& child : children) child->MarkMoved();
}

// Marks before it tells, so a hook that reads WorldMatrix gets the new one. The children's
// components hear nothing; they can compare WorldVersion.
void SceneObject::NotifyMoved() {
    MarkMoved();
    for (size_t i = 0; i < components.size(); ++i) {
        Component& component = *components[i];
        if (component.created && component.Overrides(Component::Moved)) component.OnMoved();
    }
}

void SceneObject::SetPosition(const glm::vec3& value) {
    if (position == value) return;
    position = value;
    NotifyMoved();
}

void SceneObject::SetRotation(const glm::quat& value) {
    if (rotation == value) return;
    rotation = value;
    NotifyMoved();
}

void SceneObject::SetScale(const glm::vec3& value) {
    if (scale == value) return;
    scale = value;
    NotifyMoved();
}

// Scales first, then turns, then moves: with a scale of 2, no rotation and a position of x = 5,
// the point x = 1 lands at 7.
glm::mat4 SceneObject::LocalMatrix() const {
    glm::mat4 local = glm::mat4_cast(rotation);
    local[0] *= scale.x;
    local[1] *= scale.y;
    local[2] *= scale.z;
    local[3] = glm::vec4(position, 1);
    return local;
}

const glm::mat4& SceneObject::WorldMatrix() const {
    if (!moved) return worldMatrix;
    worldMatrix = parent ? parent->WorldMatrix() * LocalMatrix() : LocalMatrix();
    // Counts computations, not moves: three moves before one reading raise it by one.
    ++worldVersion;
    moved = false;
    return worldMatrix;
}

glm::quat SceneObject::WorldRotation() const { return parent ? parent->WorldRotation() * rotation : rotation; }

void SceneObject::SetWorldPosition(const glm::vec3& value) {
    if (!parent) return SetPosition(value);
    // Under an unturned parent at x = 10 with a scale of 2, the world's x = 16 becomes 3. Without
    // room in the parent there is no inverse, and the old position stays.
    if (HasRoom(parent->WorldMatrix())) SetPosition(glm::inverse(parent->WorldMatrix()) * glm::vec4(value, 1));
}

// Takes off the parent's turn: with the parent at 90 degrees and 120 wanted about the same axis,
// 30 remain.
void SceneObject::SetWorldRotation(const glm::quat& value) {
    SetRotation(parent ? glm::inverse(parent->WorldRotation()) * value : value);
}

}   // namespace engine
