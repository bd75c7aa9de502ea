#pragma once

#include "engine/scene/Template.h"

// Components that make copies of one thing differ, or show one of several objects at a time.
namespace game {

using ObjectList = std::vector<engine::Ref<engine::SceneObject>>;

// Chooses one of the objects at random, and shows only that object.
class Random_Model_Picker final : public engine::Component {
public:
    ObjectList toggleObjs;

    void OnStart() override;
};

// Shows one of the objects at random, and another after each interval.
class RandomPrefabSwitcher final : public engine::Component {
public:
    ObjectList prefabs;
    float switchInterval = 1;   // in seconds

    void TurnOnRandomPrefab();

    void OnEnable() override { StartRoutine(SwitchPrefabRoutine()); }
    void OnDisable() override { StopRoutines(); }

private:
    engine::Routine SwitchPrefabRoutine();
};

// Keeps one of its two objects at random, and destroys the other.
class ManOrWoman final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> man, woman;

    void OnStart() override;
};

// A flip book: shows one object after the other, round and round.
class VoxelAnim final : public engine::Component {
public:
    ObjectList frames;
    float animSpeed = 0.1f;   // how long each object is shown, in seconds

    void NextFrame();

    void OnStart() override;
    void OnFrame() override;

private:
    float timer = 0;
    size_t curFrame = 0;
};

// Keeps a zoo ready below its object, hidden.
class LoadZoo final : public engine::Component {
public:
    engine::Template zoo;

    void OnStart() override {
        if (zoo) zoo.MakeHidden(object());
    }
};

}   // namespace game
