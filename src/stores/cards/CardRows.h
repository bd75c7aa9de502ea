#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "rewards/rules/LootboxResult.h"
#include "stores/rules/CardStoreTable.h"
#include "text/TextCache.h"

// What the boost tab of the dinosaurs and the Beyond sells: the templates "ui/boosts/Cards", "ui/boosts/Science" and
// "ui/boosts/Lootboxes".
namespace game {

class CardFace;
class UIBuyable;
struct LootboxInfo;

// What an offer costs, along the lower edge of its tile.
struct PricePlate {
    static PricePlate Add(engine::SceneObject& tile);
    void Show(const std::string& text, const engine::Color& color,
              const engine::Color& textColor = engine::WHITE) const;

    engine::Image* costBG = nullptr;
    engine::Label* costLabel = nullptr;
};

// One offer of cards. It is pressed by "offer" and the number of its slot.
class RowBuyCard final : public engine::Component {
public:
    static RowBuyCard& Add(engine::SceneObject& parent, size_t slot);

    void Refresh(const std::optional<CardAward>& offer);
    void OnButtonDown();

    void OnFixedStep() override;

    PricePlate price;
    engine::Image* freeCardLock = nullptr;

private:
    std::optional<CardAward> award;
    UIBuyable* card = nullptr;
    CardFace* freeCardMask = nullptr;
};

// All offers of cards, below the time that they have left.
class CardOfferPanel final : public engine::Component {
public:
    static engine::SceneObject& Make(engine::SceneObject& parent);

    // Draws the eye to the countdown, and to the lock that waits for it.
    void BounceTimer(engine::Image& lockIcon);

    void OnCreate() override;
    void OnEnable() override;
    void OnFixedStep() override;

private:
    void Refresh();
    void SizeSlots();

    std::vector<RowBuyCard*> buyCardButtons;
    engine::SceneObject* grid = nullptr;
    engine::Label* countdownLabel = nullptr;
    engine::Image* countdownIcon = nullptr;
    TextCache<int> countdown{[](int seconds) { return SecondsText(seconds); }};
    engine::Tween bouncing;

    static std::string SecondsText(int seconds);
};

// One kind of box. It is pressed by "box" and its id.
class RowBuyLootbox final : public engine::Component {
public:
    static RowBuyLootbox& Add(engine::SceneObject& parent, const LootboxInfo& info);

    void RefreshRow();   // does nothing unless what it shows has changed
    void OnCreate() override;

    PricePlate price;

private:
    const LootboxInfo* info = nullptr;
    engine::Label* nameLabel = nullptr;
    // What the row shows: how many prizes wait, which free box is next, and in how many seconds.
    std::optional<std::tuple<int, int, int>> shown;
};

// One pack of mutagen or dark matter. It is pressed by "pack" and its amount.
class RowBuyScience final : public engine::Component {
public:
    static RowBuyScience& Add(engine::SceneObject& parent, const SciencePack& pack, const engine::Sprite* icon);

    void ShowConfirmationMenu();
    void BuyScience();

private:
    SciencePack pack{};
    const engine::Sprite* popupIcon = nullptr;
};

}   // namespace game
