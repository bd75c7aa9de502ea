/*
 * Writes numbers by standard formats such as N2 and by custom patterns, and fills the placeholders
 * of texts with them. Except in hexadecimal, a number is first broken into decimal digits and the
 * place of its point; later rounding works on those digits, so a half is judged as it reads in
 * decimal. Format picks the writer by the format's letter, and what is no standard format goes to
 * Custom, which splits it at semicolons and has Pattern read the part that applies. The signs come
 * from the NumberSymbols passed down: those of the player's language or the invariant ones.
 * TryFormatText hands the part after a placeholder's colon to its argument, and plain numbers come
 * back to the same code.
 */
#include "text/NumberFormat.h"

#include <charconv>

#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "text/Localization.h"

namespace game {

namespace {

// The decimal digits of a number: 0.DIGITS × 10^point, without zeros at either end; none for zero.
struct Digits {
    // 1234.5 is held as "12345" with point 4, and 0.05 as "5" with point -1. Zero has no digits
    // and point 0.
    std::string digits;
    int point = 0;
    // Stays set when rounding leaves no digits, so whoever writes a minus after rounding has to
    // ask IsZero too. -0.0 counts as not negative.
    bool isNegative = false;

    // `significant` asks for so many digits of the exact value; 0 for the fewest that read back.
    explicit Digits(double value, int significant = 0) : isNegative(value < 0) {
        // The value must be finite: the text of NaN or infinity has no exponent to split at.
        // FormatNumber answers those two before it comes here.
        char buffer[64];
        value = std::abs(value);
        constexpr auto FORM = std::chars_format::scientific;
        auto [end, error] = significant > 0 ? std::to_chars(buffer, std::end(buffer), value, FORM, significant - 1)
                                            : std::to_chars(buffer, std::end(buffer), value, FORM);
        std::string_view text(buffer, size_t(end - buffer));
        size_t mark = text.find('e');
        digits = text.substr(0, 1);
        // "5e+00" has no decimal sign, and there the mark is at 1; only a longer mantissa has
        // digits from place 2 on.
        if (mark > 2) digits += text.substr(2, mark - 2);
        // from_chars reads a minus but no plus, so the plus is skipped and the minus kept.
        text.remove_prefix(mark + (text[mark + 1] == '+' ? 2 : 1));
        std::from_chars(text.data(), text.data() + text.size(), point);
        // The text has one digit before its decimal sign, this form has none: 1.2345e+03 becomes
        // 0.12345 × 10^4.
        ++point;
        Trim();
    }
    // The minus is cut from the text instead of negating the value, as the smallest int64_t has no
    // positive counterpart.
    explicit Digits(int64_t value) : digits(fmt::format("{}", value)), isNegative(value < 0) {
        if (isNegative) digits.erase(0, 1);
        // Has to be taken before Trim: 1200 is "12" with point 4, and the two zeros live on only
        // in the point.
        point = int(digits.size());
        Trim();
    }

    bool IsZero() const { return digits.empty(); }
    // Places outside the digits read as zero on both sides. The writers rely on this for leading
    // zeros, for zeros before the decimal sign and for padded decimals.
    char At(int place) const { return place >= 0 && place < int(digits.size()) ? digits[size_t(place)] : '0'; }

