/*
 * Draws one card as a tile, with a face above a bar of copies, and answers taps on it. Init and
 * InitAsOffer give the tile its card, and UpdateView and Redraw bring it up to date later. Both
 * end in SyncButtonVisualState, which compares the level, the copies and canAfford with what was
 * last drawn and skips the work if they are equal. So canAfford has to be worked out before that
 * call, and a change of anything else, such as the language, has to clear the remembered values
 * first.
 */
#include "stores/cards/UIBuyable.h"

#include "core/ConstantColors.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "items/ItemCards.h"
#include "items/ItemLiterals.h"
#include "stores/cards/CardFace.h"
#include "stores/cards/UpgradeCardDetailUI.h"
#include "stores/rules/CardShelf.h"
#include "text/LocalizedUiText.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using namespace Constants;

namespace {

constexpr float BAR_HEIGHT = 18, GAP = 4;

const RegisterTemplate buyable("ui/UIBuyableStore", UIBuyable::Make);

const Sprite* RelatedIconOf(const ItemInfo& card) {
    // The card's own related sprite goes first, then the icon of the item it affects. Null means
    // that there is neither.
    if (const Sprite* own = ui().GetRelatedItemSprite(card)) return own;
    const ItemInfo& affected = GetAffectedItem(card);
    return affected.IsErrorItem() ? nullptr : affected.icon();
}

// A damaged save may hold fewer copies than none, and levels above the last.
void Repair(ItemInfo& card) {
    if (card.progress < 0) {
        LogWarning("Negative card issue detected, fixing");
        card.progress = 0;
    }
    if (card.OwnedInt() > MAX_CARD_RANK) {
        bool isBeyond = GameScene::IsBeyond();
        // Levels count from 0 up to and including MAX_CARD_RANK, so there is one more value than
        // the highest level.
        LogError("{}'s owned value is out of range! Owned Value: {} Max {} values: {}", card.type, card.OwnedInt(),
                 isBeyond ? "dark matter" : "science", MAX_CARD_RANK + 1);
        card.SetOwned(MAX_CARD_RANK);
    }
}

}   // namespace

SceneObject& UIBuyable::Make(SceneObject& parent) {
    SceneObject& object = AddRect(parent, "card").object();
    object.Add<UIBuyable>([&](UIBuyable& tile) {
        tile.face = &CardFace::Add(object, "face", {85, 118});
        // Leaves a strip of 18 + 4 = 22 at the bottom for the bar and the gap above it.
        RectOf(tile.face->object()).Fill({.bottom = BAR_HEIGHT + GAP});
        tile.bar = CopiesBar::Add(object, BAR_HEIGHT);
        RectOf(tile.bar.object()).SetAnchors(BOTTOM_LEFT, BOTTOM_RIGHT).SetPivot(BOTTOM).SetSizeDelta({0, BAR_HEIGHT});
    });
    return object;
}

void UIBuyable::OnCreate() {
    // A new language changes neither level nor copies, so a plain sync would skip the tile. Redraw
    // forgets what was shown and forces it.
    localization().OnLanguageChanged.Connect(this, [this] { Redraw(); });
}

void UIBuyable::Init(BaseStore* setStore, ItemInfo& card) {
    UIItem::Init(setStore, card);
    object().name = "card " + card.type;
    UpdateView();
}

void UIBuyable::InitAsOffer(ItemInfo& card, int qty) {
    itemInfo = card;
    // Must be set before Redraw, because ShowCopies reads it: a full bar in an offer shows the
    // count, such as "4/4", and not the words for ranking up.
    showRankUp = false;
    object().GetOrAdd<CanvasGroup>().SetBlocksPointer(false);
    Redraw();
    face->SetAmount(fmt::format("+{}", qty));
}

void UIBuyable::UpdateView() {
    // Comes first because SyncButtonVisualState does nothing on an inactive object, and a tile
    // that has just come onto the shelf would stay undrawn.
    object().SetActive(IsOnShelf(*itemInfo));
    UpdateCanAfford();
    SyncButtonVisualState();
}

