/*
 * Opens the popups for a card of the player, for a card on offer and for a multiplier, and carries
 * out what their buttons do. The body of the first and last, and of an offer with a known card, is
 * laid out by Content and handed to ShowOfferPanel as a function that builds it. Raising a card
 * goes through Calculator. Buying or claiming goes through ActualCardStore, which returns an award
 * or nothing, and an award is passed on to LootBoxController.
 */
#include "stores/cards/UpgradeCardDetailUI.h"

#include "boosts/rules/ADController.h"
#include "core/BySimulation.h"
#include "core/ConstantColors.h"
#include "core/Constants.h"
#include "core/Currencies.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/AdPrices.h"
#include "economy/Calculator.h"
#include "items/CardTexts.h"
#include "items/ItemLiterals.h"
#include "items/TrophyTexts.h"
#include "online/rules/telemetry/Analytics.h"
#include "presentation/audio/AudioController.h"
#include "rewards/boxes/LootBoxController.h"
#include "rewards/boxes/LootboxDetailUI.h"
#include "simulations/rows/ProgBarDetailUI.h"
#include "stores/cards/CardEffectUI.h"
#include "stores/cards/CardFace.h"
#include "stores/cards/CardWidgets.h"
#include "stores/cards/UpgradeCardUI.h"
#include "stores/rules/ActualCardStore.h"
#include "stores/rules/CardShelf.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedBeyondText.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "text/TextEdits.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;
using LocalizedUiText::Get;
using Utility::Highlighted;

namespace {

// --- Words

std::string HelpsHalfOfTheBeyond(bool isInterstellar) {
    return Format("s_upgrades", Get(isInterstellar ? "stype_interstellar" : "stype_celestial_body"));
}

// Whom a rare or epic card helps; "" for one that has a single progress bar.
std::string ReachOf(const ItemInfo& card) {
    bool isBeyond = GameScene::IsBeyond();
    // Epic is tested before rare, so an epic card never gets the texts for rare ones.
    if (IsEpic(card))
        return isBeyond ? HelpsHalfOfTheBeyond(card.ContainsMetaTag(MetaTag::BEYOND_SENTIENCE)) : Get("d_epicUp");
    // The empty text tells BuildCard to show the affected item instead.
    if (!IsRare(card)) return "";
    // Stands before the split between the simulations, because the running traits already supply
    // the right word for each.
    if (getManagerEffectType(card) == EffectMetaType::CLICK_RARE)
        return Format("effect_upgrade_target", Get(RunningTraits().cards.taps));
    if (!isBeyond) return Format("d_rareUp", card.DisplayName());
    return LocalizedBeyondText::RareUpgrade(Highlighted(RareTargetName(card)),
                                            card.ContainsMetaTag(MetaTag::BEYOND_SERIES_2));
}

std::string Subheader(const std::string& text) {
    return fmt::format("<size=12><color={}>{}</color></size>", Look::NOTE.Name(), text);
}
// The text is put into capitals before the tags are wrapped around it, so the tags stay as they
// are.
std::string SubheaderInCapitals(std::string_view term) { return Subheader(LocalizedCase::ToUpperLocalized(Get(term))); }

// --- What all popups are made of: the tile on the left, what it does on the right, and more below.

struct Content {
    explicit Content(SceneObject& parent)
        : all(Look::AddColumn(parent, "card details", 14)),
          upper(Look::AddRow(all, "upper", 20)),
          tile(UpgradeCardUI::Add(upper, {104, 140})),
          facts(Look::AddColumn(upper, "facts", 10)) {
        constexpr BySimulation<const char*> BADGE{.main = "ui/icons/dinosaurs", .beyond = "ui/icons/beyond"};
        Look::AddIcon(tile.object(), FindSprite(*BADGE), 18, Look::NOTE);
        tile.isTappable = false;
        // With a preferred width of 0 and a flexible one of 1, the facts take whatever the tile
        // leaves, and a long text doesn't push the row wider.
        facts.Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, LayoutElement::UNSET});
    }

    void AddAffectedItem(ItemInfo& item, const std::string& name, bool isPressable) const {
        // The Content is a local of the builder and gone by the time of a press, so the handler
        // keeps references of its own. It closes this popup before it opens the next.
        auto show = [item = Ref(item), all = Ref(all)] {
            all->GetInParents<UIBasePanel>()->ClosePanel();
            ProgBarDetailUI::ShowPopup(*item);
        };
        // In a button, the icon and name go into its first child. The plain row has no such
        // background, so it gets its glass and padding below.
        SceneObject& row = isPressable ? Look::AddRowButton(facts, "affected item", show).object().Child(0)
                                       : Look::AddRow(facts, "affected item", 10);
        if (!isPressable) {
            row.Add<Image>().SetStyle(Look::RowGlass());
            row.Get<HorizontalLayout>()->SetPadding({.left = 10, .right = 16, .top = 7, .bottom = 7});
        }
        Look::AddIcon(row, item.icon(), 28);
        Look::AddPlain(row, Look::NAME_SIZE, Look::HIGHLIGHT, true).SetText(name);
    }

    // Called last by the builders, since a column stacks its children in the order they were
    // added. It returns the whole column, also when there is no description, because that is what
    // the panel's build function must give back.
    SceneObject& WithDescription(const ItemInfo& item) const {
        if (std::string text = item.Description(); !text.empty())
            AddCenteredText(all, text, Look::NOTE_SIZE, Look::NOTE);
        return all;
    }

    // Members are initialized in the order of these declarations. upper needs all as its parent,
    // and tile and facts need upper, so the order must stay.
    SceneObject &all, &upper;
    UpgradeCardUI& tile;
    SceneObject& facts;
};