    void KeepDecimals(int decimals) { KeepDigits(point + decimals); }
    // Rounds to the first `count` digits, halves away from zero. Only the first dropped digit
    // decides, which is enough because the sign is kept apart.
    void KeepDigits(int count) {
        if (count >= int(digits.size())) return;
        // A count of 0 can still round up: 0.005 with two decimals is "5" with point -2, and
        // becomes "1" with point -1, which is 0.01. With a negative count the first digit lies at
        // least one place further right, so the result is zero.
        bool roundsUp = count >= 0 && At(count) >= '5';
        digits.resize(size_t(std::max(count, 0)));
        if (roundsUp) {
            while (!digits.empty() && digits.back() == '9') digits.pop_back();
            // All kept digits were nines, or none was kept. The carry makes a new first digit:
            // 9.996 with two decimals goes from "999" to "1" with point 2, which is 10.
            if (digits.empty()) {
                digits = "1";
                ++point;
            } else {
                ++digits.back();
            }
        }
        // Cutting can bare a zero: 1.04 kept to two digits is "10" and must become "1" again.
        Trim();
    }

private:
    // Code that counts decimals takes digits.size() for the last digit that isn't zero, so every
    // change of the digits has to end here.
    void Trim() {
        size_t end = digits.find_last_not_of('0');
        digits.resize(end == std::string::npos ? 0 : end + 1);
        if (digits.empty()) point = 0;
    }
};

// Whether a group sign follows the digit that has `left` digits between itself and the decimal sign.
bool EndsGroup(int left, const NumberSymbols& symbols) {
    // With groups of 3 and then 2, a sign follows the digits with 3, 5, 7 ... digits after them:
    // 12,34,567. A firstGroup of 0 turns grouping off.
    if (left <= 0 || symbols.firstGroup <= 0) return false;
    left -= symbols.firstGroup;
    return left == 0 || (left > 0 && left % symbols.otherGroups == 0);
}

// Rounds first, since a carry can add a digit before the decimal sign and -0.001 with two decimals
// must lose its minus.
std::string Fixed(Digits number, int decimals, int minimumDigits, bool isGrouped, const NumberSymbols& symbols) {
    number.KeepDecimals(decimals);
    std::string text = number.isNegative && !number.IsZero() ? symbols.minus : "";
    // `minimumDigits` fills up with zeros: 7 with a minimum of 2 is written as 07, and 0.5 with a
    // minimum of 1 keeps the 0 before its decimal sign.
    int whole = std::max(number.point, minimumDigits);
    for (int left = whole - 1; left >= 0; --left) {
        text += number.At(number.point - 1 - left);
        if (isGrouped && EndsGroup(left, symbols)) text += symbols.group;
    }
    if (decimals > 0) text += symbols.decimal;
    for (int i = 0; i < decimals; ++i) text += number.At(number.point + i);
    return text;
}

// The mantissa with the decimals it has, or with exactly `decimals`; the exponent with a sign.
std::string Scientific(const Digits& number, int decimals, int exponentDigits, char letter,
                       const NumberSymbols& symbols) {
    // No check for zero is needed here: the callers keep at least one digit, so a negative number
    // can't have been rounded to nothing.
    std::string text = number.isNegative ? symbols.minus : "";
    text += number.At(0);
    // With negative `decimals` the mantissa shows the digits it has. For zero this count is -1,
    // and just "0" is written.
    int count = decimals >= 0 ? decimals : int(number.digits.size()) - 1;
    if (count > 0) text += symbols.decimal;
    for (int i = 1; i <= count; ++i) text += number.At(i);
    int exponent = number.IsZero() ? 0 : number.point - 1;
    text += letter;
    text += exponent < 0 ? symbols.minus : symbols.plus;
    return text + fmt::format("{:0{}}", std::abs(exponent), exponentDigits);
}

// The sign goes after the text or, in languages that put it first, right before the first digit,
// so "+5" becomes "+%5". Text without a digit gets it at the end.
void AddPercent(std::string& number, const NumberSymbols& symbols) {
    size_t firstDigit = std::min(number.find_first_of("0123456789"), number.size());
    number.insert(symbols.percentFirst ? firstDigit : number.size(), symbols.percent);
}

std::string General(Digits number, int significant, char letter, const NumberSymbols& symbols) {
    number.KeepDigits(significant);
    int exponent = number.point - 1;
    // With 15 significant digits, 1e15 becomes 1E+15 and 0.00001 becomes 1E-05, while 0.0001 is
    // still written out. The exponent is read after rounding, which may have raised it.
    if (!number.IsZero() && (exponent >= significant || exponent <= -5)) {
        return Scientific(number, -1, 2, letter == 'g' ? 'e' : 'E', symbols);
    }
    int decimals = std::max(0, int(number.digits.size()) - number.point);
    return Fixed(std::move(number), decimals, 1, false, symbols);
}

// One form of a custom format, such as "0.##" in "0.##;-0.##".
class Pattern {
public:
    // Keeps only a view of the form, which must outlive the pattern. This first scan counts the
    // places, so that Write knows from its first sign how many digits fit.
    explicit Pattern(std::string_view text) : text(text) {
        Scan([&](char sign, size_t, bool isLiteral) {
            if (isLiteral) return;
            if (sign == '0' || sign == '#') {
                int& count = hasPoint ? decimals : whole;
                ++count;
                // Before the decimal sign the first '0' counts, after it the last: "#,##0.0#" has
                // four whole places with the first zero at 4, and two decimals of which one is
                // always shown.
                if (sign == '0') (hasPoint ? leastDecimals : firstZero) = hasPoint ? count : std::min(firstZero, count);
            }
            if (sign == '.') hasPoint = true;
            if (sign == ',' && whole > 0 && !hasPoint) isGrouped = true;
            if (sign == '%') isPercent = true;
            if (sign == 'E') hasExponent = true;
        });
    }

