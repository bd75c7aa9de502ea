#include "stores/cards/CardRows.h"

#include "boosts/offers/AdOffer.h"
#include "core/Currencies.h"
#include "core/GameScene.h"
#include "presentation/audio/AudioController.h"
#include "rewards/boxes/LootBoxController.h"
#include "rewards/rules/LootboxInfo.h"
#include "rewards/rules/LootboxOffers.h"
#include "stores/boosts/BoostStore.h"
#include "stores/cards/CardFace.h"
#include "stores/cards/UIBuyable.h"
#include "stores/cards/UpgradeCardDetailUI.h"
#include "stores/rules/ActualCardStore.h"
#include "text/CurrencyTexts.h"
#include "text/DurationTexts.h"
#include "text/Localization.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game {

namespace {

constexpr float PLATE_HEIGHT = 26;
constexpr Color QUIET = Color::Hex(0x22364a);   // the colour of a plate that only names a price

std::string Grouped(int amount) { return FormatNumber(amount, "#,##0"); }
BoostStore* StoreAbove(const SceneObject& part) { return part.GetInParents<BoostStore>(Inactive::Include); }

SceneObject& AddGrid(SceneObject& parent, std::string name, Vector2 cell) {
    GridLayout& grid = AddRect(parent, std::move(name)).object().Add<GridLayout>();
    grid.SetCellSize(cell);
    grid.SetSpacing(10);
    grid.SetAlignment(TOP);
    grid.SetPadding({.top = 4, .bottom = 10});
    return grid.object();
}

// A tile of glass that is one button. Whatever is put on the returned object moves with the button when that is
// pressed.
SceneObject& AddTile(SceneObject& grid, std::string name, std::function<void()> action) {
    SceneObject& top = Look::AddRowButton(grid, std::move(name), std::move(action)).object().Child(0);
    SceneObject& room = AddRect(top, "room").object();
    room.Add<LayoutElement>().SetIgnored(true);
    return room;
}

SceneObject& ButtonOf(const Component& row) { return *row.object().Parent()->Parent(); }

// A picture with a line or two below it.
Label& AddGoods(SceneObject& tile, const Sprite* icon, const Color& color) {
    Look::AddIcon(tile, icon, 52).rect().PlaceAt(TOP, {0, -9}, {52, 52});
    Label& label = AddCenteredText(tile, "", 13, color);
    TextStyle style = label.Style();
    style.anchor = TextAnchor::Middle;
    style.lineSpacing = 0;
    style.largestSize = style.size;
    style.smallestSize = 8;
    label.SetStyle(style);
    label.rect().Fill({.left = 1, .right = 1, .top = 62, .bottom = PLATE_HEIGHT + 5});
    return label;
}

SceneObject& MakeLootboxes(SceneObject& parent) {
    SceneObject& grid = AddGrid(parent, "boxes", {70, 132});
    std::vector<RowBuyLootbox*> rows;
    for (const LootboxInfo& box : LootboxInfo::All()) {
        if (!box.isInStore || box.simulation != GameScene::Simulation()) continue;
        rows.push_back(&RowBuyLootbox::Add(grid, box));
        if (BoostStore* store = StoreAbove(parent); store && GameScene::IsDinosaurSim())
            store->gifts.push_back([&box] { return LootboxOffers::CountWaiting(box); });
    }
    Label& note = Look::AddNote(parent, "lootbox_none_yet");
    RefreshEvery(grid, 0.1_s, [rows, &note] {
        for (RowBuyLootbox* row : rows) row->RefreshRow();
        note.object().SetActive(std::ranges::none_of(rows, &Component::IsActive));
    });
    return grid;
}

SceneObject& MakeScience(SceneObject& parent) {
    Label& heading = Look::AddName(parent, CapitalizedTerm(Science().name));
    localization().OnLanguageChanged.Connect(&heading,
                                             [&heading] { Look::SetTerm(heading, CapitalizedTerm(Science().name)); });
    SceneObject& grid = AddGrid(parent, "packs", {95, 116});
    int size = 0;
    for (const SciencePack& pack : CardStoreTable::Loaded().packs) {
        if (pack.simulation != GameScene::Simulation()) continue;
        size = std::min(size + 1, 3);
        RowBuyScience::Add(grid, pack, FindSprite(fmt::format("sprites/cards/{}_{}", Science().word, size)));
    }
    return grid;
}

const RegisterTemplate cards("ui/boosts/Cards", CardOfferPanel::Make), science("ui/boosts/Science", MakeScience),
    lootboxes("ui/boosts/Lootboxes", MakeLootboxes);

}   // namespace

PricePlate PricePlate::Add(SceneObject& tile) {
    PricePlate plate;
    CanvasRect& rect = AddRect(tile, "price").SetAnchors(BOTTOM_LEFT, BOTTOM_RIGHT).SetPivot(BOTTOM);
    plate.costBG = &rect.SetSizeDelta({-8, PLATE_HEIGHT}).SetAnchoredPosition({0, 4}).object().Add<Image>();
    plate.costBG->SetStyle({.top = WHITE, .bottom = WHITE.Times(0.8f), .radius = Look::CHIP_RADIUS});
    plate.costLabel = &Look::AddPlain(rect.object(), Look::NOTE_SIZE, WHITE, true);
    Look::KeepToTwoLines(*plate.costLabel);   // "Claim ×33" is twice as long in other languages
    Look::Align(*plate.costLabel, TextAlign::Center);
    return plate;
}

