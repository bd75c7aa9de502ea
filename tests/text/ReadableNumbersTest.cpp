#include "text/TextSettings.h"

#include <gmock/gmock.h>

#include "core/GameScene.h"
#include "engine/system/Preferences.h"
#include "support/looks/Speaking.h"
#include "text/CurrencyTexts.h"
#include "text/Localization.h"

using namespace game;

TEST(ReadableNumbers, FollowNotationAndLanguage) {
    using enum NumberNotation;
    constexpr NumberLook COMPACT{.compact = true}, WHOLE{.allowDecimal = false}, TENS{.showDecimalTens = true},
        SCIENTIFIC{.forceScientific = true}, NAMED{.forceNormalNotation = true},
        SHORT{.compact = true, .omitsZeros = true};
    struct Case {
        const char* language;
        NumberNotation notation;
        double value;
        NumberLook look;
        const char* text;
    };
    Speaking language("en");
    for (const auto& [code, notation, value, look, text] : std::initializer_list<Case>{
             {"en", Normal, 0.1234, {}, "0.12"},
             {"en", Normal, 0.1234, WHOLE, "0"},
             {"en", Normal, 50.25, {}, "50.25"},
             {"en", Normal, 0, {}, "0"},
             {"en", Normal, 1234.5678, {}, "1,235"},
             {"en", Normal, 1234.5678, TENS, "1234.57"},
             {"en", Normal, 999999, {}, "999,999"},
             {"en", Normal, 1e6, {}, "1.00 Million"},
             {"en", Normal, 999994999, {}, "999.99 Million"},
             {"en", Normal, 999999999, {}, "1.00 Billion"},
             {"en", Normal, 999999999, SHORT, "1 B"},
             {"en", Normal, 1.5e15, SHORT, "1.5 Qa"},
             {"en", Normal, 1.5e15, COMPACT, "1.50 Qa"},
             {"en", Normal, 1.5e36, {}, "1.50 Undecillion"},
             {"en", Normal, 9.99e99, {}, "9.99 Duotrigintillion"},
             {"en", Normal, 5e101, {}, "50.00 Googol"},
             {"en", Normal, 2e105, {}, "2.00 Quattuor\u00ADtrigint\u00ADillion"},
             {"en", Normal, 1e211, {}, "1.00<size=75%> E</size>211"},
             {"en", Normal, -5e6, {}, "-5000000"},
             {"en", Normal, -5e6, WHOLE, "-5,000,000"},
             {"en", Normal, NAN, {}, "NaN"},
             {"en", Scientific, 7.5, {}, "7.5"},
             {"en", Scientific, 50.25, {}, "50"},
             {"en", Scientific, 1e6, {}, "1.00<size=75%> E</size>6"},
             {"en", Scientific, 1e6, NAMED, "1.00 Million"},
             {"en", Scientific, 1.5e6, SHORT, "1.5<size=75%> E</size>6"},
             {"en", Normal, 1234567, SCIENTIFIC, "1.23<size=75%> E</size>6"},
             {"en", Custom, 1.5e12, COMPACT, "1.50 T"},
             {"en", Custom, 1.5e15, COMPACT, "1.50 AA"},
             {"en", Custom, 1e93, COMPACT, "1.00 AAA"},
             {"en", Custom, 1e100, COMPACT, "1.00 Googol"},
             {"en", Custom, 1e102, COMPACT, "1.00 DDD"},
             {"en", Custom, 1e210, COMPACT, "1.00 NNNN"},
             {"en", Custom, 1.5e15, {}, "1.50 Quadrillion"},
             {"de", Normal, 1.5e6, {}, "1,50 M"},
             {"de", Normal, 999999999, SHORT, "1 B"},
             {"zh-CN", Normal, 12345, COMPACT, "1.2万"},
             {"zh-CN", Normal, 2e5, SHORT, "20万"},
             {"zh-CN", Normal, 9999, {}, "9,999"},
             {"zh-CN", Normal, 99999999, {}, "1.0亿"},
             {"zh-CN", Normal, 1.5e12, {}, "1.5万亿"},
             {"zh-CN", Normal, 1e104, {}, "1.00<size=75%> E</size>104"},
             {"zh-CN", Normal, 1e6, NAMED, "1.00 M"},
             {"zh-CN", Custom, 1e6, COMPACT, "1.00 M"},
             {"zh-CN", Normal, 50.25, {}, "50"},
             {"zh-CN", Normal, NAN, {}, "NaN"},
             {"zh-TW", Normal, 12345, {}, "1.2萬"},
             {"zh-TW", Normal, 5e71, {}, "5,000.0無量大數"},
             {"zh-TW", Normal, 1e72, {}, "1.00<size=75%> E</size>72"},
         }) {
        language.Switch(code);
        SetNotation(notation);
        EXPECT_EQ(MakeReadableNumber(value, look), text) << value << " in " << code << ", notation " << int(notation);
    }
    language.Switch("en");
    engine::preferences().SetInt("UI_Display", 7);
    EXPECT_EQ(MakeReadableNumber(1e6), "1.00 Million") << "an impossible notation counts as the normal one";
}

TEST(ReadableNumbers, WriteBigNumbersBeyondDoubles) {
    SetNotation(NumberNotation::Normal);
    EXPECT_EQ(MakeReadableNumber(BigNumber(102.5)), "102");
    EXPECT_EQ(MakeReadableNumber(BigNumber(103.5)), "104");
    EXPECT_EQ(MakeReadableNumber(BigNumber(99.5)), "99.5");
    EXPECT_EQ(MakeReadableNumber(BigNumber(1.5, 400)), "1.50e400");
    EXPECT_EQ(MakeReadableNumber(BigNumber(1.5, 400), {.omitsZeros = true}), "1.5e400");
    EXPECT_EQ(MakeScientificNotation(BigNumber(1234567)), "1.23E+6");
    EXPECT_EQ(MakeScientificNotation(BigNumber::NaN()), "NaN");
}

