/*
 * Does the arithmetic of amounts with eight slots, of which A and B are big numbers and C to H
 * doubles. Operators on two amounts go through EachSlot, comparisons through EverySlot, and big
 * factors through Scale. Code that picks a slot at run time uses GetField and SetField, which
 * speak in big numbers and convert them for a double slot. StoredCry turns amounts into their
 * stored form and back.
 */
#include "core/Cry.h"

#include "core/BigDoubleUtil.h"
#include "engine/base/Log.h"

namespace game {

namespace {

// Every operation is written once, for big numbers and doubles alike.
template <class Operation>
Cry EachSlot(const Cry& x, const Cry& y, Operation operation) {
    return {operation(x.a, y.a), operation(x.b, y.b), operation(x.c, y.c), operation(x.d, y.d),
            operation(x.e, y.e), operation(x.f, y.f), operation(x.g, y.g), operation(x.h, y.h)};
}

template <class Test>
bool EverySlot(const Cry& x, const Cry& y, Test test) {
    return test(x.a, y.a) && test(x.b, y.b) && test(x.c, y.c) && test(x.d, y.d) && test(x.e, y.e) && test(x.f, y.f) &&
           test(x.g, y.g) && test(x.h, y.h);
}

// The slots that hold doubles, from C on.
constexpr std::array<double Cry::*, 6> DOUBLES = {&Cry::c, &Cry::d, &Cry::e, &Cry::f, &Cry::g, &Cry::h};

// Null for A, B and what is no slot.
double Cry::* DoubleSlot(Cry::FieldSelector field) {
    // Anything before C gives a negative difference, which becomes a huge size_t: A is -2 and
    // Invalid -3, so one comparison refuses both ends. DOUBLES must keep the order of the enum,
    // from C at 0 to H at 5.
    auto index = size_t(int(field) - int(Cry::FieldSelector::C));
    return index < DOUBLES.size() ? DOUBLES[index] : nullptr;
}

bool HoldsDoubles(const Cry& x) { return x.c != 0 || x.d != 0 || x.e != 0 || x.f != 0 || x.g != 0 || x.h != 0; }

// Applies a big factor. Most amounts hold only A or B, which are big numbers themselves, so the factor needn't be
// narrowed to a double.
template <class Operation>
Cry Scale(const Cry& x, BigNumber factor, Operation operation) {
    Cry result = x;
    result.a = operation(x.a, factor);
    result.b = operation(x.b, factor);
    // Stopping here spares a factor that no double can hold, such as 1e400, from being cut for
    // slots that are empty anyway.
    if (!HoldsDoubles(x)) return result;
    double narrow = BigDoubleUtil::Downcast(factor);
    for (double Cry::* slot : DOUBLES) result.*slot = operation(x.*slot, narrow);
    return result;
}

}   // namespace

BigNumber Cry::GetField(FieldSelector field) const {
    if (field == FieldSelector::A) return a;
    if (field == FieldSelector::B) return b;
    if (double Cry::* slot = DoubleSlot(field)) return this->*slot;
    if (field == FieldSelector::Invalid) engine::LogError("Cry::GetField(FieldSelector.Invalid) invoked!");
    else engine::LogError("GetValueByIndex: fieldSelect out of bounds!: {}", int(field));
    return 0;
}

void Cry::SetField(FieldSelector field, BigNumber value) {
    if (field == FieldSelector::A) a = value;
    else if (field == FieldSelector::B) b = value;
    else if (double Cry::* slot = DoubleSlot(field)) this->*slot = BigDoubleUtil::Downcast(value);
    else engine::LogError("Cry::SetField: there is no slot {}", int(field));
}

bool Cry::IsZero() const { return a.IsZero() && b.IsZero() && !HoldsDoubles(*this); }

Cry::Slot Cry::SelectSingle(const Cry& value) {
    for (FieldSelector field : FIELDS) {
        BigNumber slot = value.GetField(field);
        if (slot != 0) return {field, slot};
    }
    return {};
}

Cry::Slot Cry::SelectSingleMax(const Cry& value) {
    // Starts from A rather than 0, so that the largest is found even if all slots are negative.
    // The plain numbers are compared, whatever the currencies are worth.
    Slot largest{FieldSelector::A, value.a};
    for (FieldSelector field : FIELDS) {
        BigNumber slot = value.GetField(field);
        if (slot > largest.value) largest = {field, slot};
    }
    return largest;
}

Cry operator+(const Cry& x, const Cry& y) {
    return EachSlot(x, y, [](auto a, auto b) { return a + b; });
}
Cry operator-(const Cry& x, const Cry& y) {
    return EachSlot(x, y, [](auto a, auto b) { return a - b; });
}
Cry operator*(const Cry& x, const Cry& y) {
    return EachSlot(x, y, [](auto a, auto b) { return a * b; });
}
Cry operator/(const Cry& x, const Cry& y) {
    return EachSlot(x, y, [](auto a, auto b) { return b == 0 ? decltype(a)(0) : a / b; });
}

Cry operator*(const Cry& x, double factor) {
    return x * Cry(factor, factor, factor, factor, factor, factor, factor, factor);
}
Cry operator/(const Cry& x, double divisor) {
    BigNumber big = divisor;
    return {x.a / big,     x.b / big,     x.c / divisor, x.d / divisor,
            x.e / divisor, x.f / divisor, x.g / divisor, x.h / divisor};
}
Cry operator*(const Cry& x, BigNumber factor) {
    return Scale(x, factor, [](auto a, auto b) { return a * b; });
}
Cry operator/(const Cry& x, BigNumber divisor) {
    return Scale(x, divisor, [](auto a, auto b) { return a / b; });
}

// "Not less" instead of "at least": the two differ for NaN, and a price that is NaN isn't refused here.
bool operator>=(const Cry& x, const Cry& y) {
    return EverySlot(x, y, [](auto a, auto b) { return !(a < b) || a == b; });
}
bool operator>(const Cry& x, const Cry& y) {
    // Unused slots count, too: an amount of 5 in A alone isn't above zero, because 0 > 0 fails in
    // the other seven.
    return EverySlot(x, y, [](auto a, auto b) { return a > b; });
}
bool operator==(const Cry& x, const Cry& y) {
    return EverySlot(x, y, [](auto a, auto b) { return a == b; });
}

void Cry::CheckMin(BigNumber minimum) {
    if (minimum.IsNaN()) return;
    double narrow = BigDoubleUtil::Downcast(minimum);
    if (a < minimum) a = minimum;
    if (b < minimum) b = minimum;
    for (double* slot : {&e, &f, &g, &h}) {
        if (*slot < narrow) *slot = narrow;
    }
}

Cry Cry::FloorABCDE(Cry value, bool isAscension) {
    // Strictly above the start: with a start of 10, 10.7 becomes 10 while 9.7 stays.
    auto floorFrom = [](double start, double& slot) {
        if (slot > start) slot = std::floor(slot);
    };
    if (value.a.Exponent() >= 1) value.a = Floor(value.a);
    if (value.b.Exponent() >= 1) value.b = Floor(value.b);
    for (double* slot : {&value.c, &value.e, &value.f, &value.h}) floorFrom(10, *slot);
    if (isAscension) {
        // D goes to the nearest whole number, not down: 2.6 becomes 3, where G's 2.6 becomes 2. In
        // the default rounding mode halves go to the even side, so 2.5 becomes 2.
        if (value.d > 0) value.d = std::nearbyint(value.d);
        floorFrom(0, value.g);
    } else {
        floorFrom(10, value.d);
        floorFrom(10, value.g);
    }
    return value;
}

Cry Cry::SumGeometricSeries(const Cry& baseCost, BigNumber multiplier, int level, int count) {
    if (count == 1) return baseCost * Pow(multiplier, level);
    // The formula below would divide by 1 - 1 = 0 here; at a constant price, the level doesn't
    // matter either.
    if (multiplier == 1) return baseCost * BigNumber(count);
    // The closed form of a sum of powers. With a base cost of 10, multiplier 2, level 2 and count
    // 3 it is 10 * (4 * (1 - 8) / (1 - 2)) = 280, the same as 40 + 80 + 160. A count of 0 costs
    // nothing, since 1 - 1 is 0.
    return baseCost * (Pow(multiplier, level) * (1 - Pow(multiplier, count)) / (1 - multiplier));
}

double Cry::GetFieldDouble(FieldSelector field) const {
    if (double Cry::* slot = DoubleSlot(field)) return this->*slot;
    if (field == FieldSelector::A || field == FieldSelector::B) {
        engine::LogError("GetFieldDouble: requested A or B: {}", field == FieldSelector::A ? "A" : "B");
        return BigDoubleUtil::Downcast(GetField(field));
    }
    engine::LogError("GetFieldValueDoubleByIndex: fieldSelect out of bounds!: {}", int(field));
    return 0;
}

BigNumber Cry::Dot(const Cry& x, const Cry& y) {
    Cry product = x * y;
    // The six doubles are added up as doubles, and only their sum becomes a big number.
    return product.a + product.b + (product.c + product.d + product.e + product.f + product.g + product.h);
}

bool Cry::IsBad() const {
    return std::ranges::any_of(FIELDS, [this](FieldSelector field) { return !GetField(field).IsFinite(); });
}

std::pair<bool, Cry> Cry::ReplaceBad(Cry value, double replaceBadValue) {
    // Asked before the loop, which removes the evidence.
    bool anyReplaced = value.IsBad();
    for (FieldSelector field : FIELDS) {
        if (!value.GetField(field).IsFinite()) value.SetField(field, replaceBadValue);
    }
    return {anyReplaced, value};
}

std::string Cry::ToString() const {
    return fmt::format("{}, {}, {}, {}, {}, {}, {}, {}", a.ToString(), b.ToString(), c, d, e, f, g, h);
}

StoredCry StoredCry::From(const Cry& value) {
    // _a and _b aren't named, so they keep the marker that tells Read to take the big numbers.
    return {.backingA = value.a,
            .backingB = value.b,
            .c = value.c,
            .d = value.d,
            .e = value.e,
            .f = value.f,
            .g = value.g,
            .h = value.h};
}

Cry StoredCry::Read() const {
    // Old data with 250 in _a gives A = 250, whatever backingA holds. An infinity works as the
    // marker because == finds it; NaN equals nothing.
    return {
        _a == BadDoubleVal ? backingA : BigNumber(_a), _b == BadDoubleVal ? backingB : BigNumber(_b), c, d, e, f, g, h};
}

}   // namespace game
