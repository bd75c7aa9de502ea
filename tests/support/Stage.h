#pragma once

#include <gtest/gtest.h>

#include "engine/base/Clocks.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/system/Loop.h"

// Stands in for one of the program's scenes until it goes.
class SceneStandIn {
public:
    SceneStandIn(std::string name, engine::World::SceneFunction function)
        : name(name), before(engine::World::RegisterScene(name, std::move(function))) {}
    ~SceneStandIn() { engine::World::RegisterScene(name, std::move(before)); }
    SceneStandIn(const SceneStandIn&) = delete;

private:
    std::string name;
    engine::World::SceneFunction before;
};

// Stands in for one of the program's templates until it goes.
class TemplateStandIn {
public:
    TemplateStandIn(std::string path, engine::Template::Function function)
        : path(path), before(engine::Template::Replace(path, std::move(function))) {}
    ~TemplateStandIn() { engine::Template::Replace(path, std::move(before)); }
    TemplateStandIn(const TemplateStandIn&) = delete;

private:
    std::string path;
    engine::Template::Function before;
};

// A test with an empty scene and clocks of its own. Time passes only when the test lets it.
class Stage : public testing::Test {
protected:
    ~Stage() override {
        engine::StopAllRoutines();
        engine::world().UnloadAll();
    }

    void Frame() { engine::loop().RunFrame(1.0 / 60); }
    void Pass(double seconds, double frame = 0.05) {
        for (int i = 0, frames = static_cast<int>(std::lround(seconds / frame)); i < frames; ++i)
            engine::loop().RunFrame(frame);
    }
    // Runs a frame in which the player does this.
    void Do(const engine::InputEvent& event) {
        engine::input().Add(event);
        Frame();
        engine::input().BeginFrame();
    }
    void Hit(engine::Key key) {
        Do({.kind = engine::InputEvent::KeyDown, .key = key});
        Do({.kind = engine::InputEvent::KeyUp, .key = key});
    }

    engine::FakeClocks clock;
    engine::Scene& scene = engine::world().Create("test");
};
