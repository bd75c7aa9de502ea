/*
 * Opens the panel that explains a progress bar: its traits and description, its cards or research,
 * and the effects that result. ShowPopup() closes an open panel, then hands the decision panel a
 * template whose component gets the bar as `info`. OnCreate() fills the column once from that and
 * listens for purchases, and Refresh() brings cards and effects up to date after a card gains a
 * level. `Current` points to the open view, so that TryCloseView() can find its panel.
 */
#include "simulations/rows/ProgBarDetailUI.h"

#include "core/ConstantColors.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "engine/canvas/Label.h"
#include "events/rules/EventRun.h"
#include "items/ItemCards.h"
#include "items/ItemKindTexts.h"
#include "items/ItemMatchers.h"
#include "items/ItemSorting.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/MissionUnlocks.h"
#include "presentation/audio/AudioController.h"
#include "stores/cards/CardEffectUI.h"
#include "stores/cards/UpgradeCardUI.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "tree/nodes/RequirementPopup.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/navigation/GamepadNavExperiment.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using LocalizedUiText::Get;

namespace {

std::string Capitals(std::string_view term) { return LocalizedCase::ToUpperLocalized(Get(term)); }

// The event comes first, as its accent color overrides the others. Next come simulations whose
// bars have no ranks. What remains are bars with ranks, which get no subtitle until they have
// reached level 1.
std::optional<std::string> SubtitleOf(const ItemInfo& bar) {
    auto colored = [](const Color& color, const char* term) {
        return fmt::format("<color={}>{}</color>", color.Name(), Capitals(term));
    };
    const char* term = RunningTraits().bars.name;
    if (const LTEData* event = EventRun::Playing()) return colored(event->accent, term);
    if (!RunningTraits().bars.haveRanks) return colored(Constants::COLOR_DINO_GEN_SUBHEADER, term);
    if (bar.maxLevelReached < 1) return {};
    bool isInterstellar = bar.ContainsMetaTag(MetaTag::BEYOND_SENTIENCE);
    return colored(Constants::COLOR_BEYOND_GEN_SUBHEADER,
                   isInterstellar ? "stype_interstellar" : "stype_celestial_body");
}

UIDecisionPanelButtonParams LockButton(ItemInfo& bar) {
    bool isReady = IsReadyForMissionUnlock(bar);
    // Readiness is settled when the button is made, and text, color and action all follow from
    // that one value. The bar is held by a Ref and tested again at the press, since the panel may
    // stay open for long.
    auto press = [isReady, bar = Ref(bar)] {
        // A bar that isn't ready, or is gone, only gives the locked sound. The panel closes either
        // way.
        if (isReady && bar) AnswerMissionLock(*bar);
        else AudioController::getSingleton().PlaySfx("locked"_sound);
    };
    return {.color = isReady ? Look::MAIN : Constants::COLOR_GREY24,
            .text = isReady ? "w_unlock" : "d_locked",
            .onButtonDown = press,
            .closePanelOnButtonDown = true};
}

Label& AddCentered(Label& label) {
    Look::Align(label, TextAlign::Center);
    return label;
}

// Adds the bar's cards, the common ones first; in the Beyond also whatever else multiplies the bar's income.
SceneObject& AddTiles(SceneObject& parent, ItemInfo& bar) {
    GridLayout& grid = AddRect(parent, "cards").object().Add<GridLayout>();
    grid.SetCellSize({71, 98});   // leaves room below a card for the longest kind
    grid.SetSpacing({2, 12});
    grid.SetPadding({.top = 8, .bottom = 4});
    grid.SetAlignment(TOP);
    // A card of 54 by 70 in a cell of 71 by 98 leaves 28 of height for the text.
    auto tile = [&]() -> UpgradeCardUI& { return UpgradeCardUI::Add(grid.object(), {54, 70}); };

    std::vector<ItemInfo*> managers = GetAllManagers(bar);
    // A card that no pack contains is shown only to a player who owns it.
    std::erase_if(managers,
                  [](const ItemInfo* card) { return card->nodeType != NodeType::MANAGER && !card->OwnsAnyAmountOf(); });
    // The sort is stable, so cards with equal sort values keep the order in which GetAllManagers()
    // gave them.
    std::ranges::stable_sort(managers, {}, [](const ItemInfo* card) { return GetDefaultSort(*card); });
    for (ItemInfo* card : managers) tile().Init(*card);
    // The tiles below are multipliers of the Beyond; elsewhere the cards are all there is.
    if (!GameScene::IsBeyond()) return grid.object();

    tile().InitRankMultiplier(bar);
    for (const BeyondCards::ConstellationParam& constellation : bar.Cards().constellationInfos)
        tile().Init({MultiplierSource::Kind::Constellation, constellation.constellationInfo, bar});
    tile().InitConstellationEpic(bar);
    for (std::string_view probe : BeyondCards::StoreTrophies()) tile().InitProbeMultiplier(probe, bar);
    // Ending trophies appear only once owned, whereas the constellations and probes above are
    // added without such a check.
    for (const BeyondCards::EpicTrophyParam& trophy : bar.Cards().epicTrophyInfos)
        if (trophy.info->OwnsAnyAmountOf()) tile().InitEndingTrophyMultiplier(trophy, bar);
    return grid.object();
}

// An event has no cards. Its research is listed by name with what it gives to the bar, and only once it is done.
SceneObject& AddResearch(SceneObject& parent, const ItemInfo& bar) {
    SceneObject& column = Look::AddColumn(parent, "research", 4);
    // Goes through the effects and not the sources, so research with two effects on the bar gets
    // two lines.
    for (auto [source, effect] : ItemInfoCacher::GetEffectsOn(bar.type)) {
        if (!source->OwnsAnyAmountOf()) continue;
        bool isPayout = effect->type == EffectMetaType::PAYOUT;
        // A payout effect holds what is added to 1, while a speed effect holds the factor itself.
        // A production of 2 thus reads ×3 for a payout but ×2 for speed. An effect that ends at 0
        // or below has no factor to show, and gets the text for automation instead.
        double factor = effect->production + (isPayout ? 1 : 0);
        std::string gift = factor > 0 ? fmt::format("×{} {}", MakeReadableNumber(factor, {.compact = true}),
                                                    Get(isPayout ? "d_payout" : "d_speed"))
                                      : Get("d_auto1");
        Look::AddFact(column, source->DisplayName(), gift);
    }
    return column;
}

}   // namespace

