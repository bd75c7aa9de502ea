// Does every place that counts what is new also show a single one?

#include "engine/canvas/Label.h"
#include "support/WholeGame.h"
#include "ui/UIManager.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/kit/TabStrip.h"

namespace game {

using Counts = WholeGame;

TEST_F(Counts, ShowASingleOne) {
    using engine::Inactive;
    Open("main");
    Pass(1);
    std::vector<SimpleTab*> tabs = ui().object().GetAllInChildren<SimpleTab>(Inactive::Include);
    std::vector<Indicator*> badges = ui().object().GetAllInChildren<Indicator>(Inactive::Include);
    EXPECT_GT(tabs.size(), 5u);
    EXPECT_GT(badges.size(), 5u);
    for (SimpleTab* tab : tabs) {
        tab->SetCount(1);
        EXPECT_TRUE(tab->indicator->object().IsActive() && tab->indicator->Text() == "1") << "tab " << tab->tabID;
    }
    for (Indicator* badge : badges) {
        badge->counter = [] { return 1; };
        badge->OnFrame();
        const engine::Label* number = badge->object().GetInChildren<engine::Label>(Inactive::Include);
        EXPECT_TRUE(badge->object().Child(0).IsActive() && number->Text() == "1")
            << "the badge of " << badge->object().Parent()->name;
    }
}

}   // namespace game
