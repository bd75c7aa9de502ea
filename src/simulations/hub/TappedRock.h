#pragma once

#include <functional>

#include "core/SoundId.h"
#include "simulations/hub/TappedNode.h"

namespace game {

// A rock that the player taps to pieces. Tools press it by "rock " and the item's id.
class TappedRock final : public TappedNode {
public:
    // A figure of the rock, and the parts of all taps between which the figure is shown. The figure from 1 on is the
    // open rock.
    struct Stage {
        const char* model;
        double from, until;
    };
    struct Style {
        std::vector<Stage> stages;
        Hit (*hit)();   // the answer to a tap
        SoundId burst, music;
        std::function<void()> onOpened;   // called when the rock's show is over
        double showSeconds = 5.5;
        bool glows = false;   // a light flares up behind the open rock, and dims
    };
    static constexpr double SHAKES_FROM = 0.95;

    static Style OfStone(std::function<void()> onOpened);
    static TappedRock& AddTo(engine::SceneObject& tree, const WorldGate& gate, Style style);

    void Tap(const engine::Vector3& where) override;
    void TryToCrack();    // cracks the rock at once, however many taps are left
    void SkipTheRock();   // the same without the show
    bool IsCracking() const { return isCracking; }
    engine::Event<engine::Vector3> OnTapped;

    void Refresh() override;
    void OnFrame() override;

    // --- For tests and tools

    const std::string& CountText() const;

private:
    void Build();
    void ShowCrack();
    void EndCrack();

    const WorldGate* gate = nullptr;
    Style style;
    engine::SceneObject* rock = nullptr;
    std::vector<engine::SceneObject*> figures;   // the figures of the stages
    bool isCracking = false;
};

// The rock of the dinosaurs, and the door that takes its place.
void AddDinoRock(engine::SceneObject& tree);

// Stands beside the rock of the Beyond: now and then a tap on the rock drops a Varadodiz.
class ClickTheRock final : public engine::Component {
public:
    static void TryGift(engine::SceneObject& node, const engine::Vector3& where);

    void OnCreate() override;
};

}   // namespace game
