#include "engine/base/Log.h"
#include "save/SaveTexts.h"
#include "save/Serializer.h"
#include "support/files/SampleSave.h"

#include <gtest/gtest.h>

namespace game {

using namespace SaveFileParserUtil;

TEST(SaveFile, ComesBackFromItsBytesAsItWas) {
    for (const SaveFile& save : {SampleSave(), SaveFile::Fresh(), SaveFile()}) {
        EXPECT_EQ(Quillon::Serializer::FromByteArray(Quillon::Serializer::ToByteArray(save)), save);
    }
}

TEST(SaveTexts, KeepEveryDigitOfAnAmount) {
    struct Case {
        BigNumber amount;
        const char* text;
    };
    for (auto [amount, text] :
         {Case{1234567, "1234567"}, Case{BigNumber(1.2345678901234567, 25), "1.2345678901234567e25"},
          Case{BigNumber(5, -7), "5e-7"}, Case{0, "0"}, Case{BigNumber(-2.5, 400), "-2.5e400"},
          Case{BigNumber(1.2345678901234567, 20), "1.2345678901234567e+20"}}) {
        SCOPED_TRACE(text);
        EXPECT_EQ(SaveText(amount), text);
        BigNumber back = ConvertSavePairToBigDouble("bank", text);
        EXPECT_EQ(back.Mantissa(), amount.Mantissa());
        EXPECT_EQ(back.Exponent(), amount.Exponent());
    }
    EXPECT_EQ(SaveText(0.1 + 0.2), "0.3");
    EXPECT_EQ(ConvertSavePairToBigDouble("bank", "1.23e25"), BigNumber(1.23, 25)) << "an amount of an older save";
}

TEST(SaveTexts, ThatCannotBeReadCountAsZeroWithOneLine) {
    engine::LogWatch log;
    EXPECT_EQ(ConvertSavePairToDouble("bank_c", "abc"), 0);
    EXPECT_EQ(ConvertSavePairToDouble("bank_d", "1e400"), std::numeric_limits<double>::max());
    EXPECT_EQ(ConvertSavePairToDouble("bank_e", "1e-400"), 0);
    EXPECT_EQ(ConvertSavePairToBigDouble("bank", "NaN"), 0);
    EXPECT_EQ(ConvertSavePairToTimeSpan("offlineTime", 1e300), engine::Duration());
    EXPECT_EQ(log.Errors(), 5);
    EXPECT_TRUE(ConvertSavePairToBool("True") && ConvertSavePairToBool("true") && !ConvertSavePairToBool(""));
}

}   // namespace game
