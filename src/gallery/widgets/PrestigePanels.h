#pragma once

#include "engine/scene/Component.h"
#include "prestige/rules/AscensionCanisters.h"

namespace engine {
class Label;
}

namespace game {

// Adds the card of an AscensionBank, which pays while the card is shown.
void AddRankBank(engine::SceneObject& column, AscensionCanisters::Type type);
// Adds the reality engine as a figure, with the simulation's level below it.
void AddEngineModel(engine::SceneObject& column);
// Adds the missions of the singularity shards. Complete missions come last.
void AddSingularityStore(engine::SceneObject& column);

// Shows its object until the player reaches the singularity.
class ClickEarlyReboot final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> holder;

    void OnFixedStep() override;
};

// Gives its label the words that explain levels.
class SimScorePopup final : public engine::Component {
public:
    engine::Ref<engine::Label> text;

    void OnStart() override;
};

}   // namespace game
