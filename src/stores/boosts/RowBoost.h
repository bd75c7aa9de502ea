#pragma once

#include "core/CurrencyType.h"
#include "engine/canvas/Image.h"
#include "stores/rows/BuyButton.h"
#include "stores/rules/BurstsAndWarps.h"
#include "text/TextCache.h"

namespace game {

// A row of the boost tab. A player with too few Varadodiz can press its button, too, and learns where to get more.
class RowBoost : public engine::Component {
public:
    void buyProduct();

    void OnEnable() override { OnFixedStep(); }
    void OnFixedStep() override;

protected:
    // The button is pressed by `name`.
    void Build(const char* name, const char* titleTerm, const engine::Sprite* sprite, const engine::Color& color);

    virtual void UpdateView() = 0;
    virtual bool CanBeBought() const = 0;   // says nothing about what the bank holds
    virtual void Payout() = 0;              // buys; the bank covers the price

    double price = 0;
    const char* actionTerm = "";
    engine::Image *glow = nullptr, *icon = nullptr;
    engine::Label *txtDscr = nullptr, *txtTime = nullptr;
    BuyButton btn;
};

// Sells a burst of entropy or of ideas.
class RowBuyCurrency final : public RowBoost {
public:
    static RowBuyCurrency& Add(engine::SceneObject& parent, CurrencyType currency);

    void OnDisable() override;

private:
    void UpdateView() override;
    bool CanBeBought() const override { return !isPaying && CurrencyBurst::BringsSomething(currencyType); }
    void Payout() override;
    engine::Routine PayoutCR(BigNumber amount);
    void ShowAmount(BigNumber amount);
    void ShowGlow(float scale);
    void Calm();   // ends what the payout does to the lens

    CurrencyType currencyType = CurrencyType::ZEZ;
    engine::RoutineHandle payout;
    engine::Tween scaling;
    bool isPaying = false;
};

}   // namespace game
