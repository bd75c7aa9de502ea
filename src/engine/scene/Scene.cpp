/*
 * Keeps the loaded scenes and drives the life of their components. Wake creates a component and
 * Start enters it in the lists of steps, which the Run methods walk in each frame; Stop and End
 * undo this in reverse. While a build scope is open, new components are held in `pending` until
 * WakePending runs their hooks together. Destruction, unloading and loading are mostly just
 * queued, and RunDestruction carries them out in that order. Hooks may change nearly everything
 * here, so lists are swapped out, copied or walked by index before hooks are called.
 */
#include "engine/scene/Scene.h"

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/base/Registrations.h"
#include "engine/base/Text.h"
#include "engine/scene/SceneNames.h"

namespace engine {

World& world() {
    // The world is never destroyed, so that objects which live until the program's end can still use it.
    static World& world = *new World;
    return world;
}

// -- Scenes

Scene::Scene(std::string name) : name(std::move(name)), root(new SceneObject("")) {
    root->home = this;
    root->activeInScene = true;
}

SceneObject& Scene::Add(std::string objectName) { return root->AddChild(std::move(objectName)); }

// Searches the scenes in the order they were made and the persistent one last; the first object of
// that name wins.
SceneObject* FindLoadedObject(std::string_view name) {
    for (auto& scene : world().Scenes()) {
        if (SceneObject* found = scene->FindObject(name)) return found;
    }
    return world().Persistent().FindObject(name);
}

namespace {

std::map<std::string, World::SceneFunction>& SceneFunctions() {
    // A static inside the function exists as soon as it is first used, so scenes can be registered
    // by static objects of other files, whatever the order of their initialisation. The keys are
    // in lower case.
    static std::map<std::string, World::SceneFunction> functions;
    return functions;
}

}   // namespace

std::vector<std::string> SceneNames() {
    std::vector<std::string> names;
    for (const auto& [name, function] : SceneFunctions()) names.push_back(name);
    return names;
}

World::World() : persistent(new Scene("persistent")) {
    // Each list's index is also its value in Component::Hook; Start and Stop rely on that when
    // they ask Overrides.
    for (size_t hook = 0; hook < steps.size(); ++hook) steps[hook].hook = hook;
    active = &Create("");
}

World::~World() = default;

World::SceneFunction World::RegisterScene(std::string name, SceneFunction function) {
    return std::exchange(SceneFunctions()[ToLower(name)], std::move(function));
}

RegisterScene::RegisterScene(std::string name, World::SceneFunction function) {
    if (World::HasScene(name)) {
        NoteRegisteredTwice("scene", name);
    } else {
        World::RegisterScene(std::move(name), std::move(function));
    }
}

bool World::HasScene(std::string_view name) {
    auto found = SceneFunctions().find(ToLower(name));
    // A name with an empty function counts as absent. Registering the empty answer of an earlier
    // RegisterScene call therefore takes the scene away again.
    return found != SceneFunctions().end() && found->second;
}

// True means that the load is queued, not that the scene has been built.
bool World::Load(std::string_view name, LoadMode mode) { return LoadInBackground(name, mode) != nullptr; }

std::shared_ptr<SceneLoad> World::LoadInBackground(std::string_view name, LoadMode mode, bool letIn) {
    if (!HasScene(name)) {
        LogError("There is no scene \"{}\"; the present one stays", name);
        return nullptr;
    }
    auto load = std::make_shared<SceneLoad>();
    load->name = name;
    load->mode = mode;
    load->letIn = letIn;
    loads.push_back(load);
    return load;
}

Scene& World::Create(std::string name) {
    scenes.emplace_back(new Scene(std::move(name)));
    return *scenes.back();
}

void World::Unload(Scene& scene) {
    // The persistent scene is passed over silently. A scene may be queued twice, as RunDestruction
    // skips references that have become empty.
    if (&scene != persistent.get()) leaving.push_back(scene);
}

void World::UnloadAll() {
    loads.clear();
    auto unloadScenes = [this] {
        // The number of rounds is fixed at the start, because unloading the last scene creates an
        // empty one in its place; a loop until the list is empty would not end.
        for (size_t i = scenes.size(); i > 0; --i) UnloadNow(*scenes.front());
    };
    unloadScenes();
    UnloadNow(*persistent);
    // UnloadNow only takes down the persistent scene's objects, since it isn't in `scenes`. The
    // scene itself is freed here.
    persistent.reset(new Scene("persistent"));
    unloadScenes();   // once more, since components may have added objects to the new empty scene as they ended
}

void World::SetActive(Scene& scene) {
    if (active == &scene) return;
    // Set before the event, so that listeners who ask for Active() get the new scene.
    active = &scene;
    OnActiveSceneChanged.Raise(scene);
}

Scene* World::Find(std::string_view name) const {
    std::string searched = ToLower(name);
    // The persistent scene is not searched. Of several scenes with the same name, the earliest
    // made is found.
    auto found =
        std::find_if(scenes.begin(), scenes.end(), [&](auto& scene) { return ToLower(scene->Name()) == searched; });
    return found == scenes.end() ? nullptr : found->get();
}

bool World::BuildScene(const std::string& name, LoadMode mode) {
    std::vector<Scene*> before;
    for (auto& scene : scenes) before.push_back(scene.get());
    Scene& scene = Create(name);
    if (mode == LoadMode::Single) {
        for (Scene* old : before) UnloadNow(*old);
        SetActive(scene);
    }
    // If the scene function throws, the half-built scene is removed before any hook in it runs.
    auto build = [&] {
        BuildScope building;
        try {
            SceneFunctions().at(ToLower(name))(scene);
            return true;
        } catch (const std::exception& exception) {
            LogError("The scene \"{}\" can't be built: {}", name, exception.what());
            UnloadNow(scene);
            return false;
        }
    };
    // The build scope ends inside `build`, which wakes the new components, so OnSceneLoaded comes
    // after their OnCreate and OnEnable.
    if (!build()) return false;
    OnSceneLoaded.Raise(scene);
    return true;
}

void World::UnloadNow(Scene& scene) {
    // Hooks that run during the teardown may ask for the same scene again; the flag makes that
    // call do nothing.
    if (scene.unloading) return;
    OnSceneUnloaded.Raise(scene);
    scene.unloading = true;
    // The former value is put back, so that a scene unloaded from within another's teardown
    // doesn't clear the flag too early.
    bool outer = std::exchange(tearingDown, true);
    TearDown(*scene.root);
    tearingDown = outer;
    auto place = std::find_if(scenes.begin(), scenes.end(), [&](auto& held) { return held.get() == &scene; });
    if (place == scenes.end()) return;
    // Held until the function returns: the scene and its objects are freed after the list is whole
    // and another scene is active.
    std::unique_ptr<Scene> ended = std::move(*place);
    scenes.erase(place);
    // There always is an active scene, also for the last hooks of this one's objects.
    if (active == &scene) SetActive(scenes.empty() ? Create("") : *scenes.back());
}

// -- Components

Scene& Component::scene() const { return owner->scene(); }

void Component::SetEnabled(bool value) {
    if (enabled == value) return;
    enabled = value;
    if (value) {
        world().Wake(*this);
    } else {
        world().Stop(*this);
    }
}

RoutineHandle Component::StartRoutine(Routine routine) {
    // A component that is marked as destroyed but still running may start routines, because Stop
    // will end them. Once it has stopped, as in its OnDisable and OnDestroy, nothing would, so the
    // routine is refused.
    bool isEnding = destroyed && !running;
    if (!owner->activeInScene || isEnding) {
        LogWarning("A routine was started on \"{}\", which is hidden or destroyed: it doesn't run", owner->name);
        return {};
    }
    // Set before the start, since the routine's first part runs within that call and may hide the
    // object; StopRoutines would otherwise pass over it.
    hasRoutines = true;
    return routines().Start(std::move(routine), this);
}

void Component::StopRoutines() {
    if (std::exchange(hasRoutines, false)) routines().StopOf(*this);
}

void World::Wake(Component& component) {
    SceneObject& object = component.object();
    if (!object.activeInScene || component.destroyed || object.ended) return;
    // Only creation waits for the end of the building. A component that was created earlier starts
    // at once, even inside a build scope.
    if (building > 0 && !component.created) {
        pending.push_back(component);
        return;
    }
    if (!component.created) {
        // Set before the hook, so that a component which switches itself off and on in OnCreate
        // isn't created twice. Disabled components get OnCreate as well; it is Start that turns
        // them away.
        component.created = true;
        component.OnCreate();
    }
    Start(component);
}

void World::Start(Component& component) {
    if (component.running || !component.enabled || !component.owner->activeInScene || component.destroyed) return;
    component.running = true;
    // Steps::Run passes over components that haven't started, so one that overrides OnStart gets
    // no step before RunStarts has called it. It may be queued twice if it is switched off and on
    // before that.
    if (!component.started) {
        if (component.Overrides(Component::Start)) {
            starting.push_back(component);
        } else {
            component.started = true;
        }
    }
    for (Steps& list : steps) {
        if (component.Overrides(static_cast<Component::Hook>(list.hook))) list.Add(component);
    }
    component.OnEnable();
}

void World::Stop(Component& component) {
    if (std::exchange(component.running, false)) {
        // Removal comes before OnDisable: if the hook enables the component again, Start gives it
        // a new place, which a later removal would wipe out.
        for (Steps& list : steps) {
            if (component.Overrides(static_cast<Component::Hook>(list.hook))) list.Remove(component);
        }
        component.OnDisable();
    }
    // A component that is only disabled keeps its routines, until its object is hidden.
    if (!component.owner->activeInScene || component.destroyed) component.StopRoutines();
}

void World::End(Component& component) {
    // A component that never got OnCreate gets no OnDestroy either, and the exchange keeps it from
    // running twice.
    if (std::exchange(component.created, false)) component.OnDestroy();
}

void World::WakePending() {
    // Everything below the topmost new objects, in hierarchy order.
    uint32_t number = buildings++;
    std::vector<Ref<Component>> woken;
    auto collect = [&](auto& self, SceneObject& object) -> void {
        if (!object.activeInScene || object.ended) return;
        for (auto& component : object.components) {
            // The mark keeps a component from being listed twice, also by a build scope that a
            // hook opens before this one's turn has come.
            if (component->created || component->waking) continue;
            component->waking = true;
            woken.push_back(*component);
        }
        for (auto& child : object.children) self(self, *child);
    };
    std::vector<Ref<Component>> waiting = std::exchange(pending, {});
    for (auto& component : waiting) {
        if (!component || component->created || component->waking) continue;
        // Climbs to the topmost object built in this scope. If a child's component b was queued
        // before its parent's a, the climb from b reaches the parent and lists a, then b; a's own
        // entry is then skipped.
        SceneObject* top = component->owner;
        while (top->parent && top->parent->building == number) top = top->parent;
        collect(collect, *top);
    }
    for (auto& component : woken) {
        if (!component) continue;
        component->waking = false;
        // Earlier hooks may have created, destroyed or hidden this one. If hidden, it stays
        // uncreated, and a later Wake can still create it.
        if (component->created || component->destroyed || !component->owner->activeInScene) continue;
        component->created = true;
        component->OnCreate();
    }
    // A second pass, so that OnEnable finds all the others past their OnCreate.
    for (auto& component : woken) {
        if (component) Start(*component);
    }
}

void World::Steps::Add(Component& component) {
    auto& components = byOrder[component.order].components;
    // The place is remembered so that Remove needs no search.
    component.places[hook] = static_cast<uint32_t>(components.size());
    components.push_back(&component);
}

void World::Steps::Remove(Component& component) {
    // Leaves a gap instead of erasing, because Run may be walking this list and the places of the
    // others must stay right.
    byOrder[component.order].components[component.places[hook]] = nullptr;
    hasGaps = true;
}

template <class Call>
void World::Steps::Run(Call call) {
    // Gaps are closed only here, before the first call: [a, null, c] becomes [a, c], and the place
    // of c goes from 2 to 1. Removals during the calls set the flag anew for the next run.
    bool isSwept = std::exchange(hasGaps, false);
    for (auto& [order, list] : byOrder) {
        if (isSwept) {
            std::erase(list.components, nullptr);
            for (uint32_t place = 0; place < list.components.size(); ++place)
                list.components[place]->places[hook] = place;
        }
        list.due = list.components.size();   // components that are added meanwhile have their turn next time
    }
    // `due` is set for all orders before the first call. A component that is added meanwhile lies
    // beyond it, and an order that is new to the map has a `due` of 0.
    for (auto& [order, list] : byOrder) {
        for (size_t i = 0; i < list.due; ++i) {
            Component* component = list.components[i];
            if (component && component->started) call(*component);
        }
    }
}

void World::RunFixedStep() {
    steps[Component::FixedStep].Run([](Component& component) { component.OnFixedStep(); });
}

void World::RunStarts() {
    std::vector<Ref<Component>> due = std::exchange(starting, {});
    // Empty references must go first, because the sort reads the order of each component. The sort
    // is stable, so those of equal order start in the order they were enabled.
    std::erase_if(due, [](auto& component) { return !component; });
    std::ranges::stable_sort(due, {}, [](auto& component) { return component->order; });
    // Hooks may hide components whose OnStart is still to come, and show them again.
    for (auto& component : due) {
        if (component->running && !component->started) {
            component->started = true;
            component->OnStart();
        }
    }
}

void World::RunFrame() {
    steps[Component::Frame].Run([](Component& component) { component.OnFrame(); });
}

void World::RunAfterFrame() {
    steps[Component::AfterFrame].Run([](Component& component) { component.OnAfterFrame(); });
}

void World::TearDown(SceneObject& object) {
    // The components are listed first, so that all of them end whatever their hooks do to the objects.
    std::vector<Component*> going;
    auto end = [&](auto& self, SceneObject& object) -> void {
        object.destroyed = object.ended = true;
        for (auto& component : object.components) going.push_back(component.get());
        for (auto& child : object.children) self(self, *child);
    };
    // The whole tree is marked before any hook runs, so that Wake refuses its components from then
    // on.
    end(end, object);
    for (Component* component : going) {
        component->destroyed = true;
        Stop(*component);
    }
    // OnDestroy begins only when every component has been stopped, so no OnDisable meets a
    // neighbour that has already had its OnDestroy. Nothing is freed here; the callers do that,
    // which keeps the plain pointers valid.
    for (Component* component : going) End(*component);
}

void World::RunDestruction() {
    for (size_t i = 0; i < doomedLater.size(); ++i) {
        if (doomedLater[i].object && doomedLater[i].time <= clocks().Time()) doomedLater[i].object->Destroy();
    }
    std::erase_if(doomedLater, [](const Doomed& entry) { return !entry.object || entry.object->IsDestroyed(); });

    // Hooks may ask for more destruction; that is done here, too.
    while (!doomed.empty() || !doomedComponents.empty()) {
        // Each batch is swapped out, so that requests made by its hooks gather in a fresh list for
        // the next round of the loop.
        for (auto& component : std::exchange(doomedComponents, {})) {
            if (!component) continue;
            Stop(*component);
            End(*component);
            auto& siblings = component->owner->components;
            auto place = std::ranges::find(siblings, component.Get(), [](auto& held) { return held.get(); });
            std::unique_ptr<Component> ended = std::move(*place);   // freed when the list is whole again
            siblings.erase(place);
        }
        for (auto& object : std::exchange(doomed, {})) {
            if (!object) continue;
            TearDown(*object);
            // The parent is noted before the release, as the object can't be asked for it
            // afterwards. There is always one, since even top objects hang below their scene's
            // root.
            SceneObject& left = *object->parent;
            object->Release();
            left.NotifyChildrenChanged();
        }
    }

    for (auto& scene : std::exchange(leaving, {})) {
        if (scene) UnloadNow(*scene);
    }
    // Walks a copy, because entries are erased and scene functions may queue further loads, which
    // wait for the next call. A load that isn't let in stays queued at 0.9.
    for (auto& load : std::vector(loads)) {
        load->progress = 0.9;
        if (!load->letIn) continue;
        std::erase(loads, load);
        load->failed = !BuildScene(load->name, load->mode);
        // Set after a failure too, so that whoever waits for IsDone() goes on.
        load->progress = 1;
    }
}

template <class Call>
void World::ForEachComponent(Call call) {
    auto visit = [&](auto& self, SceneObject& object) -> void {
        for (size_t i = 0; i < object.components.size(); ++i) {
            Component& component = *object.components[i];
            // Disabled components are told as well, as long as they were created. One bit stands
            // for all three application hooks, so a component that overrides just one of them is
            // called for each, and the others do nothing.
            if (component.created && component.Overrides(Component::Application)) call(component);
        }
        for (size_t i = 0; i < object.children.size(); ++i) self(self, *object.children[i]);
    };
    for (size_t i = 0; i < scenes.size(); ++i) visit(visit, *scenes[i]->root);
    visit(visit, *persistent->root);
}

void World::SendFocus(bool hasFocus) {
    ForEachComponent([=](Component& component) { component.OnApplicationFocus(hasFocus); });
}

void World::SendPause(bool paused) {
    ForEachComponent([=](Component& component) { component.OnApplicationPause(paused); });
}

void World::SendQuit() {
    ForEachComponent([](Component& component) { component.OnApplicationQuit(); });
}

}   // namespace engine