void PricePlate::Show(const std::string& text, const Color& color, const Color& textColor) const {
    costBG->SetColor(color);
    costLabel->SetText(text);
    costLabel->SetColor(textColor);
}

// --- Cards

RowBuyCard& RowBuyCard::Add(SceneObject& parent, size_t slot) {
    constexpr Margins ABOVE_THE_PRICE{.left = 7, .right = 7, .top = 7, .bottom = PLATE_HEIGHT + 8};
    SceneObject& tile = AddTile(parent, fmt::format("offer {}", slot), nullptr);
    return tile.Add<RowBuyCard>([&](RowBuyCard& row) {
        row.card = UIBuyable::Make(tile).Get<UIBuyable>();
        RectOf(row.card->object()).Fill(ABOVE_THE_PRICE);
        row.freeCardMask = &CardFace::Add(tile, "mystery", {85, 118});
        RectOf(row.freeCardMask->object()).Fill(ABOVE_THE_PRICE);
        row.freeCardMask->Show(FindSprite("sprites/cards/mystery"));
        row.price = PricePlate::Add(tile);
        row.freeCardLock = &Look::AddIcon(row.price.costBG->object(), FindSprite("ui/icons/locked"), 16, Look::NOTE);
        ButtonOf(row).Get<UIButtonBase>()->onButtonDown = [&row] { row.OnButtonDown(); };
    });
}

void RowBuyCard::Refresh(const std::optional<CardAward>& offer) {
    award = offer;
    ButtonOf(*this).SetActive(award.has_value());
    if (!award) return;
    bool isFree = award->mutagenCost < 1, isLocked = isFree && ActualCardStore::claimedFreeCard();
    card->object().SetActive(!isFree);
    card->InitAsOffer(*award->info, award->quantity);
    freeCardMask->object().SetActive(isFree);
    freeCardMask->SetTitle(LocalizedUiText::Get("w_mystery_trait"));
    freeCardMask->SetDimmed(isLocked);
    freeCardLock->object().SetActive(isLocked);
    if (isLocked) price.Show("", QUIET);
    else if (isFree) price.Show(CapitalizedTerm("w_open"), AD_COLOR);
    else price.Show(fmt::format("{} {}", Science().icon, Grouped(award->mutagenCost)), QUIET);
}

void RowBuyCard::OnFixedStep() {
    if (!award) return;
    card->UpdateCanAfford();
    card->SyncButtonVisualState();
}

void RowBuyCard::OnButtonDown() {
    if (freeCardLock->object().IsActive()) object().GetInParents<CardOfferPanel>()->BounceTimer(*freeCardLock);
    else if (award) UpgradeCardDetailUI::ShowCardPurchasePopup(*award);
}

SceneObject& CardOfferPanel::Make(SceneObject& parent) {
    SceneObject& column = Look::AddColumn(parent, "card offers");
    column.Get<VerticalLayout>()->SetPadding({.top = 8});
    column.Add<CardOfferPanel>([&](CardOfferPanel& panel) {
        SceneObject& head = Look::AddRow(column, "head", 4);
        Look::AddName(head, "cards_on_offer").object().Add<LayoutElement>().SetFlexible({1, LayoutElement::UNSET});
        panel.countdownIcon = &Look::AddIcon(head, FindSprite("ui/icons/time"), 16, Look::NOTE);
        panel.countdownLabel = &Look::AddPlain(head, Look::NOTE_SIZE, Look::NOTE);
        Look::RunAsRead(head);
        panel.grid = &AddGrid(column, "slots", {95, 170});
        for (size_t slot = 0; slot < CardStoreTable::Loaded().isSlotFree.size(); ++slot)
            panel.buyCardButtons.push_back(&RowBuyCard::Add(*panel.grid, slot));
    });
    if (BoostStore* store = StoreAbove(parent); store && GameScene::IsBeyond())
        store->gifts.push_back([] { return ActualCardStore::claimedFreeCard() ? 0 : 1; });
    return column;
}

std::string CardOfferPanel::SecondsText(int seconds) { return Utility::FormatTimeSeconds(seconds); }

void CardOfferPanel::OnCreate() {
    ActualCardStore::OnChanged.Connect(this, [this] { Refresh(); });
    localization().OnLanguageChanged.Connect(this, [this] { Refresh(); });
    UIManager::OnOrientationChanged.Connect(this, [this](GameOrientation) { SizeSlots(); });
}

void CardOfferPanel::OnEnable() {
    SizeSlots();
    Refresh();
    OnFixedStep();
}

void CardOfferPanel::OnFixedStep() {
    countdown.UpdateText(*countdownLabel, int(ActualCardStore::CheckPeriod().Seconds()));
}

