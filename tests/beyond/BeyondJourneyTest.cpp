#include "beyond/constellations/Constellation_Node.h"
#include "beyond/constellations/GameViewConstellationGarden.h"
#include "beyond/rules/DispatchManager.h"
#include "beyond/story/UniverseRankUp.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "rewards/boxes/PrizeCutsceneBase.h"
#include "support/AmongTheStars.h"
#include "tree/nodes/NodeBase.h"
#include "ui/UIManager.h"
#include "ui/panels/UIBasePanel.h"

using namespace game;
using namespace engine;

class InTheBeyond : public AmongTheStars {
protected:
    // Answers whatever a show asks for.
    void SitThrough(const std::function<bool()>& isOver) {
        for (int i = 0; i < 400 && !isOver(); ++i) {
            Tap("accept") || Tap("dialogue") || Tap("STAGE") || Tap("NEWLIFE");
            Pass(0.5, 0.05);
        }
        ASSERT_TRUE(isOver());
    }
    static bool IsFlying() { return GameController::instance()->Get<UniverseRankUp>()->IsRunning(); }

    void Claim(const char* body) {
        Missions().curMissionGroup->missions.front()->earned = 1e9;
        for (Mission* mission : Missions().curMissionGroup->missions) mission->complete = true;
        Pass(1);
        ASSERT_TRUE(Tap("CLAIM"));
        SitThrough([] { return !newLifeInProgress; });
        EXPECT_EQ(Item(body).owned(), 1);
    }
};

TEST_F(InTheBeyond, APlayerFindsTheWayInAndSendsAMission) {
    Open();
    OpenTree();
    Item("item_the_blackhole");
}

TEST_F(InTheBeyond, AFlightEndsOnTheTreeOfTheNextRank) {
    for (int rank : {1, 17}) {
        OpenAt(rank);
        CollectAllMissions();
        Pass(1);
        ASSERT_TRUE(Tap("rank_up"));
        ASSERT_TRUE(IsFlying());
        SitThrough([] { return !IsFlying(); });
        Pass(3);
        EXPECT_EQ(ItemInfo::GetCurrentRank(), rank + 1);
        EXPECT_EQ(GameController::CurrentView()->viewID, GameViewID::TREE);
        EXPECT_TRUE(Tap("Bodies"));
        Close();
    }
}

TEST_F(InTheBeyond, StarsAreLitInTheirSky) {
    OpenAt(3);
    Item("stat_constellation_currency").SetOwned(2);
    ItemInfo& twins = Item("constellation_gemini");
    GameController::LoadView(GameViewID::GARDEN_CONSTELLATION, &twins);
    Pass(1);
    auto& sky = dynamic_cast<GameViewConstellationGarden&>(*GameController::CurrentView());
    ASSERT_TRUE(Tap("constellation_gemini"));
    ASSERT_TRUE(Tap("light 2"));
    EXPECT_EQ(twins.owned(), 2);
    Pass(2);
    EXPECT_EQ(sky.NodeOf(twins)->StarsShown(), 2);

    std::string first = "star " + ConstellationFigure::Of(twins).stars[0].name;
    EXPECT_FALSE(Tap(first)) << "too far away";
    ASSERT_TRUE(Tap("focus"));
    ASSERT_TRUE(Tap("defocus"));
    ASSERT_TRUE(Tap("focus"));
    ASSERT_TRUE(Tap(first));
    EXPECT_TRUE(UIBasePanel::HasActivePanels());

    GameController::LoadView(GameViewID::TREE);
    EXPECT_FALSE(GameView::disableCamMovement);
}
