// The first scene: it lets the game in.

#include "engine/scene/Scene.h"

using namespace engine;

namespace game {

namespace {

class Preloader final : public Component {
public:
    void OnStart() override { world().Load("main"); }
};

void BuildLoader(Scene& scene) { scene.Add("Preloader").Add<Preloader>(); }

const RegisterScene loader("loader", BuildLoader);

}   // namespace

}   // namespace game
