#pragma once

#include "ui/kit/Look.h"

namespace game {

// A line of glass below the banks that says how far something has come, and fills:
//
//     struct DepthMeter final : HudMeter {
//         void OnFixedStep() override { bar->SetFillAmount(depth); }
//     };
//     AddMeter<DepthMeter>(column, "depth", Look::LIFE, ExplainDepth);
struct HudMeter : engine::Component {
    engine::Ref<engine::Label> name, note;
    engine::Ref<engine::Image> bar;

    // Makes the meter as narrow as its words, of which only a picture and one or two words should be left, while it
    // doesn't call for the player: the world needs the room.
    void Fold(bool isFoldedNow);
    bool IsFolded() const { return isFolded; }

    // Puts the meter's parts onto their button.
    void Build(engine::SceneObject& button, const char* term, const engine::Color& color);

private:
    engine::Ref<engine::SceneObject> lines;
    bool isFolded = false;
};

// Makes another part of the column below the banks as wide as the meters.
void FitBelowBanks(engine::SceneObject& part);

// Adds a meter, which is pressed by its name. Until the meter says something else, it shows the name as a term.
template <class Kind>
Kind& AddMeter(engine::SceneObject& column, const char* name, const engine::Color& color, std::function<void()> onPress,
               const std::function<void(Kind&)>& setUp = {}) {
    engine::SceneObject& button = Look::AddRowButton(column, name, std::move(onPress)).object();
    return button.Add<Kind>([&](Kind& meter) {
        meter.Build(button, name, color);
        if (setUp) setUp(meter);
    });
}

}   // namespace game
