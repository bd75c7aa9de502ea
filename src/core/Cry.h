#pragma once

#include "core/BigNumber.h"
#include "core/CurrencyType.h"

namespace game {

// An amount of currency, one slot for each of the eight currencies of a simulation: a cost can ask for several
// currencies at once, and a payout can grant several. The currency in a slot depends on the running simulation:
//
//              main simulation   Beyond        events
//     a        entropy           stardust      first currency
//     b        ideas             energy        second
//     c        Varadodiz         Varadodiz     Varadodiz
//     d        metabits
//     e        mutagen           dark matter   fourth
//     f        fossils           sentience     third
//     g        idea bits
//     h        sim circuits
class Cry {
public:
    enum class FieldSelector { Invalid = -1, A, B, C, D, E, F, G, H };
    static constexpr std::array FIELDS = {FieldSelector::A, FieldSelector::B, FieldSelector::C, FieldSelector::D,
                                          FieldSelector::E, FieldSelector::F, FieldSelector::G, FieldSelector::H};

    BigNumber a, b;
    double c = 0, d = 0, e = 0, f = 0, g = 0, h = 0;

    static const Cry zero;

    constexpr Cry() = default;
    constexpr Cry(BigNumber a, BigNumber b, double c, double d, double e, double f, double g, double h)
        : a(a), b(b), c(c), d(d), e(e), f(f), g(g), h(h) {}

    static constexpr Cry MakeA(BigNumber value) { return {value, 0, 0, 0, 0, 0, 0, 0}; }
    static constexpr Cry MakeB(BigNumber value) { return {0, value, 0, 0, 0, 0, 0, 0}; }
    static constexpr Cry MakeC(double value) { return {0, 0, value, 0, 0, 0, 0, 0}; }
    static constexpr Cry MakeD(double value) { return {0, 0, 0, value, 0, 0, 0, 0}; }
    static constexpr Cry MakeE(double value) { return {0, 0, 0, 0, value, 0, 0, 0}; }
    static constexpr Cry MakeF(double value) { return {0, 0, 0, 0, 0, value, 0, 0}; }
    static constexpr Cry MakeG(double value) { return {0, 0, 0, 0, 0, 0, value, 0}; }
    static constexpr Cry MakeH(double value) { return {0, 0, 0, 0, 0, 0, 0, value}; }
    static Cry MakeC(BigNumber value) { return Replace({}, FieldSelector::C, value); }
    static Cry MakeD(BigNumber value) { return Replace({}, FieldSelector::D, value); }
    static Cry MakeE(BigNumber value) { return Replace({}, FieldSelector::E, value); }
    static Cry MakeF(BigNumber value) { return Replace({}, FieldSelector::F, value); }
    static Cry MakeG(BigNumber value) { return Replace({}, FieldSelector::G, value); }
    static Cry MakeH(BigNumber value) { return Replace({}, FieldSelector::H, value); }

    BigNumber GetField(FieldSelector field) const;
    // In a slot that holds a double, a big number beyond its range is cut, with a line in the log.
    void SetField(FieldSelector field, BigNumber value);

    bool IsZero() const;

    struct Slot {
        FieldSelector field = FieldSelector::Invalid;
        BigNumber value;
    };
    static Slot SelectSingle(const Cry& value);      // the first slot that isn't 0; Invalid if all are
    static Slot SelectSingleMax(const Cry& value);   // the largest slot, the earlier one of two; A if all are zero

    friend Cry operator+(const Cry& x, const Cry& y);
    friend Cry operator-(const Cry& x, const Cry& y);
    friend Cry operator*(const Cry& x, const Cry& y);
    friend Cry operator*(const Cry& x, double factor);
    friend Cry operator*(const Cry& x, BigNumber factor);
    friend Cry operator/(const Cry& x, const Cry& y);   // a slot divided by zero is zero
    friend Cry operator/(const Cry& x, double divisor);
    friend Cry operator/(const Cry& x, BigNumber divisor);
    Cry& operator+=(const Cry& other) { return *this = *this + other; }
    Cry& operator-=(const Cry& other) { return *this = *this - other; }

