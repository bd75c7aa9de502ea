#pragma once

#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"

namespace engine {
class Image;
}

// Components that let pictures run over the things on which they are painted. Speeds are in widths of the picture a
// second.
namespace game {

// Lets a picture run in any direction, straight on or to and fro.
class UVOffsetter final : public engine::Component {
public:
    enum class UVAnimationMethod { Sine, Linear };

    UVAnimationMethod uvAnimMethod = UVAnimationMethod::Sine;
    engine::Vector2 offsetSpeed{0, 0}, moveRange{1, 1};
    bool dontCopyMat = false;

    void OnStart() override;
    void OnFrame() override;

private:
    std::shared_ptr<engine::Material> mat;
    glm::dvec2 curOffset{0, 0};
};

// Lets a picture run up a screen, and up all others with the same material.
class Uvphonescreen final : public engine::Component {
public:
    float scrollSpeed = 0.02f;

    void OnStart() override { rend = Get<engine::Renderer>(); }
    void OnFrame() override;

private:
    engine::Ref<engine::Renderer> rend;
};

// Lets a pattern run over a panel.
class PatternScroller final : public engine::Component {
public:
    engine::Ref<engine::Image> image;                 // the image beside this component, unless another is given
    std::shared_ptr<const engine::Texture> pattern;   // a texture that repeats
    engine::Vector2 scrollSpeed{0, 0}, offset{0, 0};
    engine::Vector2 uvSize{0, 0};   // how often the pattern repeats; without a width, five times each way

    void OnStart() override;
    void OnFrame() override;
};

}   // namespace game
