#include "gallery/widgets/PopupChain.h"
#include "support/Stage.h"
#include "ui/UIManager.h"

using namespace engine;
using namespace game;

namespace {

class PopupChains : public Stage {
protected:
    UIManager& root = BuildUI(scene);
};

}   // namespace

TEST_F(PopupChains, FollowOneAnotherInAChainWhoseLastStays) {
    PopupChain::ClearMessages();
    for (const char* text : {"one", "two", "three"}) {
        PopupChain::AddMessage(
            {.buttonParams = {
                 {.text = text, .onButtonDown = PopupChain::ShowMessage, .closePanelOnButtonDown = true}}});
    }
    PopupChain::ShowMessage();
    for (const char* text : {"one", "two", "three", "three"}) {
        Pass(1);
        EXPECT_TRUE(Press(text)) << text;
    }
}
