/*
 * Turns amounts into the short texts the player sees, such as "1.50 M", in the notation the player
 * chose. A BigNumber is brought down to a double if it fits, and writes itself if not; the double
 * goes through Write, which picks Chinese units, English units, letters or an exponent, and
 * CutZeros shortens the result if asked. The notation is stored in the player prefs, and a
 * preview, while set, goes before it. Changing either raises a notification, so that texts already
 * shown can be built anew.
 */
#include "text/ReadableNumbers.h"

#include <unicode/numberformatter.h>

#include "core/BigDoubleUtil.h"
#include "core/ChangeNotifiers.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"
#include "text/CurrencyTexts.h"
#include "text/IcuText.h"
#include "text/LangUtil.h"
#include "text/TextSettings.h"

namespace game {

namespace {

// A large unit, such as a million. Numbers from this power of ten on are written as multiples of it, with its name.
struct Unit {
    // Powers have to rise within a table, because UnitOf searches it by halves.
    int power;
    std::string_view name, abbreviation;
};

// The powers rise by three except for the googol, which stands between 99 and 102.
// CustomAbbreviation counts in these steps, so a new unit off the grid needs an exception there
// like the googol's.
constexpr Unit ENGLISH[] = {
    {6, "Million", "M"},
    {9, "Billion", "B"},
    {12, "Trillion", "T"},
    {15, "Quadrillion", "Qa"},
    {18, "Quintillion", "qi"},
    {21, "Sextillion", "Sx"},
    {24, "Septillion", "Sp"},
    {27, "Octillion", "Oc"},
    {30, "Nonillion", "No"},
    {33, "Decillion", "Dc"},
    {36, "Undecillion", "Udc"},
    {39, "Duodecillion", "Ddc"},
    {42, "Tredecillion", "Tdc"},
    {45, "Quattuordecillion", "qdc"},
    {48, "Quindecillion", "Qdc"},
    {51, "Hexdecillion", "Hdc"},
    {54, "Septendecillion", "Sdc"},
    {57, "Octodecillion", "Odc"},
    {60, "Novemdecillion", "Ndc"},
    {63, "Vigintillion", "Vg"},
    {66, "Unvigintillion", "Uvg"},
    {69, "Duovigintillion", "Dvg"},
    {72, "Trevigintillion", "Tvg"},
    {75, "Quattourvigintillion", "qvg"},
    {78, "Quinvigintillion", "Qvg"},
    {81, "Hexvigintillion", "Hvg"},
    {84, "Septenvigintillion", "Svg"},
    {87, "Octovigintillion", "Ovg"},
    {90, "Novemvigintillion", "Nvg"},
    {93, "Trigintillion", "Tg"},
    {96, "Untrigintillion", "Utg"},
    {99, "Duotrigintillion", "Dtg"},
    {100, "Googol", "Googol"},
    {102, "Trestrigintillion", "Ttg"},
    {105, "Quattuor\u00ADtrigint\u00ADillion", "Qatg"},
    {108, "Quintrigintillion", "Qitg"},
    {111, "Sextrigintillion", "Sxtg"},
    {114, "Septentrigintillion", "Stg"},
    {117, "Octotrigintillion", "Otg"},
    {120, "Noventrigintillion", "Ntg"},
    {123, "Quadragintillion", "Qag"},
    {126, "Unquadragintillion", "Uqag"},
    {129, "Duoquadragintillion", "Dqag"},
    {132, "Trequadragintillion", "Tqag"},
    {135, "Quattuorquadragintillion", "Qaqag"},
    {138, "Quinquadragintillion", "Qiqag"},
    {141, "Sexquadragintillion", "Sxqag"},
    {144, "Septenquadragintillion", "Spqag"},
    {147, "Octaquadragintillion", "Ocqag"},
    {150, "Novemquadragintillion", "Noqag"},
    {153, "Quinquagintillion", "Qig"},
    {156, "Unquinquagintillion", "Uqig"},
    {159, "Duoquinquagintillion", "Dqig"},
    {162, "Trequinquagintillion", "Tqig"},
    {165, "Quattuorquinquagintillion", "Qaqig"},
    {168, "Quinquinquagintillion", "Qiqig"},
    {171, "Sexquinquagintillion", "Sxqig"},
    {174, "Septenquinquagintillion", "Spqig"},
    {177, "Octoquinquagintillion", "Ocqig"},
    {180, "Novemquinquagintillion", "Noqig"},
    {183, "Sexagintillion", "Sxg"},
    {186, "Unsexagintillion", "Usxg"},
    {189, "Duosexagintillion", "Dsxg"},
    {192, "Tresexagintillion", "Tsxg"},
    {195, "Quattuorsexagintillion", "Qasxg"},
    {198, "Quinsexagintillion", "Qisxg"},
    {201, "Sexsexagintillion", "Sxsxg"},
    {204, "Septensexagintillion", "Spsxg"},
    {207, "Octosexagintillion", "Ocsxg"},
    {210, "Novemsexagintillion", "Nosxg"},
};

// Only the names are used, so the abbreviations are empty. The two Chinese tables can't be merged:
// 京 is 10^24 here and 10^16 in the traditional one.
constexpr Unit SIMPLIFIED_CHINESE[] = {
    {4, "万", ""},    {8, "亿", ""},    {12, "万亿", ""}, {16, "兆", ""},     {20, "万兆", ""},
    {24, "京", ""},   {28, "万京", ""}, {32, "垓", ""},   {36, "万垓", ""},   {40, "秭", ""},
    {44, "万秭", ""}, {48, "穰", ""},   {52, "万穰", ""}, {56, "沟", ""},     {60, "万沟", ""},
    {64, "涧", ""},   {68, "万涧", ""}, {72, "正", ""},   {76, "万正", ""},   {80, "载", ""},
    {84, "万载", ""}, {88, "极", ""},   {92, "万极", ""}, {96, "恒河沙", ""}, {100, "万恒河沙", ""},
};

constexpr Unit TRADITIONAL_CHINESE[] = {
    {4, "萬", ""},        {8, "億", ""},        {12, "萬億", ""},   {16, "京", ""},     {20, "垓", ""},
    {24, "秭", ""},       {28, "穰", ""},       {32, "溝", ""},     {36, "澗", ""},     {40, "正", ""},
    {44, "載", ""},       {48, "極", ""},       {52, "恆河沙", ""}, {56, "阿僧祇", ""}, {60, "那由他", ""},
    {64, "不可思議", ""}, {68, "無量大數", ""},
};

// The largest unit that the value reaches, written with so many decimals; null if it reaches none. What would be
// rounded to 1,000.00 M is 1.00 B.
const Unit* UnitOf(double value, std::span<const Unit> units, int decimals) {
    // Finds the first unit above the value; the one before it is reached. NaN has no place in this
    // order, so the callers sort it out first.
    auto above = std::ranges::upper_bound(units, value, {}, [](const Unit& unit) { return PowerOfTen(unit.power); });
    if (above == units.begin()) return nullptr;
    const Unit& unit = *std::prev(above);
    if (above == units.end()) return &unit;
    // Compares in steps of the last shown decimal. With two decimals, 999,999,000 is 99,999.9
    // hundredths of a million, which rounds to 100,000, as much as a billion has; so it is written
    // as 1.00 B.
    bool isRoundedUp = std::nearbyint(value / PowerOfTen(unit.power - decimals)) >=
                       std::nearbyint(PowerOfTen(above->power - unit.power + decimals));
    return isRoundedUp ? &*above : &unit;
}

// AA, BB ... ZZ, AAA ...: the next letter for every further thousand. A googol keeps its name.
std::string CustomAbbreviation(const Unit& unit) {
    if (unit.power < 15 || unit.power == 100) return std::string(unit.abbreviation);
    // 10^15 is step 0, "AA"; 10^90 is step 25, "ZZ"; 10^93 is step 26 and starts again with three
    // letters, "AAA".
    int step = (unit.power - 15) / 3;
    return std::string(size_t(2 + step / 26), char('A' + step % 26));
}

std::string Scientific(double value) {
    // Makes the E smaller by rich text and drops the plus. The search relies on
    // MakeScientificNotation writing a plain "+" in every language.
    return engine::ReplaceAll(MakeScientificNotation(value), "E+", "<size=75%> E</size>");
}

std::string Small(double value, bool allowDecimal, bool countsMoney) {
    // Money may show up to five decimals and other amounts two, without zeros at the end.
    return FormatNumber(value, !allowDecimal ? "N0" : countsMoney ? "0.#####" : "0.##");
}

// Chinese players count in steps of 10,000.
std::string Chinese(double value, NumberLook look, bool countsMoney) {
    bool isTraditional = LangUtil::IsTraditionalChinese();
    std::span<const Unit> units = isTraditional ? std::span<const Unit>(TRADITIONAL_CHINESE) : SIMPLIFIED_CHINESE;
    // The last unit serves four more powers, so the limit is 10^104 in simplified and 10^72 in
    // traditional script.
    if (value >= PowerOfTen(units.back().power + 4) || std::isnan(value)) return Scientific(value);
    if (const Unit* unit = UnitOf(value, units, 1)) {
        // 15,000 becomes 1.5万, and 99,999,999 is already 1.0亿 because UnitOf rounds to the same
        // one decimal.
        return FormatNumber(value / PowerOfTen(unit->power), "N1") + std::string(unit->name);
    }
    return value >= 10 ? FormatNumber(value, "N0") : Small(value, look.allowDecimal, countsMoney);
}

// One above the last power in ENGLISH, and to be moved along when units are added. Up to it, the
// last unit counts from 1 to 10.
constexpr int FIRST_POWER_WITHOUT_NAME = 211;

}   // namespace

// Holds a notation only while one is previewed; empty means that the stored one applies.
static engine::Lasting<std::optional<NumberNotation>> preview;

NumberNotation CurrentNotation() {
    if (preview->has_value()) return **preview;
    auto stored = NumberNotation(PlayerPrefsUtil::GetInt("UI_Display"));
    // A stored number that names no notation, such as one from a damaged save, counts as Normal.
    return engine::NameOf(stored).empty() ? NumberNotation::Normal : stored;
}

void SetNotation(NumberNotation notation) {
    PlayerPrefsUtil::SetInt("UI_Display", int(notation));
    // Comes after storing: it ends the preview and invalidates the shown amounts, and whoever then
    // asks for the notation must find the new one.
    PreviewNotation({});
    localization().OnLanguageChanged.Raise();   // amounts also stand in texts that only this event builds anew
}

void PreviewNotation(std::optional<NumberNotation> notation) {
    preview = notation;
    Tarn::Util::LightweightNotationChangeNotifier::InvalidateNotation();
}

static std::string Write(double value, NumberLook look, NumberNotation notation) {
    bool isNormal = notation == NumberNotation::Normal;
    const EventCurrencies& event = eventCurrencies();
    // Chinese units belong to the normal notation only, and a look can refuse them with
    // forceNormalNotation, which gives English units instead.
    bool isChinese = isNormal && !look.forceNormalNotation && LangUtil::IsChinese();
    // Decides on the finer decimals in Small. In the normal notation with English units, they also
    // need a running event.
    bool countsMoney = event.isMoney && (event.isRunning || !isNormal || isChinese);
    if (isChinese) return Chinese(value, look, countsMoney);

    if (value >= PowerOfTen(FIRST_POWER_WITHOUT_NAME) || std::isnan(value)) return Scientific(value);
    if (const Unit* unit = UnitOf(value, ENGLISH, 2)) {
        // Asked only once a unit is reached, so below a million the scientific notation writes
        // numbers out too.
        if (notation == NumberNotation::Scientific) return Scientific(value);
        std::string text = FormatNumber(value / PowerOfTen(unit->power), "N2");
        // The full names are English words, so other languages always get the abbreviation.
        bool isShort = look.compact || !LangUtil::IsEnglish();
        std::string sign(isShort ? unit->abbreviation : unit->name);
        if (isShort && !isNormal) sign = CustomAbbreviation(*unit);
        return text + ' ' + sign;
    }
    // Small numbers keep their decimals: below 100 in the normal notation, below 10 in the others.
    if (value < (isNormal ? 100 : 10)) return Small(value, look.allowDecimal, countsMoney);
    // The empty format writes up to 15 digits without group signs and without zeros at the end:
    // 12345.678 becomes 12345.68.
    return look.showDecimalTens ? FormatNumber(std::nearbyint(value * 100) / 100, "") : FormatNumber(value, "N0");
}

// "1.5 M" for "1.50 M", and "2 M" for "2.00 M".
static void CutZeros(std::string& text, std::string_view decimal) {
    // Without a decimal sign nothing is cut, so the zeros of 1,500 stay.
    size_t point = text.find(decimal);
    if (point == text.npos) return;
    // The decimals end at the first sign that is no digit, so a unit or a tag after them is kept.
    size_t decimals = point + decimal.size(),
           end = std::min(text.find_first_not_of("0123456789", decimals), text.size());
    size_t kept = text.find_last_not_of('0', end - 1) + 1;
    // Only zeros followed the decimal sign, so it goes as well: in "2.00 M", `kept` falls back
    // from 2 to 1.
    if (kept <= decimals) kept = point;
    text.erase(kept, end - kept);
}

std::string MakeReadableNumber(double value, NumberLook look) {
    // If a look forces both notations, the scientific one wins.
    std::string text = Write(value, look,
                             look.forceScientific       ? NumberNotation::Scientific
                             : look.forceNormalNotation ? NumberNotation::Normal
                                                        : CurrentNotation());
    if (look.omitsZeros) CutZeros(text, localization().Symbols().decimal);
    return text;
}

// The number is large enough to tell the notations apart: with English units it is 1.50 Sx in the
// normal one and 1.50 CC with letters. Neither the stored notation nor a preview matters here.
std::string SampleOf(NumberNotation notation) { return Write(1.5e21, {.compact = true}, notation); }

std::string MakeReadableNumber(BigNumber value, NumberLook look) {
    // Too large for a double, so the BigNumber writes itself, and neither the notation nor the
    // units apply. Its decimal sign is looked up as ".", not as the language's.
    if (Abs(value) > std::numeric_limits<double>::max()) {
        std::string text = value.ToString();
        if (look.omitsZeros) CutZeros(text, ".");
        return text;
    }
    double plain = BigDoubleUtil::Downcast(value);
    // Above 100 the amount is made whole before a unit is chosen, so showDecimalTens has no
    // decimals left to show for it.
    if (plain > 100) {
        // 103.5 may come back as 103.49999999999999. It is still a half, and goes to the even neighbour.
        double half = std::nearbyint(plain * 2) / 2;
        // The tolerance grows with the value and covers only a few of a double's last steps, so
        // 103.4999 still goes down to 103.
        plain = std::nearbyint(std::abs(plain - half) < plain * 1e-15 ? half : plain);
    }
    return MakeReadableNumber(plain, look);
}

std::string Readable(BigNumber value) { return MakeReadableNumber(value, {.compact = true}); }

std::string MakeReadableMillions(int millions) {
    static constexpr std::string_view WITHOUT_MILLIONS[] = {"hi", "ja", "ko", "zh-CN", "zh-TW"};
    const std::string& language = localization().Code();
    // These languages count large numbers in other units. For the rest the text is the bare count,
    // "15" for 15 million, without a word for the unit.
    if (std::ranges::count(WITHOUT_MILLIONS, language) == 0) return std::to_string(millions);
    using namespace icu::number;
    UErrorCode error = U_ZERO_ERROR;
    // The locale keyword asks for the digits 0 to 9 whatever the language. For zh-CN, 15 gives
    // 1500万.
    return Narrow(NumberFormatter::withLocale((language + "@numbers=latn").c_str())
                      .notation(Notation::compactLong())
                      .precision(Precision::maxFraction(2))
                      .formatDouble(1e6 * millions, error)
                      .toString(error));
}

std::string MakeScientificNotation(double value) {
    NumberSymbols symbols = localization().Symbols();
    // Works on a copy, so the language's own signs stay as they are. Scientific searches the
    // result for "E+" and would miss another plus.
    symbols.plus = "+";
    return FormatNumber(value, "0.00E+0", symbols);
}

std::string MakeScientificNotation(BigNumber value) {
    if (value.IsNaN() || Abs(value) > std::numeric_limits<double>::max()) return value.ToString();
    return MakeScientificNotation(BigDoubleUtil::Downcast(value));
}

}   // namespace game
