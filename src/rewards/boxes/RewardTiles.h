#pragma once

#include "engine/base/Lock.h"
#include "engine/canvas/Pointers.h"
#include "rewards/rules/LootboxResult.h"
#include "stores/cards/CardWidgets.h"

// What a reward looks like, large when it is revealed and small in the summary.
namespace game {

class CardFace;

// A card, or fragments of constellations, with how many were won. It glows while the card can rise.
class RewardCardUI final : public engine::Component, public engine::PointerClickHandler {
public:
    static RewardCardUI& Add(engine::SceneObject& parent, const CardAward& award, engine::Vector2 size);

    // Held by a sequence that no popup may interrupt.
    inline static engine::Lock DisableCardPopup;
    void ShowCardDetails() const;

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnFixedStep() override;

    CardFace* face = nullptr;

private:
    CardAward award;
};

// A currency as a token, with its amount.
class CurrencyCardUI {
public:
    static engine::SceneObject& Add(engine::SceneObject& parent, const Cry& amount, engine::Vector2 size);
    static engine::SceneObject& Add(engine::SceneObject& parent, const std::string& sign, const std::string& amount,
                                    engine::Vector2 size);
};

// What a card does, with its level and a bar that counts its new copies up. For fragments, how many were won.
class RewardCardDetailUI final : public engine::Component {
public:
    static RewardCardDetailUI& Add(engine::SceneObject& parent, const CardAward& award);
    void CountUp(engine::Duration delay);

    std::optional<CopiesBar> bar;   // none for a reward that doesn't rise by copies

private:
    void ShowCopies(float copies);

    CardAward award;
    engine::Label* textRank = nullptr;
};

// All that was won, as a grid of tiles.
class RewardSummaryUI {
public:
    static engine::SceneObject& Add(engine::SceneObject& parent, const LootboxResult& won);
};

}   // namespace game
