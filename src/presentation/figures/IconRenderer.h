#pragma once

#include "engine/scene/Template.h"

namespace engine {
class Camera;
class Texture;
}   // namespace engine

namespace game {

// A stage of its own with a camera and lamplight, which draws one model into a texture for a panel to show. The
// template "ui/IconRenderer" makes one.
class IconRenderer final : public engine::Component {
public:
    static constexpr const char* TEMPLATE = "ui/IconRenderer";

    glm::ivec2 renderTextureSize{276, 200};   // in pixels
    float degreesPerSecond = 0;               // how fast the holder turns, in real time

    engine::Ref<engine::Camera> renderCam;
    engine::Ref<engine::SceneObject> avatarHolder, avatar;
    std::shared_ptr<engine::Texture> tempRenderTexture;   // transparent where the model isn't

    // Puts a copy of the model under the holder, in place of the old one, and fits the camera to it.
    void SetAvatar(const engine::Template& newAvatar);
    // Fits the camera again after the avatar has changed. Without an avatar the camera stays where it is.
    void FitCamera();
    void Resize(glm::ivec2 pixels);   // makes a new texture

    void OnCreate() override { Resize(renderTextureSize); }
    void OnFrame() override;
};

}   // namespace game