    std::string Write(Digits number, const NumberSymbols& symbols) const {
        int exponent = 0;
        // Moving the point multiplies by 100 without rounding errors. Zero keeps point 0.
        if (isPercent && !number.IsZero()) number.point += 2;
        if (hasExponent) {
            // Rounding comes before the exponent is taken, as it may carry. In "0.00E+0", 1234
            // keeps "123" and gets exponent 3, and 9.999 becomes 1.00E+1.
            number.KeepDigits(whole + decimals);
            exponent = number.IsZero() ? 0 : number.point - whole;
            number.point -= exponent;
        } else {
            number.KeepDecimals(decimals);
        }
        std::string result;
        int place = 0, decimal = 0;
        auto digit = [&](int left) {
            result += number.At(number.point - 1 - left);
            if (isGrouped && EndsGroup(left, symbols)) result += symbols.group;
        };
        bool isAfterPoint = false;
        // The number of whole digits that are shown even as zeros: 1 for "#,##0", and 0 for "#",
        // so that "#.##" writes 0.5 as ".5".
        int leastWhole = firstZero > whole ? 0 : whole - firstZero + 1;
        // Decimals end at the last digit that isn't zero, but not before the last '0' of the form.
        // If none is left, the decimal sign goes too.
        int lastDecimal = std::max(leastDecimals, int(number.digits.size()) - number.point);
        Scan([&](char sign, size_t exponentDigits, bool isLiteral) {
            if (isLiteral) {
                result += sign;
            } else if (sign == '%') {
                // Works on the text so far. A percent sign that precedes the digits in the form
                // finds no digit yet and is simply added.
                AddPercent(result, symbols);
            } else if (sign == '.') {
                if (!isAfterPoint && lastDecimal > 0) result += symbols.decimal;
                isAfterPoint = true;
            } else if (sign == 'E') {
                result += 'E';
                result += exponent < 0 ? symbols.minus : symbols.plus;
                result += fmt::format("{:0{}}", std::abs(exponent), exponentDigits);
            } else if (sign != ',' && isAfterPoint) {
                if (decimal < lastDecimal) result += number.At(number.point + decimal);
                ++decimal;
            } else if (sign != ',') {
                // The first place also takes the digits that have no place of their own.
                if (place == 0) {
                    // "00" has two places, so for 1234 the first one writes "12" before its own
                    // "3".
                    for (int left = number.point - 1; left >= whole; --left) digit(left);
                }
                int left = whole - 1 - place++;
                // A place above the number's first digit is left out, unless a '0' stands there or
                // further left. The commas of the form only switch grouping on; where the group
                // signs go is decided in digit().
                if (left < std::max(number.point, leastWhole)) digit(left);
            }
        });
        return result;
    }

