#include "ui/kit/HoldToBuy.h"

#include "support/Stage.h"

using namespace game;

namespace {

class HoldToBuyTest : public Stage {
protected:
    // Passes the time in long frames. Answers how many purchases were due.
    int Buy(double seconds, bool areDrawn) {
        int bought = 0;
        for (; seconds > 0; seconds -= 0.25) {
            engine::loop().RunFrame(0.25, areDrawn);
            if (!buying.IsDue()) continue;
            buying.Next();
            ++bought;
        }
        return bought;
    }

    HoldToBuy buying;
};

}   // namespace

// Its release waits in the window's queue until a picture was shown.
TEST_F(HoldToBuyTest, AClickThatBeginsWhileAPictureHangsBuysNothingMore) {
    buying.Press();
    EXPECT_EQ(Buy(60, false), 0);
    EXPECT_GT(Buy(3, true), 3);
    EXPECT_LE(Buy(60, false), 1);
}
