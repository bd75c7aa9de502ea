#include "stores/cards/UpgradeCardUI.h"

#include "core/GameScene.h"
#include "engine/canvas/Button.h"
#include "items/ItemCards.h"
#include "items/ItemLiterals.h"
#include "stores/cards/CardFace.h"
#include "stores/cards/CardWidgets.h"
#include "stores/cards/UpgradeCardDetailUI.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using enum MultiplierSource::Kind;

namespace {

bool IsAtWork(const MultiplierSource& source) {
    switch (source.kind) {
        case Rank: return source.generator->maxLevelReached >= 1;
        case Constellation: return GameScene::IsBeyond() && source.item->IsFinishedConstellation();
        case Probe: {
            std::optional<MetaTag> target = BeyondCards::StoreTrophyTarget(source.item->type);
            return source.item->OwnsAnyAmountOf() && target && source.generator->ContainsMetaTag(*target);
        }
        case EndingTrophy: return true;
    }
    return false;
}

}   // namespace

UpgradeCardUI& UpgradeCardUI::Add(SceneObject& parent, Vector2 size) {
    SceneObject& column = Look::AddColumn(parent, "tile", size.y / 11);
    column.Get<VerticalLayout>()->SetSizes(StackLayout::Sizes::Preferred, StackLayout::Sizes::Preferred);
    column.Get<VerticalLayout>()->SetAlignment(TOP);
    return column.Add<UpgradeCardUI>([&](UpgradeCardUI& tile) {
        tile.face = &CardFace::Add(column, "face", size);
        tile.rarity = &CardRarityUI::Add(column);
    });
}

void UpgradeCardUI::Init(ItemInfo& card, int qty) {
    info = card;
    object().name = "tile " + card.type;
    face->SetAmount(qty >= 1 ? fmt::format("+{}", qty) : "");
    Refresh();
}

void UpgradeCardUI::Init(MultiplierSource source) {
    object().name = "tile " + source.item->type;
    multiplier = std::move(source);
    rarity->object().SetActive(false);
    Refresh();
}

void UpgradeCardUI::InitRankMultiplier(ItemInfo& generator) { Init({Rank, generator, generator}); }

void UpgradeCardUI::InitConstellation(MetaTag tag, ItemInfo& generator) {
    Init({Constellation, BeyondCards::ConstellationOf(tag), generator});
}

void UpgradeCardUI::InitConstellationEpic(ItemInfo& generator) {
    using enum MetaTag;
    InitConstellation(generator.ContainsMetaTag(BEYOND_SENTIENCE)   ? BEYOND_SENTIENCE
                      : generator.ContainsMetaTag(BEYOND_CELESTIAL) ? BEYOND_CELESTIAL
                                                                    : BEYOND_STAR,
                      generator);
}

void UpgradeCardUI::InitProbeMultiplier(std::string_view probeID, ItemInfo& generator) {
    Init({Probe, ItemInfo::FindItem(probeID), generator});
}

void UpgradeCardUI::InitEndingTrophyMultiplier(const BeyondCards::EpicTrophyParam& param, ItemInfo& generator) {
    Init({EndingTrophy, param.info, generator, param.effectIndex});
}

void UpgradeCardUI::Refresh() {
    multiplier ? RefreshMultiplier() : RefreshCard();
    if (OpensPopup()) object().GetOrAdd<Button>();   // keys and controllers reach nothing but controls
}

bool UpgradeCardUI::OpensPopup() const {
    return isTappable && (multiplier ? GameScene::IsBeyond() : info && IsDiscovered(*info));
}

void UpgradeCardUI::RefreshCard() {
    object().SetActive(info && (info->HasRequiredRank() || IsDiscovered(*info)));
    if (!object().IsActive()) return;
    bool isKnown = IsDiscovered(*info);
    CardFace::Glow glow = CardFace::GlowOf(*info);
    face->Show(isKnown ? info->icon() : CardFace::LockedArt(), CardFace::RarityOf(*info));
    face->SetLevel(isKnown ? std::optional(CardLevel(*info)) : std::nullopt, glow != CardFace::Glow::None);
    face->SetGlow(glow);
    rarity->Refresh(*info);
}

void UpgradeCardUI::RefreshMultiplier() {
    // Whether the ending's trophy has a tile is decided by the caller.
    if (multiplier->kind != EndingTrophy) object().SetActive(IsAtWork(*multiplier));
    if (!object().IsActive()) return;
    const ItemInfo& item = *multiplier->item;
    if (multiplier->kind != Rank) return face->Show(item.icon());
    bool isOwned = item.owned() >= 1;
    face->Show(isOwned ? FindSprite("sprites/ui/chevron") : CardFace::LockedArt());
    face->SetLevel(isOwned ? std::optional(item.currentLevelReached) : std::nullopt);
}

void UpgradeCardUI::Shine(Duration delay) {
    if (info && !IsCommonCardMetatype(*info)) face->Shine(delay);
}

void UpgradeCardUI::OnPointerClick(PointerEvent& event) {
    if (!event.IsPrimary()) return;
    Shine();
    if (!OpensPopup()) return;
    multiplier ? UpgradeCardDetailUI::ShowMultiplierPopup(*multiplier, false)
               : UpgradeCardDetailUI::ShowCardUpgradePopup(*info, false);
}

}   // namespace game
