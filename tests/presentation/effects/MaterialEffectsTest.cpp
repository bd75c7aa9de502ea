#include "engine/canvas/Canvas.h"
#include "engine/physics/Collider.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "gallery/effects/ReflectSelf.h"
#include "presentation/effects/materials/Dissolve.h"
#include "presentation/effects/materials/GlitchEffects.h"
#include "presentation/effects/materials/IridescentUI.h"
#include "presentation/effects/materials/OffsetLineTexture.h"
#include "presentation/effects/materials/RealityMarble.h"
#include "presentation/effects/materials/Wireframes.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

class MaterialEffects : public Stage {
protected:
    MeshRenderer& AddBox() {
        return scene.Add("box").Add<MeshRenderer>(
            [&](MeshRenderer& box) { box.mesh = MakeBox(), box.materials = {shared}; });
    }
    SceneObject& AddPanel() { return AddRect(AddCanvas(scene, "canvas"), "panel").object(); }

    std::shared_ptr<Material> shared = std::make_shared<Material>();
};

TEST_F(MaterialEffects, ADissolveRunsToItsEndAndLeavesTheSharedMaterialAlone) {
    MeshRenderer& box = AddBox();
    auto noise = std::make_shared<Material>();
    noise->SetKeyword("DISSOLVE", true);
    box.materials.push_back(noise);
    auto& dissolve = box.object().Add<DissolveController>();
    dissolve.SetValue(-0.2f);
    EXPECT_EQ(box.slotOverrides[1].Number("_DissolvePower"), 1);
    Pass(2.1, 0.025);
    EXPECT_LT(dissolve.Value, 0.645f);
    Pass(0.025, 0.025);
    EXPECT_NEAR(dissolve.Value, 0.65f, 1e-5f);
    Pass(1);
    EXPECT_EQ(box.overrides.Number("_DissolvePower"), 0.65f);
    EXPECT_EQ(box.slotOverrides[1].Number("_DissolvePower"), 0);
    EXPECT_TRUE(box.materials[0]->Has("DISSOLVE"));
    EXPECT_FALSE(shared->Has("DISSOLVE"));
}

TEST_F(MaterialEffects, APanelGlitchesFadesAndComesToRest) {
    SceneObject& panel = AddPanel();
    CanvasRect& holder = AddRect(panel, "Crash Holder").PlaceAt(CENTER, {5, 7}, {10, 10});
    auto& glitch = UIGlitchOverlay::AddTo(panel, 2, 3);
    EXPECT_EQ(glitch.GlitchStrength(), 1);
    for (auto [passed, fade] : {std::pair{2.0, 1.f}, {1.5, 0.5f}, {1.55, 0.f}}) {
        Pass(passed);
        EXPECT_NEAR(glitch.FadeMultiplier(), fade, 1e-4f);
        EXPECT_EQ(holder.AnchoredPosition() == Vector2(5, 7), fade == 0);
        EXPECT_LT(glm::distance(holder.AnchoredPosition(), Vector2(5, 7)), 0.76f) << "calm between the bursts";
        EXPECT_EQ(panel.FindChild("GlitchOverlay")->Get<Image>()->IsEnabled(), fade > 0);
    }
}

TEST_F(MaterialEffects, ASheenFlaresAndTakesItsCardsHueUnlessItIsGolden) {
    SceneObject& card = AddPanel();
    card.Add<Image>();
    auto& sheen = card.Add<IridescentUI>();
    sheen.SetHue(Color::Hex(0xff0000));
    sheen.Flare();
    Pass(0.55);
    EXPECT_NEAR(sheen.Instance()->properties.Number("_Flare"), 0.05f, 1e-4f);
    EXPECT_EQ(sheen.Instance()->properties.Number("_HueCenter"), 0);
    sheen.SetMaxed(true);
    Frame();
    EXPECT_EQ(sheen.Instance()->properties.Number("_HueCenter"), sheen.maxedMaterial->properties.Number("_HueCenter"));
}

TEST_F(MaterialEffects, AMarbleShowsItsOwnPartOfTheAtlasAndTurnsGreySlowlyOrAtOnce) {
    Sprite picture{.uv = {{0.25f, 0.5f}, {0.5f, 0.75f}}};
    auto& marble = RealityMarble_SpriteLoader::AddTo(scene.Add("tile"), &picture, 1, WHITE);
    marble.SetButtonEnabled(false, true);
    Frame();
    const Properties& values = marble.MaterialCopy()->properties;
    EXPECT_EQ(values.Vector("_SpriteRect"), Vector4(0.25f, 0.5f, 0.5f, 0.75f));
    EXPECT_EQ(values.Number("_Disabledness"), 1);
    marble.SetButtonEnabled(true, false);
    Pass(1, 0.01);
    EXPECT_NEAR(values.Number("_Disabledness"), std::exp(-0.9f), 0.01f);

    marble.ForceDisablenessValue(0.25f);
    marble.SetObjectDistance(3);
    marble.SetDisabledColorMultiplier(0.5f);
    for (auto [name, value] : {std::pair{"_Disabledness", 0.25f}, {"_ObjectDistance", 3}, {"_DisabledStateMult", 0.5f}})
        EXPECT_EQ(values.Number(name), value) << name;
    auto texture = std::make_shared<Texture>(1, 1, PixelFormat::Color);
    marble.ChangeTexture(texture);
    Frame();
    EXPECT_EQ(values.GetTexture("_Picture"), texture);
}

TEST_F(MaterialEffects, AllBelowAWireframerTurnsIntoWires) {
    MeshRenderer& box = AddBox();
    box.object().SetActive(false);
    SceneObject& wires = scene.Add("wires");
    box.object().SetParent(&wires);
    wires.Add<Wireframer>().WireframeizeChildren();
    EXPECT_EQ(box.mesh->vertices.size(), box.mesh->indices.size());
    EXPECT_NE(box.SharedMaterial(), shared);
}

TEST_F(MaterialEffects, AScrollerMovesItsOwnCopyAndFindsItAgain) {
    MeshRenderer& box = AddBox();
    auto& scroller = box.object().Add<OffsetLineTexture>();
    scroller.useSharedMaterial = false;
    Pass(5);
    std::shared_ptr<Material> copy = box.SharedMaterial();
    EXPECT_NEAR(copy->properties.Vector("_MainTex_ST").z, 0.1f, 1e-4f);
    EXPECT_FALSE(shared->properties.Has("_MainTex_ST"));
    scroller.SetBaseMat(std::make_shared<Material>());
    scroller.SetBaseMat(shared);
    EXPECT_EQ(box.SharedMaterial(), copy);
    box.materials = {shared};
    Frame();
    EXPECT_FALSE(shared->properties.Has("_MainTex_ST")) << "other things have this material, too";
}
