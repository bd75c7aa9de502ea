/*
 * Checks an amount made of eight independent slots, used both as a balance and as a price, and the
 * helpers that narrow big numbers to double or int. Arithmetic works slot by slot, and comparisons
 * ask about the slots together. LogWatch counts the errors logged while it lives, so the tests can
 * tell a silent result from a reported one.
 */
#include "core/Cry.h"

#include <gmock/gmock.h>

#include "core/BigDoubleUtil.h"
#include "engine/base/Log.h"

using namespace game;
using engine::LogWatch;

static const double NOT_A_NUMBER = std::nan("");

TEST(Cry, AffordsWhatNoSlotFallsShortOf) {
    struct Case {
        const char* what;
        Cry bank, cost;
        // isAffordable belongs to >= and isMore to >. The latter wants more in every slot, so 100
        // against 50 in A alone is not more, because the other slots are equal. Two amounts can
        // therefore fail both comparisons, and the negation of one operator does not give the
        // other.
        bool isAffordable, isMore;
    };
    for (auto [what, bank, cost, isAffordable, isMore] : std::initializer_list<Case>{
             {"enough of A", Cry::MakeA(100), Cry::MakeA(50), true, false},
             {"nothing of C", Cry::MakeA(100), {50, 0, 1, 0, 0, 0, 0, 0}, false, false},
             {"exactly", Cry::MakeB(7), Cry::MakeB(7), true, false},
             {"more in every slot", {2, 2, 2, 2, 2, 2, 2, 2}, {1, 1, 1, 1, 1, 1, 1, 1}, true, true},
             {"a price that is no number", {2, 2, 2, 2, 2, 2, 2, 2}, {1, 1, NOT_A_NUMBER, 1, 1, 1, 1, 1}, true, false},
         }) {
        SCOPED_TRACE(what);
        EXPECT_EQ(bank >= cost, isAffordable);
        EXPECT_EQ(cost <= bank, isAffordable);
        EXPECT_EQ(bank > cost, isMore);
        EXPECT_EQ(cost < bank, isMore);
    }
}

TEST(Cry, CalculatesSlotBySlot) {
    const Cry tens(10, 20, 30, 40, 50, 60, 70, 80);
    // A slot divided by zero becomes 0 instead of infinity, as 20 / 0 does here.
    EXPECT_EQ(tens / Cry(2, 0, 3, 0, 5, 0, 7, 0), Cry(5, 0, 10, 0, 10, 0, 10, 0));
    EXPECT_EQ(tens + tens, tens * 2);
    EXPECT_EQ(tens * BigNumber(0.5), tens / 2);

    LogWatch log;
    EXPECT_EQ(Cry::MakeA(2) * BigNumber(1, 400), Cry::MakeA(BigNumber(2, 400)));
    // This has to be checked before the next product, which logs an error: 1e400 fits slot A, but
    // slot C is cut to the largest double.
    EXPECT_EQ(log.Errors(), 0);
    EXPECT_EQ((Cry::MakeC(1) * BigNumber(1, 400)).c, std::numeric_limits<double>::max());
    EXPECT_EQ(log.Count("overflow double: 1.00e400"), 1);
}

TEST(Cry, FloorsWhatIsLargeEnough) {
    const Cry value(9.7, 15.5, 10, 2.5, 10.5, 0.5, 0.5, 99.9);
    // 9.7 keeps its fraction while 10.5 loses it. With true, D and G are also rounded whatever
    // their size, with halves going to the even neighbour: 2.5 becomes 2, 0.5 becomes 0 and 3.5
    // becomes 4. The 0.5 in F stays.
    EXPECT_EQ(Cry::FloorABCDE(value, false), Cry(9.7, 15, 10, 2.5, 10, 0.5, 0.5, 99));
    EXPECT_EQ(Cry::FloorABCDE(value, true), Cry(9.7, 15, 10, 2, 10, 0.5, 0, 99));
    EXPECT_EQ(Cry::FloorABCDE(Cry::MakeD(3.5), true).d, 4);
}

TEST(Cry, SumsTheCostOfFurtherLevels) {
    const Cry base = Cry::MakeA(100);
    struct Case {
        double multiplier;
        int level, count;
        double cost;
    };
    // The sum starts at the price of the given level: multiplier 2, level 3 and count 4 give 100 *
    // 8 * (1 + 2 + 4 + 8) = 12000. Multiplier 1 is a case of its own, since the closed formula
    // would divide by zero.
    for (auto [multiplier, level, count, cost] :
         {Case{1.15, 0, 1, 100}, {1.15, 2, 1, 132.25}, {1, 3, 5, 500}, {1.15, 0, 0, 0}, {2, 3, 4, 12000}}) {
        EXPECT_EQ(Cry::SumGeometricSeries(base, multiplier, level, count), Cry::MakeA(cost))
            << multiplier << " " << count;
    }
}

