/*
 * Checks small helpers around scene objects: table rows that refer to objects by name, events sent
 * by name, followers, child creation with its warnings, and time scales. The tests build their
 * objects in the scene of the Stage fixture. Where behaviour depends on updates, Frame() runs one,
 * so positions are checked after it and not straight after a move. Warnings are read back through
 * LogWatch.
 */
#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/render/Renderer.h"
#include "gallery/effects/Followers.h"
#include "gallery/effects/SpareObjects.h"
#include "gallery/rules/CustomEvents.h"
#include "gallery/rules/RowData.h"
#include "presentation/SceneBehaviours.h"
#include "support/Stage.h"

using namespace game;
using engine::SceneObject;

namespace {

struct SceneHelpers : Stage {};

struct Planet {
    std::string name;
    Quill::Util::DVector3 place;
    int moons = 0;
    bool isRound = false;
    std::vector<engine::Ref<SceneObject>> looks;
    // Each call takes the next cells of the row, three for the vector, so the order here must be
    // that of the columns. IsGood comes last because a bad cell anywhere rejects the whole planet.
    bool InitFromData(Quill::Util::RowDataResolveHelper& row) {
        name = row.ResolveString();
        place = row.ResolveDVector3();
        moons = row.ResolveInt();
        isRound = row.ResolveBool();
        looks = row.ResolveSoftReference();
        return row.IsGood();
    }
};

}   // namespace

TEST_F(SceneHelpers, TablesSpeakOfObjectsByName) {
    using Quill::Util::GameObjectSoftReferenceTarget;
    SceneObject& ball = scene.Add("ball");
    SceneObject& ring = scene.Add("ring");
    ball.Add<GameObjectSoftReferenceTarget>([&](auto& target) {
        target.id = "saturn";
        target.targets = {ball, ring};
    });
    // An inactive object must still be found by its reference.
    ring.SetActive(false);
    engine::LogWatch log;
    // Only Saturn and Ceres survive. Pluto has an x for a number, Earth names an unknown target
    // and Mars has "two" moons. The empty last cell of Ceres is valid and means no looks.
    auto planets = Quill::Util::LoadDataSource<Planet>(
        "planets",
        "name,x,y,z,moons,round,looks\r\nSaturn, 1.5,2,-3,274,T,saturn\n\nPluto,1,x,3,5,yes,\n"
        "Earth,1,2,3,1,false,earth\nMars,4,5,6,two,true,mars\nCeres,1e3,0,0,0,true,\n");
    ASSERT_EQ(planets.size(), 2u);
    EXPECT_EQ(planets[0].place, Quill::Util::DVector3(1.5, 2, -3));
    EXPECT_EQ(planets[0].moons, 274);
    EXPECT_TRUE(planets[0].isRound);
    EXPECT_THAT(planets[0].looks, testing::ElementsAre(&ball, &ring));
    EXPECT_TRUE(planets[1].looks.empty());
    EXPECT_EQ(log.Count("error bad row, line 3: 'Pluto,1,x,3,5,yes,'"), 1);
}

TEST_F(SceneHelpers, EventsGoByName) {
    std::string heard;
    engine::Mortal owner;
    auto listen = [&](const char* event, char letter) {
        return CustomEvents::StartListening(event, &owner, [&heard, letter] { heard += letter; });
    };
    {
        engine::LogWatch log;
        // Without a CustomEvents in the scene this listener is not kept, so its 'x' is missing
        // from the text at the end.
        listen("rain", 'x');
        EXPECT_EQ(log.Count("There needs to be one active Custom Event script"), 1);
    }
    scene.Add("events").Add<CustomEvents>();
    listen("rain", 'a');
    engine::Connection second = listen("rain", 'b');
    listen("snow", 'c');
    CustomEvents::TriggerEvent("rain");
    CustomEvents::TriggerEvent("hail");
    CustomEvents::StopListening(second);
    CustomEvents::TriggerEvent("rain");
    // The first rain reaches a and b, nobody listens to hail, and after b has stopped the second
    // rain reaches a alone. Snow is never triggered.
    EXPECT_EQ(heard, "aba");
}

TEST_F(SceneHelpers, FollowersKeepTheirDistance) {
    SceneObject& leader = scene.Add("leader");
    SceneObject& follower = scene.Add("follower");
    SceneObject& shadow = scene.Add("shadow");
    follower.SetPosition({0, 1, 0});
    follower.Add<TransformFollowTarget>([&](auto& follow) { follow.targetObj = leader; });
    shadow.Add<PlaceAtObjectLate>([&](auto& place) { place.target = follower; });
    // This frame lets the follower take its distance of (0, 1, 0) before the leader moves.
    Frame();
    leader.SetPosition({5, 0, 0});
    Frame();
    EXPECT_EQ(follower.Position(), glm::vec3(5, 1, 0));
    // The shadow arrives in the same frame, so it must be placed after the follower has moved.
    EXPECT_EQ(shadow.Position(), glm::vec3(5, 1, 0));
    leader.SetActive(false);
    leader.SetPosition({9, 0, 0});
    // An inactive leader is not followed, so the follower stays where it was.
    Frame();
    EXPECT_EQ(follower.Position(), glm::vec3(5, 1, 0));
}

TEST_F(SceneHelpers, NewObjectsLieInTheirParentsPlaceAndOthersAreNamed) {
    using namespace AngleUtil;
    SceneObject& parent = scene.Add("parent");
    parent.SetPosition({5, 0, 0});
    SceneObject& child = CreateZeroedChildGO(&parent);
    EXPECT_EQ(child.name, "Untitled GameObject");
    EXPECT_EQ(child.WorldPosition(), glm::vec3(5, 0, 0));
    EXPECT_TRUE(CreatePrimitiveChild(&parent, "ball", engine::MakeSphere()).Get<engine::MeshRenderer>());

    engine::LogWatch log;
    CheckIsIdentity("child", &child);
    // The mask leaves the position out of the check, so the parent's offset of 5 brings no warning
    // until the unmasked call below.
    CheckIsIdentity("parent", &parent, MaskPosition);
    EXPECT_EQ(log.Count("child"), 0);
    CheckIsIdentity("parent", &parent);
    EXPECT_EQ(log.Count("parent: WARN non-zero localpos(5, 0, 0) on parent"), 1);
    SetIdentity(parent);
    // The child has no offset of its own, so resetting the parent brings it to the origin too.
    EXPECT_EQ(child.WorldPosition(), glm::vec3(0));

    child.Add<CustomEvents>().SetEnabled(false);
    // The component is disabled, so it is reported only when the last argument is true.
    WarnIfFindComponents<CustomEvents>(parent, false);
    EXPECT_EQ(log.Errors(), 0);
    WarnIfFindComponents<CustomEvents>(parent, true);
    EXPECT_EQ(log.Count("component of type CustomEvents on Untitled GameObject"), 1);
}

TEST_F(SceneHelpers, TimeMayGoAtAnObjectsOwnPace) {
    SceneObject& comet = scene.Add("comet");
    // An object without the component runs at the normal pace of 1.
    EXPECT_EQ(PerObjectTimeScale::Of(comet), 1);
    comet.Add<PerObjectTimeScale>().SetTimeScalar(0.5f);
    EXPECT_EQ(PerObjectTimeScale::Of(comet), 0.5f);
}
