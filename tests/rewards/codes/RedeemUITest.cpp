#include "rewards/codes/RedeemUI.h"

#include "support/services/Outside.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;
using namespace game;

namespace {

class RedeemPanel : public Outside {
protected:
    // Types on the keyboard, whatever has the focus.
    void Type(std::string_view letters) {
        for (char letter : letters) {
            input().Add({.kind = InputEvent::Text, .text = std::string(1, letter)});
            Frame();
            input().BeginFrame();
        }
    }
};

}   // namespace

TEST_F(RedeemPanel, AWrongCodeIsOutOfTheWayBeforeTheNextIsTyped) {
    Arrive();
    RedeemCode::OpenRedeemUI();
    Pass(1);
    for (auto [code, wayOut] : {std::pair{"oops", Key::Enter}, {"no", Key::Escape}, {"trilobite", Key::Enter}}) {
        Type(code);
        for (Key key : {Key::Enter, wayOut}) {
            Hit(key);
            Pass(1, 0.1);
        }
    }
    EXPECT_FALSE(UIBasePanel::HasActivePanels()) << Words();
    EXPECT_EQ(ItemInfo::FindItem("stat_durire").owned(), 20);
}
