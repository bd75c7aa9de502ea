#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lock.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A set of objects that come and go together.
class Scene : public Mortal {
public:
    const std::string& Name() const { return name; }

    SceneObject& Add(std::string objectName);
    // The objects at the top.
    const std::vector<std::unique_ptr<SceneObject>>& Objects() const { return root->children; }

    // True while the scene is taken down: objects that are destroyed now go with their scene, not alone.
    bool IsUnloading() const { return unloading; }

    template <class T>
    T* Find(Inactive inactive = Inactive::Skip) const {
        return root->GetInChildren<T>(inactive);
    }
    SceneObject* FindObject(std::string_view objectName) const { return root->FindDescendant(objectName); }

    // Keeps a hold until the scene goes.
    void Keep(Lock::Hold hold) { kept.push_back(std::move(hold)); }

private:
    friend class SceneObject;
    friend class World;
    explicit Scene(std::string name);

    std::string name;
    std::unique_ptr<SceneObject> root;
    std::vector<Lock::Hold> kept;
    bool unloading = false;
};

enum class LoadMode { Single, Additive };

// A scene that is loaded in the background.
class SceneLoad {
public:
    double Progress() const { return progress; }   // stays at 0.9 until the scene may come in
    bool IsDone() const { return progress >= 1; }
    bool HasFailed() const { return failed; }   // the scene's function threw, and an empty scene is there instead
    void LetIn() { letIn = true; }

private:
    friend class World;
    std::string name;
    LoadMode mode = LoadMode::Single;
    double progress = 0;
    bool letIn = true, failed = false;
};

// All loaded scenes, and what happens to their objects in a frame.
class World {
public:
    // Raised when the scene's objects have been created; before they are destroyed; and with the new active scene.
    Event<Scene&> OnSceneLoaded;
    Event<Scene&> OnSceneUnloaded;
    Event<Scene&> OnActiveSceneChanged;

    World();
    ~World();

    // Scenes are functions that put objects into them; names ignore case. Answers the function that had this name
    // before, or none.
    using SceneFunction = std::function<void(Scene&)>;
    static SceneFunction RegisterScene(std::string name, SceneFunction function);
    static bool HasScene(std::string_view name);

    // The scene is there from the next frame on. An unknown name is logged and answers false.
    bool Load(std::string_view name, LoadMode mode = LoadMode::Single);
    std::shared_ptr<SceneLoad> LoadInBackground(std::string_view name, LoadMode mode = LoadMode::Single,
                                                bool letIn = true);
    Scene& Create(std::string name);   // makes an empty scene at once
    void Unload(Scene& scene);         // removes the scene at the end of the frame
    void UnloadAll();                  // removes all scenes at once, when the program or a test ends

    Scene& Active() const { return *active; }
    void SetActive(Scene& scene);
    Scene* Find(std::string_view name) const;
    const std::vector<std::unique_ptr<Scene>>& Scenes() const { return scenes; }
    Scene& Persistent() const { return *persistent; }   // the scene of objects that survive scene loads

    // Whether a scene is being taken down at this moment.
    bool IsTearingDown() const { return tearingDown; }

    // The steps of a frame, in the order of the loop.
    void RunFixedStep();
    void RunStarts();
    void RunFrame();
    void RunAfterFrame();
    void RunDestruction();   // also makes the scene changes that were asked for

    void SendFocus(bool hasFocus);
    void SendPause(bool paused);
    void SendQuit();

private:
    friend class SceneObject;
    friend class Component;
    friend class BuildScope;
    friend void Destroy(Component&);

    struct Steps {
        struct List {
            std::vector<Component*> components;
            size_t due = 0;   // how many of the components have their turn
        };
        std::map<int, List> byOrder;
        bool hasGaps = false;
        size_t hook;
        void Add(Component& component);
        void Remove(Component& component);
        template <class Call>
        void Run(Call call);
    };
    struct Doomed {
        Ref<SceneObject> object;
        double time;
    };

    void Wake(Component& component);
    void WakePending();
    void Start(Component& component);   // the component's steps begin
    void Stop(Component& component);
    void End(Component& component);   // runs the component's last hook
    void TearDown(SceneObject& object);
    bool BuildScene(const std::string& name, LoadMode mode);   // false if the scene's function threw
    void UnloadNow(Scene& scene);
    template <class Call>
    void ForEachComponent(Call call);

    std::vector<std::unique_ptr<Scene>> scenes;
    std::unique_ptr<Scene> persistent;
    Scene* active = nullptr;
    std::array<Steps, Component::STEPS> steps;
    std::vector<Ref<Component>> pending;   // components that are created, but wait until the building is done
    std::vector<Ref<Component>> starting;
    std::vector<Ref<SceneObject>> doomed;
    std::vector<Doomed> doomedLater;
    std::vector<Ref<Component>> doomedComponents;
    std::vector<Ref<Scene>> leaving;
    std::vector<std::shared_ptr<SceneLoad>> loads;
    int building = 0;
    uint32_t buildings = 1;   // how many build scopes there were, the present one included
    bool tearingDown = false;
};

World& world();

// While a build scope lives, the hooks of new components wait. At its end they run in hierarchy order, and find every
// field set and every neighbour there. Templates and scene functions run inside a build scope.
class BuildScope {
public:
    BuildScope() { ++world().building; }
    ~BuildScope() {
        if (--world().building == 0) world().WakePending();
    }
    BuildScope(const BuildScope&) = delete;
};

// Registers a scene at the start of the program: `static RegisterScene main("main", BuildMain);`
struct RegisterScene {
    RegisterScene(std::string name, World::SceneFunction function);   // a name that is taken stops the start
};

// Look-ups in everything that is loaded, in hierarchy order.
template <class T>
T* FindLoaded(Inactive inactive = Inactive::Skip) {
    for (auto& scene : world().Scenes()) {
        if (T* found = scene->Find<T>(inactive)) return found;
    }
    return world().Persistent().Find<T>(inactive);
}
SceneObject* FindLoadedObject(std::string_view name);

}   // namespace engine
