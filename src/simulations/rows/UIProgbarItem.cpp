/*
 * Shows one progress bar as a row of a store and turns presses on it into purchases, starts,
 * awards and ranks. Build creates the parts once, and Init ties them to an item, again whenever
 * the row gets another one. UpdateView refreshes everything after a recalculation or a press,
 * while OnFrame moves just the cycle and repeats purchases while the button is held. The shared
 * flag canAfford is set by UpdateCanAfford and read by the button's look, the held purchase and
 * the trigger, so it has to be brought up to date first.
 */
#include "simulations/rows/UIProgbarItem.h"

#include "boosts/rules/Supercharge.h"
#include "core/ConstantColors.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/BoostTime.h"
#include "economy/Calculator.h"
#include "economy/PurchaseOrder.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Pointers.h"
#include "engine/pictures/Sprite.h"
#include "engine/scene/Template.h"
#include "items/ItemInfo.h"
#include "items/ItemUnlocks.h"
#include "items/NanobotMarks.h"
#include "simulations/nodes/BarActions.h"
#include "simulations/rows/ProgBarDetailUI.h"
#include "simulations/rules/Bars.h"
#include "text/Localization.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "text/TextDef.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/kit/UIButtonBase.h"

using namespace engine;

namespace game {

using namespace Constants;

namespace {

// The last two are the insets of the words from the row's left and right edges: 48 + 16 = 64
// leaves room for the lens, and 104 + 16 = 120 for the button.
constexpr float LENS = 48, BUTTON = 104, GAP = 8, WORDS_FROM = LENS + 2 * GAP, WORDS_TO = BUTTON + 2 * GAP;

// Gives back the label, not the chip around it; SetChip reaches the chip as the label's parent.
// The fitter lets the chip grow with its text, and the central pivot keeps it centred on the given
// point of the lens's rim while it does.
Label& AddChipAt(SceneObject& lens, Vector2 corner, const Color& color) {
    Label& label = Look::AddChip(lens, "", color);
    label.SetStyle({.size = 12, .color = WHITE, .bold = true, .wraps = false});
    SceneObject& chip = *label.object().Parent();
    chip.Get<PileLayout>()->SetPadding({.left = 6, .right = 6, .top = 1, .bottom = 1});
    chip.Add<SizeFitter>().rect().SetAnchors(corner).SetPivot(CENTER);
    return label;
}

void SetChip(Label& label, const std::string& text) {
    // Without text the whole chip goes, so no empty pill stays on the rim.
    label.object().Parent()->SetActive(!text.empty());
    Look::SetTerm(label, text);
}

// Whether the cycles are too short to count. Then the row tells what the bar pays in a second.
bool IsToldAsRate(const BarView& view) {
    // The test for a cycle above zero also protects the callers, which divide by the cycle when
    // this is true.
    return view.cycle > 0 && (view.cycle < BarView::TOO_FAST_TO_FILL || AlwaysShowEarningsPerSec);
}

// What the lens wears while the bar waits to be started.
Color ReadyColor(const BarView& view) {
    return BoostTime::Status() == BoostType::OVERDRIVE ? view.fullSpeedColor : view.color;
}

SceneObject& MakeRow(SceneObject& parent) {
    return AddRect(parent, "row").object().Add<UIProgbarItem>([](UIProgbarItem& row) { row.Build(); }).object();
}
// Both names build the same row, so a store may use either.
const RegisterTemplate ROW_TEMPLATES[] = {{"ui/UIStoreProgbarItem", MakeRow}, {"ui/UIStoreProgbarEventItem", MakeRow}};

}   // namespace

// -- The parts of the row

void UIProgbarItem::Build() {
    object().Add<Image>().SetStyle(Look::RowGlass());
    object().Add<LayoutElement>().SetPreferredHeight(HEIGHT);
    automationFillProgress = &AddRect(object(), "nanobot fill").object().Add<Image>();
    automationFillProgress->SetStyle({.radius = Look::BUTTON_RADIUS});
    automationFillProgress->SetColor(AutomationTickVisualSettings::StoreFillColor);

    textDisplayName = &Look::AddName(object(), "");
    TextStyle nameStyle = textDisplayName->Style();
    nameStyle.size = 14;   // at this size, the longest name is hardly smaller than the other names
    textDisplayName->SetStyle(nameStyle);
    Look::KeepToTwoLines(*textDisplayName);
    Look::PlaceLine(textDisplayName->rect(), 2, 27, WORDS_FROM, WORDS_TO + 12);
    BuildBars();
    BuildLens();

    btnInfo = &AddRect(object(), "info").PlaceAt(TOP_RIGHT, {-BUTTON - GAP + 3, -2}, {28, 26}).object();
    Look::MakePressable(*btnInfo, [this] { ShowItemDetails(); }).object().Add<TouchArea>();
    btnInfoIMG = &Look::AddIcon(*btnInfo, FindSprite("ui/icons/info"), 16, Look::NOTE);
    AddHoverName(*btnInfo, "d_its_cards");

    btnBuy = BuyButton::Add(object(), "buy", [this] {
        // When EndWithTap returns true, the press buys nothing here. Purchases of a held button
        // come from BuyWhileHeld.
        if (!buying.EndWithTap() && itemInfo) buyItem(true);
    });
    RectOf(btnBuy.button->object()).PlaceAt(TOP_RIGHT, {-GAP, -6}, {BUTTON, 48});
    textIncomeIncreaseFromPurchase = &Look::AddPlain(object(), 12, Look::NOTE);
    Look::Align(*textIncomeIncreaseFromPurchase, TextAlign::Center);
    textIncomeIncreaseFromPurchase->rect().PlaceAt(BOTTOM_RIGHT, {-GAP, 3}, {BUTTON, 15});
}

void UIProgbarItem::BuildBars() {
    constexpr float HEIGHT_OF_BAR = 30;
    bar = &Look::AddBar(object(), COLOR_BAR_ACTIVE, HEIGHT_OF_BAR);
    // AddBar returns the filling, and its parent is the track. The words go into the track, so
    // they don't depend on how far the bar is filled.
    SceneObject& track = *bar->object().Parent();
    Look::PlaceLine(RectOf(track), 29, HEIGHT_OF_BAR, WORDS_FROM, WORDS_TO);
    textPayout = &Look::AddPlain(track, 13, WHITE, true);
    Look::KeepToOneLine(*textPayout, Look::SMALLEST_SIZE);
    textClock = &Look::AddPlain(track, 12, WHITE);
    Look::Align(*textClock, TextAlign::Right);

    barOwned = &Look::AddBar(object(), COLOR_SCIENCE, 4);
    Look::PlaceLine(RectOf(*barOwned->object().Parent()), 63, 4, WORDS_FROM, WORDS_TO);
}

void UIProgbarItem::BuildLens() {
    lens = &Look::AddLens(object(), "map", nullptr, Look::LIFE, LENS);
    lens->rect().PlaceAt(TOP_LEFT, {GAP, -12}, Vector2(LENS));
    // Relies on the picture being the first child that AddLens creates.
    icon = lens->object().Child(0).Get<Image>();
    Look::MakePressable(lens->object(), [this] { RestartProgBar(); });
    lens->pointerMargins = Margins::All(-GAP);   // the signs stand out over its rim
    flash = &AddRect(lens->object(), "flash").object().Add<Image>();
    flash->SetStyle({.top = CLEAR, .bottom = CLEAR, .radius = 99, .border = WHITE, .borderWidth = 3});
    // The ring lies over the lens and would otherwise catch the presses meant for it.
    flash->takesPointer = false;
    flash->object().SetActive(false);
    startSign = &Look::AddIcon(lens->object(), FindSprite("ui/icons/start"), 16, COLOR_BAR_ACTIVE);
    startSign->rect().PlaceAt(RIGHT, {6, 0}, {16, 16});
    nanobotIcon = &Look::AddIcon(lens->object(), FindSprite("ui/icons/nanobots"), 16, COLOR_AUTOMATION_1);
    nanobotIcon->rect().PlaceAt(LEFT, {-6, 0}, {16, 16});
    textOwned = &AddChipAt(lens->object(), BOTTOM, Look::GLASS.Times(1.5f));
    textAward = &AddChipAt(lens->object(), TOP, COLOR_SCIENCE.Times(0.45f));
}

void UIProgbarItem::Init(BaseStore* setStore, ItemInfo& item) {
    UIItem::Init(setStore, item);
    object().name = "row " + item.type;
    btnBuy.button->object().name = "buy " + item.type;
    lens->object().name = "map " + item.type;
    btnInfo->name = "info " + item.type;
    untilSlowLook = 0;
    // No real clock has -1 tenths, so the next ShowCycle has to write the text anew even if both
    // items have the same time left.
    shownClock.first = -1;
    // The width only grows while an item is shown, so a wide clock of the previous item would keep
    // taking room from the payout.
    clockWidth = 0;
    // Otherwise a running item that follows a waiting one would look like a bar that has just
    // started, and the lens would flash.
    wasReady = false;
    for (Tween* show : {&flashing, &landing, &paling}) show->Finish();   // it was for the item that the row had before
    UpdateView();
}

void UIProgbarItem::OnCreate() {
    Calculator::OnUpdate.Connect(this, [this] { UpdateView(); });
    // The clock's text is rewritten when its number or boost changes. A new language changes
    // neither, so the remembered number is made invalid.
    localization().OnLanguageChanged.Connect(this, [this] { shownClock.first = -1; });
}

// -- Showing the bar

void UIProgbarItem::UpdateView() {
    if (!itemInfo) return;
    const ItemInfo& item = *itemInfo;
    // A row hides itself while its item needs a mission or is locked, and also once the item is
    // owned if the row is set to hide then. The parts of a hidden row are left as they were until
    // a later update shows it again.
    object().SetActive(!NeedsMissionUnlock(item) && !item.locked() && !(hideIfOwned && item.OwnsAnyAmountOf()));
    if (!object().IsActive()) return;
    icon->SetSprite(item.icon());
    // Lifts the pause in UpdateCanAfford, so a purchase shows at once. That call must come before
    // SyncButtonVisualState, which colours the button by the fresh canAfford.
    untilSlowLook = 0;
    UpdateCanAfford();
    SyncButtonVisualState();
    ShowCycle();
}

void UIProgbarItem::UpdateCanAfford() {
    constexpr double SLOW_LOOK = 0.2;   // in seconds
    // Between two looks canAfford and the texts keep their values: after a look at 10.0 seconds,
    // calls do nothing until 10.2. Real time keeps this pace independent of the game's clock.
    if (!itemInfo || clocks().RealTime() < untilSlowLook) return;
    untilSlowLook = clocks().RealTime() + SLOW_LOOK;

    // A waiting rank that the button takes counts as affordable, since there is nothing to pay
    // for.
    canAfford = TakesRankUp() || Calculator::CanPlayerAffordItem(*itemInfo, CountToBuy(*itemInfo));
    Look::SetTerm(*textDisplayName, itemInfo->DisplayName());
    UpdateBuyButton();
    ShowPayout(BarView::Of(*itemInfo));
    ShowNews();
}

// With the order to buy up to the next rank there is nothing to buy while a rank waits. The button then takes the rank.
bool UIProgbarItem::TakesRankUp() const { return Bars::HasRankUp(*itemInfo) && CountToBuy(*itemInfo) < 1; }

void UIProgbarItem::UpdateBuyButton() {
    const ItemInfo& item = *itemInfo;
    int count = CountToBuy(item);
    if (TakesRankUp()) {
        btnBuy.SetTexts(LocalizedUiText::Get("rank_up"), "");
    } else {
        btnBuy.SetTexts(LocalizedUiText::Format("purchase_quantity_count", count),
                        costText.GetReadable({Calculator::PriceOf(item, count), {.omitsZeros = true}}));
    }

    BarView view = BarView::Of(item);
    // The gain is for the whole count that the button would buy. Told as a rate, it is divided by
    // the cycle: a gain of 50 with a cycle of 0.25 seconds reads as +200 per second.
    Cry gain = item.ProgressBarCompletePaymentForAmount(count);
    bool isRate = IsToldAsRate(view);
    const std::string& amount = gainText.GetReadable({isRate ? gain / view.cycle : gain, {.showIcons = false}});
    // With a count of 0 the button takes a rank, so there is no gain to tell.
    textIncomeIncreaseFromPurchase->SetText(count > 0 ? "+" + amount + (isRate ? LocalizedTime::PerSecond() : "") : "");
}

void UIProgbarItem::ShowPayout(const BarView& view) {
    // A bar that isn't owned yet shows what a single one would pay, in the muted colour set below.
    Cry payout = itemInfo->ProgressBarCompletePaymentForAmount(std::max(itemInfo->owned(), 1.0));
    bool isRate = IsToldAsRate(view);
    const std::string& amount = payoutText.GetReadable({isRate ? payout / view.cycle : payout, {.omitsZeros = true}});
    textPayout->SetText("+" + amount + (isRate ? LocalizedTime::PerSecond() : ""));
    textPayout->SetColor(itemInfo->OwnsAnyAmountOf() ? WHITE : Look::NOTE);
    // A longer or shorter payout can change whether both texts fit on one line.
    PlaceWords();
}

void UIProgbarItem::ShowNews() {
    const ItemInfo& item = *itemInfo;
    SetChip(*textOwned, Bars::OwnedText(item));
    barOwned->SetFillAmount(Bars::ShareOfLevel(item));
    btnInfoIMG->SetColor(Bars::HasCardToRaise(item) ? COLOR_SCIENCE : Look::NOTE);

    // The chip has room for one message, so the first that applies wins: an award, then a waiting
    // rank, then the end of the levels, then the record, then the plain rank. At rank 3, a waiting
    // rank shows as 4, while a record of 5 with none waiting shows as "3 / 5". If nothing applies,
    // as at rank 0 without news, the text stays empty and the chip is hidden.
    std::string news;
    if (Bars::HasAward(item)) {
        news = "<sprite=8> " + MakeReadableNumber(item.UncollectedScience(), {.compact = true});
    } else if (Bars::HasRankUp(item)) {
        news = LocalizedUiText::Format("rank_number", item.currentLevelReached + 1);
    } else if (RunningTraits().bars.haveRanks && size_t(item.GetCurrentLevel()) >= item.levels.size()) {
        news = LocalizedUiText::Get("d_cardMax");
    } else if (RunningTraits().bars.haveRanks && item.maxLevelReached > item.currentLevelReached) {
        // After a new start, the record tells how far the ranks come without a show.
        news = fmt::format("{} / {}", item.currentLevelReached, item.maxLevelReached);
    } else if (item.currentLevelReached > 0) {
        news = std::to_string(item.currentLevelReached);
    }
    SetChip(*textAward, news);
}

void UIProgbarItem::SyncButtonVisualState() {
    if (!itemInfo) return;
    const ItemInfo& item = *itemInfo;
    btnBuy.Show(canAfford, Look::MAIN);
    // Only events dim the whole row when the player can't pay; elsewhere the button and the gain
    // tell it.
    object().GetOrAdd<CanvasGroup>().SetAlpha(GameScene::IsEventScene() && !canAfford ? 0.6f : 1);
    textIncomeIncreaseFromPurchase->SetColor(canAfford ? Look::AFFORDABLE : Look::NOTE);
    icon->SetColor(item.OwnsAnyAmountOf() ? WHITE : Look::NOTE);

    // The ring of the lens says what a press on the lens does.
    BarView view = BarView::Of(item);
    bool hasNews = Bars::HasAward(item) || Bars::HasRankUp(item), isIdle = view.state == BarView::State::Idle;
    ImageStyle style = lens->Style();
    // News comes before waiting, in the same order in which RestartProgBar answers a press.
    style.border = hasNews ? COLOR_SCIENCE : isIdle ? ReadyColor(view) : Look::NOTE.WithAlpha(0.4f);
    bool isSuper = GameScene::IsBeyond() && (Bars::IsCharged(item) || Bars::SuperSpeed(item) > 1);
    // In the Beyond, a charge or extra speed overrides the colours chosen above. A charge also
    // comes first when the lens is pressed.
    if (isSuper) style.border = Bars::IsCharged(item) ? COLOR_BAR_ACTIVE_BOOST2 : COLOR_BAR_ACTIVE_BOOST;
    style.glow = hasNews || isIdle || isSuper ? style.border.WithAlpha(0.5f) : CLEAR;
    lens->SetStyle(style);
    // With news, a press collects or ranks up instead of starting the bar, so the start sign would
    // mislead.
    startSign->object().SetActive(isIdle && !hasNews);

    // An empty result means there is no nanobot progress to show, which hides both the fill and
    // the icon.
    std::optional<float> fill = NanobotMarks::FillOf(item);
    automationFillProgress->object().SetActive(fill.has_value());
    nanobotIcon->object().SetActive(fill.has_value());
    if (fill) automationFillProgress->SetFillAmount(*fill);
}

// How often light sweeps over a bar that is too fast to be seen filling.
static double SweepsPerSecond() {
    switch (BoostTime::Status()) {
        case BoostType::BOOST: return 1.1;
        case BoostType::OVERDRIVE: return 2;
        default: return 0.3;
    }
}

void UIProgbarItem::ShowCycle() {
    BarView view = BarView::Of(*itemInfo);
    // The row looks for itself, since a new card also starts a bar, without a press.
    bool isReady = view.state == BarView::State::Idle && !Bars::HasAward(*itemInfo);
    // The exchange stands first so that the state is remembered even when the bar isn't running.
    // The flash comes in the one frame in which a bar that was waiting is found running.
    if (std::exchange(wasReady, isReady) && view.IsRunning()) PlayTriggerEffect();
    bar->SetFillAmount(float(view.fill));
    // The remainder moves the light from 0 to 1 again and again: at 2 sweeps per second, a time of
    // 3.2 gives 6.4 and so the position 0.4. A bar that is seen filling gets -1 and no strength.
    bar->SetShine(view.spins ? float(std::fmod(clocks().Time() * SweepsPerSecond(), 1)) : -1, view.spins ? 0.35f : 0);
    // The bar is dark, since white words stand on it.
    if (std::exchange(barColor, view.color) != view.color) Look::SetBarColor(*bar, view.color.Times(0.5f));

    // Only a bar that runs tells time and boost.
    double left = view.SecondsLeft();
    // This number decides when the text is rewritten. Below one second it changes with each tenth,
    // so 0.34 gives 4; above, with each whole second, so 12.7 gives 121. The added 1 keeps 0 free
    // for a bar without a clock. The limit of 1e8 keeps the product within an int.
    int tenths = !view.IsRunning() || view.spins ? 0
                 : left < 1                      ? int(left * 10) + 1
                                                 : int(std::min(left, 1e8)) * 10 + 1;
    std::pair clock(tenths, view.IsRunning() ? BoostTime::Status() : BoostType::NONE);
    // This runs each frame, so an unchanged clock leaves before any text is formatted or measured.
    if (std::exchange(shownClock, clock) == clock) return;
    std::string time = tenths == 0 ? ""
                       : left < 1  ? LocalizedUiText::Format("bar_seconds", FormatNumber(left, "0.0"))
                                   : LocalizedTime::Format(left, 2);
    std::string boost = view.IsRunning() ? TextDef::getBoostStatus() : "";
    // The space is put in only when both parts are there.
    textClock->SetText(boost.empty() || time.empty() ? boost + time : boost + " " + time);
    float width = textClock->Layout().PreferredSize().x;
    // Keeping the widest width stops the payout from shifting as the digits change. Init starts it
    // over.
    clockWidth = std::max(clockWidth, width);
    PlaceWords();
}

// Payout and clock share a line, unless the payout would become too small there.
void UIProgbarItem::PlaceWords() {
    constexpr float LEFT = 6, RIGHT = 7, BETWEEN = 6, LINE = 14, SMALLEST_SHARE = 0.85f;
    // Without a clock the payout gets the full line, whatever width was remembered.
    float besidePayout = textClock->Text().empty() ? 0 : clockWidth + BETWEEN, width = bar->rect().Width();
    float room = width - LEFT - RIGHT - besidePayout;
    // The payout may shrink to 85 percent before the texts part. In a bar 200 wide with a clock of
    // 40, the room is 200 - 6 - 7 - 46 = 141. A payout of 160 needs 136 and stays beside the
    // clock; one of 170 needs 144.5, so the payout moves to the upper part and the clock to the
    // lower.
    bool areApart = besidePayout > 0 && textPayout->Layout().PreferredSize().x * SMALLEST_SHARE > room;
    textPayout->rect().Fill(
        {.left = LEFT, .right = areApart ? RIGHT : RIGHT + besidePayout, .bottom = areApart ? LINE : 0});
    textClock->rect().Fill(
        {.left = areApart ? LEFT : width - RIGHT - clockWidth, .right = RIGHT, .top = areApart ? LINE : 0});
}

void UIProgbarItem::OnFrame() {
    if (!itemInfo) return;
    ShowCycle();
    BuyWhileHeld();
}

// A ring of light spreads from the lens, by so many times the lens's size, and fades.
void UIProgbarItem::Flash(const Color& color, Duration duration, float reach) {
    flash->object().SetActive(true);
    flash->SetColor(color);
    // Halfway through, a reach of 1.2 gives a scale of 1.1 and half the opacity. A reach of 1
    // leaves the size alone and just fades.
    flashing = Drive(*flash, duration, [this, reach](float t) {
                   flash->object().SetScale(std::lerp(1.f, reach, t));
                   flash->SetAlpha(1 - t);
               }).InRealTime();
}

void UIProgbarItem::PlayTriggerEffect() { Flash(ReadyColor(BarView::Of(*itemInfo)), 0.4_s, 1.2f); }

namespace {

// A banner that is hidden before its end is gone: by the time its row is shown again, the row may have another item.
class RankBanner final : public Component {
public:
    void OnDisable() override { object().Destroy(); }
};

}   // namespace

// Fills the bar from the left, says what the rank has brought, and leaves to the right.
static void RunBanner(Image& banner, Label& label) {
    Shine(banner, 0.7_s).Delay(0.4_s).InRealTime();
    constexpr float FILLS = 0.2f, SPEAKS = 0.4f, FADES = 2.4f, LEAVES = 2.7f, ENDS = 2.95f;   // in seconds
    Tween run = Drive(banner, Duration::Seconds(ENDS), [&banner, &label](float t) {
        // Turns a span of seconds into a share from 0 to 1, held at 0 before the span and at 1
        // after it. At t = 0.1 the time is 0.295 seconds, so the span from 0.2 to 0.4 gives 0.475.
        auto between = [now = t * ENDS](float from, float to) {
            return std::clamp((now - from) / (to - from), 0.f, 1.f);
        };
        float leaving = between(LEAVES, ENDS), coming = between(SPEAKS, SPEAKS + 0.25f),
              going = between(FADES, FADES + 0.6f);
        // Growing and shrinking use the same amount. The origin changes sides when the leaving
        // begins, so the filling draws back towards the right instead of returning to the left.
        banner.SetFill({.amount = between(FILLS, SPEAKS) - leaving, .origin = leaving > 0 ? 1 : 0});
        label.SetAlpha(coming - going);
        // The words slide in from 20 units left of their place, rest at 0 and drift to the right
        // as they fade.
        label.rect().SetAnchoredPosition({20 * (OutCubic(coming) - 1 + OutCubic(going)), 0});
    });
    run.InRealTime().Then([&banner] { banner.object().Destroy(); });
}

// Sparks fly from the picture, a banner runs over the bar, and the new rank drops into its place.
void UIProgbarItem::ShowMinorRankUpUI() {
    // Brings the chip to the new rank before it is animated, and settles whether the row is shown
    // at all.
    UpdateView();
    if (!IsActive()) return;   // the list of this row is closed
    Flash(COLOR_RANK_UP, 2_s, 1);
    SceneObject& rank = *textAward->object().Parent();
    // The chip is scaled as a whole, so its background drops into place together with the number.
    rank.SetScale(3);
    landing = ScaleTo(rank, 1, 1.5_s).Ease(OutBounce).InRealTime();
    paling =
        Drive(*textAward, 4_s, [this](float t) { textAward->SetColor(Mix(COLOR_RANK_UP, WHITE, t)); }).InRealTime();

    Vector2 place = lens->rect().AreaOnScreen().Center();
    const Clip* list = object().GetInParents<Clip>();
    // The particles belong to the popups and not to the list, so the list wouldn't cut them off.
    // They are left out when the lens's centre is scrolled out of the list's visible area.
    if (!list || list->rect().AreaOnScreen().Contains(place)) ui().Popups->ShowRankUpParticles(place);
    // As a child of the track, the banner covers just the bar, and the button beside it stays
    // usable.
    Image& banner = AddRect(*bar->object().Parent(), "MinorRankUpUI").object().Add<Image>();
    banner.SetStyle({.top = COLOR_RANK_UP.Times(0.55f), .bottom = COLOR_RANK_UP.Times(0.4f), .radius = 15});
    banner.takesPointer = false;
    banner.object().Add<RankBanner>();
    Label& label = Look::AddPlain(banner.object(), 13, WHITE, true);
    Look::Align(label, TextAlign::Center);
    label.SetText(fmt::format("<sprite=32>{} ×{}", LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("d_payout")),
                              MakeReadableNumber(itemInfo->GetRankPayoutMultiplier(), {.compact = true})));
    RunBanner(banner, label);
}

