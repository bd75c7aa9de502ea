#include "presentation/figures/UIModelPreview.h"

#include "engine/canvas/Canvas.h"
#include "engine/figures/Figure.h"
#include "engine/render/Camera.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/Window.h"
#include "presentation/figures/IconRenderer.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

class ModelPreview : public Stage {
protected:
    SceneObject& panel = AddCanvas(scene, "panel").object();
    UIModelPreview& preview = AddModelPreview(panel, {60, 90}, FindModel("model/foxTree"));
    Camera& world = scene.Add("eye").Add<Camera>();
};

TEST_F(ModelPreview, TheFigureFillsItsPictureAndStaysInItWhileItTurns) {
    const IconRenderer& stage = *preview.RendererInstance();
    float widest = 0;
    for (int look = 0; look < 9; ++look) {
        Pass(2, 0.25);
        Vector2 size = stage.renderCam->PictureSize();
        ASSERT_NEAR(size.x / size.y, 60.f / 90, 0.02f);
        for (const Vertex& vertex : stage.avatar->Get<MeshRenderer>()->mesh->coarser->coarser->vertices) {
            Vector3 seen = stage.renderCam->WorldToScreen(stage.avatar->WorldMatrix() * Vector4(vertex.position, 1));
            Vector2 off = glm::abs(Vector2(seen) / size * 2.f - 1.f);
            widest = std::max({widest, off.x, off.y});
        }
    }
    EXPECT_GT(widest, 0.75f);
    EXPECT_LT(widest, 1);
}

TEST_F(ModelPreview, ItsStageIsApartAndGoesWithIt) {
    UIModelPreview& other = AddModelPreview(panel, {60, 60}, FindModel("model/fishTree"));
    WorldDrawer drawer;
    EXPECT_EQ(drawer.Collect(world), 0u);
    EXPECT_EQ(drawer.Collect(*preview.RendererInstance()->renderCam), 1u);
    EXPECT_EQ(Light::Sun(), nullptr);
    EXPECT_EQ(Camera::Main(), &world);

    other.ConfigureModel(FindModel("model/jellyTree"), Material::Find("plain"));
    for (MeshRenderer* renderer : other.RendererInstance()->avatar->GetAllInChildren<MeshRenderer>())
        EXPECT_EQ(renderer->SharedMaterial()->name, "plain");

    preview.object().SetActive(false);
    other.object().Destroy();
    Pass(0.1);
    EXPECT_EQ(scene.Find<IconRenderer>(Inactive::Include), nullptr);
}

TEST_F(ModelPreview, MakesNoTargetAfterItsFirstFrame) {
    std::unique_ptr<Window> window = Window::Open({.width = 160, .height = 90, .isHidden = true});
    RenderTarget frame(160, 90, PixelFormat::Color, false);
    FrameDrawer drawer;
    Frame();
    drawer.Draw(frame);
    size_t made = RenderTarget::MadeCount();
    for (int i = 0; i < 2; ++i) {
        Frame();
        drawer.Draw(frame);
    }
    EXPECT_EQ(RenderTarget::MadeCount(), made);
}
