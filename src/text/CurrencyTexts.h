#pragma once

#include "core/Cry.h"
#include "core/CurrencyType.h"

namespace game {

struct Currency;

// Each currency's picture inside a text. The numbers are places on the inline sheet.
inline constexpr const char* entropyText = "<sprite=0>";
inline constexpr const char* ideaText = "<sprite=1>";
inline constexpr const char* riduviText = "<sprite=4>";
inline constexpr const char* metaText = "<sprite=3>";
inline constexpr const char* mutaText = "<sprite=8>";
inline constexpr const char* fossilText = "<sprite=9>";
inline constexpr const char* ideaBitText = "<sprite=85>";
inline constexpr const char* simCircuitText = "<sprite=86>";
inline constexpr const char* latentIdeaBitText = "<sprite=96>";
inline constexpr const char* latentSimCircuitText = "<sprite=97>";
inline constexpr const char* levelPointText = "<sprite=98>";
inline constexpr const char* singularityShardText = "<sprite=95>";
inline constexpr const char* dustText = "<sprite=32>";
inline constexpr const char* energyText = "<sprite=34>";
inline constexpr const char* matterText = "<sprite=33>";
inline constexpr const char* sentText = "<sprite=35>";
inline constexpr const char* eventCurrencyText = "<sprite name=EmojiTwo_33>";
inline constexpr const char* logitCurrencyText = "<sprite=51>";
inline constexpr const char* goldGeodeText = "<sprite=76>";
inline constexpr const char* yellowDwarfText = "<sprite=77>";
inline constexpr const char* neuronStarText = "<sprite=78>";

// An event has currencies of its own. The event's scene sets their looks here when it starts.
struct EventCurrencies {
    std::string currencyIcon, secondCurrencyIcon, thirdCurrencyIcon, fourthCurrencyIcon;   // slots A, B, F and E
    std::string& IconOf(size_t currency) {
        return *std::array{&currencyIcon, &secondCurrencyIcon, &thirdCurrencyIcon, &fourthCurrencyIcon}[currency];
    }
    bool isMoney = false;   // the same as LTEData::countsMoney
    bool isRunning = false;
};
EventCurrencies& eventCurrencies();

struct AmountLook {
    bool showIcons = true;
    bool compact = true;
    bool linebreaks = false;     // a line break after each currency
    bool spaces = false;         // a space between two currencies, as sentences need it
    bool useLogitIcon = false;   // shows the icon of logits for slot A
    bool omitsZeros = false;     // leaves out zeros at the end of the decimals
    bool operator==(const AmountLook&) const = default;
};

// Every currency of the amount with its icon, one after the other. Debts show in the main simulation only.
std::string MakeReadableCry(const Cry& amount, AmountLook look = {});
// A price for narrow places: each currency stands on a line of its own.
std::string MakePriceInLines(const Cry& price, AmountLook look = {});
// An amount of one currency with its icon in the running simulation; "" for a currency that events don't have.
std::string MakeReadableCurrency(CurrencyType currency, BigNumber amount, bool compact);

// The currency's icon in the running simulation; "" for a currency that the simulation doesn't have.
std::string GetCurrencyIconText(CurrencyType currency);

// The currency that cards cost: dark matter in the Beyond, elsewhere mutagen.
const Currency& Science();

// Icon, name and description of the first currency that the amount holds.
std::string GetCryIconText(const Cry& amount);
std::string GetCryName(const Cry& amount);
std::string GetCryDescription(const Cry& amount);

}   // namespace game
