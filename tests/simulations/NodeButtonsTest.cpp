#include "simulations/nodes/NodeButtons.h"

#include "support/Stage.h"
#include "tutorial/steps/Tutorial_Manager.h"

using namespace engine;
using namespace game;

using NodeButtons = Stage;

TEST_F(NodeButtons, ShrinkWhenOneCantPayAndVanishWhenNobodyMayBuy) {
    SceneObject& sign = scene.Add("sign");
    auto& icon = sign.Add<SpriteRenderer>();
    auto& button = scene.Add("button").Add<BuyBtnView>([&](BuyBtnView& created) { created.icon = icon; });
    EXPECT_FLOAT_EQ(button.object().Scale().x, 0.8f);
    button.canAfford = true;
    Frame();
    EXPECT_FLOAT_EQ(button.object().Scale().x, 1) << "it begins to breathe from its size at rest";
    button.ShowUpgradeIcon();
    EXPECT_TRUE(sign.IsActive()) << "it has no other icon";

    Lock::Hold lesson = Tutorial_Manager::blockNodeInput.Take();
    Frame();
    EXPECT_FALSE(icon.IsEnabled());
    lesson.reset();
    Frame();
    EXPECT_TRUE(icon.IsEnabled());
}

TEST_F(NodeButtons, YieldToAFingerAndSpringBack) {
    auto& tile = scene.Add("tile").Add<BtnTile>();
    tile.Init();
    tile.ButtonDown();
    Pass(0.2);
    EXPECT_FLOAT_EQ(tile.object().Scale().x, 0.9f);
    tile.ButtonExit();
    Pass(0.2);
    EXPECT_FLOAT_EQ(tile.object().Scale().x, 1);
    tile.ButtonClicked();
    Pass(0.15);
    EXPECT_GT(tile.object().Scale().x, 1.05f);
    Pass(0.3);
    EXPECT_FLOAT_EQ(tile.object().Scale().x, 1);
    tile.ButtonDown();
    Pass(0.2);
    tile.object().SetActive(false);
    EXPECT_FLOAT_EQ(tile.object().Scale().x, 1) << "a hidden node isn't told that the finger lets go";
}