TEST(Cry, FindsAndRaisesSlots) {
    EXPECT_EQ(Cry::SelectSingle(Cry::zero).field, Cry::FieldSelector::Invalid);
    EXPECT_EQ(Cry::SelectSingleMax(Cry::zero).field, Cry::FieldSelector::A);
    // SelectSingle takes the first slot that is not zero, even if a later one is larger.
    // SelectSingleMax takes the largest, and the earlier of two equals, so D wins over H.
    EXPECT_EQ(Cry::SelectSingle(Cry(0, 0, 3, 9, 0, 0, 0, 9)).value, 3);
    EXPECT_EQ(Cry::SelectSingleMax(Cry(0, 0, 3, 9, 0, 0, 0, 9)).field, Cry::FieldSelector::D);

    Cry raised(-5, 2, -5, -5, -5, 2, NOT_A_NUMBER, 0);
    // Slots C and D are exempt from the minimum and keep their -5, and NaN is not replaced either.
    raised.CheckMin(1);
    EXPECT_EQ(raised.ToString(), "1, 2, -5, -5, 1, 2, nan, 1");
}

TEST(Cry, FindsAndReplacesWhatIsNoNumber) {
    const Cry bad(NOT_A_NUMBER, 2, 3, INFINITY, 0, 0, 0, 0);
    EXPECT_TRUE(bad.IsBad());
    // Infinity counts as bad just like NaN, and the first half of the pair tells whether something
    // was replaced.
    EXPECT_EQ(Cry::ReplaceBad(bad, 7), std::pair(true, Cry(7, 2, 3, 7, 0, 0, 0, 0)));
    EXPECT_EQ(Cry::ReplaceBad(Cry::MakeH(5), 7), std::pair(false, Cry::MakeH(5)));
    EXPECT_EQ(Cry::Dot(Cry(1, 2, 3, 0, 0, 0, 0, 4), Cry(5, 6, 7, 8, 0, 0, 0, 9)), 5 + 12 + 21 + 36);
    EXPECT_EQ(Cry::ReplaceC(Cry::MakeA(1), 2), Cry(1, 0, 2, 0, 0, 0, 0, 0));

    LogWatch log;
    EXPECT_EQ(Cry::MakeC(3).GetFieldDouble(Cry::FieldSelector::C), 3);
    EXPECT_EQ(log.Errors(), 0);
    // Asking for A or B as a double still returns the value but logs an error.
    EXPECT_EQ(Cry::MakeA(3).GetFieldDouble(Cry::FieldSelector::A), 3);
    EXPECT_EQ(log.Count("GetFieldDouble: requested A or B: A"), 1);
}

TEST(Cry, ReadsAmountsFromBeforeTheBigNumbers) {
    StoredCry old;
    old._a = 5;
    old.backingB = 6;
    EXPECT_EQ(old.Read(), Cry(5, 6, 0, 0, 0, 0, 0, 0));
    EXPECT_EQ(StoredCry::From(Cry::MakeA(5))._a, StoredCry::BadDoubleVal);
}

TEST(BigDoubleUtil, NarrowsToTheNearestPlainNumber) {
    constexpr double MAX = std::numeric_limits<double>::max();
    constexpr int MAX_INT = std::numeric_limits<int>::max();
    struct Case {
        BigNumber value;
        bool ok;
        double wide;
        int whole;
        int errors;
    };
    // 1.8e308 shares its exponent with the largest double, about 1.798e308, so the exponent alone
    // cannot decide what fits. Too large a value is cut to the limit and logged, while 1e-330
    // fails quietly with 0.
    for (auto [value, ok, wide, whole, errors] : std::initializer_list<Case>{
             {2.9, true, 2.9, 2, 0},
             {-2.9, true, -2.9, -2, 0},
             {3e9, true, 3e9, MAX_INT, 0},
             {-2147483648, true, -2147483648, -2147483647 - 1, 0},
             {MAX, true, MAX, MAX_INT, 0},
             {BigNumber(1.8, 308), false, MAX, MAX_INT, 1},
             {BigNumber(1, 309), false, MAX, MAX_INT, 1},
             {BigNumber(-1, 400), false, -MAX, -MAX_INT - 1, 1},
             {-BigNumber::Infinity(), false, -MAX, -MAX_INT - 1, 1},
             {BigNumber::NaN(), false, 0, 0, 1},
             {BigNumber(1, -330), false, 0, 0, 0},
         }) {
        SCOPED_TRACE(value.ToString());
        LogWatch log;
        auto narrow = BigDoubleUtil::TryDowncast(value, BigDoubleUtil::NotSilently);
        EXPECT_EQ(narrow.ok, ok);
        EXPECT_EQ(narrow.value, wide);
        // Counted before DowncastInt runs, so errors concerns TryDowncast alone.
        EXPECT_EQ(log.Errors(), errors);
        EXPECT_EQ(BigDoubleUtil::DowncastInt(value), whole);
    }
    EXPECT_EQ(BigDoubleUtil::Clamp01(BigNumber(1, -400)), 0);
    LogWatch log;
    EXPECT_FALSE(BigDoubleUtil::TryDowncast(BigNumber(1, 400), BigDoubleUtil::Silently).ok);
    EXPECT_EQ(log.Errors(), 0);
}