void CardOfferPanel::Refresh() {
    const auto& offers = ActualCardStore::Offers();
    for (size_t slot = 0; slot < offers.size(); ++slot) buyCardButtons[slot]->Refresh(offers[slot]);
}

void CardOfferPanel::SizeSlots() {
    bool isWide = UIManager::Orientation() == GameOrientation::Landscape;
    GridLayout& layout = *grid->Get<GridLayout>();
    layout.SetCellSize(isWide ? Vector2(95, 170) : Vector2(120, 200));
    layout.SetSpacing({isWide ? 10 : 20, 20});
}

void CardOfferPanel::BounceTimer(Image& lockIcon) {
    bouncing = Drive(*this, 0.2_s, [this, &lockIcon](float t) {
        for (Graphic* part : std::initializer_list<Graphic*>{countdownLabel, countdownIcon, &lockIcon})
            part->SetColor(Mix(WHITE, Look::NOTE, t));
        for (Graphic* part : std::initializer_list<Graphic*>{countdownLabel, &lockIcon})
            part->object().SetScale(std::lerp(1.1f, 1.f, t));
    });
    AudioController::getSingleton().PlaySfx("locked"_sound);
}

// --- Boxes

RowBuyLootbox& RowBuyLootbox::Add(SceneObject& parent, const LootboxInfo& info) {
    SceneObject& tile = AddTile(parent, "box " + info.id, [&info] { LootBoxController::OfferLootbox(info.id); });
    return tile.Add<RowBuyLootbox>([&](RowBuyLootbox& row) {
        row.info = &info;
        row.nameLabel = &AddGoods(tile, info.sprite(), Look::TEXT);
        row.price = PricePlate::Add(tile);
    });
}

void RowBuyLootbox::OnCreate() {
    localization().OnLanguageChanged.Connect(this, [this] { shown.reset(); });
}

void RowBuyLootbox::RefreshRow() {
    using enum LootboxOffers::Turn;
    ButtonOf(*this).SetActive(LootboxOffers::IsOffered(*info));
    int prizes = LootboxOffers::GetLeaderboardPrizeCount(*info), seconds = int(LootboxOffers::TimeLeft().Seconds());
    LootboxOffers::Turn turn = LootboxOffers::NextFreeBox();
    std::tuple now(prizes, int(turn), info->IsFree() && turn == None ? seconds : 0);
    if (std::exchange(shown, now) == now) return;

    nameLabel->SetText(info->GetDisplayName(true));
    if (prizes > 0) price.Show(fmt::format("{} ×{}", LocalizedUiText::Get("d_claim"), prizes), Look::MAIN);
    else if (!info->IsFree()) price.Show(fmt::format("{} {}", riduviText, info->purchaseCost), QUIET);
    else if (turn == None) price.Show(Utility::FormatTimeSeconds(seconds), QUIET, Look::NOTE);
    else if (LootboxOffers::IsNextAGift()) price.Show(LocalizedUiText::Get("d_claim"), Look::MAIN);
    else price.Show(CapitalizedTerm("w_open"), AD_COLOR);
}

// --- Mutagen and dark matter

RowBuyScience& RowBuyScience::Add(SceneObject& parent, const SciencePack& pack, const Sprite* icon) {
    SceneObject& tile = AddTile(parent, fmt::format("pack {}", pack.amount), nullptr);
    Label& text = AddGoods(tile, icon, Look::TEXT);
    auto write = [&text, amount = pack.amount] { text.SetText(fmt::format("<b>{}</b>", Grouped(amount))); };
    localization().OnLanguageChanged.Connect(&text, write);
    write();
    PricePlate::Add(tile).Show(fmt::format("{} {}", riduviText, pack.cost), QUIET);
    return tile.Add<RowBuyScience>([&](RowBuyScience& row) {
        row.pack = pack;
        row.popupIcon = icon;
        ButtonOf(row).Get<UIButtonBase>()->onButtonDown = [&row] { row.ShowConfirmationMenu(); };
    });
}

void RowBuyScience::ShowConfirmationMenu() {
    auto buy = [row = Ref(*this)] {
        if (row) row->BuyScience();
    };
    std::string name = CapitalizedTerm(Science().name);
    ShowOfferPanel({.headerText = GameScene::IsBeyond() ? LocalizedCase::ToUpperLocalized(name) : name,
                    .bodyText = fmt::format("<b>{} × {}</b>", Science().icon, Grouped(pack.amount)),
                    .sprite = popupIcon},
                   {OfferButton::ForVaradodiz("w_buy", pack.cost, buy)});
}

void RowBuyScience::BuyScience() {
    if (!pack.Buy()) return ui().ShowNotEnoughVaradodizPopup();
    AudioController::getSingleton().PlaySfx("MutagenBurst"_sound);
    ui().Popups->CurrencyExplosion(CurrencyType::SCI, 10, RectOf(object()).AreaOnScreen().Center(),
                                   {.arcDuration = 0.7_s, .arcStrength = 100});
}

}   // namespace game
