#pragma once

#include <cxxabi.h>

#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace game {

// The full name of a component's type, as its object and the log show it.
template <class T>
std::string TypeName() {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(typeid(T).name(), nullptr, nullptr, &status),
                                                std::free);
    std::string full = name ? name.get() : typeid(T).name();
    return full.starts_with("game::") ? full.substr(6) : full;
}

// A component that is made when somebody first asks for it, on an object of its own in the active scene. It dies with
// that scene, and is made anew on the next access.
template <class T>
class PerfectSingleton : public engine::Component {
public:
    // While a scene is taken down, the old instance answers until the end: a new one would belong to the dying scene.
    static T& instance() {
        T* found = TryGetInstanceIfExists();
        return found ? *found : Create();
    }
    static T* TryGetInstanceIfExists() { return _instance.Get(); }

    // Derived types that override this hook call it first.
    void OnStart() override {
        if (_instance.Get() == this) return;
        engine::LogError("Singleton already exists: {}", object().name);
        Destroy(*this);
    }

    // --- For tests and tools

    // For a derived type's OnDestroy: forgets the instance, so that the next access makes a new one. False when another
    // component is the instance.
    static bool TryHandleOnDestroyInstance(const T* ifInst) {
        if (engine::world().IsTearingDown() || !(_instance == ifInst)) return false;
        _instance = nullptr;
        return true;
    }

private:
    static T& Create() {
        engine::SceneObject& home = engine::world().Active().Add("| " + TypeName<T>() + " |");
        T* made = nullptr;
        // The component is registered before its hooks run, so that they find it.
        home.Add<T>([&](T& component) { _instance = made = &component; });
        return *made;
    }

    static inline engine::Ref<T> _instance;
};

// A component that stands in a scene and can be reached from everywhere. The newest component counts. With
// `isPersistant` the first one counts: it survives scene loads, and later ones destroy their own object.
template <class T>
class Singleton : public engine::Component {
public:
    static T* instance() { return _instance.Get(); }
    void DestroySingulation() { object().Destroy(); }

    bool isPersistant = false;

    // Derived types that override these hooks call them.
    void OnCreate() override {
        if (isPersistant && _instance) {
            object().Destroy();
        } else {
            _instance = static_cast<T*>(this);
        }
        if (isPersistant) object().KeepAcrossScenes();
    }
    void OnDestroy() override { DestroyInstanceIfThis(static_cast<T*>(this)); }

protected:
    static void DestroyInstanceIfThis(const T* whichObject) {
        if (_instance == whichObject) _instance = nullptr;
    }

private:
    static inline engine::Ref<T> _instance;
};

}   // namespace game

namespace Pellam {

// A component that stands in a scene and is searched for when somebody asks. Duplicates destroy their own object.
template <class T>
class Singleton : public engine::Component {
public:
    static T* Instance() {
        if (!instance_) instance_ = engine::FindLoaded<T>();
        if (!instance_) engine::LogInfo("No Instance Available: {}", game::TypeName<T>());
        return instance_.Get();
    }

protected:
    // The derived type calls these functions from its own hooks.
    void RegisterInstance() {
        if (instance_ && instance_.Get() != this) {
            engine::LogInfo("Destroying Duplicate Singleton -> {}", game::TypeName<T>());
            object().Destroy();
        } else {
            instance_ = static_cast<T*>(this);
        }
    }
    void UnregisterInstance() {
        if (instance_.Get() == this) instance_ = nullptr;
    }

private:
    static inline engine::Ref<T> instance_;
};

}   // namespace Pellam