void ProgBarDetailUI::ShowPopup(ItemInfo& bar, bool bGamepadTriggered) {
    // Has to come before the new view is made, because that overwrites `Current` and the old panel
    // could no longer be found.
    TryCloseView();
    Template body("ui/ProgBarDetailUI", [&bar](SceneObject& parent) -> SceneObject& {
        bool scrolls = !RunningTraits().hasCards;   // a list of research can be longer than the panel
        SceneObject& column =
            scrolls ? Look::AddPanelList(parent, "bar details", 10) : Look::AddColumn(parent, "bar details", 10);
        // The bar is set in the initializer because OnCreate() reads `info` without a check.
        Current = column.Add<ProgBarDetailUI>([&](ProgBarDetailUI& made) { made.info = bar; });
        // The component sits on the inner column, but for a scrolling list the template returns
        // the column's parent, so that the panel receives the list as a whole.
        return scrolls ? *column.Parent() : column;
    });
    // A bar that missions still lock shows neither its name nor the colors of its icon, which
    // turns into a black shape. It is also the only kind that gets a button.
    bool isVeiled = NeedsMissionUnlock(bar);
    UIDecisionPanelParams panel{.headerText = isVeiled ? "w_unknown" : bar.DisplayName(),
                                .subheaderText = SubtitleOf(bar),
                                .sprite = bar.icon(),
                                .spriteColor = isVeiled ? BLACK : WHITE,
                                .spriteHeight = 72,
                                .objParams = {{.made = body}},
                                .pause = false,
                                .showCloseButton = true,
                                .dismissOnBackgroundTouch = true,
                                .layoutSpacing = 8,
                                .hideBodyBG = true};
    if (isVeiled) panel.buttonParams = {LockButton(bar)};
    ui().ShowDecisionPanel(panel);

    // With a gamepad the navigation gets the first try at selecting the bar. If it declines, or
    // the popup came from a tap, the bar is selected directly.
    if (!bGamepadTriggered || !Tarn::Quill::Gamepad::GamepadNavExperiment::TrySelectPan(bar))
        GameViewTechTree::SetCurrentInfo(&bar);
}

void ProgBarDetailUI::TryCloseView() {
    // Inactive parents are searched too, so a panel that is switched off at the moment is still
    // found and closed.
    auto* panel = Current ? Current->object().GetInParents<UIDecisionPanel>(Inactive::Include) : nullptr;
    if (panel) panel->ClosePanel();
    Current = nullptr;
}

// Parts appear in the order in which they are added. Both containers must exist before the
// Refresh() at the end, which goes through their children.
void ProgBarDetailUI::OnCreate() {
    if (std::string traits = GetTagText(*info); !traits.empty()) AddCentered(Look::AddText(object(), traits));
    AddCentered(Look::AddNote(object(), info->Description()));
    Look::AddLine(object());

    bool hasCards = RunningTraits().hasCards;
    std::string heading = Capitals(hasCards ? "d_its_cards" : "w_research");
    if (RunningTraits().bars.haveRanks)
        heading += "   " + LocalizedUiText::Format("rank_number", info->currentLevelReached);
    AddCentered(Look::AddNote(object(), heading));
    cardContainer = hasCards ? AddTiles(object(), *info) : AddResearch(object(), *info);
    // A list of research holds no card tiles, so this loop and the one in Refresh() then find
    // nothing.
    for (UpgradeCardUI* tile : cardContainer->GetAllInChildren<UpgradeCardUI>(Inactive::Include)) tile->Shine(0.5_s);
    effectContainer = Look::AddColumn(object(), "effects", 4);

    Calculator::OnPurchase.Connect(this, [this](const Purchase& purchase) {
        // Other purchases are ignored here, so only a card's new level redraws the view.
        if (purchase.isCardLevel) Refresh();
    });
    Refresh();
}

void ProgBarDetailUI::Refresh() {
    if (!info) return;
    for (UpgradeCardUI* tile : cardContainer->GetAllInChildren<UpgradeCardUI>(Inactive::Include)) tile->Refresh();
    // The effect rows are made anew each time, as their number can change. An old row is hidden
    // before it is destroyed, so that it can't show beside the new ones even if its removal takes
    // effect later.
    for (const auto& row : effectContainer->Children()) {
        row->SetActive(false);
        row->Destroy();
    }
    for (const CardEffectDisplay& effect : GetProgBarDisplayInfo(*info)) {
        CardEffectUI& row = CardEffectUI::Add(*effectContainer);
        row.Show(effect);
        // In an event, payouts carry the sign of the income that this bar yields. The icon is
        // replaced after Show(), so that the effect's own doesn't override it.
        if (EventRun::Playing() && effect.type == CardEffectDisplay::Type::Payout)
            row.icon->SetSprite(EventRun::SignOfIncome(*info));
    }
}

}   // namespace game
