#pragma once

#include "tuning/rules/autosim/AutoSim.h"

namespace game {

// The tuning panel's own AutoSim: it plays some hours ahead, or takes the wheel until it is stopped; and apart from
// that it can spend bits and reboot for the tuner.
class DebugAutomation final : public AutoSim {
public:
    inline static engine::Lasting<bool> reBuyModeEnabled = false, autoReboots = false;
    static void SetReBuyMode(bool value) { reBuyModeEnabled = value; }

    DebugAutomation();
    ~DebugAutomation() override;

    void Step();   // in every frame

    void Skip(double seconds);
    void SimTakeTheWheel();
    void ToggleAltSim();

    // Nanobots wait until they cost a hundredth of the bank.
    bool AdditionalREFilter(const ItemInfo& item) const override;

    // --- Called by nobody today

    static bool ToggleReBuyMode() { return reBuyModeEnabled = !reBuyModeEnabled; }
    static bool ToggleAutoReboots() { return autoReboots = !autoReboots; }

private:
    void Start(AutoMode mode, std::optional<double> endTime);
    bool CanPayForNode();
    void BuyRealityEngineNodes();
    void DealWithBlocks();
    void OnEnd();

    bool fullAutobuy = false;
    double lastTime = 0;   // when it was last asked whether to reboot

    // The bits at the last look at the reality engine, and when to look again although they are the same.
    std::pair<double, double> bitsSeen;
    double nextLook = 0;
};

}   // namespace game