    // These are no orderings! ">=" means "can afford": no slot is smaller. ">" means that all eight slots are larger.
    friend bool operator>=(const Cry& x, const Cry& y);
    friend bool operator<=(const Cry& x, const Cry& y) { return y >= x; }
    friend bool operator>(const Cry& x, const Cry& y);
    friend bool operator<(const Cry& x, const Cry& y) { return y > x; }
    friend bool operator==(const Cry& x, const Cry& y);

    // Raises A, B and E to H to this minimum. C and D are left alone: they hold what the player paid for.
    void CheckMin(BigNumber minimum);

    // Rounds down to whole amounts, to be shown and paid; small amounts keep their fractions. Ascension prices, in D
    // and G, are whole from the first unit.
    static Cry FloorABCDE(Cry value, bool isAscension);

    // The cost of `count` further levels, when each costs `multiplier` times the one before and `level` are owned.
    static Cry SumGeometricSeries(const Cry& baseCost, BigNumber multiplier, int level, int count);

    std::string ToString() const;   // the eight slots, separated by ", "

    // --- For tests and tools

    // A copy with another value in this slot.
    static Cry Replace(Cry src, FieldSelector field, BigNumber value) { return src.SetField(field, value), src; }
    static Cry ReplaceC(const Cry& src, BigNumber value) { return Replace(src, FieldSelector::C, value); }

    double GetFieldDouble(FieldSelector field) const;   // for C to H; of A and B, it says that they may not fit
    static BigNumber FirstNonZeroTerm(const Cry& value) { return SelectSingle(value).value; }   // 0 if all are zero
    static BigNumber Dot(const Cry& x, const Cry& y);

    // Whether a slot is infinite or no number, and the amount with another value in all such slots.
    bool IsBad() const;
    static std::pair<bool, Cry> ReplaceBad(Cry value, double replaceBadValue);

    // --- Called by nobody today

    static Cry ReplaceA(const Cry& src, BigNumber value) { return Replace(src, FieldSelector::A, value); }
    static Cry ReplaceB(const Cry& src, BigNumber value) { return Replace(src, FieldSelector::B, value); }
    static Cry ReplaceD(const Cry& src, BigNumber value) { return Replace(src, FieldSelector::D, value); }
    static Cry ReplaceE(const Cry& src, BigNumber value) { return Replace(src, FieldSelector::E, value); }
    static Cry ReplaceF(const Cry& src, BigNumber value) { return Replace(src, FieldSelector::F, value); }
    static Cry ReplaceG(const Cry& src, BigNumber value) { return Replace(src, FieldSelector::G, value); }
    static Cry ReplaceH(const Cry& src, BigNumber value) { return Replace(src, FieldSelector::H, value); }
    static bool IsAnyBad(const Cry& value) { return value.IsBad(); }

    static Cry MaxIgnoringPremium(Cry value, BigNumber minimum) { return value.CheckMin(minimum), value; }
};

inline constexpr Cry Cry::zero{};

// The slot of an amount in which a currency lies; Invalid for a currency that is counted elsewhere.
constexpr Cry::FieldSelector SlotOf(CurrencyType currency) {
    using enum Cry::FieldSelector;
    switch (currency) {
        case CurrencyType::ZEZ: return A;
        case CurrencyType::IDEA: return B;
        case CurrencyType::PREMIUM: return C;
        case CurrencyType::ENTROPYBIT: return D;
        case CurrencyType::SCI: return E;
        case CurrencyType::DINO: return F;
        case CurrencyType::IDEABIT: return G;
        default: return Invalid;
    }
}

// An amount as stored data holds it. Data from before A and B were big numbers has these in _a and _b; in newer data
// both hold a marker.
struct StoredCry {
    static constexpr double BadDoubleVal = -std::numeric_limits<double>::infinity();

    double _a = BadDoubleVal;
    BigNumber backingA;
    double _b = BadDoubleVal;
    BigNumber backingB;
    double c = 0, d = 0, e = 0, f = 0, g = 0, h = 0;

    static StoredCry From(const Cry& value);
    Cry Read() const;
};

}   // namespace game
