#include "tree/gardens/pieces/PieceParts.h"

#include "engine/figures/Figure.h"

using namespace engine;

namespace game {

RegisterPiece::RegisterPiece(const std::string& name, void (*build)(SceneObject&))
    : RegisterTemplate("garden/pieces/" + name, [=](SceneObject& parent) -> SceneObject& {
          SceneObject& piece = parent.AddChild(name);
          build(piece);
          return piece;
      }) {}

SceneObject& AddSized(SceneObject& parent, std::string_view path, float size, Vector3 place) {
    SceneObject& figure = AddFigure(parent, path);
    figure.Get<Figure>()->FitInto(size);
    figure.SetPosition(place);
    return figure;
}

}   // namespace game
