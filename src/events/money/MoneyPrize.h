#pragma once

#include "engine/base/Color.h"
#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "events/rules/MoneyRoom.h"

namespace engine {
class TextRenderer;
}

namespace game {

class MachineLight;

// The machine behind the player's back, with Varadodiz in its window. Deposits fill its bars, one for each currency;
// when all are full, a tap hands the cubes out.
class MoneyGardenPrize final : public engine::Component,
                               public engine::PointerClickHandler,
                               public engine::PointerDownHandler,
                               public engine::PointerUpHandler {
public:
    inline static engine::Ref<MoneyGardenPrize> instance;
    static constexpr float HEADING = 180;   // heading of a camera that looks at the prize, in degrees

    static MoneyGardenPrize& Add(engine::SceneObject& parent, float distance);
    void AddBar(size_t machine, const engine::Color& color);
    void Init();

    void Refresh();   // shows everything as MoneyRoom has it
    void BeginTransfer(size_t machine, const engine::Color& color);
    void RefreshBar(size_t machine, double onItsWay = 0);   // `onItsWay` is deposited already, but not shown yet
    void RefreshCube();

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnPointerDown(engine::PointerEvent&) override {}   // needed, since whoever takes the press gets the release
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnEnable() override;

    // --- For tests and tools

    void TestGivePrize() { StartRoutine(GivePrizeCR()); }   // plays the show alone

private:
    void Say(const std::string& term, const engine::Color& color);
    engine::Routine GivePrizeCR();
    engine::Routine CubeCR();

    std::array<MachineLight*, MoneyRoom::MACHINES> fillBars{}, fillBgs{};
    MachineLight *cubeWindow = nullptr, *display = nullptr;
    engine::TextRenderer* textMesh = nullptr;
    engine::SceneObject* cube = nullptr;
    std::vector<engine::SceneObject*> cubes;
    engine::Tween fading, restoringText;
    bool isSetUp = false;
};

}   // namespace game
