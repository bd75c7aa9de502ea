/*
 * Checks three kinds of singleton component in a live scene: one made on demand, one where the
 * newest registers, and one that is only searched for. The fixture makes its own scene the active
 * one, so that instances made on demand land where the tests look. After a destruction or an
 * unload a Frame() runs before the result is checked.
 */
#include "core/Singleton.h"

#include "support/Stage.h"

using namespace game;
using engine::LogWatch;
using engine::SceneObject;
using engine::world;

namespace {

struct Keeper : PerfectSingleton<Keeper> {
    int value = 0;
    void OnDestroy() override { TryHandleOnDestroyInstance(this); }
};
struct Guide : Singleton<Guide> {};
struct Rotator : Pellam::Singleton<Rotator> {
    void OnCreate() override { RegisterInstance(); }
    void OnDestroy() override { UnregisterInstance(); }
};

// Asks for a singleton while its scene goes.
struct Latecomer : engine::Component {
    static inline int seen = 0;
    void OnDestroy() override { seen = Keeper::instance().value; }
};

class Singletons : public Stage {
protected:
    Singletons() { world().SetActive(scene); }
};

}   // namespace

TEST_F(Singletons, TheOneThatIsAlwaysThereIsMadeAnewInEachScene) {
    Keeper& first = Keeper::instance();
    first.value = 7;
    EXPECT_EQ(&Keeper::instance(), &first);
    EXPECT_NE(scene.FindObject("| (anonymous namespace)::Keeper |"), nullptr);

    LogWatch log;
    // The scene already has a Keeper, so this one is removed and logged. Its object stays, which
    // the next lookup relies on.
    scene.Add("by hand").Add<Keeper>();
    Frame();
    EXPECT_EQ(log.Count("Singleton already exists: by hand"), 1);
    EXPECT_EQ(scene.FindObject("by hand")->Get<Keeper>(), nullptr);

    // Latecomer reads the Keeper while the scene is being unloaded and another is already active.
    // A Keeper made anew would give 0 instead of 7.
    scene.Add("late").Add<Latecomer>();
    world().SetActive(world().Create("next"));
    world().Unload(scene);
    Frame();
    EXPECT_EQ(Latecomer::seen, 7) << "the dying scene still has its own";
    EXPECT_EQ(Keeper::TryGetInstanceIfExists(), nullptr);
    EXPECT_EQ(Keeper::instance().value, 0);
}

TEST_F(Singletons, TheNewestCountsUnlessTheFirstIsPersistent) {
    scene.Add("a").Add<Guide>();
    Guide& second = scene.Add("b").Add<Guide>();
    EXPECT_EQ(Guide::instance(), &second);
    // The instance belongs to the second by now, so the end of the older one must not clear it.
    scene.FindObject("a")->Destroy();
    Frame();
    EXPECT_EQ(Guide::instance(), &second);
    second.object().Destroy();
    Frame();
    EXPECT_EQ(Guide::instance(), nullptr);

    auto persistent = [](Guide& guide) { guide.isPersistant = true; };
    Guide& kept = scene.Add("kept").Add<Guide>(persistent);
    // A Ref can still be asked once its object is gone, where a plain reference would dangle.
    engine::Ref<SceneObject> duplicate = scene.Add("duplicate");
    duplicate->Add<Guide>(persistent);
    world().Unload(scene);
    Frame();
    EXPECT_EQ(Guide::instance(), &kept);
    EXPECT_FALSE(duplicate);
}

TEST_F(Singletons, TheOneThatIsSearchedForMayBeMissing) {
    LogWatch log;
    // A failed search gives null and logs once, but makes nothing.
    EXPECT_EQ(Rotator::Instance(), nullptr);
    EXPECT_EQ(log.Count("No Instance Available"), 1);
    Rotator& first = scene.Add("first").Add<Rotator>();
    engine::Ref<SceneObject> duplicate = scene.Add("duplicate");
    duplicate->Add<Rotator>();
    Frame();
    EXPECT_EQ(Rotator::Instance(), &first);
    EXPECT_FALSE(duplicate);
}
