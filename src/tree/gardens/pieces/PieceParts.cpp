#include "tree/gardens/pieces/PieceParts.h"

using namespace engine;

namespace game {

RegisterPiece::RegisterPiece(const std::string& name, std::vector<std::string> figures, void (*build)(SceneObject&))
    : RegisterTemplate("garden/pieces/" + name,
                       [=](SceneObject& parent) -> SceneObject& {
                           SceneObject& piece = parent.AddChild(name);
                           build(piece);
                           return piece;
                       }),
      ModelParts("garden/pieces/" + name, std::move(figures)) {}

SceneObject& AddSized(SceneObject& parent, std::string_view path, float size, Vector3 place) {
    SceneObject& figure = AddFigure(parent, path);
    figure.Get<Figure>()->FitInto(size);
    figure.SetPosition(place);
    return figure;
}

}   // namespace game
