#include "rewards/boxes/RewardTiles.h"

#include "core/ConstantColors.h"
#include "core/Constants.h"
#include "core/SimulationTraits.h"
#include "engine/canvas/Canvas.h"
#include "items/ItemCards.h"
#include "items/ItemEffectText.h"
#include "stores/cards/CardFace.h"
#include "stores/cards/UpgradeCardDetailUI.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedRewardText.h"
#include "text/LocalizedUiText.h"
#include "tree/cards/UIToolTip.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using namespace Constants;
using LocalizedUiText::Format;

RewardCardUI& RewardCardUI::Add(SceneObject& parent, const CardAward& award, Vector2 size) {
    const ItemInfo& card = *award.info;
    CardFace& face = CardFace::Add(parent, "reward " + card.type, size);
    if (award.IsFragments()) face.Show(FindSprite("sprites/cards/fragment"));
    else face.Show(card);
    face.SetFramed(!award.IsFragments());
    face.SetAmount(IsPrestigeMetatype(card) ? Format("cards_prestige_level", CardLevel(card))
                                            : fmt::format("×{}", award.quantity));
    if (!IsCommonCardMetatype(card)) face.Shine(0.2_s);
    return face.object().Add<RewardCardUI>([&](RewardCardUI& tile) {
        tile.face = &face;
        tile.award = award;
    });
}

void RewardCardUI::OnFixedStep() {
    if (award.info && !award.IsFragments()) face->SetGlow(CardFace::GlowOf(*award.info));
}

void RewardCardUI::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary()) ShowCardDetails();
}

void RewardCardUI::ShowCardDetails() const {
    if (DisableCardPopup || award.IsFragments() || !RunningTraits().hasCards) return;
    if (award.info->nodeType == NodeType::PROGRESS_BAR) UIToolTip::OnShowMoreDetails.Raise(*award.info);
    else UpgradeCardDetailUI::ShowCardUpgradePopup(*award.info, true);
}

SceneObject& CurrencyCardUI::Add(SceneObject& parent, const Cry& amount, Vector2 size) {
    return Add(parent, GetCryIconText(amount), MakeReadableCry(amount, {.showIcons = false, .omitsZeros = true}), size);
}

SceneObject& CurrencyCardUI::Add(SceneObject& parent, const std::string& sign, const std::string& amount,
                                 Vector2 size) {
    CardFace& face = CardFace::Add(parent, "currency", size);
    face.Show(nullptr);
    face.SetFramed(false);
    face.SetAmount(amount);
    float width = size.x * 0.92f;
    Image& token = Look::AddLens(face.object(), "token", nullptr, Look::LIFE, width);
    token.object().Child(0).SetActive(false);
    token.object().MoveToBack();
    Label& icon = Look::AddPlain(token.object(), width * 0.5f);
    Look::Align(icon, TextAlign::Center);
    icon.SetText(sign);
    Shine(token, 0.7_s).Delay(0.2_s);
    return face.object();
}

RewardCardDetailUI& RewardCardDetailUI::Add(SceneObject& parent, const CardAward& award) {
    SceneObject& column = Look::AddColumn(parent, "reward details", 14);
    return column.Add<RewardCardDetailUI>([&](RewardCardDetailUI& details) {
        details.award = award;
        if (award.IsFragments()) {
            AddCenteredText(column,
                            Format("s_recieve_fragment",
                                   Counted{double(award.quantity), fmt::format("<sprite=36>{}", award.quantity)}));
            if (award.isBonus) AddCenteredText(column, "cards_fragment_bonus", Look::TEXT_SIZE, Look::HIGHLIGHT);
            return;
        }
        AddCenteredText(column, GetEffectText(*award.info, true, false), Look::TEXT_SIZE, Look::TEXT);
        if (IsPrestigeMetatype(*award.info)) return;
        SceneObject& row = Look::AddRow(column, "progress", 12);
        details.textRank = &Look::AddName(row, Format("cards_level", CardLevel(*award.info)));
        details.bar = CopiesBar::Add(row, 26);
        Look::RunAsRead(row);
        details.ShowCopies(float(award.copiesBefore));
    });
}

void RewardCardDetailUI::CountUp(Duration delay) {
    if (!bar) return;
    DriveValue(*this, float(award.copiesBefore), float(award.copiesBefore + award.quantity), 0.5_s,
               [this](float copies) { ShowCopies(copies); })
        .Ease(OutQuad)
        .Delay(delay);
}

void RewardCardDetailUI::ShowCopies(float copies) {
    int need = CopiesNeeded(*award.info);
    bool isFull = copies >= float(need);
    bar->Show(copies / float(need), isFull ? COLOR_SCIENCE : COLOR_BAR_ACTIVE,
              std::string(CopiesSign()) + " " + Format("d_promo", int(copies), need));
    textRank->SetColor(isFull ? COLOR_SCIENCE_HIGHLIGHT : Look::TEXT);
}

SceneObject& RewardSummaryUI::Add(SceneObject& parent, const LootboxResult& won) {
    constexpr Vector2 TILE{68, 92};
    constexpr size_t COLUMNS = 5;
    SceneObject& list = Look::AddPanelList(parent, "summary");
    GridLayout& grid = AddRect(list, "tiles").object().Add<GridLayout>();
    grid.SetCellSize(TILE);
    grid.SetSpacing({13, 24});
    grid.SetPadding({.top = 12, .bottom = 14});
    grid.SetAlignment(TOP);
    for (const Cry& amount : won.currencies) CurrencyCardUI::Add(grid.object(), amount, TILE);
    // As buttons, the cards can be reached with keys and controllers, too.
    for (const CardAward& award : won.cards) RewardCardUI::Add(grid.object(), award, TILE).object().Add<Button>();
    for (const CardAward& award : won.fragments) RewardCardUI::Add(grid.object(), award, TILE);

    // The tiles appear one after the other, all within a second.
    const auto& tiles = grid.object().Children();
    grid.SetColumns(int(std::min(tiles.size(), COLUMNS)));
    Duration pause = std::min(0.07_s, Duration::Seconds(1.0 / double(std::max<size_t>(tiles.size(), 1))));
    for (size_t i = 0; i < tiles.size(); ++i) {
        tiles[i]->SetScale(0);
        ScaleTo(*tiles[i], 1, 0.25_s).Ease(OutBack).Delay(0.1_s + pause * double(i));
    }
    return *list.Parent();
}

}   // namespace game
