// Does every place that counts what is new also show a single one, and glow just when that is a prize?

#include "engine/base/EnumNames.h"
#include "engine/canvas/Label.h"
#include "presentation/effects/light/Pulses.h"
#include "support/WholeGame.h"
#include "ui/UIManager.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/kit/TabStrip.h"

namespace game {

using Counts = WholeGame;

TEST_F(Counts, ShowASingleOne) {
    using engine::Inactive;
    for (SimulationOrigin world : SIMULATIONS) {
        SCOPED_TRACE(engine::NameOf(world));
        Open(world);
        Pass(1);
        std::vector<SimpleTab*> tabs = ui().object().GetAllInChildren<SimpleTab>(Inactive::Include);
        std::vector<Indicator*> badges = ui().object().GetAllInChildren<Indicator>(Inactive::Include);
        EXPECT_GT(tabs.size(), 1u);
        EXPECT_GT(badges.size(), 5u);
        for (SimpleTab* tab : tabs) {
            tab->SetCount(1);
            EXPECT_TRUE(tab->indicator->object().IsActive() && tab->indicator->Text() == "1")
                << "the tab " << tab->tabID << " shows no 1";
        }
        for (Indicator* badge : badges) {
            badge->counter = [] { return 1; };
            badge->OnFrame();
            const engine::Label* number = badge->object().GetInChildren<engine::Label>(Inactive::Include);
            EXPECT_TRUE(badge->object().Child(0).IsActive() && number->Text() == "1")
                << "the badge of " << badge->object().Parent()->name << " shows no 1";
            for (bool hasPrizes : {true, false}) {
                badge->hasPrizes = [=] { return hasPrizes; };
                badge->OnFrame();
                EXPECT_EQ(badge->object().Child(0).Get<PulseOutline>()->IsShown(), hasPrizes)
                    << "the badge of " << badge->object().Parent()->name
                    << (hasPrizes ? " doesn't glow with prizes" : " glows without prizes");
            }
        }
        Kill();
    }
}

}   // namespace game
