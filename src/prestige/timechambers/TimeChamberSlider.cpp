/*
 * Shows a time chamber as a row with its numeral, the time left, its multiplier and a bar, behind
 * which a darker bar shows the kickstarter. AddTo builds the row once, and TickUpdate reads the
 * chamber and passes the values to MultiplierText::Show and Bar::GlideTo. Both remember their
 * target, so a tick that brings the same value doesn't restart a running movement. Number, flash
 * and bars use the same delay and so set off together.
 */
#include "prestige/timechambers/TimeChamberSlider.h"

#include "core/GameController.h"
#include "items/ItemInfo.h"
#include "items/ItemSprites.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/rules/TimeChamberSection.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"

using namespace engine;

namespace game {

using namespace EngineLook;

constexpr Duration TWEEN = 1_s, TWEEN_DELAY = 0.25_s;

// Three decimals in the size of the other digits would be read as thousands.
static std::string WithSmallDecimals(const std::string& number) {
    size_t point = number.rfind(localization().Symbols().decimal);
    // In "12.345" the point is at 2, and 6 - 2 equals 1 + 3, so ".345" is made small; "12.34"
    // gives 3 and stays as it is. The separator's own length is counted because it may take more
    // than one byte.
    bool hasThree = point != std::string::npos && number.size() - point == localization().Symbols().decimal.size() + 3;
    return hasThree ? fmt::format("{}<size=70%>{}</size>", number.substr(0, point), number.substr(point)) : number;
}

// Returns true only when a count begins, which TickUpdate takes as its cue for the flash. A value
// that is equal or lower is set at once.
bool MultiplierText::Show(BigNumber value, bool maxed, bool animate) {
    if (animate && value == target && counting.IsRunning()) return false;   // it is on its way there
    target = value;
    // It lights up as it begins to count, and begins to fade a moment later.
    auto show = [=, this, from = shown](float t) {
        // 1 / 1.25 gives 0.8. Counting fills the first 0.8 of the time and fading the last 0.8, so
        // the light stays full until t = 0.2, and at t = 0.5 both have 0.625 as their linear
        // share.
        constexpr auto PART = float(TWEEN / (TWEEN + TWEEN_DELAY));   // of the time, for counting and for fading
        float counted = OutQuad(std::min(t / PART, 1.0f)), light = t > 0 ? std::min((1 - t) / PART, 1.0f) : 0;
        // The end value is assigned directly, so no rounding error remains from the interpolation.
        shown = counted < 1 ? from + (value - from) * counted : value;
        // The look of a maxed chamber is held back until the count has arrived.
        std::string number = TimeChamberSection::ConvertTotalBoostToString(shown, maxed && counted >= 1);
        Get<Label>()->SetText(TimesText(WithSmallDecimals(number)));
        Get<Label>()->SetColor(Mix(maxed ? Look::HIGHLIGHT : Look::TEXT, Look::AFFORDABLE, light));
        object().SetScale(t > 0 ? 1 + bump * (1 - counted) : 1);
    };
    counting.Cancel();
    bool counts = animate && value > shown;
    // Step 0 keeps the old number, unlit and at normal size, during the delay. Step 1 puts up the
    // final state when nothing is to be counted.
    show(counts ? 0 : 1);
    if (counts) counting = Drive(*this, TWEEN + TWEEN_DELAY, show).Delay(TWEEN_DELAY);
    return counts;
}

TimeChamberSlider& TimeChamberSlider::AddTo(SceneObject& column, const ItemInfo& chamber, int number) {
    constexpr std::array NUMERALS = {"I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X", "XI", "XII"};
    auto centerOnChamber = [id = chamber.type] { GameController::CenterMapOnItem(&ItemInfo::FindItem(id), true); };
    SceneObject& button = Look::AddRowButton(column, "chamber " + chamber.type, centerOnChamber).object();
    SceneObject& row = button.Child(0);
    row.Get<Image>()->SetStyle(Look::RowGlass());
    // The base cost decides the colours of icon, bar and flash: a cost in d means metabits,
    // anything else knowledge.
    bool isForMetabits = chamber.baseCost.d > 0;
    Color color = isForMetabits ? Look::METABITS : KNOWLEDGE;
    Look::AddIcon(row, GetRealityEngineSprite(chamber), 30, color);
    SceneObject& lines = Look::AddColumn(row, "lines", 5);
    lines.Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    SceneObject& words = Look::AddRow(lines, "words", 10);
    Look::AddName(words, NUMERALS.at(size_t(number)));
    return button.Add<TimeChamberSlider>([&](TimeChamberSlider& bar) {
        bar.chamberId = chamber.type;
        bar.ticksProgress = Stretched(Look::AddNote(words, ""));
        bar.chamberMultiplier = Look::AddName(words, "").object().Add<MultiplierText>();
        Look::RunAsRead(words);
        bar.chamberFill.image = Look::AddBar(lines, color, 6);
        bar.fillColor = color;
        bar.increaseFill = isForMetabits ? Color::Hex(0xd5ccff) : Color::Hex(0xffd2a1);
        SceneObject& track = *bar.chamberFill.image->object().Parent();
        Image& kickstarter = AddRect(track, "kickstarter").object().Add<Image>();
        kickstarter.SetStyle({.radius = 6});
        kickstarter.SetColor(color.Times(0.5f));
        // Half as bright and moved behind the chamber's own fill, it shows where it reaches
        // further than that.
        kickstarter.object().MoveToBack();
        bar.kickstarterFill.image = kickstarter;
    });
}

bool TimeChamberSlider::TickUpdate(bool animate) {
    const ItemInfo& chamber = ItemInfo::FindItem(chamberId);
    // Asked before SetActive below, so this still tells whether the bar was visible at the last
    // tick.
    animate = animate && object().IsActive();   // a new bar doesn't count up from nothing
    object().SetActive(chamber.OwnsAnyAmountOf());
    // False tells the caller that the chamber isn't owned and its row is hidden.
    if (!object().IsActive()) return false;
    TimeChamberReading reading = TimeChamberReading::Of(chamber);
    if (chamberMultiplier->Show(reading.multiplier, reading.IsMaxed(), animate) && !reading.IsMaxed()) {
        flashing = Drive(*this, TWEEN, [this](float t) {
                       // At t = 0 the bar keeps its plain colour, so the flash doesn't begin
                       // before the delay is over.
                       chamberFill.image->SetColor(t > 0 ? Mix(increaseFill, fillColor, t) : fillColor);
                   }).Delay(TWEEN_DELAY);
    }
    kickstarterFill.GlideTo(reading.preload, animate);
    ticksProgress->SetText(reading.IsMaxed() ? LocalizedUiText::Get("w_chamber_full")
                                             : LocalizedTime::Format(reading.secondsLeft, 2, true));
    chamberFill.GlideTo(reading.fill, animate);
    return true;
}

void TimeChamberSlider::Bar::GlideTo(float amount, bool animate) {
    if (animate && amount == target && gliding.IsRunning()) return;   // a refresh doesn't hold it up
    target = amount;
    gliding = DriveValue(*image, image->GetFill().amount, amount, TWEEN, [image = image](float now) {
                  image->SetFillAmount(now);
              }).Delay(TWEEN_DELAY);
    // Finishing at once puts the fill at its end value along the same path as a glide.
    if (!animate) gliding.Finish();
}

void TimeChamberSlider::ShineIfFull() {
    if (IsActive() && TimeChamberReading::Of(ItemInfo::FindItem(chamberId)).IsMaxed())
        shining = Shine(*chamberFill.image, TWEEN);
}

}   // namespace game
