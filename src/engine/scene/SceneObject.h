#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

#include "engine/base/Time.h"
#include "engine/scene/Component.h"

namespace engine {

enum class Inactive { Skip, Include };
enum class Place { Keep, Drop };   // the place in the world, when an object gets another parent

// A thing in a scene: a place in the world, children, and the components that give it its abilities.
// Objects are owned by their parent (those at the top by their scene) and die at the end of a frame.
class SceneObject : public Mortal {
public:
    static constexpr int LAYERS = 32;

    std::string name;
    std::string tag;

    ~SceneObject() override;

    // -- Family

    SceneObject& AddChild(std::string name);
    SceneObject* Parent() const;   // null at the top of a scene
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children; }
    SceneObject& Child(size_t index) const { return *children[index]; }
    // Null puts the object at the top of its scene.
    void SetParent(SceneObject* parent, Place place = Place::Keep);
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);
    void MoveToFront() { SetSiblingIndex(std::numeric_limits<size_t>::max()); }   // drawn last
    void MoveToBack() { SetSiblingIndex(0); }
    bool IsChildOf(const SceneObject& other) const;             // at any depth; an object also counts as its own child
    SceneObject* FindChild(std::string_view path) const;        // "row/icon", below this object
    SceneObject* FindDescendant(std::string_view name) const;   // the first of that name at any depth
    Scene& scene() const { return *home; }
    // The object stays when scenes change, until it is destroyed.
    void KeepAcrossScenes();

    // -- Components

    // Adds a component. `setup` runs before the component's hooks, which find its fields set.
    template <class T, class Setup>
    T& Add(Setup&& setup);
    template <class T>
    T& Add() {
        return Add<T>([](T&) {});
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

    // Look-ups by class or interface, in hierarchy order; null when there is none.
    template <class T>
    T* Get() const;
    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    template <class T>
    T* GetInChildren(Inactive inactive = Inactive::Skip) const;   // looks at the object itself first
    template <class T>
    std::vector<T*> GetAllInChildren(Inactive inactive = Inactive::Skip) const;
    template <class T>
    T* GetInParents(Inactive inactive = Inactive::Skip) const;   // looks at the object itself first

    // -- Life

    bool IsActive() const { return active; }                 // its own switch, whatever the parents' state is
    bool IsActiveInScene() const { return activeInScene; }   // all parents are active, too
    void SetActive(bool active);
    int Layer() const { return layer; }
    void SetLayer(int layer, bool withChildren = false);
    // Takes effect at the end of the frame, or later; hooks run then.
    void Destroy(Duration delay = {});
    // Whether Destroy was called. The object can still be used until it goes.
    bool IsDestroyed() const { return destroyed; }
    // A copy that looks the same and does nothing.
    SceneObject& CopyLook(SceneObject* parent) const;

    // -- Place. Setting the same place again costs only a comparison.

    const glm::vec3& Position() const { return position; }
    const glm::quat& Rotation() const { return rotation; }
    const glm::vec3& Scale() const { return scale; }
    void SetPosition(const glm::vec3& position);
    void SetRotation(const glm::quat& rotation);
    void SetScale(const glm::vec3& scale);
    void SetScale(float factor) { SetScale(glm::vec3(factor)); }

    glm::mat4 LocalMatrix() const;          // maps the object's space to the parent's
    const glm::mat4& WorldMatrix() const;   // maps the object's space to the world's
    glm::vec3 WorldPosition() const { return glm::vec3(WorldMatrix()[3]); }
    glm::quat WorldRotation() const;
    void SetWorldPosition(const glm::vec3& position);
    void SetWorldRotation(const glm::quat& rotation);
    // A number that changes whenever the world matrix does. Whoever keeps something that was derived from the matrix
    // compares it.
    uint32_t WorldVersion() const {
        WorldMatrix();
        return worldVersion;
    }

private:
    friend class Scene;
    friend class World;
    friend class Component;

    explicit SceneObject(std::string name) : name(std::move(name)) {}
    SceneObject& Adopt(std::unique_ptr<SceneObject> child);
    std::unique_ptr<SceneObject> Release();
    void TakePlace(const glm::mat4& inWorld);
    void Attach(std::unique_ptr<Component> component);
    void NotifyParentChanged();
    void NotifyChildrenChanged();
    void RefreshActive();
    void MarkMoved();
    void NotifyMoved();
    void SetHome(Scene& home);

    SceneObject* parent = nullptr;
    Scene* home = nullptr;
    std::vector<std::unique_ptr<SceneObject>> children;
    std::vector<std::unique_ptr<Component>> components;

    glm::vec3 position{0}, scale{1};
    glm::quat rotation{1, 0, 0, 0};
    mutable glm::mat4 worldMatrix{1};
    mutable uint32_t worldVersion = 0;
    mutable bool moved = true;

    int layer = 0;
    bool active = true, activeInScene = false, destroyed = false;
    bool ended = false;      // the object's last hooks run, or have run
    uint32_t building = 0;   // the number of the build scope in which the object was made; 0 if there is none
};

// Destroys one component and leaves its object.
void Destroy(Component& component);

template <class T, class Setup>
T& SceneObject::Add(Setup&& setup) {
    std::unique_ptr<Component> component(new T());   // a unique_ptr<T> would cost the compiler as much as all the rest
    T& added = static_cast<T&>(*component);
    Component& base = added;
    base.owner = this;
    base.hooks = Component::FindHooks<T>();
    if constexpr (requires { T::ORDER; }) base.order = T::ORDER;
    setup(added);
    Attach(std::move(component));
    return added;
}

template <class T>
T* SceneObject::Get() const {
    for (auto& component : components) {
        if (component->destroyed) continue;
        if (auto* found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
}

template <class T>
T* SceneObject::GetInChildren(Inactive inactive) const {
    if (inactive == Inactive::Skip && !activeInScene) return nullptr;
    if (T* found = Get<T>()) return found;
    for (auto& child : children) {
        if (T* found = child->GetInChildren<T>(inactive)) return found;
    }
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAllInChildren(Inactive inactive) const {
    std::vector<T*> found;
    auto collect = [&](auto& self, const SceneObject& object) -> void {
        if (inactive == Inactive::Skip && !object.activeInScene) return;
        for (auto& component : object.components) {
            if (component->destroyed) continue;
            if (auto* match = dynamic_cast<T*>(component.get())) found.push_back(match);
        }
        for (auto& child : object.children) self(self, *child);
    };
    collect(collect, *this);
    return found;
}

template <class T>
T* SceneObject::GetInParents(Inactive inactive) const {
    for (const SceneObject* object = this; object; object = object->parent) {
        if (inactive == Inactive::Skip && !object->activeInScene) continue;
        if (T* found = object->Get<T>()) return found;
    }
    return nullptr;
}

template <class T>
T* Component::Get() const {
    return owner->Get<T>();
}

}   // namespace engine
