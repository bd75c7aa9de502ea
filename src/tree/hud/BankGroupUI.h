#pragma once

#include "core/Currencies.h"
#include "core/InitializationTracker.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "items/ItemTypes.h"
#include "text/TextCache.h"

namespace game {

class ItemInfo;

// The bank of one currency: how much of it there is, and how fast it grows. The shown amount counts up to the true one.
class UIBankView final : public engine::Component {
public:
    engine::Ref<engine::Label> textBankAmount, textIncomePerSecond;
    engine::Ref<engine::CanvasRect> targetPoint;   // where flying currency lands
    engine::Ref<engine::Image> genCalcBar;         // fills with each beat of the generators
    // The bank's slot, from 1 for A, to pulse when a purchase fails for want of the currency; 0 if there is none.
    int cryIdx = 0;
    float pulse = 1.3f;                        // how large the amount gets in a pulse
    bool showIfZero = false;                   // otherwise an empty bank takes no room
    bool countsUnits = false;                  // each unit is dear: what comes is counted slowly, in whole units
    std::string note;                          // shown in place of the income
    std::string idleNote;                      // a term that is shown while the bank earns nothing yet
    BigNumber withheld;                        // an amount on its way here, which isn't shown yet
    std::optional<engine::Color> amountTint;   // the colour while something flows into the bank

    void SetIdleNote(std::string_view term);
    void UpdateDisplay(BigNumber bank, BigNumber incomePerSec);
    void InstantUpdate(BigNumber bank);   // shows the amount at once, however far away it was
    // Shows a text in place of the amount, until the next update.
    void ShowNotice(const std::string& text, const engine::Color& color);
    void SetAmountColor(const engine::Color& color) { amountColor = color; }
    void ResetDisplayBank() { displayBank = 0; }                   // the next amount counts up from nothing
    const BigNumber& DisplayBank() const { return displayBank; }   // the amount as it is shown now
    void ToggleDisplayRate();   // shows the rate in place of the amount, or the amount again

    void FlashRate(const engine::Color& color);   // shows that a purchase changed the rate
    void Pulse();                                 // shows that the player can't pay

    void OnCreate() override;

    // --- For tests and tools

    enum class RateOf { Second, Minute, Hour };
    void UpdateDisplay(BigNumber bank, BigNumber income, RateOf unit);   // with the income of so much time

private:
    void CountTowards(BigNumber bank);
    static engine::Color BoostColor(const engine::Color& unboosted);

    BigNumber displayBank, displayRate;
    bool wasSeen = false;
    BigDoubleCacher amountText;
    TextCache<BigNumber> rateText;
    std::string boost;
    engine::Color rateColor, amountColor;
    engine::Tween flashing, pulsing;
};

// The banks of the running simulation, side by side.
class BankGroupUI final : public engine::Component, public Quill::Util::IInit {
public:
    // The bank that shows a currency; null for a currency that the running simulation doesn't have.
    static UIBankView* GetBank(CurrencyType type);
    // Hides an amount that the player has been paid already, for a panel that offers it: the bank shows the amount once
    // the panel calls the returned function.
    static std::function<void()> Withhold(CurrencyType type, BigNumber amount);
    // The colour of the first currency in an amount, for texts that go without the currency's sign.
    static engine::Color ColorOf(const Cry& amount);
    static engine::Color ColorOf(CurrencyType currency);

    // Raised when the player presses the group, and there is a reality engine to go to.
    inline static engine::Event<> OnRealityEngineWanted;

    engine::SceneObject& Holder() const;   // the row or the grid in which the banks stand
    int RowsOfGrid() const;                // those that hold a bank

    void Init() override;
    void Cleanup() override;
    void OnFrame() override;

private:
    void AddView(const Currency& currency);
    void OnPress();
    void FlashFor(const ItemInfo& item);

    std::vector<std::pair<const Currency*, engine::Ref<UIBankView>>> views;
    inline static std::map<CurrencyType, engine::Ref<UIBankView>> banks;
    // Until this time the income is calculated: the last purchase hasn't earned for a whole second yet.
    double newsUntil = 0;
};

// Shows the amounts that the player wins: a large text for each currency, in its colour.
engine::SceneObject& AddAmounts(engine::SceneObject& parent, const Cry& amount);

}   // namespace game
