#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/system/DataFile.h"
#include "engine/system/Devices.h"
#include "game/GameControllerBase.h"
#include "game/GardenLoader.h"
#include "game/MemoryPressure.h"
#include "game/rules/NewLife.h"
#include "items/ItemLiterals.h"
#include "stores/rules/Artifacts.h"
#include "story/photo/PhotoManager.h"
#include "support/WholeGame.h"
#include "tree/gardens/GameViewGarden.h"
#include "tree/gardens/building/GardenBuilder.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/SpawnOnPlanet.h"
#include "tree/gardens/reveal/UINewLifeController.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {
namespace {

using enum GameViewID;

class Gardens : public WholeGame {
protected:
    static GameViewGarden& GardenView(GameViewID id) {
        GameController::instance()->Get<GardenLoader>()->LoadGardenNow(id);
        return dynamic_cast<GameViewGarden&>(*GameController::GetView(id));
    }
    GameViewGarden& Visit(GameViewID id) {
        GameViewGarden& garden = GardenView(id);
        GameController::LoadView(id);
        Pass(0.5);
        return garden;
    }
    static void Buy(ItemInfo& item, int count = 1) {
        Calculator::GivePayment(Calculator::PriceOf(item, count) * 2.0);
        ASSERT_TRUE(Calculator::BuyItem(item, count));
    }
    // The purchase is made for a player who watches; the stories that it earns stay away.
    void BuyWatched(ItemInfo& item) {
        opensUnaskedPanels = true;
        Buy(item);
        opensUnaskedPanels = false;
    }
};

TEST_F(Gardens, RevealTheFirstAminoAcidAndKeepAllThatFollow) {
    Open();
    OpenTree();
    GardenView(GARDEN_MICRO);
    BuyWatched(*"item_amino_acid"_item);
    PassUntil([] { return bool(UINewLifeController::newLifeInstance); });
    EXPECT_EQ(GameController::currentViewID, GARDEN_MICRO);
    EXPECT_FALSE(UINewLifeController::newLifeInstance->TryClickOK()) << "the player is to see it first";
    Pass(4);
    EXPECT_EQ(ui().hud->GetState(), HudState::Unloaded);
    ASSERT_TRUE(Tap("w_new_life_confirm"));
    PassUntil([] { return !newLifeInProgress; });
    EXPECT_TRUE(UIManager::IsInputEnabled);
    EXPECT_NE(ui().hud->GetState(), HudState::Unloaded);

    BuyWatched(*"item_amino_acid"_item);
    EXPECT_FALSE(newLifeInProgress) << "a reveal plays once";
    Buy(*"item_amino_acid"_item, 8);
    EXPECT_EQ(GardenView(GARDEN_MICRO).Spawner->SpawnedRootCount(), 10);
    GardenView(GARDEN_MICRO).object().GetInChildren<GardenObject>()->Select();
    EXPECT_EQ(GameViewTechTree::CurrentInfo(), &*"item_amino_acid"_item);

    Close();
    Open();
    OpenTree();
    Pass(1);
    ASSERT_TRUE(Tap("Soup"));
    EXPECT_EQ(GardenView(GARDEN_MICRO).Spawner->SpawnedRootCount(), 10);
}

TEST_F(Gardens, LetOtherShowsGoOnWhenARevealIsCutShort) {
    Open();
    GardenView(GARDEN_MICRO);
    BuyWatched(*"item_amino_acid"_item);
    PassUntil([] { return bool(UINewLifeController::newLifeInstance); });
    GameController::instance()->StopRoutines();
    EXPECT_FALSE(newLifeInProgress);
    EXPECT_TRUE(UIManager::IsInputEnabled);
}

TEST_F(Gardens, ShowFiftyFishAtMostAndLetThemGoWhenMemoryIsShort) {
    Open();
    "item_fish"_item->SetOwned(60);
    SpawnOnPlanet& spawner = *GardenView(GARDEN_OCEAN).Spawner;
    Visit(GARDEN_OCEAN);
    PassUntil([&] { return !spawner.IsTornDown(); });
    MemoryPressureResponder::ReleaseCachesAndSweep("test");
    EXPECT_EQ(spawner.SpawnedRootCount(), 50) << "it is in view";
    GameController::LoadView(EARTH);
    MemoryPressureResponder::ReleaseCachesAndSweep("test");
    EXPECT_EQ(spawner.SpawnedRootCount(), 0);
    Visit(GARDEN_OCEAN);
    PassUntil([&] { return spawner.SpawnedRootCount() == 50; });
}

TEST_F(Gardens, ShowMoreOfAGeneratorAsItsNumberGrows) {
    Open();
    for (auto [owned, shown] : {std::pair(0, 0u), {1, 1u}, {9, 1u}, {10, 2u}, {99, 4u}, {500, 5u}}) {
        GameController::LoadView(EARTH);
        "item_mammal"_item->SetOwned(owned);
        SceneObject& mammals = Visit(GARDEN_LAND).spawnerDict.at("item_mammal")->object();
        EXPECT_EQ(mammals.GetAllInChildren<GardenObject>().size(), shown) << owned;
    }
}

TEST_F(Gardens, AreBuiltWithoutAFaultAndNameTheLineOfOne) {
    Open();
    for (GameViewID id : {GARDEN_MICRO, GARDEN_OCEAN, GARDEN_LAND, GARDEN_MAN, GARDEN_ATOMIC, GARDEN_MOON, GARDEN_MARS,
                          GARDEN_SINGULARITY})
        Visit(id);
    ExpectError("odd.txt:2");
    DataFile odd = DataFile::Parse("garden odd\n\tprop model/unicorn 0 0 1\n", "odd.txt");
    BuildGarden(GameController::instance()->object(), odd.Nodes().front());
}

TEST_F(Gardens, StandStillForAPhotoWhichIsWrittenWithoutItsControls) {
    Open();
    OpenTree();
    "item_amino_acid"_item->SetOwned(3);
    Visit(GARDEN_MICRO);
    std::vector<std::filesystem::path> written;
    bool isDiskFull = false;
    *savePictureOfWindow = [&](const std::filesystem::path& path) {
        EXPECT_FALSE(PhotoManager::instance->object().FindChild("controls")->IsActive());
        written.push_back(path);
        return !isDiskFull;
    };
    ASSERT_TRUE(Tap("Camera"));
    ASSERT_TRUE(Tap("photo_next"));
    EXPECT_EQ(GameViewTechTree::CurrentInfo(), &*"item_amino_acid"_item);
    ASSERT_TRUE(Tap("photo_take"));
    EXPECT_EQ(clocks().TimeScale(), 0);
    EXPECT_TRUE(written.empty());
    for (bool fails : {true, false}) {
        isDiskFull = fails;
        ASSERT_TRUE(Tap("photo_share")) << "the controls are back, also after a failure";
        ASSERT_TRUE(Tap("w_ok"));
    }
    ASSERT_EQ(written.size(), 2u);
    EXPECT_EQ(written.back().parent_path().filename(), "photos");
    Hit(Key::Escape);
    EXPECT_FALSE(PhotoManager::IsLoaded());
    EXPECT_EQ(clocks().TimeScale(), 1);
    EXPECT_NE(ui().hud->GetState(), HudState::Unloaded);
}

TEST_F(Gardens, ShowWhatIsWornAtOnce) {
    Open();
    "item_flat_worm"_item->SetOwned(1);
    Visit(GARDEN_OCEAN);
    SceneObject& world = GameController::instance()->object();
    for (auto [id, figure] : {std::pair("store_cos_earth_flat", "earth_flat"),
                              {"store_cos_earth_donut", "earth_ring"},
                              {"store_cos_earth_wireframe", "wireframe"},
                              {"store_cos_rave_flatworm", "rave_worm"}}) {
        ItemInfo& skin = ItemInfo::FindItem(id);
        skin.SetOwned(2);   // bought, and taken off
        for (bool isWorn : {true, false}) {
            Artifacts::ToggleWorn(skin);
            Frame();
            EXPECT_EQ(world.FindDescendant(figure) != nullptr, isWorn) << id;
        }
    }
}

TEST_F(Gardens, NeedNoSceneForAPurchaseToCountAsSeen) {
    OpenWithoutScene();
    Buy(*"item_amino_acid"_item);
    EXPECT_TRUE("item_amino_acid"_item->didShowCutscene);
}

}   // namespace
}   // namespace game
