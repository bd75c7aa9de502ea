// The piece "garden/pieces/earth": our planet as one sees it from the Moon, with the map of the planet's own view.

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "presentation/PlanetMap.h"
#include "presentation/effects/motion/Rotators.h"
#include "tree/gardens/pieces/PieceParts.h"

using namespace engine;

namespace game {

static const RegisterPiece earthAbove("earth", {}, [](SceneObject& piece) {
    SceneObject& planet = piece.AddChild("planet");
    planet.SetPosition({0, 0.5f, 0});
    planet.Add<SimpleRotator>();
    planet.Add<MeshRenderer>([](MeshRenderer& ball) {
        ball.mesh = MakeSphere(0.5f, 32);
        auto material = Material::Find("earth of today")->Copy();
        material->properties.Set("_MainTex", EarthMap());
        material->properties.Set("_Lamps", 1.f);
        ball.materials = {material};
    });
});

}   // namespace game
