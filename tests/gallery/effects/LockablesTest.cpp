/*
 * Follows one lock state from a material's name through LockDetector to a toggler that switches a
 * lamp and a tint that colours a sign. The test renames the body's material, lets frames run, and
 * checks the detector and both followers together.
 */
#include "gallery/effects/Lockables.h"

#include "presentation/effects/materials/MaterialCacher.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;
using Lockables = Stage;

TEST_F(Lockables, FollowTheMaterialOfTheirThing) {
    SceneObject& node = scene.Add("node");
    auto& body = node.Add<MeshRenderer>();
    auto material = std::make_shared<Material>();
    // Named before the cacher copies it, as the copies must carry the name for the detector to
    // read.
    material->name = "holoDurireNode_red";
    // A tinted copy still tells that it is locked.
    MaterialCacher<Color> tinted(material,
                                 [](Material& copy, const Color& tint) { copy.properties.Set("_Color", tint); });
    body.materials = {tinted.GetInstancedMaterial(BLACK)};
    EXPECT_EQ(tinted.GetInstancedMaterial(BLACK), body.materials[0]);
    EXPECT_NE(tinted.GetInstancedMaterial(WHITE), body.materials[0]);

    auto& detector = node.Add<LockDetector>();
    auto& lamp = node.AddChild("lamp").Add<ShapeRenderer>();
    auto& sign = node.AddChild("sign").Add<SpriteRenderer>();
    sign.SetColor(WHITE);
    node.Add<LockableComponentToggler>([&](LockableComponentToggler& toggler) {
        // In states that no case matches the lamp is on, so only Locked needs a case.
        toggler.targets = {lamp};
        toggler.cases = {{.matchStates = {LockState::Locked}, .look = false}};
    });
    sign.object().Add<LockableSpriteRendererTint>([&](LockableSpriteRendererTint& tint) {
        // The sign is a child, so it is given the detector of its parent.
        tint.lockOracle = detector;
        // The case without states takes whatever the first one leaves.
        tint.cases = {{.matchStates = {LockState::Locked}, .look = BLACK}, {.look = CLEAR}};
    });
    struct Case {
        const char* material;
        LockState state;
        bool isLampOn;
        Color tint;
    };
    // The first case keeps the tinted copy and its name. "locked down" shows that the word must
    // match in upper and lower case.
    for (auto [name, state, isLampOn, tint] : {Case{nullptr, LockState::GlitchHologram, true, CLEAR},
                                               {"Locked", LockState::Locked, false, BLACK},
                                               {"locked down", LockState::Unlocked, true, CLEAR}}) {
        SCOPED_TRACE(int(state));
        if (name) body.OwnMaterial().name = name;
        Frame();
        // A follower may run before the detector within a frame; by the second frame all have seen
        // the new state.
        Frame();
        EXPECT_EQ(detector.State(), state);
        EXPECT_EQ(lamp.IsEnabled(), isLampOn);
        EXPECT_EQ(sign.GetColor(), tint);
    }
}
