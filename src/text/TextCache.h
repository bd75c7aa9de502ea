#pragma once

#include "core/ChangeNotifiers.h"
#include "text/CurrencyTexts.h"
#include "text/NumberFormat.h"
#include "text/ReadableNumbers.h"

namespace game {

// Remembers a value and the text made of it, for labels that are refreshed every frame: an unchanged value costs a
// comparison and builds nothing. The text is built anew when the value, the language or the notation of numbers
// changed.
//
//     IntToStringCacher level;
//     ReadableCryCache price;
//     ...
//     level.UpdateText(*levelLabel, item.OwnedInt());
//     price.UpdateText(*priceLabel, {item.GetCost(), {.compact = false}});
template <class Value>
class TextCache {
public:
    using Formatter = std::function<std::string(const Value&)>;

    TextCache() = default;
    explicit TextCache(Formatter format) : format(std::move(format)) {}
    // If several caches share a notifier, the notifier's owner marks its changes as seen.
    explicit TextCache(Tarn::Util::ILightweightChangeNotifier* useNote, Formatter format = {})
        : format(std::move(format)), invalidator(useNote) {}

    // Takes the value. Answers whether the text had to be built anew.
    bool Update(const Value& value) {
        if (!DidChange(value)) return false;
        invalidator.TryConsume();
        last = value;
        text = format ? format(value) : DefaultText(value);
        Tarn::Util::CacherManager::OnChange();
        return true;
    }
    bool DidChange(const Value& value) const { return !last || !IsSame(*last, value) || invalidator.Peek(); }

    const std::string& GetReadable(const Value& value) {
        Update(value);
        return text;
    }
    // With `orCondition`, the label is written although the text is the same, for a label that others write, too.
    template <class Label>
    bool UpdateText(Label& label, const Value& value, bool orCondition = false) {
        bool hasChanged = Update(value);
        if (hasChanged || orCondition) label.SetText(text);
        return hasChanged;
    }
    void Reset() { last.reset(); }

    static std::string DefaultText(const std::string& value) { return value; }
    static std::string DefaultText(int value) { return fmt::to_string(value); }
    static std::string DefaultText(double value) { return FormatNumber(value, "G15"); }
    static std::string DefaultText(const BigNumber& value) { return MakeReadableNumber(value, {.compact = true}); }
    static std::string DefaultText(const auto& value) { return value.Text(); }

    // --- Called by nobody today

    std::pair<std::string, bool> GetReadableAdvanced(const Value& value) {   // with the answer of Update
        bool hasChanged = Update(value);
        return {text, hasChanged};
    }

private:
    // Changes that are too small to be seen in a readable amount don't count.
    static bool IsSame(const BigNumber& a, const BigNumber& b) { return a == b || Abs(a - b) < 1e-6; }
    static bool IsSame(const auto& a, const auto& b) { return a == b; }

    Formatter format;
    std::optional<Value> last;
    std::string text;
    Tarn::Util::Invalidator invalidator;
};

// An amount of currency with its icons.
struct ReadableAmount {
    Cry amount;
    AmountLook look{};
    std::string Text() const { return MakeReadableCry(amount, look); }
    bool operator==(const ReadableAmount&) const = default;
};

// "3 / 10"
template <class Number>
struct FractionOf {
    Number part, whole;
    std::string_view separator = " / ";   // must last as long as the cache
    std::string Text() const {
        return MakeReadableNumber(part, {.compact = true}) + std::string(separator) +
               MakeReadableNumber(whole, {.compact = true});
    }
    bool operator==(const FractionOf&) const = default;
};
using ReadableFraction = FractionOf<double>;

// A term, as a text in the current language; or a name that is shown as it stands.
struct TranslatedTerm {
    std::string term;
    bool isTranslated = true;
    std::string Text() const;
    bool operator==(const TranslatedTerm&) const = default;
};

using IntToStringCacher = TextCache<int>;
using DoubleToStringCacher = TextCache<double>;
using StringToStringCacher = TextCache<std::string>;
using StringTranslationToStringCacher = TextCache<TranslatedTerm>;
using BigDoubleCacher = TextCache<BigNumber>;
using ReadableCryCache = TextCache<ReadableAmount>;
using ReadableFractionCache = TextCache<ReadableFraction>;

// A text of several parts, each built only when it has changed. The caller names all parts at every refresh:
//
//     line.StartBuilding().AddString("Next: ").AddReadableCry(price).UpdateText(*label);
class StringBuilderCacher {
public:
    StringBuilderCacher& StartBuilding();
    StringBuilderCacher& AddString(std::string_view text) { return Add(std::string(text)); }
    StringBuilderCacher& AddReadableCry(const Cry& amount, AmountLook look = {}) {
        return Add(ReadableAmount{amount, look});
    }

    // Whether this refresh has changed the text, also once it was read: several labels may show it.
    bool DidChange() const { return hasChanged || count != parts.size(); }
    const std::string& GetReadable();
    template <class Label>
    void UpdateText(Label& label) {
        if (DidChange()) label.SetText(GetReadable());
    }
    void Reset();

    // --- For tests and tools

    StringBuilderCacher& AddBigDouble(BigNumber value) { return Add(value); }
    StringBuilderCacher& AddReadableFraction(std::string_view separator, double part, double whole) {
        return Add(ReadableFraction{part, whole, separator});
    }

private:
    using Value = std::variant<std::string, ReadableAmount, BigNumber, ReadableFraction>;
    struct Part {
        Value value;
        std::string text;
    };
    StringBuilderCacher& Add(Value value);

    std::vector<Part> parts;
    size_t count = 0;   // parts of this refresh so far
    bool hasChanged = true;
    bool isOutdated = false;   // the language or notation changed, so all parts are built anew
    bool isJoined = false;     // `text` holds the parts as they are
    std::string text;
    Tarn::Util::LightweightCacheInvalidator invalidator;
};

}   // namespace game
