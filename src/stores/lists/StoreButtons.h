#pragma once

#include "engine/canvas/Label.h"
#include "stores/rules/CardShelf.h"

// The small buttons above the lists.
namespace game {

// Chooses how many a press on a row buys. It is pressed by "purchase order".
class BtnPurchaseOrder final : public engine::Component {
public:
    static BtnPurchaseOrder& Add(engine::SceneObject& parent);

    static void NextPurchaseOrderAmount();
    void UpdateText();

    void OnCreate() override;

private:
    engine::Ref<engine::Label> txt;
};

// Switches both lists of generators between their two orders, once the player has the upgrade for that. It is pressed
// by "sort generators".
class BtnSortGenerators final : public engine::Component {
public:
    static BtnSortGenerators& Add(engine::SceneObject& parent);

    void NextSortType();
    void UpdateText();

    void OnEnable() override { UpdateText(); }
};

// Switches a store of cards to its next order, and calls `sort` with that. It is pressed by "sort cards".
class BtnSortCards final : public engine::Component {
public:
    static BtnSortCards& Add(engine::SceneObject& parent, CardSortType first, std::function<void(CardSortType)> sort);

    void NextSortType();
    void UpdateText();

    void OnCreate() override;

private:
    CardSortType type = CardSortType::Rarity;
    std::function<void(CardSortType)> sort;
    engine::Ref<engine::Label> txt;
};

}   // namespace game