// -- Answering the player

// A tap buys. A finger that stays on the button buys small amounts, for as long as the player can pay.
void UIProgbarItem::BuyWhileHeld() {
    // Follow stands first because it has to see the button in each frame, also when no purchase is
    // due.
    if (!buying.Follow(*btnBuy.button) || !buying.IsDue()) return;
    PurchaseOrder order = Calculator::purchaseOrder();
    bool isSmall = order == PurchaseOrder::One || order == PurchaseOrder::Ten;
    // Larger orders buy once per tap and don't repeat. The flag canAfford is fresh for the next
    // round because buyItem ends with UpdateView.
    if (isSmall && canAfford) buyItem(buying.Next());
}

void UIProgbarItem::buyItem(bool bPlaySound) {
    ItemInfo& item = *itemInfo;   // the row may have another item afterwards
    if (TakesRankUp()) {
        BarActions::RankUp(item, item.maxLevelReached);
    } else if (BarActions::Buy(item, CountToBuy(item), bPlaySound)) {
        // Ranks that were reached before are taken along with the purchase. A new one is left
        // waiting, so that the player takes it with a press.
        if (!Bars::IsNextRankNew(item)) BarActions::RankUp(item, item.maxLevelReached);
        // For a purchase without the normal sound, the held button's own sound is played, and only
        // if the purchase went through.
        if (!bPlaySound) HoldToBuy::PlaySound(false);
    }
    GameViewTechTree::SetCurrentInfo(&item);
    // Also raised when a rank was taken instead of a purchase, so listeners can't conclude that
    // the owned amount has grown.
    GameController::OnItemBought.Raise();
    UpdateView();
}

