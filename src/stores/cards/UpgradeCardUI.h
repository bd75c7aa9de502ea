#pragma once

#include "engine/canvas/Pointers.h"
#include "items/BeyondCards.h"

namespace game {

class CardFace;
class CardRarityUI;

// Something other than cards that multiplies what a body of the Beyond does.
struct MultiplierSource {
    enum class Kind { Rank, Constellation, Probe, EndingTrophy };
    Kind kind = Kind::Rank;
    engine::Ref<ItemInfo> item, generator;   // for a rank, both are the body
    std::vector<int> effectIndex{};          // the effects of the ending's trophy that act on the body
};

// A small tile for one thing that helps a progress bar: a card, or a source of a multiplier. It is hidden while the
// player doesn't have that thing. A tap on it shows a popup. One of the Init functions is called once.
class UpgradeCardUI final : public engine::Component, public engine::PointerClickHandler {
public:
    static UpgradeCardUI& Add(engine::SceneObject& parent, engine::Vector2 size = {60, 80});

    void Init(ItemInfo& card, int qty = 0);   // with a quantity the card is an offer
    void Init(MultiplierSource source);
    void InitRankMultiplier(ItemInfo& generator);
    void InitConstellation(MetaTag tag, ItemInfo& generator);
    void InitConstellationEpic(ItemInfo& generator);
    void InitProbeMultiplier(std::string_view probeID, ItemInfo& generator);   // see BeyondCards::StoreTrophies
    void InitEndingTrophyMultiplier(const BeyondCards::EpicTrophyParam& param, ItemInfo& generator);

    void Refresh();
    void Shine(engine::Duration delay = {});   // only rare and epic cards shine

    void OnPointerClick(engine::PointerEvent& event) override;

    CardFace* face = nullptr;
    CardRarityUI* rarity = nullptr;
    bool isTappable = true;

private:
    void RefreshCard();
    void RefreshMultiplier();
    bool OpensPopup() const;

    engine::Ref<ItemInfo> info;
    std::optional<MultiplierSource> multiplier;
};

}   // namespace game
