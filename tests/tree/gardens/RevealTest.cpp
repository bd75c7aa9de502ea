#include "InGardens.h"
#include "economy/Counters.h"
#include "engine/canvas/Label.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/system/Devices.h"
#include "items/Achievement.h"
#include "rewards/rules/Grants.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/SpawnOnPlanet.h"
#include "tree/gardens/reveal/RevealStage.h"
#include "tree/gardens/reveal/TRexSequence.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {
namespace {

using enum GameViewID;
using Reveals = InGardens;

TEST_F(Reveals, ShowTheFirstAminoAcidAndTheSoupKeepsAllThatFollow) {
    Open();
    OpenTree();
    Calculator::GivePayment(Cry::MakeA(100));
    for (const char* tile : {"life_item_earth", "life_item_oceans", "life_item_primordial_soup"})
        ASSERT_TRUE(Tap(tile) && Tap(tile)) << tile;
    ASSERT_TRUE(Tap("life_item_amino_acid"));
    opensUnaskedPanels = true;
    ASSERT_TRUE(Tap("life_item_amino_acid"));
    opensUnaskedPanels = false;
    EXPECT_EQ("stat_amino"_item->owned(), 1);
    WaitForCard();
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
    PointerEvent tap;
    GardenView(GARDEN_MICRO).object().GetInChildren<GardenObject>()->OnPointerUp(tap);
    EXPECT_EQ(GameViewTechTree::CurrentInfo(), &*"item_amino_acid"_item);

    bool isWritten = false;
    *savePictureOfWindow = [&](const std::filesystem::path& path) { return isWritten = path.extension() == ".png"; };
    for (const char* button : {"Camera", "photo_take", "photo_share", "w_ok"}) ASSERT_TRUE(Tap(button)) << button;
    EXPECT_TRUE(isWritten);

    Close();
    Open();
    OpenTree();
    Pass(1);
    ASSERT_TRUE(Tap("Soup"));
    EXPECT_EQ(GardenView(GARDEN_MICRO).Spawner->SpawnedRootCount(), 10);

    "item_amino_acid"_item->SetOwned(0);   // as after a reboot
    BuyWatched(*"item_amino_acid"_item);
    EXPECT_FALSE(newLifeInProgress);
}

// A story would lie over the reveal's card, for which the player has to press a button.
TEST_F(Reveals, LetNoStoryIntoTheirScene) {
    Open();
    OpenTree();
    GardenView(GARDEN_MICRO);
    BuyWatched(*"item_dna"_item);
    WaitForCard();
    bool isTold = false;
    opensUnaskedPanels = true;
    UnaskedPanels::Open([&] { isTold = true; });
    opensUnaskedPanels = false;
    for (int seconds = 0; seconds < 8; ++seconds) {
        Pass(1, 0.25);   // on a slow machine
        EXPECT_FALSE(isTold) << seconds;
    }
    ASSERT_TRUE(Tap("w_new_life_confirm"));
    PassUntil([&] { return isTold; });
    EXPECT_FALSE(newLifeInProgress);
}

TEST_F(Reveals, WaitForThePanelThatThePlayerHasOpenedMeanwhile) {
    Open();
    OpenTree();
    BuyWatched(*"item_dna"_item);
    Pass(0.1);
    ui().ShowOptions();
    Pass(3);
    ASSERT_TRUE(UIBasePanel::ActivePanel());
    UIBasePanel::ActivePanel()->GoBack();
    WaitForCard();
}

// While a card tells of something new, this stands in the inner part of the picture, and is large enough to be seen.
TEST_F(Reveals, ShowWhatTheirCardTellsOf) {
    Open();
    OpenTree();
    Rect picture{{0, 0}, {screen().width, screen().height}}, inner = picture.Grown(-picture.Height() / 5);
    int asked = 0, lives = 0;
    for (GameViewID garden : {GARDEN_MICRO, GARDEN_OCEAN, GARDEN_LAND, GARDEN_MAN})
        for (const auto& [id, life] : GardenView(garden).spawnerDict) {
            if (++lives % 4) continue;   // all would take long
            SCOPED_TRACE(id);
            BuyWatched(ItemInfo::FindItem(id));
            Frame();
            if (!newLifeInProgress) continue;   // some are won, not bought
            Pass(7, 0.1);
            ASSERT_TRUE(GardenObject::HasSelected());
            EXPECT_EQ(GardenObject::selected->item->type, id);
            std::optional<Rect> seen = GardenObject::selected->CamHandlerTarget().GetScreenSpaceRectAdvanced();
            ASSERT_TRUE(seen);
            EXPECT_TRUE(inner.Contains(seen->Center())) << seen->Center().x << ", " << seen->Center().y;
            EXPECT_GT(seen->Height(), picture.Height() / 10);
            ++asked;
            EXPECT_TRUE(UINewLifeController::newLifeInstance->TryClickOK());
            Pass(2, 0.1);
        }
    EXPECT_GT(asked, 5);
}

TEST_F(Reveals, KeepOthersOutOfTheWayOfWhatTheCameraLooksAt) {
    Open();
    "item_amino_acid"_item->SetOwned(2);
    std::vector<GardenObject*> both = Visit(GARDEN_MICRO).object().GetAllInChildren<GardenObject>();
    ASSERT_GE(both.size(), 2);
    GardenObject &seen = *both[0], &other = *both[1];
    seen.Select();
    for (int i = 0; i < 30; ++i) {
        Vector3 eye = Camera::Main()->object().WorldPosition();
        other.object().SetWorldPosition((eye + seen.Body().WorldPosition()) / 2.f);
        Pass(Clocks::FIXED_STEP);
    }
    EXPECT_LT(other.Body().Scale().x, 0.01f);
    EXPECT_GT(seen.Body().Scale().x, 0.5f);
    GardenObject::Deselect();
    Pass(1);
    EXPECT_EQ(other.Body().Scale().x, 1);
}

TEST_F(Reveals, SpawnWhatComesBeforeTheirInstructionAndLeaveTheRestUntilTheyEnd) {
    Open();
    OpenTree();
    GameStateManager& mammals = *GardenView(GARDEN_LAND).spawnerDict.at("item_mammal");
    for (size_t index = 0; index < 3; ++index) mammals.instructions[index].showCutscene = index == 1;
    auto isShown = [&](size_t index) { return mammals.instructions[index].gameObject->IsActive(); };
    BuyWatched(*"item_mammal"_item, 25);
    EXPECT_TRUE(isShown(0));
    EXPECT_FALSE(isShown(1) || isShown(2));
    WaitForCard();
    EXPECT_EQ(&GardenObject::selected->object(), mammals.instructions[1].gameObject.Get());

    ConfirmReveal();
    EXPECT_TRUE(isShown(2));
}

TEST_F(Reveals, LeaveWhatIsBoughtMeanwhileStandingInItsGarden) {
    const char* const animals[] = {"item_lizard", "item_mammal", "item_monkey"};
    Open();
    OpenTree();
    GardenView(GARDEN_LAND);
    for (const char* animal : animals) {
        BuyWatched(ItemInfo::FindItem(animal));
        Pass(0.2);
    }
    WaitForCard();
    EXPECT_EQ(GardenObject::selected->item->type, "item_lizard");
    ConfirmReveal();
    for (const char* animal : animals) {
        EXPECT_TRUE(GardenView(GARDEN_LAND).spawnerDict.at(animal)->ShowsFirst()) << animal;
        BuyWatched(ItemInfo::FindItem(animal));
        EXPECT_FALSE(newLifeInProgress) << animal;
    }
}

TEST_F(Reveals, OfWhatNanobotsHaveBoughtWaitForThePlayerAndForEachOther) {
    Open();
    OpenTree();
    GardenView(GARDEN_LAND);
    GameController::LoadView(ASCENSION);
    opensUnaskedPanels = true;
    for (const char* animal : {"item_lizard", "item_mammal"}) {
        ItemInfo& item = ItemInfo::FindItem(animal);
        MeetNeeds(item);
        Calculator::GivePayment(item.cost() * 2);
        ASSERT_TRUE(Calculator::BuyItem({.item = &item, .inBackground = true}));
    }
    opensUnaskedPanels = false;
    for (GameViewID engineOrChamber : {ASCENSION, GARDEN_SIMULACRUM}) {
        Visit(engineOrChamber);
        Pass(4);
        EXPECT_EQ(GameController::currentViewID, engineOrChamber);
    }
    GameController::LoadView(EARTH);
    for (const char* animal : {"item_lizard", "item_mammal"}) {
        Pass(2.5);
        EXPECT_FALSE(newLifeInProgress) << animal << " leaves the player no time";
        PassUntil([&] {
            return GardenObject::HasSelected() && GardenObject::selected->item->type == animal &&
                   UINewLifeController::newLifeInstance && UINewLifeController::newLifeInstance->TryClickOK();
        });
        PassUntil([] { return !newLifeInProgress; });
    }
}

TEST_F(Reveals, WorkAgainAfterAChangeOfSceneAtAnyStep) {
    Open();
    const char* const animals[] = {"item_lizard", "item_mammal", "item_monkey", "item_humen"};
    const double cutsAfter[] = {0.1, 1.2, 2.2, 6};
    for (size_t step = 0; step < std::size(cutsAfter); ++step) {
        OpenTree();
        GardenView(GARDEN_LAND);
        BuyWatched(ItemInfo::FindItem(animals[step]));
        Pass(cutsAfter[step]);
        ASSERT_TRUE(newLifeInProgress) << step;
        Open();
        EXPECT_FALSE(newLifeInProgress);
    }
    OpenTree();
    GardenView(GARDEN_MICRO);
    BuyWatched(*"item_dna"_item);
    ConfirmReveal();
    EXPECT_TRUE(UIManager::IsInputEnabled);
}

TEST_F(Reveals, ShowASharkThatWasWon) {
    Open();
    OpenTree();
    GardenView(GARDEN_OCEAN);
    opensUnaskedPanels = true;
    Grants::GiveShark();
    opensUnaskedPanels = false;
    Pass(0.4);
    EXPECT_NE(GameViewTechTree::CurrentInfo(), &*"item_shark_leopard"_item) << "the ocean shows it, not the tree";
    WaitForCard();
    EXPECT_EQ(GameController::currentViewID, GARDEN_OCEAN);
    EXPECT_EQ(GardenObject::selected->object().Parent()->name, "Pivot");
}

TEST_F(Reveals, LeaveTheCameraToAStageAndEndItAlsoWhenCutShort) {
    struct Stage final : RevealStage {
        std::string calls;
        void Begin(double timeRate) override { calls += fmt::format("begin {}, ", timeRate); }
        void PlaceCamera(GardenObject&) override { calls += "camera, "; }
        void End() override { calls += "end"; }
    };
    Open();
    OpenTree();
    GameView& land = GardenView(GARDEN_LAND);
    Stage& stage = land.object().Add<Stage>();
    land.spawnerDict.at("item_mammal")
        ->object()
        .GetInChildren<GardenObject>(Inactive::Include)
        ->overrideNewLifeTimeRate = 720;
    BuyWatched(*"item_mammal"_item);
    WaitForCard();
    GameController::instance()->StopRoutines();
    Frame();
    EXPECT_EQ(stage.calls, "begin 0.5, camera, end");
    EXPECT_FALSE(newLifeInProgress || UINewLifeController::newLifeInstance);
    EXPECT_TRUE(UIManager::IsInputEnabled);
}

TEST_F(Reveals, OfTheLastDinosaurTakeTheGardenApartAndLeaveThePlayerToTheEnding) {
    Open();
    OpenTree();
    GardenObject& life = See(GARDEN_LAND, "item_lizard");
    SceneObject& garden = GardenView(GARDEN_LAND).object();
    TRexSequence& sequence = garden.Add<TRexSequence>();
    sequence.propsContainer = garden.FindChild("props");
    sequence.terrainMesh1 = garden.FindChild("ground");
    sequence.dinoEndingPrefab = {"ending", [](SceneObject& world) -> SceneObject& { return world.AddChild("ending"); }};
    sequence.Start(*life.item, [&] { return &life; });
    EXPECT_TRUE(Achievement::IsMarked("ach_trex"));
    WaitForCard();
    Ref<UINewLifeController> card = UINewLifeController::newLifeInstance;
    ConfirmReveal();
    PassUntil([&] { return !card; });
    Pass(4);
    EXPECT_FALSE(sequence.propsContainer->IsActive());
    EXPECT_TRUE(sequence.terrainMesh1->IsActive());
    EXPECT_EQ(FindLoadedObject("ending"), nullptr);
    Pass(9.5);
    EXPECT_LT(garden.Scale().x, 0.01);
    EXPECT_NE(FindLoadedObject("ending"), nullptr);
    EXPECT_FALSE(UIManager::IsInputEnabled);
}

TEST_F(Reveals, OfExtinctionsCountTheYearsDown) {
    Open();
    UINewLifeController& card = UINewLifeController::Create("ui/UINewLifeNoGarden");
    for (auto [value, text] : {std::pair(2.5f, "2 million years ago"),
                               {3.5f, "4 million years ago"},
                               {0.f, "Today"},
                               {-1.2f, "1 million years from now"}}) {
        card.SetBottomText(value);
        EXPECT_EQ(card.name->Text(), fmt::format("<size=20>{}</size>", text));
    }
    card.InitExtinct("People", "", {"Human Activity", 66, 0.3f});
    Pass(6);
    EXPECT_EQ(card.name->Text(), "<size=20>Today</size>");

    card.InitGlitch("The age of the mammals", "");
    std::string first = card.name->Text();
    Pass(0.5);
    EXPECT_NE(card.name->Text(), first);
}

TEST_F(Reveals, NeedNoSceneForAPurchaseToCountAsSeen) {
    OpenWithoutScene();
    Buy(*"tech_survival"_item);
    Counters counters;
    counters.Recount();
    EXPECT_EQ(counters[Counter::civilizations], BigNumber(1));
}

}   // namespace
}   // namespace game