bool RisesByCopies(const ItemInfo& card) {
    return !IsPrestigeMetatype(card) && !card.ContainsMetaTag(MetaTag::BEYOND_HISTORIC);
}

void AddProgress(SceneObject& parent, const ItemInfo& card) {
    CopiesBar bar = CopiesBar::Add(parent, 26);
    // At the last level the count no longer matters, so that is tested first. Otherwise 3 copies
    // of 4 fill the bar to 0.75, while 6 of 4 show it full in another color with both numbers
    // still in the text. As long as copies aren't negative, the test copies < need also keeps a
    // need of 0 away from the division.
    int copies = CardCopies(card), need = CopiesNeeded(card);
    if (CardLevel(card) == Constants::MAX_CARD_RANK) bar.Show(1, Constants::COLOR_BAR_ACTIVE, Get("d_maxCards"));
    else if (copies < need)
        bar.Show(float(copies) / float(need), Constants::COLOR_BAR_ACTIVE, Format("d_promo", copies, need));
    else bar.Show(1, Constants::COLOR_SCIENCE, Format("d_promo2", copies, need));
}

SceneObject& BuildCard(SceneObject& parent, ItemInfo& card, int offered, bool allowClickAffectedItem) {
    Content content(parent);
    // The number offered goes to the tile. It is 0 when the player just looks at a card.
    content.tile.Init(card, offered);
    content.tile.Shine(0.1_s);

    ItemInfo& affected = GetAffectedItem(card);
    // A card shows either the text on whom it helps or the item it affects, never both. If the
    // text is empty and the item is the error item, neither appears.
    if (std::string reach = ReachOf(card); !reach.empty()) Look::AddText(content.facts, reach);
    else if (!affected.IsErrorItem()) content.AddAffectedItem(affected, affected.DisplayName(), allowClickAffectedItem);

    bool showChange = CardLevel(card) == Constants::MAX_CARD_RANK || IsReadyToRankUp(card);
    int index = 0;
    for (const std::string& line : GetCardEffectStrings(card, showChange))
        CardEffectUI::Add(content.facts).Show(line, getManagerEffectType(card), index++);
    if (RisesByCopies(card)) AddProgress(content.all, card);
    return content.WithDescription(card);
}

// --- Multipliers

using Lines = std::vector<CardEffectDisplay>;

// Wraps a factor that is already text into a list of one line, so that it fits the common
// signature of the table below. LinesOfProbe, for example, passes "2" and gets a single payout
// line.
Lines Times(CardEffectDisplay::Type type, const std::string& factor) {
    return {{type, "<b>" + Format(type == CardEffectDisplay::Type::Speed ? "times_speed" : "times_payout",
                                  TimesText(factor))}};
}

Lines LinesOfRank(const MultiplierSource& source) {
    return Times(CardEffectDisplay::Type::Payout,
                 MakeReadableNumber(source.item->GetRankPayoutMultiplier(), {.compact = true, .omitsZeros = true}));
}

