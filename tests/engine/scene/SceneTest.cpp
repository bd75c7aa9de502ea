#include "engine/scene/Scene.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/canvas/Image.h"
#include "engine/scene/StickyEvent.h"
#include "engine/scene/Template.h"
#include "support/Stage.h"

using namespace engine;
using testing::ElementsAre;

namespace {

std::vector<std::string> heard;

// A component that writes down which of its hooks were called.
struct Witness : Component {
    std::string label;
    std::function<void()> onFrame;
    void Tell(const char* what) { heard.push_back(label + " " + what); }
    void OnCreate() override { Tell("created"); }
    void OnEnable() override { Tell("enabled"); }
    void OnStart() override { Tell("started"); }
    void OnFrame() override {
        Tell("frame");
        if (onFrame) onFrame();
    }
    void OnDisable() override { Tell("disabled"); }
    void OnDestroy() override { Tell("destroyed"); }
};

struct Late : Witness {
    static constexpr int ORDER = 10;
};

struct Counter : Component {
    int frames = 0;
    void OnFrame() override { ++frames; }
};

struct LateCounter : Counter {
    static constexpr int ORDER = 1;
};

Witness& AddWitness(SceneObject& object, std::string label) {
    return object.Add<Witness>([&](Witness& witness) { witness.label = std::move(label); });
}

std::vector<std::string> Told() { return std::exchange(heard, {}); }

class Scenes : public Stage {
protected:
    Scenes() { heard.clear(); }
};

}   // namespace

TEST_F(Scenes, HooksRunInOrderOfTheHierarchyOnceEverythingIsBuilt) {
    {
        BuildScope building;
        SceneObject& top = scene.Add("top");
        SceneObject& child = top.AddChild("child");
        AddWitness(child, "child");
        AddWitness(top, "top");
        EXPECT_TRUE(heard.empty());
    }
    EXPECT_THAT(Told(), ElementsAre("top created", "child created", "top enabled", "child enabled"));
    Frame();
    EXPECT_THAT(Told(), ElementsAre("top started", "child started", "top frame", "child frame"));
}

TEST_F(Scenes, HiddenObjectsAreCreatedWhenFirstShownAndDoNothingWhileHidden) {
    SceneObject& object = scene.Add("object");
    object.SetActive(false);
    AddWitness(object, "a");
    Frame();
    EXPECT_TRUE(Told().empty());
    object.SetActive(true);
    Frame();
    object.SetActive(false);
    Frame();
    EXPECT_THAT(Told(), ElementsAre("a created", "a enabled", "a started", "a frame", "a disabled"));
}

TEST_F(Scenes, WhatIsDestroyedLivesToTheEndOfTheFrameAndReferencesThenReadNull) {
    SceneObject& object = scene.Add("object");
    SceneObject& child = object.AddChild("child");
    AddWitness(child, "a");
    Ref<SceneObject> ref = child;
    Told();
    object.Destroy();
    EXPECT_TRUE(ref);
    Frame();
    EXPECT_FALSE(ref);
    EXPECT_THAT(Told(), ElementsAre("a started", "a frame", "a disabled", "a destroyed"));
}

TEST_F(Scenes, OrderBeatsAgeAndNewcomersWaitForTheNextFrame) {
    SceneObject& object = scene.Add("object");
    object.Add<Late>([](Late& late) { late.label = "late"; });
    Witness& early = AddWitness(object, "early");
    bool added = false;
    early.onFrame = [&] {
        if (!std::exchange(added, true)) AddWitness(object, "new");
    };
    Told();
    Frame();
    EXPECT_THAT(Told(), ElementsAre("early started", "late started", "early frame", "new created", "new enabled",
                                    "late frame"));
}

TEST_F(Scenes, NewcomersWaitForTheNextFrameWhateverTheirOrder) {
    Counter *same = nullptr, *late = nullptr;
    AddWitness(scene.Add("first"), "first").onFrame = [&] {
        if (late) return;
        same = &scene.Add("same").Add<Counter>();
        late = &scene.Add("late").Add<LateCounter>();
    };
    Frame();
    EXPECT_EQ(same->frames, 0);
    EXPECT_EQ(late->frames, 0);
    Frame();
    EXPECT_EQ(same->frames, 1);
    EXPECT_EQ(late->frames, 1);
}