    // Whether this number is shown as zero in this form.
    bool RoundsToZero(Digits number) const {
        // A mantissa keeps its leading digits, so only zero itself looks like zero.
        if (hasExponent) return number.IsZero();
        if (isPercent) number.point += 2;
        number.KeepDecimals(decimals);
        return number.IsZero();
    }

private:
    // Calls `visit(sign, digits of the exponent, whether the sign is literal)` for every sign of the form.
    template <class Visit>
    void Scan(Visit visit) const {
        for (size_t i = 0; i < text.size(); ++i) {
            char sign = text[i];
            if (sign == '\\' && i + 1 < text.size()) {
                visit(text[++i], 0, true);
            } else if (sign == '\'' || sign == '"') {
                while (++i < text.size() && text[i] != sign) visit(text[i], 0, true);
            } else if ((sign == 'E' || sign == 'e') && text.substr(i + 1).starts_with("+0")) {
                // For "E+00" the visitor gets 2 as the least number of exponent digits. An E
                // without "+0" after it is a literal letter.
                size_t end = std::min(text.find_first_not_of('0', i + 2), text.size());
                visit('E', end - i - 2, false);
                i = end - 1;
            } else {
                // Text beyond ASCII passes through byte by byte, which is harmless because no byte
                // of a longer UTF-8 sign equals one of these signs.
                visit(sign, 0, std::string_view("0#.,%").find(sign) == std::string_view::npos);
            }
        }
    }