TEST(ReadableNumbers, CountSmallChangeInTheMoneyEvent) {
    SetNotation(NumberNotation::Normal);
    eventCurrencies().isMoney = eventCurrencies().isRunning = true;
    EXPECT_EQ(MakeReadableNumber(0.123456), "0.12346");
    eventCurrencies() = {};
    EXPECT_EQ(MakeReadableNumber(0.123456), "0.12");
}

TEST(CurrencyTexts, ShowWhatAnAmountHolds) {
    Speaking language("en");
    SetNotation(NumberNotation::Normal);
    const Cry life(1.5e6, 20, 0, 0, 0, 0, 0, 0), debt = Cry::MakeC(-5);
    struct Case {
        SimulationOrigin simulation;
        Cry amount;
        AmountLook look;
        const char* text;
    };
    eventCurrencies().currencyIcon = "<sprite=200>";
    eventCurrencies().secondCurrencyIcon = "<sprite=201>";
    for (const auto& [simulation, amount, look, text] : std::initializer_list<Case>{
             {SimulationOrigin::MainSimulation, life, {}, "<sprite=0>1.50 M<sprite=1>20"},
             {SimulationOrigin::MainSimulation,
              life,
              {.linebreaks = true, .useLogitIcon = true},
              "<sprite=51>1.50 M\n<sprite=1>20\n"},
             {SimulationOrigin::MainSimulation, life, {.showIcons = false, .compact = false}, "1.50 Million 20"},
             {SimulationOrigin::MainSimulation, life, {.omitsZeros = true}, "<sprite=0>1.5 M<sprite=1>20"},
             {SimulationOrigin::MainSimulation, life, {.spaces = true}, "<sprite=0>1.50 M <sprite=1>20"},
             {SimulationOrigin::MainSimulation, debt, {}, "<sprite=4>-5"},
             {SimulationOrigin::MainSimulation, Cry::zero, {}, ""},
             {SimulationOrigin::Beyond, life, {}, "<sprite=32>1.50 M<sprite=34>20"},
             {SimulationOrigin::Beyond, debt, {}, ""},
             {SimulationOrigin::Event, life, {}, "<sprite=200>1.50 M<sprite=201>20"},
         }) {
        GameScene::SetSimulation(simulation);
        EXPECT_EQ(MakeReadableCry(amount, look), text);
    }
    EXPECT_EQ(MakeReadableCurrency(CurrencyType::IDEA, 20, true), "<sprite=201>20") << "in an event";
    eventCurrencies() = {};
}

TEST(CurrencyTexts, NameTheFirstCurrency) {
    Speaking language("en");
    GameScene::SetSimulation(SimulationOrigin::MainSimulation);
    EXPECT_EQ(GetCryName(Cry(0, 3, 4, 0, 0, 0, 0, 0)), "Ideas");
    EXPECT_EQ(GetCryName(Cry::MakeD(5)), "Metabits");
    EXPECT_EQ(GetCryIconText(Cry::MakeD(5)), metaText);
    EXPECT_THAT(GetCryDescription(Cry::MakeA(1)), testing::HasSubstr("<color=#f9dc6a>entropy</color>"));
    EXPECT_EQ(MakeReadableCurrency(CurrencyType::DINO, 20, true), "<sprite=9>20");
    EXPECT_EQ(MakeReadableCurrency(CurrencyType::LOGIT, 20, true), "");
    EXPECT_EQ(GetCurrencyIconText(CurrencyType::ENTROPYBIT), metaText);
    EXPECT_EQ(GetCurrencyIconText(CurrencyType{11}), "") << "there is no such currency";
    GameScene::SetSimulation(SimulationOrigin::Beyond);
    EXPECT_EQ(GetCurrencyIconText(CurrencyType::ENTROPYBIT), "");
    EXPECT_EQ(GetCurrencyIconText(CurrencyType::LOGIT), logitCurrencyText);
    EXPECT_EQ(GetCryName(Cry::MakeB(5)), "Energy");
    EXPECT_THAT(GetCryDescription(Cry::MakeA(1)), testing::HasSubstr("<color=#f9dc6a>stardust</color>"));
}

TEST(ReadableNumbers, LookAsTheirSamplesInTheSettingsPromise) {
    using enum NumberNotation;
    Speaking language("pl");
    for (auto [notation, sample] :
         {std::pair{Scientific, "1,50<size=75%> E</size>21"}, {Custom, "1,50 CC"}, {Normal, "1,50 Sx"}}) {
        EXPECT_EQ(SampleOf(notation), sample);
        SetNotation(notation);
        EXPECT_EQ(SampleOf(notation), MakeReadableNumber(1.5e21, {.compact = true}));
    }
    SetNotation(Normal);
}

TEST(ReadableNumbers, NameMillionsAsALanguageCounts) {
    Speaking language("en");
    for (auto [code, millions, text] : {std::tuple("en", 4540, "4540"),
                                        {"ja", 66, "6600万"},
                                        {"zh-CN", 444, "4.44亿"},
                                        {"zh-TW", 4540, "45.4億"},
                                        {"ko", 66, "6600만"},
                                        {"hi", 66, "6.6 करोड़"}}) {
        language.Switch(code);
        EXPECT_EQ(MakeReadableMillions(millions), text) << code;
    }
}
