// The story of the main simulation begins with its intro.

#include "core/GameScene.h"
#include "core/Room.h"
#include "story/intro/GameIntroScript.h"

namespace game {

namespace {

void AddToScene(engine::SceneObject& world) {
    if (GameScene::IsMainSim()) GameIntroScript::AddViewTo(world);
}

const RegisterRoom room("story", {.addToScene = AddToScene});

}   // namespace

}   // namespace game
