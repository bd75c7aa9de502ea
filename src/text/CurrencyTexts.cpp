#include "text/CurrencyTexts.h"

#include "core/Currencies.h"
#include "core/GameScene.h"
#include "engine/base/Lasting.h"
#include "items/EventData.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "text/TextEdits.h"

namespace game {

using LocalizedUiText::Format;
using LocalizedUiText::Get;
using Utility::Highlighted;

namespace {

std::string Capitalized(std::string_view term) { return LocalizedCase::CapitalizeFirstLocalized(Get(term)); }

// The currency in which a prize in this slot is paid. Events pay as the main simulation does, and so does the Beyond if
// it has nothing in the slot.
const Currency& CurrencyOfPrize(Cry::FieldSelector slot) {
    const Currency* own = GameScene::IsEventScene() ? nullptr : FindCurrency(GameScene::Simulation(), slot);
    return own ? *own : *FindCurrency(SimulationOrigin::MainSimulation, slot);
}

// The icon of the currency that the running simulation keeps in this slot.
std::string IconOf(Cry::FieldSelector slot) {
    std::span<const Currency> ofEvents = CurrenciesOf(SimulationOrigin::Event);
    auto ofEvent = std::ranges::find(ofEvents, slot, &Currency::slot);
    if (!GameScene::IsEventScene() || ofEvent == ofEvents.end()) return CurrencyOfPrize(slot).icon;
    return eventCurrencies().IconOf(size_t(ofEvent - ofEvents.begin()));
}

const Currency* FirstHeld(const Cry& amount) {
    auto held = std::ranges::find_if(Cry::FIELDS, [&](auto slot) { return amount.GetField(slot) > 0; });
    return held == Cry::FIELDS.end() ? nullptr : &CurrencyOfPrize(*held);
}

}   // namespace

EventCurrencies& eventCurrencies() {
    static engine::Lasting<EventCurrencies> currencies;
    return currencies;
}

std::string MakeReadableCry(const Cry& amount, AmountLook look) {
    using enum Cry::FieldSelector;
    bool isEvent = GameScene::IsEventScene(), showsDebts = !isEvent && !GameScene::IsBeyond();
    std::string text;
    auto add = [&](Cry::FieldSelector slot, auto value) {
        if (!(value > 0 || (showsDebts && value != 0))) return;
        if (!text.empty() && !look.linebreaks && (look.spaces || !look.showIcons)) text += ' ';
        bool isLogits = slot == A && showsDebts && look.useLogitIcon;
        if (look.showIcons) text += isLogits ? logitCurrencyText : IconOf(slot);
        text += MakeReadableNumber(value, {.compact = look.compact, .omitsZeros = look.omitsZeros});
        if (look.linebreaks) text += '\n';
    };
    add(A, amount.a);
    add(B, amount.b);
    add(C, amount.c);
    add(D, amount.d);
    if (isEvent) add(F, amount.f);   // the third currency; the fourth lies in E
    add(E, amount.e);
    if (!isEvent) add(F, amount.f);
    add(G, amount.g);
    add(H, amount.h);
    return text;
}

std::string MakePriceInLines(const Cry& price, AmountLook look) {
    look.linebreaks = look.omitsZeros = true;
    std::string text = MakeReadableCry(price, look);
    if (!text.empty()) text.pop_back();
    return text;
}

std::string MakeReadableCurrency(CurrencyType currency, BigNumber amount, bool compact) {
    bool isEverywhere = FindCurrency(SimulationOrigin::Event, SlotOf(currency));
    return isEverywhere ? IconOf(SlotOf(currency)) + MakeReadableNumber(amount, {.compact = compact}) : "";
}

std::string GetCurrencyIconText(CurrencyType currency) {
    if (currency == CurrencyType::LOGIT) return logitCurrencyText;
    if (currency == CurrencyType::EVENT) return eventCurrencyText;
    if (FindCurrency(GameScene::Simulation(), SlotOf(currency))) return IconOf(SlotOf(currency));
    if (GameScene::IsEventScene() || GameScene::IsBeyond()) return "";
    if (currency == CurrencyType::LEVELPOINT) return levelPointText;
    return currency == CurrencyType::SINGULARITY_SHARD ? singularityShardText : "";
}

const Currency& Science() { return CurrencyOfPrize(Cry::FieldSelector::E); }

std::string GetCryIconText(const Cry& amount) {
    const Currency* held = FirstHeld(amount);
    return held ? held->icon : "";
}

// The term for the running event's own currency that the amount holds.
static std::optional<std::string> EventCurrency(const Cry& amount) {
    const LTEData* event = LTEData::playing;
    std::span<const Currency> currencies = CurrenciesOf(SimulationOrigin::Event);
    for (size_t i = 0; event && i < size_t(event->currencyCount); ++i) {
        if (amount.GetField(currencies[i].slot) > 0) return event->currencyKeys[i];
    }
    return {};
}

std::string GetCryName(const Cry& amount) {
    if (auto term = EventCurrency(amount)) return Capitalized(*term);
    const Currency* held = FirstHeld(amount);
    return held ? Capitalized(held->name) : "";
}

std::string GetCryDescription(const Cry& amount) {
    if (auto term = EventCurrency(amount)) return Format("d_eventDesc", Highlighted(Get(*term)));
    const Currency* held = FirstHeld(amount);
    return held ? Format(held->description, Highlighted(Get(held->name))) : "";
}

}   // namespace game
