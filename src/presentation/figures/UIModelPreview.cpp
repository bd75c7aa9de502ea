#include "presentation/figures/UIModelPreview.h"

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "presentation/figures/IconRenderer.h"

using namespace engine;

namespace game {

void UIModelPreview::ConfigureModel(Template model, std::shared_ptr<Material> material, const Vector3& offset,
                                    float scale) {
    selectedModel = std::move(model);
    selectedMaterial = std::move(material);
    selectedOffset = offset;
    selectedScale = scale;
    if (!rendererInstance) return;
    OnDisable();
    OnEnable();
}

void UIModelPreview::OnEnable() {
    SceneObject& stage =
        (rendererPrefab ? rendererPrefab : Template::Find(IconRenderer::TEMPLATE)).MakeHidden(object());
    // The stage stands outside the canvas, whose scale and motion are not the figure's.
    stage.SetParent(nullptr, Place::Drop);
    rendererInstance = stage.Get<IconRenderer>();
    if (!rendererInstance) return stage.Destroy();
    rendererInstance->degreesPerSecond = degreesPerSecond;
    rendererInstance->renderCam->drawsShadows = !disableModelShadows;
    stage.SetActive(true);
    if (selectedModel) rendererInstance->SetAvatar(selectedModel);
    if (selectedMaterial) {
        for (MeshRenderer* renderer : stage.GetAllInChildren<MeshRenderer>(Inactive::Include))
            renderer->materials = {selectedMaterial};
    }
    Frame();
}

void UIModelPreview::OnAfterFrame() {
    if (!rendererInstance || rendererInstance->renderTextureSize == WantedSize()) return;
    rendererInstance->Resize(WantedSize());
    Frame();
}

// The size of the texture: as many pixels as the picture covers.
glm::ivec2 UIModelPreview::WantedSize() const {
    const CanvasRect* rect = display ? display->Get<CanvasRect>() : nullptr;
    if (!rect || !rect->canvas()) return rendererInstance->renderTextureSize;
    return glm::clamp(glm::ivec2(glm::round(rect->Size() * rect->canvas()->ScaleFactor())), 8, 2048);
}

void UIModelPreview::Frame() {
    SceneObject& holder = *rendererInstance->avatarHolder;
    holder.SetPosition({0, 0, 0});
    holder.SetScale(1);
    rendererInstance->FitCamera();
    holder.SetPosition(selectedOffset);
    holder.SetScale(selectedScale);
    if (display) display->SetTexture(rendererInstance->tempRenderTexture.get());
}

void UIModelPreview::OnDisable() {
    if (display) display->SetTexture(nullptr);
    if (!rendererInstance) return;
    rendererInstance->object().SetActive(false);
    rendererInstance->object().Destroy();
    rendererInstance = nullptr;
}

UIModelPreview& AddModelPreview(SceneObject& parent, Vector2 size, Template model) {
    BuildScope building;
    SceneObject& object = AddRect(parent, "Preview").PlaceAt(CENTER, {0, 0}, size).object();
    object.Add<LayoutElement>().SetPreferred(size);
    return object.Add<UIModelPreview>([&](UIModelPreview& preview) {
        preview.display = object.Add<Image>();
        preview.ConfigureModel(std::move(model));
    });
}

}   // namespace game
