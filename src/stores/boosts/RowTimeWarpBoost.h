#pragma once

#include "stores/boosts/RowBoost.h"
#include "stores/rules/BurstsAndWarps.h"

namespace game {

// A line on the row of the time warp along which a light runs: calmly, and fast while time is warped.
class FluxCapacitorLine final : public engine::Component {
public:
    static FluxCapacitorLine& Add(engine::SceneObject& parent, float phase);

    void StartFlux() { Blend(1); }
    void StopFlux() { Blend(0); }
    void FluxCooldown() { SetLit(fluxing); }
    void FluxBackon() { SetLit(true); }

    void OnFrame() override;

private:
    void SetLit(bool isLit) { chamber->SetEnabled(isLit), glow->SetEnabled(isLit); }
    void Blend(float target);

    engine::Image *chamber = nullptr, *glow = nullptr;
    engine::Tween blending;
    float flux = 0, place = 0;   // both from 0 to 1
    bool fluxing = false;
};

// Sells a jump forward in time. It is pressed by "time warp".
class RowTimeWarpBoost final : public RowBoost {
public:
    static RowTimeWarpBoost& Add(engine::SceneObject& parent);

    void OnCreate() override;

private:
    void UpdateView() override;
    bool CanBeBought() const override { return TimeWarp::IsAvailable() && !TimeWarp::timeWarpInProgress; }
    void Payout() override { TimeWarp::Buy(); }
    std::string StateText() const;

    engine::Label* txtUses = nullptr;
    std::vector<FluxCapacitorLine*> fluxLines;
    engine::Tween countdown;
    double clockLeft = 0;   // seconds, as the countdown shows them
};

// The world whirls, the income flies to the bank, and a panel says how much it was. The show belongs to the scene, not
// to a row: a warp may be a gift.
void ShowTimeWarp(const TimeWarp::Result& result);

}   // namespace game
