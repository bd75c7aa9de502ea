/*
 * Tests components that swap materials, force a drawing order or mirror an object. The boxes of a
 * test start with one shared material, so comparing pointers shows whether a renderer still has
 * it, got a copy, or shares a copy with another.
 */
#include "core/GameScene.h"
#include "engine/canvas/Canvas.h"
#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"
#include "gallery/effects/DrawingFixes.h"
#include "gallery/effects/GlitchMyWorld.h"
#include "gallery/effects/ReflectSelf.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

class GalleryMaterials : public Stage {
protected:
    MeshRenderer& AddBox() {
        return scene.Add("box").Add<MeshRenderer>(
            [&](MeshRenderer& box) { box.mesh = MakeBox(), box.materials = {shared}; });
    }
    SceneObject& AddPanel() { return AddRect(AddCanvas(scene, "canvas"), "panel").object(); }

    std::shared_ptr<Material> shared = std::make_shared<Material>();
};

TEST_F(GalleryMaterials, AGlitchingFigureIsWholeWhileThatIsDisabled) {
    MeshRenderer& box = AddBox();
    auto& glitch = box.object().Add<GlitchMyWorld>();
    // The second round shows that the box's own material is remembered anew and not mistaken for
    // the glitching one.
    for (bool isEnabled : {true, false, true, false}) {
        glitch.SetEnabled(isEnabled);
        Pass(5);
        EXPECT_EQ(box.SharedMaterial(), isEnabled ? glitch.shaderGlitch : shared);
    }
}

TEST_F(GalleryMaterials, AForcedQueueHoldsInItsSimulationsOnlyAndSharesItsCopies) {
    auto force = [&](SimulationOrigin simulation) -> MeshRenderer& {
        // Set before the fix is added and run, since the simulation decides whether the queue is
        // forced.
        GameScene::SetSimulation(simulation);
        MeshRenderer& box = AddBox();
        auto& fix = box.object().Add<QuantumSortOrderHack>();
        fix.renderers = {box};
        fix.applyRenderQueue = true;
        Frame();
        return box;
    };
    MeshRenderer &first = force(SimulationOrigin::MainSimulation), &second = force(SimulationOrigin::MainSimulation);
    EXPECT_EQ(first.order, 6);
    EXPECT_EQ(first.Queue(), Material::TRANSPARENT);
    // Both boxes get the same copy instead of one each, so they can still be drawn with one
    // material.
    EXPECT_EQ(first.SharedMaterial(), second.SharedMaterial());
    // This box has the same shared material as the first two, so SOLID also proves that forcing
    // the queue changed a copy and left the original alone.
    EXPECT_EQ(force(SimulationOrigin::Beyond).Queue(), Material::SOLID);
}

TEST_F(GalleryMaterials, AReflectionIsUpsideDownAndCantBeTouched) {
    SceneObject& box = AddBox().object();
    box.Add<BoxCollider>();
    SceneObject& reflection = box.Add<ReflectSelf>().Reflect();
    // Mirrored at the ground by a negative height. The renderer is copied, but a collider would
    // catch touches meant for other things.
    EXPECT_EQ(reflection.Scale(), Vector3(1, -1, 1));
    EXPECT_TRUE(reflection.Get<MeshRenderer>());
    EXPECT_FALSE(reflection.Get<Collider>());
}
