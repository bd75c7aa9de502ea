#pragma once

#include "engine/figures/BoundingBox.h"
#include "engine/scene/Template.h"

namespace engine {

struct FigureData;
struct Sprite;
struct Portrait;
class MeshRenderer;

// The component on the object that was made from a recipe of content/figures. The object and its named children have
// ordinary mesh renderers. The figure stands on the ground at the origin and looks along z. See docs/figures.md.
class Figure final : public Component {
public:
    const BoundingBox& Bounds() const;   // the bounds at rest, in the object's space
    const Portrait& BestView() const;
    // Scales its object so that its longest side is this long.
    void FitInto(float length);

    // 0 stands and breathes; 1 walks, swims or flies; 2 does so twice as fast. Figures that only have legs begin at 0.
    float Pace() const { return pace; }
    void SetPace(float newPace);
    // How far the figure's beat has come at this moment, from 0 to 1. Each copy begins at another phase.
    void SetPhase(float phase);

    void SetTint(const Color& tint);
    // Sets a blend shape, from 0 to 100, on all pieces that have it. False if none has.
    bool SetBlendShape(std::string_view name, float weight);

private:
    friend SceneObject& AddFigure(SceneObject& parent, std::string name, std::shared_ptr<const FigureData> data);

    std::shared_ptr<const FigureData> data;
    std::vector<Ref<MeshRenderer>> renderers;
    float pace = 1;
};

// Whether there is a recipe under this model path, whatever its case.
bool HasFigure(std::string_view path);
std::vector<std::string> FigurePaths();   // in alphabetical order

// A copy of the figure. A missing figure is logged once, and a question mark stands in.
SceneObject& AddFigure(SceneObject& parent, std::string_view path);
// The icon as a thick token, for things that have no recipe.
SceneObject& AddFigure(SceneObject& parent, const Sprite& icon);
SceneObject& AddFigure(SceneObject& parent, std::string name, std::shared_ptr<const FigureData> data);

// What a model path stands for: the template that is registered under it (say, a figure with components that drive it),
// otherwise its figure, otherwise the icon if there is one.
Template FindModel(std::string_view path, const Sprite* icon = nullptr);

// Whether the model can be made without reading a figure, which takes longer than a frame can spare. If not, another
// thread begins to read what is missing. For work that is spread over frames.
bool IsModelAtHand(std::string_view path);

// Names, at file scope, the models that a template is made of, so that they can be read ahead.
struct ModelParts {
    ModelParts(std::string path, std::vector<std::string> parts);
};

}   // namespace engine
