#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/motion/Tween.h"
#include "support/Stage.h"

using namespace engine;

namespace {

Random dice;
std::vector<Ref<SceneObject>> everything;
Event<> happened;
int alive = 0;

SceneObject* Any() {
    std::erase_if(everything, [](auto& object) { return !object; });
    return everything.empty() ? nullptr : dice.Pick(everything).Get();
}

void Upset();

// Does to the scene whatever the dice say, from within each of its hooks, and notices hooks that come out of turn.
class Troublemaker : public Component {
public:
    ~Troublemaker() override { EXPECT_FALSE(isCreated) << "freed without having been destroyed"; }

    void OnCreate() override {
        EXPECT_FALSE(std::exchange(isCreated, true));
        ++alive;
        happened.Connect(this, [this] {
            if (isCreated) Act(false);   // others that go with it may still turn to it afterwards
        });
        Act();
    }
    void OnEnable() override {
        EXPECT_TRUE(isCreated && !std::exchange(isOn, true));
        Act();
    }
    void OnStart() override { Act(); }
    void OnFixedStep() override { Act(); }
    void OnFrame() override { Act(); }
    void OnAfterFrame() override { Act(); }
    void OnDisable() override {
        EXPECT_TRUE(isCreated && std::exchange(isOn, false));
        Upset();
    }
    void OnDestroy() override {
        EXPECT_TRUE(isCreated && !isOn);
        --alive;
        Upset();
        isCreated = false;
    }
    void OnParentChanged() override { Upset(); }
    void OnChildrenChanged() override { Upset(); }
    void OnApplicationPause(bool) override { Act(); }

    Routine Wait() {
        struct Guard {
            Troublemaker& self;
            ~Guard() { self.Act(false); }
        } guard{*this};
        for (int i = dice.Range(0, 4); i > 0; --i) {
            Act();
            if (dice.Chance(0.3)) co_await Duration::Seconds(dice.Range(0.0, 0.1));
            if (dice.Chance(0.3)) co_await Until{[this] { return Act(false), dice.Chance(0.5); }};
            if (dice.Chance(0.3)) co_await EndOfFrame();
            if (dice.Chance(0.2)) co_await Wait();
            co_await NextFrame();
        }
    }

private:
    void Act(bool isOnStage = true) {
        EXPECT_TRUE(isCreated) << "called before its creation or after its end";
        if (isOnStage) EXPECT_EQ(isOn, IsActive());
        Upset();
    }
    bool isCreated = false, isOn = false;
};

void Upset() {
    static int depth = 0;
    if (!dice.Chance(0.25) || depth > 6) return;
    ++depth;
    SceneObject *object = Any(), *other = Any();
    Troublemaker* trouble = object ? object->Get<Troublemaker>() : nullptr;
    switch (object ? dice.Range(0, 24) : 100) {
        case 0: object->Destroy(); break;
        case 1: object->Destroy(Duration::Seconds(0.05)); break;
        case 2:
        case 3: object->SetActive(!object->IsActive()); break;
        case 4:
        case 5:
            if (trouble) trouble->SetEnabled(!trouble->IsEnabled());
            break;
        case 6:
        case 7: object->SetParent(other, dice.Chance(0.5) ? Place::Keep : Place::Drop); break;
        case 8: object->SetSiblingIndex(size_t(dice.Range(0, 4))); break;
        case 9:
        case 10:
        case 11:
            if (everything.size() < 60)
                everything.push_back(object->AddChild("child")), everything.back()->Add<Troublemaker>();
            break;
        case 12:
            if (trouble) Destroy(*trouble);
            break;
        case 13:
            if (everything.size() < 60) object->Add<Troublemaker>();
            break;
        case 14:
        case 15:
        case 16:
            if (trouble && trouble->IsActive() && routines().Count() < 60) trouble->StartRoutine(trouble->Wait());
            break;
        case 17:
            if (trouble) trouble->StopRoutines();
            break;
        case 18:
            if (tweens().Count() < 60) Drive(*object, 0.05_s, [](float) { Upset(); }).Then(Upset).OnStart(Upset);
            break;
        case 19: dice.Chance(0.5) ? CancelTweens(*object) : FinishTweens(*object); break;
        case 20: object->KeepAcrossScenes(); break;
        case 21: object->SetScale(dice.Chance(0.3) ? 0.f : 1.f); break;
        case 22: {
            BuildScope building;
            SceneObject& built = object->AddChild("built");
            built.Add<Troublemaker>();
            built.SetActive(dice.Chance(0.7));
            everything.push_back(built);
            break;
        }
        case 23: happened.Raise(); break;
        case 100: everything.push_back(world().Active().Add("top")), everything.back()->Add<Troublemaker>(); break;
    }
    if (dice.Chance(0.01)) world().Load("turmoil", dice.Chance(0.7) ? LoadMode::Single : LoadMode::Additive);
    if (dice.Chance(0.01)) world().Unload(world().Active());
    --depth;
}

void ExpectHonestFlags(const SceneObject& object, bool isParentActive) {
    EXPECT_EQ(object.IsActiveInScene(), isParentActive && object.IsActive());
    for (auto& child : object.Children()) {
        EXPECT_EQ(child->Parent(), &object);
        ExpectHonestFlags(*child, object.IsActiveInScene());
    }
}

}   // namespace

TEST_F(Stage, HooksMayDoAnythingToTheSceneWhileItRuns) {
    LogWatch log;
    SceneStandIn following("turmoil", [](Scene& next) {
        for (int i = 0; i < 5; ++i) everything.push_back(next.Add("new")), everything.back()->Add<Troublemaker>();
    });
    for (uint64_t seed = 1; seed <= 200 && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        dice.Seed(seed);
        world().Load("turmoil");
        for (int frame = 0; frame < 60 && !HasFailure(); ++frame) {
            loop().RunFrame(0.02);
            for (auto& each : world().Scenes()) {
                for (auto& object : each->Objects()) ExpectHonestFlags(*object, true);
            }
        }
        StopAllRoutines();
        world().UnloadAll();
        EXPECT_EQ(alive, 0);
    }
}
