#pragma once

#include "core/GameViewID.h"
#include "engine/scene/Component.h"
#include "items/ItemParts.h"

namespace engine {
class Label;
}

// Components that show or hide things with the view.
namespace game {

// Shows its objects only in one garden.
class Hide_Object_Unless_Garden final : public engine::Component {
public:
    GameViewID gardenID = GameViewID::NONE;
    std::vector<engine::Ref<engine::SceneObject>> objs;

    void OnFixedStep() override;
};

// Destroys its object when the player comes to one of these views.
class DestroyOnGameView final : public engine::Component {
public:
    std::vector<GameViewID> destroyInGameView;

    void OnCreate() override;
};

// A list of views, for other components to read.
struct GameViewList final : engine::Component {
    std::vector<GameViewID> viewList;
};

// Writes the name of the first two places into a caption. The caption stays hidden, because the buttons tell the names.
class MainSim_Garden_HUD final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> gardenNameToggle;
    engine::Ref<engine::Label> gardenNameText;

    void UpdateVisibleState(GameViewID id) const;

    void OnStart() override;
};

// Shows or hides each of its objects for as long as its last requirement is met.
class ObserverOfTreeState final : public engine::Component {
public:
    struct Instructions {
        enum class Intent : int { ACTIVE, DISABLE };
        engine::Ref<engine::SceneObject> gameObject{};
        std::vector<Req> required{};   // an object without requirements stays as it is
        Intent intent = Intent::ACTIVE;
    };
    std::vector<Instructions> instructions;

    void OnFixedStep() override;
};

}   // namespace game