Lines LinesOfConstellation(const MultiplierSource& source) {
    return Times(CardEffectDisplay::Type::Speed, FormatNumber(BeyondCards::SpeedOf(*source.item), "0.#"));
}

Lines LinesOfProbe(const MultiplierSource&) { return Times(CardEffectDisplay::Type::Payout, "2"); }

Lines LinesOfEndingTrophy(const MultiplierSource& source) {
    Lines lines;
    // Only the listed effects get a line: with the indices 0 and 2, effect 1 of the trophy is left
    // out. Any type but SPEED_EPIC counts as payout.
    for (int index : source.effectIndex) {
        const Effect& effect = source.item->effects[size_t(index)];
        bool isSpeed = effect.type == EffectMetaType::SPEED_EPIC;
        lines.push_back({isSpeed ? CardEffectDisplay::Type::Speed : CardEffectDisplay::Type::Payout,
                         GetBeyondTrophyCardEffectString(effect, *source.generator)});
    }
    return lines;
}

// In the order of MultiplierSource::Kind.
constexpr struct {
    // The table is indexed by the kind without a bounds check, so a new kind needs its entry at
    // the matching place. The subheaders are functions, so that their texts are looked up when a
    // popup opens and follow the language of that moment.
    std::string (*subheader)();
    Lines (*lines)(const MultiplierSource&);
} MULTIPLIERS[] = {
    {[] { return SubheaderInCapitals("s_rank_mult"); }, LinesOfRank},
    {[] { return SubheaderInCapitals("s_constellation_mult"); }, LinesOfConstellation},
    {[] { return Subheader(Get("lte_trophy")); }, LinesOfProbe},
    {[] { return Subheader(Get("lte_trophy")); }, LinesOfEndingTrophy},
};

SceneObject& BuildMultiplier(SceneObject& parent, const MultiplierSource& source, bool allowClickAffectedItem) {
    Content content(parent);
    content.tile.Init(source);
    // The tile is made for cards, and a multiplier has neither a frame nor a level to show.
    content.tile.face->SetFramed(false);
    content.tile.face->SetLevel(std::nullopt);

    // These two constellations get a text on half of the Beyond, Eridanus the interstellar one and
    // Scorpio that of the celestial bodies. For the others source.generator is read and must be
    // set. The "+" is added to its name.
    bool isInterstellar = source.item->type == "constellation_eridanus"_id;
    if (isInterstellar || source.item->type == "constellation_scorpio"_id)
        Look::AddText(content.facts, HelpsHalfOfTheBeyond(isInterstellar));
    else content.AddAffectedItem(*source.generator, source.generator->DisplayName() + "+", allowClickAffectedItem);
    for (const CardEffectDisplay& line : MULTIPLIERS[size_t(source.kind)].lines(source))
        CardEffectUI::Add(content.facts).Show(line);
    return content.WithDescription(*source.item);
}

// --- Buttons

OfferButton RaiseButton(ItemInfo& card) {
    std::string text = fmt::format("{}\n{} × {}", CapitalizedTerm("d_rankUp"), Science().icon,
                                   Readable(Calculator::CardUpgradePrice(card).e));
    // Whether the player can pay only changes the colors. The button can be pressed either way,
    // and its action is the same.
    bool canPay = CanRaiseNow(card);
    // The button outlives this call, so its action holds a reference of its own to the card.
    OfferButton button = OfferButton::Priced("raise card", text, canPay ? Look::MAIN : Constants::COLOR_GREY24,
                                             [card = Ref(card)] { Calculator::UpgradeCard(*card); });
    if (!canPay) button.params.textColor = Look::NOTE;
    return button;
}

void Play(SoundId sound) { AudioController::getSingleton().PlaySfx(sound); }

void BuyForScience(const CardAward& offer) {
    // Gives what Buy returned, not the offer that was passed in. The lines below run only when
    // nothing was bought.
    if (std::optional<CardAward> bought = ActualCardStore::Buy(offer)) return LootBoxController::GiveCardAward(*bought);
    Play("locked"_sound);
    ui().ShowNotEnoughSciencePopup();
}

void BuyForVaradodiz(const CardAward& offer) {
    std::optional<CardAward> bought = ActualCardStore::BuyFreeCard(offer);
    Play(bought ? "cubeRiduviSpend"_sound : "locked"_sound);
    if (bought) LootBoxController::GiveCardAward(*bought);
    else if (!ActualCardStore::claimedFreeCard()) ui().ShowNotEnoughVaradodizPopup();
}