    std::string_view text;
    int whole = 0, decimals = 0, leastDecimals = 0;
    int firstZero = std::numeric_limits<int>::max();   // counted from 1
    bool hasPoint = false, isGrouped = false, isPercent = false, hasExponent = false;
};

std::string Custom(Digits number, std::string_view format, const NumberSymbols& symbols) {
    std::array<std::string_view, 3> forms;
    size_t count = 0;
    while (count < 3) {
        size_t end = std::min(format.find(';'), format.size());
        forms[count++] = format.substr(0, end);
        if (end == format.size()) break;
        format.remove_prefix(end + 1);
    }
    // The second form brings its own minus, so none is added for it. If it is empty, negative
    // numbers use the first form with a minus in front.
    bool hasOwnForm = number.isNegative && count > 1 && !forms[1].empty();
    Pattern pattern(forms[hasOwnForm ? 1 : 0]);
    // Decided after rounding: -0.4 in "+0;-0;0" is "0", not "-0". An empty third form, as in
    // "0;-0;", shows nothing for zero.
    if (pattern.RoundsToZero(number)) return Pattern(forms[count > 2 ? 2 : 0]).Write(Digits(int64_t(0)), symbols);
    std::string text = pattern.Write(number, symbols);
    return number.isNegative && !hasOwnForm ? symbols.minus + text : text;
}

template <class Number>
std::string Format(Number value, std::string_view format, const NumberSymbols& symbols) {
    // A letter and up to two digits is a standard format, all else a pattern.
    std::string_view digits = format.substr(std::min<size_t>(1, format.size()));
    // Stays -1 when no digits follow the letter, and then each format takes its own default.
    int precision = -1;
    const char* end = std::from_chars(digits.data(), digits.data() + digits.size(), precision).ptr;
    bool isStandard = digits.size() <= 2 && end == digits.data() + digits.size();
    char letter = format.empty() ? 'G' : format[0];
    // A short pattern such as "00" also passes as standard here, but its first sign is none of the
    // letters and it lands in the default case.
    switch (isStandard ? std::toupper((unsigned char)letter) : 0) {
        case 'N': return Fixed(Digits(value), precision < 0 ? 2 : precision, 1, true, symbols);
        case 'F': return Fixed(Digits(value), precision < 0 ? 2 : precision, 1, false, symbols);
        case 'D': return Fixed(Digits(value), 0, std::max(precision, 1), false, symbols);
        // The shortest text of a double needs at most 17 digits, so none of them is rounded away.
        case 'R': return General(Digits(value), 17, letter, symbols);
        case 'G':
            if constexpr (std::is_integral_v<Number>) {
                // An int64_t has at most 19 digits, so by default it is never written with an
                // exponent.
                return General(Digits(value), precision > 0 ? precision : 19, letter, symbols);
            } else {
                if (precision <= 0) precision = 15;
                // With more than 15 digits, the text shows the exact value of the double; otherwise the shortest text
                // that reads back.
                return General(precision > 15 ? Digits(value, precision) : Digits(value), precision, letter, symbols);
            }
        case 'E': {
            if (precision < 0) precision = 6;
            Digits number(value);
            number.KeepDigits(precision + 1);
            return Scientific(number, precision, 3, letter, symbols);
        }
        case 'X': {
            // Converting a double outside the range of int64_t is undefined, hence the limits.
            auto whole = int64_t(std::clamp(double(value), -9e18, 9e18));
            int digitCount = std::max(precision, 0);
            return letter == 'X' ? fmt::format("{:0{}X}", whole, digitCount)
                                 : fmt::format("{:0{}x}", whole, digitCount);
        }
        default: return Custom(Digits(value), format, symbols);
    }
}

}   // namespace

std::string FormatNumber(double value, std::string_view format, const NumberSymbols& symbols) {
    if (std::isnan(value)) return symbols.notANumber;
    if (std::isinf(value)) return (value < 0 ? symbols.minus : "") + symbols.infinity;
    return Format(value, format, symbols);
}

std::string FormatNumber(int64_t value, std::string_view format, const NumberSymbols& symbols) {
    return Format(value, format, symbols);
}

std::string FormatNumber(double value, std::string_view format) {
    return FormatNumber(value, format, localization().Symbols());
}

std::string TimesText(std::string_view amount) { return amount.empty() ? "" : fmt::format("×{}", amount); }

std::string InPercent(std::string number) {
    AddPercent(number, localization().Symbols());
    return number;
}

std::string FormatInvariant(double value, std::string_view format) {
    static const NumberSymbols invariant;
    return FormatNumber(value, format, invariant);
}

std::string FormatArgument::Format(std::string_view format) const {
    const NumberSymbols& symbols = localization().Symbols();
    // The format has no effect on a text or a Counted, which is already written. Both are views,
    // so their strings must outlive the argument.
    if (auto text = std::get_if<std::string_view>(&value)) return std::string(*text);
    if (auto whole = std::get_if<int64_t>(&value)) return FormatNumber(*whole, format, symbols);
    if (auto number = std::get_if<double>(&value)) return FormatNumber(*number, format, symbols);
    if (auto counted = std::get_if<Counted>(&value)) return std::string(counted->text);
    return std::get<BigNumber>(value).ToString(format);
}

std::optional<double> FormatArgument::Count() const {
    if (auto whole = std::get_if<int64_t>(&value)) return double(*whole);
    if (auto number = std::get_if<double>(&value)) return *number;
    if (auto big = std::get_if<BigNumber>(&value)) return big->ToDouble();
    if (auto counted = std::get_if<Counted>(&value)) return counted->count;
    return {};
}

std::optional<std::string> TryFormatText(std::string_view text, std::span<const FormatArgument> arguments) {
    std::string result;
    while (true) {
        size_t brace = text.find_first_of("{}");
        result += text.substr(0, brace);
        if (brace == text.npos) return result;
        // At the end of the text the first part is empty and the comparison fails, so a last
        // single brace counts as an error.
        if (text.substr(brace + 1, 1) == text.substr(brace, 1)) {
            result += text[brace];
            text.remove_prefix(brace + 2);
            continue;
        }
        // The first closing brace ends the placeholder, so a format can't contain one.
        size_t end = text.find('}', brace);
        if (text[brace] == '}' || end == text.npos) return {};
        std::string_view place = text.substr(brace + 1, end - brace - 1);
        size_t colon = std::min(place.find(':'), place.size());
        size_t index = 0;
        auto [last, error] = std::from_chars(place.data(), place.data() + colon, index);
        // The whole part before the colon must be a number: "{}", "{-1}" and "{0x}" all give none.
        // What was filled in so far is dropped.
        if (error != std::errc() || last != place.data() + colon || index >= arguments.size()) return {};
        result += arguments[index].Format(place.substr(std::min(colon + 1, place.size())));
        text.remove_prefix(end + 1);
    }
}

std::string FormatText(std::string_view text, std::span<const FormatArgument> arguments) {
    if (auto result = TryFormatText(text, arguments)) return *result;
    static engine::Lasting<std::unordered_set<std::string>> reported;
    // Each faulty text is reported at its first use only, however often it is drawn.
    if (reported->emplace(text).second) {
        engine::LogError("[Text] \"{}\" can't be filled with {} values; it is shown as it stands", text,
                         arguments.size());
    }
    return std::string(text);
}

}   // namespace game
