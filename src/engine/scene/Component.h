#pragma once

#include "engine/base/Ref.h"
#include "engine/scene/Routine.h"

namespace engine {

class SceneObject;
class Scene;

// The base of components, which give a scene object its abilities. Derived classes override the hooks they need
// (publicly); the others cost nothing.
//
// A component is created when its object is first active, enabled and disabled as it or its object is, and destroyed
// at the end of the frame in which that was asked for. Steps run only while it is enabled. Components whose type has
// a constant `ORDER` run their steps before (negative) or after (positive) the others.
class Component : public Mortal {
public:
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}       // once, before its first frame
    virtual void OnFixedStep() {}   // every 0.02 s of game time
    virtual void OnFrame() {}
    virtual void OnAfterFrame() {}   // once all frame steps, routines and tweens have run
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

    virtual void OnParentChanged() {}     // also when any parent further up was moved
    virtual void OnChildrenChanged() {}   // a child came, went, moved, was shown or hidden
    virtual void OnMoved() {}             // the object got another position, rotation or scale

    virtual void OnApplicationFocus(bool) {}
    virtual void OnApplicationPause(bool) {}
    virtual void OnApplicationQuit() {}

    // Adds a copy of this component to an object, for SceneObject::CopyLook. Only components that draw do so.
    virtual void CopyLookTo(SceneObject&) const {}

    SceneObject& object() const { return *owner; }
    Scene& scene() const;

    bool IsEnabled() const { return enabled; }   // its own switch, whatever the object's state is
    void SetEnabled(bool enabled);
    bool IsActive() const { return running; }   // enabled, and its object is active in the scene

    // Starts a routine that ends with this component, or when its object is hidden.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();

    // A neighbour on the same object, by class or interface; null when there is none.
    template <class T>
    T* Get() const;

private:
    friend class SceneObject;
    friend class World;
    friend void Destroy(Component&);

    enum Hook : uint16_t {
        FixedStep,
        Frame,
        AfterFrame,
        STEPS,
        Start = STEPS,
        ParentChanged,
        ChildrenChanged,
        Moved,
        Application,
    };
    bool Overrides(Hook hook) const { return hooks & (1 << hook); }
    template <class T>
    static constexpr uint16_t FindHooks();

    SceneObject* owner = nullptr;
    int order = 0;
    uint16_t hooks = 0;
    bool enabled = true, created = false, running = false, started = false, destroyed = false;
    bool waking = false, hasRoutines = false;
    std::array<uint32_t, STEPS> places{};   // in the lists of steps
};

template <class T>
constexpr uint16_t Component::FindHooks() {
    // A hook that T inherits unchanged still has the type of the class that declares it.
    using Own = void (Component::*)();
    using OwnWithFlag = void (Component::*)(bool);
    uint16_t found = 0;
    if (!std::is_same_v<decltype(&T::OnFixedStep), Own>) found |= 1 << FixedStep;
    if (!std::is_same_v<decltype(&T::OnFrame), Own>) found |= 1 << Frame;
    if (!std::is_same_v<decltype(&T::OnAfterFrame), Own>) found |= 1 << AfterFrame;
    if (!std::is_same_v<decltype(&T::OnStart), Own>) found |= 1 << Start;
    if (!std::is_same_v<decltype(&T::OnParentChanged), Own>) found |= 1 << ParentChanged;
    if (!std::is_same_v<decltype(&T::OnChildrenChanged), Own>) found |= 1 << ChildrenChanged;
    if (!std::is_same_v<decltype(&T::OnMoved), Own>) found |= 1 << Moved;
    if (!std::is_same_v<decltype(&T::OnApplicationFocus), OwnWithFlag> ||
        !std::is_same_v<decltype(&T::OnApplicationPause), OwnWithFlag> ||
        !std::is_same_v<decltype(&T::OnApplicationQuit), Own>)
        found |= 1 << Application;
    return found;
}

}   // namespace engine

#include "engine/scene/SceneObject.h"