void UIBuyable::UpdateCanAfford() {
    // The repair goes first, so that the answer rests on a level and a number of copies within
    // their range.
    Repair(*itemInfo);
    canAfford = CanRaiseNow(*itemInfo);
}

void UIBuyable::Redraw() {
    // The tile can be enabled, or the language changed, before it has a card.
    if (!itemInfo) return;
    shown.reset();
    UpdateCanAfford();
    SyncButtonVisualState();
}

void UIBuyable::SyncButtonVisualState() {
    std::tuple now(CardLevel(*itemInfo), CardCopies(*itemInfo), canAfford);
    // A hidden tile leaves before the exchange and keeps its old values, so the change is still
    // noticed once it shows. After a reset, shown is empty and equals nothing, which forces a
    // drawing.
    if (!object().IsActive() || std::exchange(shown, now) == now) return;
    ShowCard();
    ShowCopies();
}

void UIBuyable::ShowCard() {
    const ItemInfo& card = *itemInfo;
    // An undiscovered card hides its art, name and level, but its rarity and related icon still
    // show.
    bool isKnown = IsDiscovered(card);
    face->Show(isKnown ? card.icon() : CardFace::LockedArt(), CardFace::RarityOf(card));
    face->SetDimmed(CardLevel(card) < 1);
    face->SetTitle(isKnown ? card.DisplayName() : LocalizedUiText::Get("w_unknown"));
    face->SetLevel(isKnown ? std::optional(CardLevel(card)) : std::nullopt, IsReadyToRankUp(card));
    face->SetRelatedIcon(RelatedIconOf(card));
    face->SetGlow(canAfford ? CardFace::Glow::Pulsing : CardFace::Glow::None);
}

void UIBuyable::ShowCopies() {
    const ItemInfo& card = *itemInfo;
    // Cards of the prestige kind have no bar, except this one, whose bar states the prestige rank
    // instead of copies.
    bool countsPrestige = card.type == "d_mesozoic"_id;
    bool hasBar = IsDiscovered(card) && (countsPrestige || !IsPrestigeMetatype(card));
    bar.object().SetActive(hasBar);
    // Without a bar the face grows into the strip that the bar would take.
    RectOf(face->object()).Fill({.bottom = hasBar ? BAR_HEIGHT + GAP : 0});
    std::string count = fmt::format("{}/{}", CardCopies(card), CopiesNeeded(card));
    if (countsPrestige) {
        bar.Show(0, CLEAR, LocalizedUiText::Format("cards_prestige_level", ItemInfo::GetPrestigeRank()));
    } else if (CardLevel(card) == MAX_CARD_RANK) {
        bar.Show(1, COLOR_BAR_ACTIVE, LocalizedUiText::Get("d_cardMax"));
    } else if (IsReadyToRankUp(card)) {
        bar.Show(1, canAfford ? COLOR_SCIENCE : COLOR_SCIENCE_DISABLED,
                 showRankUp ? LocalizedUiText::Get("d_rankUp") : count,
                 canAfford ? COLOR_SCIENCE_HIGHLIGHT : COLOR_SCIENCE_DISABLED_TEXT);
    } else {
        // With 3 copies of 4 the bar fills to 0.75 and reads "3/4". The casts keep the fraction.
        bar.Show(float(CardCopies(card)) / float(CopiesNeeded(card)), COLOR_BAR_ACTIVE, count);
    }
}

void UIBuyable::OnBuy() {
    // Only a discovered card opens its popup. Any other just becomes the current one in the tech
    // tree.
    if (IsDiscovered(*itemInfo)) UpgradeCardDetailUI::ShowCardUpgradePopup(*itemInfo, true);
    else GameViewTechTree::SetCurrentInfo(itemInfo.Get());
    if (!face->IsShining()) Shine();
}

void UIBuyable::Shine() {
    // SortCards calls this for every tile it places, so hidden and common ones are sorted out
    // here.
    if (IsActive() && !IsCommonCardMetatype(*itemInfo)) face->Shine();
}

bool UIBuyable::TryTriggerItem(int verb, bool) {
    if (Accepts(verb)) OnBuy();
    return Accepts(verb);
}

void UIBuyable::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary()) OnBuy();
}

}   // namespace game