// Who leaves the ad early gets the card all the same, and so does who can't be shown one.
void WatchAdFor(const CardAward& offer) {
    // Copies the offer, since the ad may end long after this call has returned. Nothing is given
    // if ClaimFreeCard returns no award.
    auto claim = [offer] {
        if (std::optional<CardAward> won = ActualCardStore::ClaimFreeCard(offer))
            LootBoxController::GiveCardAward(*won);
    };
    // One function serves as both callbacks, and is called directly when WatchAd returns false.
    if (!WatchAd(claim, claim)) claim();
    Analytics::LogADShow(Analytics::OFFER_MYSTERY_CARD);
}

}   // namespace

void UpgradeCardDetailUI::ShowCardUpgradePopup(ItemInfo& card, bool allowSelectAffectedItem) {
    std::vector<OfferButton> buttons;
    // A historic card gets no button even when it is ready. The panel then has an empty list of
    // buttons and is left by its cross or a tap beside it.
    if (IsReadyToRankUp(card) && !card.ContainsMetaTag(MetaTag::BEYOND_HISTORIC)) buttons.push_back(RaiseButton(card));
    // Captures by reference, which relies on the panel building its contents before ShowOfferPanel
    // returns. The same holds for the other builders below.
    auto build = [&](SceneObject& parent) -> SceneObject& {
        return BuildCard(parent, card, 0, allowSelectAffectedItem);
    };
    constexpr BySimulation<const char*> KIND{.main = "d_trait_card", .beyond = "beyond_dispatch_common_card"};
    ShowOfferPanel({.headerText = card.DisplayName(),
                    .subheaderText = SubheaderInCapitals(*KIND),
                    .objParams = {Contents(build)},
                    .layoutSpacing = 10},
                   buttons);
    // UIBuyable::OnBuy does the same for an undiscovered card, so a tap on a tile makes its card
    // the current one in both cases.
    GameViewTechTree::SetCurrentInfo(&card);
}

void UpgradeCardDetailUI::ShowCardPurchasePopup(const CardAward& offer) {
    // A cost below 1 marks the mystery card. Its popup doesn't tell which card it is, and offers
    // it for Varadodiz or an ad instead of science.
    if (offer.mutagenCost < 1) {
        // The button for Varadodiz stands first and has the PREMIUM color, so ShowOfferPanel won't
        // leave it as the default choice. Both actions copy the offer, because they run after this
        // function has returned.
        ShowOfferPanel({.headerText = "w_mystery_trait", .objParams = {Contents(MysteryCardUI::Make)}},
                       {OfferButton::ForVaradodiz("w_unlock", DoublePrice(), [offer] { BuyForVaradodiz(offer); }),
                        OfferButton::ForAd("w_unlock", [offer] { WatchAdFor(offer); })});
        return;
    }
    auto build = [&](SceneObject& parent) -> SceneObject& {
        // The affected item can't be pressed here, as that would close the offer.
        return BuildCard(parent, *offer.info, offer.quantity, false);
    };
    std::string text = fmt::format("{}\n{} {}", CapitalizedTerm("w_unlock"), Science().icon, offer.mutagenCost);
    // As with raising a card, this only picks the color. A press without enough science still
    // reaches BuyForScience, which then explains what is lacking.
    bool canPay = Calculator::CanPlayerAffordPrice(Cry::MakeE(offer.mutagenCost));
    ShowOfferPanel({.headerText = offer.info->DisplayName(), .objParams = {Contents(build)}},
                   {OfferButton::Priced("buy", text, canPay ? Look::MAIN : Constants::COLOR_GREY24,
                                        [offer] { BuyForScience(offer); })});
}

void UpgradeCardDetailUI::ShowMultiplierPopup(const MultiplierSource& source, bool allowSelectAffectedItem) {
    auto build = [&](SceneObject& parent) -> SceneObject& {
        return BuildMultiplier(parent, source, allowSelectAffectedItem);
    };
    // A multiplier can't be bought or raised here, so the panel gets no buttons.
    ShowOfferPanel({.headerText = source.item->DisplayName(),
                    .subheaderText = MULTIPLIERS[size_t(source.kind)].subheader(),
                    .objParams = {Contents(build)},
                    .layoutSpacing = 10});
    GameViewTechTree::SetCurrentInfo(source.item.Get());
}

}   // namespace game
