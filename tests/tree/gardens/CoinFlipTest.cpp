#include "InGardens.h"
#include "engine/canvas/Label.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Particles.h"
#include "items/Achievement.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/coin/CoinFlipCoin.h"
#include "tree/gardens/coin/CoinFlipManager.h"
#include "tree/gardens/life/GardenObject.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UIBasePanel.h"

namespace game {
namespace {

using namespace engine;

class CoinFlip : public InGardens {
protected:
    void Begin() {
        Open();
        Visit(GameViewID::GARDEN_ATOMIC);
        Pass(1);
        ASSERT_TRUE(Tap("coin table"));
        Pass(2);
    }
    static CoinFlipManager& Table() { return *CoinFlipManager::instance; }
    static CoinFlipCoin& Coin() { return *Table().coin; }
    static bool CanSelect() { return GardenObject::allowSelectGlobal && CameraHandlerTarget::allowSelectionGlobal; }
    static int SidesShown() {
        return int(std::ranges::count_if(ui().object().GetAllInChildren<Label>(), [](const Label* label) {
            return label->Text().find(">Heads") != std::string::npos ||
                   label->Text().find(">Tails") != std::string::npos;
        }));
    }
    // Flips the coin, takes it out of the air and puts it down this far from its home.
    void Drop(const Vector3& offset, const Vector3& degrees) {
        Coin().FlipCoin(Vector3(0));
        Pass(0.1);
        Coin().object().SetWorldPosition(Coin().Home() + offset * Table().WorldScale());
        Coin().object().SetRotation(Euler(degrees));
        Coin().rb->velocity = Coin().rb->angularVelocity = Vector3(0);
        PassUntil([] { return !Table().IsFlipping(); }, 10);
    }
};

TEST_F(CoinFlip, TheFourthCountedHeadInARowEarnsTheAchievement) {
    OpenWithoutScene();
    struct Case {
        std::string_view flips;
        int streak;
        bool earns;
    };
    for (auto [flips, streak, earns] : {Case{"H", 0, false},
                                        {"HH", 1, false},
                                        {"HHHH", 3, false},
                                        {"TTTTTT", 5, false},
                                        {"HHHHTH", 1, false},
                                        {"THHHH", 4, true}}) {
        SCOPED_TRACE(flips);
        CoinStreak coin;
        int last = -1;
        for (char side : flips) last = coin.Count(side == 'H');
        EXPECT_EQ(last, streak);
        EXPECT_EQ(Achievement::IsMarked("ach_coinflip"), earns);
    }
}

TEST_F(CoinFlip, TapsFlipItUntilItLiesStillAndClosingGivesTheGardenBack) {
    Begin();
    EXPECT_EQ(ui().hud->GetState(), HudState::Unloaded);
    EXPECT_FALSE(CanSelect());
    for (int flip = 0; flip < 6; ++flip) {
        ASSERT_TRUE(Press("coin") || Press("coin cup"));
        Pass(0.8);
        EXPECT_TRUE(Table().IsFlipping());
        EXPECT_GT(Coin().object().WorldPosition().y, Coin().Home().y + 4 * Table().WorldScale());
        PassUntil([] { return !Table().IsFlipping(); }, 15);
        EXPECT_LT(glm::distance(Coin().object().WorldPosition(), Coin().Home()), 5.5 * Table().WorldScale());
        Pass(0.5);
    }
    ASSERT_TRUE(Tap("w_close"));
    EXPECT_TRUE(CanSelect() && Physics::isAutomatic);
    EXPECT_EQ(ui().hud->GetState(), HudState::Minimized);
    EXPECT_EQ(Coin().object().WorldPosition(), Coin().Home());
    Pass(2);
    EXPECT_TRUE(Tap("coin table") && Table().IsLoaded());
}

TEST_F(CoinFlip, OnItsEdgeItShowsNothingAndWhenItFallsOutItComesHome) {
    Begin();
    Drop({0, 0.6f, -2}, {0, 0, 0});
    EXPECT_EQ(SidesShown(), 0);
    Drop({0, 0, -12}, {90, 0, 0});
    EXPECT_EQ(Coin().object().WorldPosition(), Coin().Home());
    EXPECT_EQ(SidesShown(), 0);
    for (int flip = 0; flip < 5; ++flip) {
        EXPECT_FALSE(Achievement::IsMarked("ach_coinflip"));
        Drop({0, 0.1f, 0}, {90, 0, 0});
        EXPECT_GT(SidesShown(), 0);
    }
    PassUntil([] { return ItemInfo::FindItem("ach_coinflip").OwnsAnyAmountOf(); });
}

TEST_F(CoinFlip, ACupCatchesItAndATapThrowsItHomewards) {
    Begin();
    Drop({0, 1.5f, 3.7f}, {90, 0, 0});
    EXPECT_TRUE(std::ranges::any_of(Table().object().GetAllInChildren<ParticleSystem>(), &ParticleSystem::IsAlive));
    Pass(1);
    ASSERT_TRUE(Press("coin cup"));
    Pass(0.3);
    EXPECT_NEAR(Coin().rb->velocity.z, -2.5 * Table().WorldScale(), 0.05);
    for (const CoinFlipCupTap* cup : Table().object().GetAllInChildren<CoinFlipCupTap>())
        EXPECT_FALSE(cup->Get<Collider>()->IsEnabled());
}

TEST_F(CoinFlip, TheBackKeyOrLeavingTheGardenOrTheSceneEndsTheGame) {
    Begin();
    Coin().FlipCoin(Vector3(0));
    Pass(1);
    Hit(Key::Escape);
    EXPECT_FALSE(Table().IsLoaded() || UIBasePanel::HasActivePanels());
    EXPECT_EQ(GameController::currentViewID, GameViewID::GARDEN_ATOMIC);
    Pass(2);
    ASSERT_TRUE(Tap("coin table"));
    Visit(GameViewID::EARTH);
    EXPECT_TRUE(CanSelect());
    EXPECT_NE(ui().hud->GetState(), HudState::Unloaded);
    Visit(GameViewID::GARDEN_ATOMIC);
    Pass(1);
    EXPECT_GT(GameController::camHandler->CamDistance(), 30);
    ASSERT_TRUE(Tap("coin table"));
    Coin().FlipCoin(Vector3(0));
    Open();
    Pass(2);
    EXPECT_TRUE(CanSelect() && Physics::isAutomatic && UIManager::IsInputEnabled);
}

}   // namespace
}   // namespace game