TEST_F(Scenes, ReparentingKeepsThePlaceInTheWorld) {
    SceneObject& parent = scene.Add("parent");
    parent.SetPosition({10, 0, 0});
    parent.SetScale(2);
    SceneObject& object = scene.Add("object");
    object.SetPosition({4, 2, 0});
    object.SetParent(&parent);
    EXPECT_NEAR(object.WorldPosition().x, 4, 1e-5);
    EXPECT_NEAR(object.Position().x, -3, 1e-5);
    object.SetParent(nullptr, Place::Drop);
    EXPECT_NEAR(object.WorldPosition().x, -3, 1e-5);
    LogWatch log;
    parent.SetParent(&parent.AddChild("child"));
    EXPECT_EQ(log.Errors(), 1);
}

TEST_F(Scenes, WhatHasShrunkToNothingKeepsItsPlace) {
    SceneObject &parent = scene.Add("parent"), &object = scene.Add("object"), &nothing = scene.Add("nothing");
    parent.SetPosition({10, 0, 0});
    nothing.SetScale(0);
    object.SetPosition({4, 2, 0});
    object.SetScale(0);
    object.SetParent(&parent);
    EXPECT_EQ(object.Position(), glm::vec3(-6, 2, 0));
    object.SetScale(1);
    object.SetParent(&nothing);
    object.SetWorldPosition({1, 2, 3});
    EXPECT_EQ(object.Position(), glm::vec3(-6, 2, 0)) << "all places in there are one";
}

TEST_F(Scenes, ThereIsAlwaysAnActiveOne) {
    std::vector<std::string> active;
    ScopedConnection connection =
        world().OnActiveSceneChanged.Connect([&](Scene& now) { active.push_back(now.Name()); });
    world().SetActive(scene);
    world().Create("other");
    world().Unload(scene);
    Frame();
    EXPECT_THAT(active, ElementsAre("test", "other"));
    struct Leaver : Component {
        void OnDestroy() override { EXPECT_EQ(world().Active().Name(), ""); }
    };
    world().Persistent().Add("leaver").Add<Leaver>();
    world().UnloadAll();
}

TEST_F(Scenes, LoadingReplacesAllButWhatIsKept) {
    static bool alone;
    struct Leaver : Component {
        void OnDestroy() override { alone = !scene().IsUnloading(); }
    };
    SceneStandIn following("Next", [](Scene& next) { AddWitness(next.Add("new"), "new"); });
    Ref<SceneObject> kept = scene.Add("kept"), left = scene.Add("left");
    kept->KeepAcrossScenes();
    left->Add<Leaver>();
    alone = true;

    auto load = world().LoadInBackground("next", LoadMode::Single, false);
    Frame();
    EXPECT_EQ(load->Progress(), 0.9);
    EXPECT_TRUE(left);
    load->LetIn();
    Frame();
    EXPECT_TRUE(load->IsDone());
    EXPECT_TRUE(kept);
    EXPECT_FALSE(left);
    EXPECT_FALSE(alone);
    EXPECT_EQ(world().Active().Name(), "next");
    EXPECT_NE(FindLoadedObject("new"), nullptr);

    LogWatch log;
    EXPECT_FALSE(world().Load("nowhere"));
    EXPECT_EQ(log.Errors(), 1);
}

TEST_F(Scenes, WhatHasHappenedIsToldToLateListenersUntilTheSceneGoes) {
    StickyEvent<int> ready;
    SceneObject& listener = scene.Add("listener");
    int sum = 0;
    auto add = [&](int value) { sum += value; };
    world().SetActive(scene);
    ready.Connect(&listener, add);
    ready.Raise(2);
    ready.Connect(&listener, add);
    EXPECT_EQ(sum, 4);
    world().Unload(scene);
    Frame();
    EXPECT_FALSE(ready.HasHappened());
}

TEST_F(Scenes, AHiddenCopyOfATemplateWakesWhenItIsShown) {
    Template panel("panel", [](SceneObject& parent) -> SceneObject& {
        return parent.AddChild("panel").Add<Witness>([](Witness& witness) { witness.label = "panel"; }).object();
    });
    heard.clear();
    SceneObject& made = panel.MakeHidden(scene.Add("layer"));
    Frame();
    EXPECT_FALSE(made.IsActive());
    EXPECT_THAT(heard, ElementsAre());
    made.SetActive(true);
    EXPECT_THAT(heard, ElementsAre("panel created", "panel enabled"));
}

TEST_F(Scenes, AMissingTemplateIsSeenAndToldOnce) {
    LogWatch log;
    for (int i = 0; i < 2; ++i)
        EXPECT_TRUE(Template::Find("UI/nowhere").Make(scene.Add("panel")).Get<Image>()) << "something to look at";
    EXPECT_EQ(log.Count("no template \"UI/nowhere\""), 1);
    EXPECT_FALSE(Template::Has("ui/Nowhere")) << "it is missing as before";
}
