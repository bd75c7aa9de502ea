#include "engine/scene/Scene.h"

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace engine {

World& world() {
    // Never destroyed: at the end of the program nothing outlives what it stands on.
    static World& world = *new World;
    return world;
}

// -- Scenes

Scene::Scene(std::string name) : name(std::move(name)), root(new SceneObject("")) {
    root->home = this;
    root->activeInScene = true;
}

SceneObject& Scene::Add(std::string objectName) { return root->AddChild(std::move(objectName)); }

SceneObject* FindLoadedObject(std::string_view name) {
    for (auto& scene : world().Scenes()) {
        if (SceneObject* found = scene->FindObject(name)) return found;
    }
    return world().Persistent().FindObject(name);
}

namespace {

std::map<std::string, World::SceneFunction>& SceneFunctions() {
    static std::map<std::string, World::SceneFunction> functions;
    return functions;
}

}   // namespace

World::World() : persistent(new Scene("persistent")) {
    for (size_t hook = 0; hook < steps.size(); ++hook) steps[hook].hook = hook;
    active = &Create("");
}

World::~World() = default;

void World::RegisterScene(std::string name, SceneFunction function) {
    SceneFunctions()[ToLower(name)] = std::move(function);
}

bool World::HasScene(std::string_view name) { return SceneFunctions().contains(ToLower(name)); }

bool World::Load(std::string_view name, LoadMode mode) { return LoadInBackground(name, mode) != nullptr; }

std::shared_ptr<SceneLoad> World::LoadInBackground(std::string_view name, LoadMode mode, bool letIn) {
    if (!HasScene(name)) {
        LogError("There is no scene \"{}\"; the present one stays", name);
        return nullptr;
    }
    auto load = std::make_shared<SceneLoad>();
    load->name = name;
    load->letIn = letIn;
    load->additive = mode == LoadMode::Additive;
    loads.push_back(load);
    return load;
}

Scene& World::Create(std::string name) {
    scenes.emplace_back(new Scene(std::move(name)));
    return *scenes.back();
}

void World::Unload(Scene& scene) { leaving.push_back(scene); }

void World::UnloadAll() {
    loads.clear();
    while (!scenes.empty()) UnloadNow(*scenes.back());
    UnloadNow(*persistent);
    persistent.reset(new Scene("persistent"));
    active = &Create("");
}

void World::SetActive(Scene& scene) {
    if (active == &scene) return;
    active = &scene;
    OnActiveSceneChanged.Raise(scene);
}

Scene* World::Find(std::string_view name) const {
    std::string searched = ToLower(name);
    auto found =
        std::find_if(scenes.begin(), scenes.end(), [&](auto& scene) { return ToLower(scene->Name()) == searched; });
    return found == scenes.end() ? nullptr : found->get();
}

bool World::BuildScene(const std::string& name, LoadMode mode) {
    std::vector<Scene*> before;
    for (auto& scene : scenes) before.push_back(scene.get());
    if (mode == LoadMode::Single) {
        for (Scene* scene : before) UnloadNow(*scene);
    }
    Scene& scene = Create(name);
    if (mode == LoadMode::Single) SetActive(scene);
    // A half-built scene goes before anything in it wakes up.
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
    if (!build()) {
        if (scenes.empty()) SetActive(Create(""));
        return false;
    }
    OnSceneLoaded.Raise(scene);
    return true;
}

void World::UnloadNow(Scene& scene) {
    if (scene.unloading) return;
    OnSceneUnloaded.Raise(scene);
    scene.unloading = true;
    bool outer = std::exchange(tearingDown, true);
    TearDown(*scene.root);
    tearingDown = outer;
    // Objects that were saved by a hook have moved to another scene; all others end here, after the last hook.
    auto place = std::find_if(scenes.begin(), scenes.end(), [&](auto& held) { return held.get() == &scene; });
    if (place == scenes.end()) return;
    std::unique_ptr<Scene> ended = std::move(*place);
    scenes.erase(place);
    if (active == &scene) active = scenes.empty() ? nullptr : scenes.front().get();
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
    if (!owner->activeInScene) {
        LogWarning("A routine was started on \"{}\", which is hidden: it doesn't run", owner->name);
        return {};
    }
    hasRoutines = true;
    return routines().Start(std::move(routine), this);
}

void Component::StopRoutines() {
    if (std::exchange(hasRoutines, false)) routines().StopOf(*this);
}

void World::Wake(Component& component) {
    SceneObject& object = component.object();
    if (!object.activeInScene || component.destroyed || object.scene().unloading) return;
    if (building > 0 && !component.created) {
        pending.push_back(component);
        return;
    }
    if (!component.created) {
        component.created = true;
        component.OnCreate();
    }
    Start(component);
}

void World::Start(Component& component) {
    if (component.running || !component.enabled || !component.owner->activeInScene || component.destroyed) return;
    component.running = true;
    if (!component.started) {
        if (component.Overrides(Component::Start)) {
            starting.push_back(&component);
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
    if (!component.running) return;
    component.running = false;
    if (!component.started) std::erase(starting, &component);
    for (Steps& list : steps) {
        if (component.Overrides(static_cast<Component::Hook>(list.hook))) list.Remove(component);
    }
    if (!component.owner->activeInScene || component.destroyed) component.StopRoutines();
    component.OnDisable();
}

void World::WakePending() {
    // Everything below the topmost new objects, in hierarchy order.
    std::vector<Ref<Component>> woken;
    auto collect = [&](auto& self, SceneObject& object) -> void {
        object.fresh = false;
        if (!object.activeInScene) return;
        for (auto& component : object.components) {
            if (component->created || component->waking) continue;
            component->waking = true;
            woken.push_back(*component);
        }
        for (auto& child : object.children) self(self, *child);
    };
    std::vector<Ref<Component>> waiting = std::exchange(pending, {});
    for (auto& component : waiting) {
        if (!component || component->created || component->waking) continue;
        SceneObject* top = component->owner;
        while (top->parent && top->parent->fresh) top = top->parent;
        collect(collect, *top);
    }
    for (auto& component : woken) {
        if (!component) continue;
        component->waking = false;
        if (component->created || component->destroyed || !component->owner->activeInScene) continue;
        component->created = true;
        component->OnCreate();
    }
    for (auto& component : woken) {
        if (component) Start(*component);
    }
}

void World::Steps::Add(Component& component) {
    auto& list = byOrder[component.order];
    component.places[hook] = static_cast<uint32_t>(list.size());
    list.push_back(&component);
}

void World::Steps::Remove(Component& component) {
    byOrder[component.order][component.places[hook]] = nullptr;
    ++gaps;
}

template <class Call>
void World::Steps::Run(Call call) {
    if (gaps > 0) {
        gaps = 0;
        for (auto& [order, list] : byOrder) {
            std::erase(list, nullptr);
            for (uint32_t place = 0; place < list.size(); ++place) list[place]->places[hook] = place;
        }
    }
    for (auto& [order, list] : byOrder) {
        // Who comes while this runs has its turn next time.
        for (size_t i = 0, count = list.size(); i < count; ++i) {
            if (list[i] && list[i]->started) call(*list[i]);
        }
    }
}

void World::RunFixedStep() {
    steps[Component::FixedStep].Run([](Component& component) { component.OnFixedStep(); });
}

void World::RunStarts() {
    // A first-frame hook may hide a component whose own is still to come.
    std::vector<Component*> due = std::exchange(starting, {});
    std::stable_sort(due.begin(), due.end(), [](Component* a, Component* b) { return a->order < b->order; });
    for (Component* component : due) {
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
    auto each = [](auto& self, SceneObject& object, auto& call) -> void {
        for (size_t i = 0; i < object.components.size(); ++i) call(*object.components[i]);
        for (size_t i = 0; i < object.children.size(); ++i) self(self, *object.children[i], call);
    };
    auto disable = [this](Component& component) {
        component.destroyed = true;
        Stop(component);
    };
    auto destroy = [](Component& component) {
        if (std::exchange(component.created, false)) component.OnDestroy();
    };
    auto mark = [](auto& self, SceneObject& object) -> void {
        object.destroyed = true;
        for (auto& child : object.children) self(self, *child);
    };
    mark(mark, object);
    each(each, object, disable);
    each(each, object, destroy);
}

void World::RunDestruction() {
    for (size_t i = 0; i < doomedLater.size(); ++i) {
        if (doomedLater[i].object && doomedLater[i].time <= clocks().Time()) doomedLater[i].object->Destroy();
    }
    std::erase_if(doomedLater, [](const Doomed& entry) { return !entry.object || entry.object->IsDestroyed(); });

    // Hooks may ask for more destruction; it belongs to the same moment.
    while (!doomed.empty() || !doomedComponents.empty()) {
        std::vector<std::unique_ptr<SceneObject>> objects;
        std::vector<std::unique_ptr<Component>> components;
        for (auto& component : std::exchange(doomedComponents, {})) {
            if (!component) continue;
            Stop(*component);
            if (std::exchange(component->created, false)) component->OnDestroy();
            auto& siblings = component->owner->components;
            auto place = std::find_if(siblings.begin(), siblings.end(),
                                      [&](auto& held) { return held.get() == component.Get(); });
            components.push_back(std::move(*place));
            siblings.erase(place);
        }
        for (auto& object : std::exchange(doomed, {})) {
            if (!object) continue;
            TearDown(*object);
            objects.push_back(object->Release());
        }
    }

    for (auto& scene : std::exchange(leaving, {})) {
        if (scene) UnloadNow(*scene);
    }
    if (scenes.empty()) Create("");
    if (!active) SetActive(*scenes.front());

    for (auto& load : std::vector(loads)) {
        load->progress = 0.9;
        if (!load->letIn) continue;
        std::erase(loads, load);
        load->failed = !BuildScene(load->name, load->additive ? LoadMode::Additive : LoadMode::Single);
        load->progress = 1;
    }
}

template <class Call>
void World::ForEachComponent(Call call) {
    auto visit = [&](auto& self, SceneObject& object) -> void {
        for (size_t i = 0; i < object.components.size(); ++i) {
            Component& component = *object.components[i];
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