void UIProgbarItem::RestartProgBar(bool bGamepadSource) {
    if (!itemInfo) return;
    Rect row = RectOf(object()).AreaOnScreen();
    // An award starts from about where the lens is: an eighth of the width and half the height. In
    // a row 400 wide that begins at 100, that is x = 150.
    Vector2 lensPoint = row.min + row.Size() * Vector2(0.125f, 0.5f);
    ItemInfo& item = *itemInfo;
    // Whoever has started the bar by a double click doesn't ask where it is.
    bool isClickingOn = !bGamepadSource && pointers().Hand() && pointers().Hand()->clicks > 1;
    // Each press does one thing, the first that is due. So a bar with both an award and a rank
    // needs two presses, and it is started only when neither is waiting. If Start returns false,
    // the press leads to the bar instead, except as part of a double click.
    if (GameScene::IsBeyond() && Bars::IsCharged(item)) SuperChargeDino::instance()->Tap(item);
    else if (Bars::HasAward(item)) BarActions::CollectAward(item, lensPoint);
    else if (Bars::HasRankUp(item)) BarActions::RankUp(item, item.maxLevelReached);
    else if (!BarActions::Start(item) && !isClickingOn) BarActions::Focus(item, bGamepadSource);
    UpdateView();
}

void UIProgbarItem::ShowItemDetails(bool bGamepadTriggered) {
    if (itemInfo) ProgBarDetailUI::ShowPopup(*itemInfo, bGamepadTriggered);
}

bool UIProgbarItem::TryTriggerItem(int verb, bool byGamepad) {
    // Only the purchase depends on money; details and the lens also answer when the player can't
    // pay. False tells the caller that nothing was done.
    if (!itemInfo || !Accepts(verb) || (verb == Trigger::PRIMARY && !canAfford)) return false;
    if (verb == Trigger::TERTIARY) ShowItemDetails(byGamepad);
    else if (verb == Trigger::SECONDARY) RestartProgBar(byGamepad);
    else buyItem(true);
    return true;
}

}   // namespace game
