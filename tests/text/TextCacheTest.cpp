#include "text/TextCache.h"

#include <gmock/gmock.h>

#include "support/looks/Speaking.h"

using namespace game;

namespace {
struct FakeLabel {
    std::string text;
    int writes = 0;
    void SetText(const std::string& newText) {
        text = newText;
        ++writes;
    }
};
}   // namespace

TEST(TextCache, BuildsATextOnlyWhenItChanged) {
    Speaking language("en");
    SetNotation(NumberNotation::Normal);
    int built = 0;
    DoubleToStringCacher cache([&](double value) { return ++built, fmt::format("{:.0f}", value); });
    FakeLabel label;
    struct Step {
        double value;
        const char* text;
        int built;
    };
    for (auto [value, text, count] :
         {Step{0, "0", 1}, {0, "0", 1}, {100, "100", 2}, {100.0000005, "100", 3}, {NAN, "nan", 4}, {NAN, "nan", 5}}) {
        cache.UpdateText(label, value);
        EXPECT_EQ(label.text, text);
        EXPECT_EQ(built, count);
        EXPECT_EQ(label.writes, count);
    }
    cache.UpdateText(label, 7);
    label.SetText("written by another");
    EXPECT_FALSE(cache.UpdateText(label, 7, true));
    EXPECT_EQ(label.text, "7");
}

TEST(TextCache, EachBuildsOnceAfterTheNotationChanged) {
    Speaking language("en");
    SetNotation(NumberNotation::Normal);
    IntToStringCacher whole;
    DoubleToStringCacher plain;
    BigDoubleCacher big;
    ReadableCryCache amount;
    ReadableFractionCache fraction;
    StringBuilderCacher line;
    auto refresh = [&] {
        int before = Tarn::Util::CacherManager::TotalChanges();
        whole.Update(7);
        plain.Update(2e6);
        big.Update(2e6);
        amount.Update({Cry::MakeA(2e6)});
        fraction.Update({1, 2e6});
        bool isNewLine = line.StartBuilding().AddString("has ").AddBigDouble(2e6).DidChange();
        line.GetReadable();
        return std::pair(Tarn::Util::CacherManager::TotalChanges() - before, isNewLine);
    };
    EXPECT_EQ(refresh(), std::pair(5, true));
    EXPECT_EQ(refresh(), std::pair(0, false));
    SetNotation(NumberNotation::Scientific);
    EXPECT_EQ(refresh(), std::pair(5, true));
    EXPECT_EQ(refresh(), std::pair(0, false));
    EXPECT_EQ(fraction.GetReadable({1, 2e6}), "1 / 2.00<size=75%> E</size>6");
    EXPECT_EQ(line.GetReadable(), "has 2.00<size=75%> E</size>6");
    SetNotation(NumberNotation::Normal);
}

TEST(TextCache, TranslatesTermsAnew) {
    Speaking language("en");
    localization().Set("hello", "Hello");
    localization().Set("hello", "Hallo", "de");
    StringTranslationToStringCacher cache;
    EXPECT_EQ(cache.GetReadable({"hello"}), "Hello");
    language.Switch("de");
    EXPECT_TRUE(cache.Update({"hello"}));
    EXPECT_EQ(cache.GetReadable({"hello"}), "Hallo");
    EXPECT_EQ(cache.GetReadable({"hello", false}), "hello") << "a player's name may be a term by chance";
    EXPECT_EQ(cache.GetReadable({"hello"}), "Hallo");
}

TEST(TextCache, JoinsTheTermsOfThisRefresh) {
    StringBuilderCacher line;
    EXPECT_EQ(line.StartBuilding().AddString("a").AddString("b").AddReadableFraction("/", 3, 10).GetReadable(),
              "ab3/10");
    EXPECT_FALSE(line.StartBuilding().AddString("a").AddString("b").AddReadableFraction("/", 3, 10).DidChange());
    EXPECT_TRUE(line.StartBuilding().AddString("a").AddString("b").DidChange());
    EXPECT_EQ(line.GetReadable(), "ab");
    EXPECT_EQ(line.StartBuilding().AddBigDouble(5).AddString("b").GetReadable(), "5b");

    FakeLabel text, shadow;
    line.StartBuilding().AddString("c").UpdateText(text);
    line.UpdateText(shadow);
    EXPECT_EQ(shadow.text, "c");
}
