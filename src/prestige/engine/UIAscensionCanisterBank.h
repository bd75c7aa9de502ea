#pragma once

#include "prestige/engine/EngineLook.h"
#include "text/TextCache.h"
#include "ui/kit/TextEffects.h"

namespace game {

class Stripes;
class UIBankView;

// What the banks of metabits and knowledge show beside their amount: what the reboot will add, and the fill that is on
// its way. Fills that follow each other within a second run as stripes. What has come while the bank was hidden is
// told when the player sees it again.
class UIAscensionCanisterBank final : public engine::Component {
public:
    static void AddTo(UIBankView& bank, const EngineLook::Canister& canister);
    static UIAscensionCanisterBank* Find(AscensionCanisters::Type type);   // null outside the main scene

    // Shows less than the bank holds, until a transfer brings the rest.
    void Withhold(BigNumber amount);
    // Bits fly to the bank from a place on the screen, and the shown amount counts up to the true one.
    void ShowTransfer(double amount, engine::Vector2 from, engine::Duration duration);

    void OnStart() override;
    void OnFrame() override;

private:
    void ShowDue();
    void ShowFill();

    const EngineLook::Canister* canister = nullptr;
    engine::Ref<engine::Image> bar;
    engine::Ref<Stripes> stripes;
    engine::Ref<engine::Label> currencyPreSecText;
    engine::Ref<NumberTweener> counter;   // counts up what the reboot will add
    BigDoubleCacher name;                 // the currency's name, as it goes with the amount; shown while nothing is due
    BigDoubleCacher due;                  // the text of what the reboot will add, with "{0}" for the number
    BigNumber lastDue;
    double shownFills = 0;
    double lastFillAt = 0;   // at first, when the bank was first seen
    bool fillsQuickly = false;
    engine::Tween rising, counting, swelling;
};

}   // namespace game
