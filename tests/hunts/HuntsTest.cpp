#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/canvas/Reach.h"
#include "engine/figures/Figure.h"
#include "engine/pictures/Sprite.h"
#include "engine/system/DataFile.h"
#include "hunts/hud/HuntLook.h"
#include "hunts/rules/Hunt.h"
#include "items/Achievement.h"
#include "items/ItemInfo.h"
#include "save/SaveSystem.h"
#include "support/looks/Words.h"
#include "support/players/WithController.h"
#include "text/Localization.h"
#include "text/LocalizedTime.h"
#include "tree/camera/CameraHandler.h"
#include "tree/gardens/building/Scenery.h"
#include "tree/hud/BankGroupUI.h"
#include "tree/views/EarthController.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/panels/UIBasePanel.h"

namespace game {
namespace {

using namespace engine;
using enum GameViewID;
using testing::HasSubstr;

class Hunts : public WholeGame {
protected:
    static ItemInfo& Item(std::string_view id) { return ItemInfo::FindItem(id); }

    void OpenOn(TimePoint day, std::initializer_list<const char*> owned, const char* scene = "main") {
        clock.StartAt(day + 3600_s);
        OpenWithoutScene();
        for (const char* id : owned) Item(id).SetOwned(1);
        SaveSystem::SaveGameAndWait();
        Kill();
        Open(scene);
        OpenTree();
        Pass(2.5);
    }
    void Visit(GameViewID view) {
        GameController::LoadView(view);
        PassUntil([&] { return GameController::currentViewID == view; });
        GameController::CurrentView()->Get<Scenery>()->Finish();
        Pass(1.5, 0.1);
    }
    static SceneObject* InView(std::string_view name) {
        return GameController::CurrentView()->object().FindDescendant(name);
    }
    // Round the planet the camera takes its time.
    void TurnCamera(int yaw) {
        CameraHandler& camera = *GameController::camHandler;
        camera.SetRotation({camera.GetRotation().x, float(yaw), 0});
        GameController::currentViewID == EARTH ? Pass(3, 0.1) : Frame();
    }
    // Turns the camera until the thing with this key can be pressed.
    bool TurnTo(const std::string& key) {
        for (int yaw = 0; yaw < 360; yaw += 30) {
            if (InView(key) && CanBePressed(*InView(key))) return true;
            TurnCamera(yaw);
        }
        return false;
    }
    void Find(const std::string& key) {
        ASSERT_TRUE(TurnTo(key));
        ASSERT_TRUE(Tap(key));
        PassUntil(UIBasePanel::HasActivePanels, 5);
        Pass(1);
    }
    static std::string Words() { return WordsOn(ui().object()); }
    static void FindAllBut(Hunt& hunt, int left) {
        for (const HidingPlace& place : std::span(hunt.Places()).subspan(size_t(left)))
            SaveSystem::statesDictionary().Set(place.objectID, 1);
    }

    const TimePoint APRIL = TimePoint::Date(2026, 4, 5), OCTOBER = TimePoint::Date(2026, 10, 28),
                    DECEMBER = TimePoint::Date(2026, 12, 24);
};

TEST_F(Hunts, HaveEachKeyOnceWithItsFigureAndAllTheirWordsAndPictures) {
    int faults = DataFile::FaultCount();
    OpenWithoutScene();
    for (const Hunt* hunt : {&Hunt::Eggs(), &Hunt::Ghosts(), &Hunt::Gifts()}) {
        for (int number = 1; number <= hunt->row.count; ++number) {
            std::string key = hunt->row.keyPrefix + std::to_string(number);
            EXPECT_EQ(std::ranges::count(hunt->Places(), key, &HidingPlace::objectID), 1) << key;
        }
        EXPECT_EQ(int(hunt->Places().size()), hunt->row.count);
        for (const HidingPlace& place : hunt->Places()) EXPECT_TRUE(HasFigure(place.figure)) << place.figure;
    }
    for (auto [view, count] : {std::pair{EARTH, 3},
                               {GARDEN_MICRO, 3},
                               {GARDEN_OCEAN, 10},
                               {GARDEN_LAND, 23},
                               {GARDEN_MAN, 10},
                               {GARDEN_MIDDLE, 0},
                               {GARDEN_ATOMIC, 4},
                               {GARDEN_MARS, 2}})
        EXPECT_EQ(Hunt::Ghosts().LeftIn(view), count);
    for (const HuntLook* look : {&HuntLook::Eggs(), &HuntLook::Ghosts()}) {
        std::vector<int> counts;
        for (int found = 0; found <= look->hunt.row.count; ++found) {
            std::optional<int> chapter = look->ChapterAt(found);
            if (!chapter) continue;
            counts.push_back(found);
            EXPECT_TRUE(localization().Find(look->Term(fmt::format("story_{}", *chapter))));
        }
        if (look->hasOwnChapters) EXPECT_THAT(counts, testing::ElementsAre(10, 20, 30, 40, 50));
        else EXPECT_THAT(counts, testing::ElementsAre(1, 10, 20, 30, 40, 50));
    }
    EXPECT_EQ(DataFile::FaultCount(), faults);
}

TEST_F(Hunts, TheButtonLeadsToTheValleyWhereAnEggIsFoundForGood) {
    OpenOn(APRIL, {"stat_fish", "achievement_dinosaur"});
    ASSERT_TRUE(Tap("easter_title"));
    ASSERT_TRUE(Tap("w_go_to_meso"));
    PassUntil([] { return GameController::currentViewID == GARDEN_DINOS && UIManager::IsInputEnabled; });
    Pass(3);
    EXPECT_THAT(Words(), HasSubstr("Eggs in the valley: 50"));
    EXPECT_TRUE(GameController::GetView(TREE)->lastCamPos == Item("d_archosaur").position) << "once they go there";
    ASSERT_TRUE(TurnTo("e_egg_3"));
    ASSERT_TRUE(Tap("e_egg_3"));
    EXPECT_FALSE(UIManager::IsInputEnabled);
    Kill();   // in the middle of the find's show

    Open("lte_template");
    Visit(GARDEN_DINOS);
    EXPECT_THAT(Words(), HasSubstr("Eggs in the valley: 49"));
    EXPECT_FALSE(TurnTo("e_egg_3"));
    for (const HidingPlace& place : Hunt::Eggs().Places())
        if (place.objectID != "e_egg_3")
            EXPECT_TRUE(TurnTo(place.objectID)) << place.objectID << " can't be reached from any side";
}

TEST_F(Hunts, TheLastEggEarnsTheAchievementOnceAndAReplayOrANewYearHidesAllAgain) {
    OpenOn(APRIL, {}, "lte_template");
    Hunt& eggs = Hunt::Eggs();
    int notes = 0;
    ScopedConnection listening =
        UIManager::onNotification.Connect(&ui(), [&](ItemInfo& item) { notes += item.type == "ach_easteregghunt"; });
    Visit(GARDEN_DINOS);
    for (int owned : {Achievement::EARNED, Achievement::CLAIMED}) {
        FindAllBut(eggs, 1);
        Find("e_egg_1");
        EXPECT_THAT(Words(), testing::AllOf(HasSubstr("Somebody Knocks"), HasSubstr("All fifty are in the basket")));
        EXPECT_EQ(Item("ach_easteregghunt").OwnedInt(), owned);
        EXPECT_EQ(notes, 1);
        Item("ach_easteregghunt").SetOwned(Achievement::CLAIMED);
        for (const char* button : {"w_ok", "easter_title", "hallow_replay", "hallow_replay"}) {
            ASSERT_TRUE(Tap(button));
            Pass(0.5);
        }
        EXPECT_EQ(eggs.GetEventProgress(), 0);
    }
    eggs.FindAll();
    Close();

    clock.StartAt(TimePoint::Date(2027, 3, 21));
    Open("lte_template");
    Pass(0.1);
    EXPECT_EQ(eggs.GetEventProgress(), 0);
    EXPECT_TRUE(eggs.DoesPlayerHaveAch());
}

using HuntsWithController = HoldingController<Hunts>;

TEST_F(HuntsWithController, GoingBackFromTheOfferOfAReplayHidesNothing) {
    OpenOn(APRIL, {}, "lte_template");
    Hunt::Eggs().FindAll();
    HuntLook::Eggs().ShowPopup();
    Pass(1);
    for (int press = 0; press < 3; ++press) Push(East);
    EXPECT_FALSE(ui().object().FindDescendant("hallow_replay"));
    EXPECT_TRUE(Hunt::Eggs().IsEventFinished());
}

TEST_F(Hunts, GhostsAreCountedByViewAndTheLastOneShowsNoNote) {
    OpenOn(OCTOBER, {"item_tetropods"});
    auto hasButton = [] { return ui().object().FindDescendant("hallow_title")->IsActiveInScene(); };
    EXPECT_TRUE(hasButton());
    EXPECT_THAT(Words(), testing::Not(HasSubstr("Ghosts here")));
    Visit(EARTH);
    EXPECT_THAT(Words(), HasSubstr("Ghosts here: 3"));
    Find("h_ghost_51");
    EXPECT_THAT(Words(), testing::AllOf(HasSubstr("Mauritius"), HasSubstr("Ghosts here: 2")));
    Tap("w_ok");

    bool hasNote = false;
    ScopedConnection listening =
        UIManager::onNotification.Connect(&ui(), [&](ItemInfo& item) { hasNote |= item.type == "ach_ghostbuster"; });
    FindAllBut(Hunt::Ghosts(), 2);
    Find("h_ghost_52");
    EXPECT_EQ(Item("ach_ghostbuster").OwnedInt(), 1);
    EXPECT_FALSE(hasNote);
    Tap("w_ok");

    clocks().DetachUtc(TimePoint::Date(2026, 11, 3));
    Pass(2.1);
    EXPECT_FALSE(hasButton());
}

TEST_F(Hunts, ThePlanetHidesWhatIsBehindIt) {
    OpenOn(OCTOBER, {"item_tetropods"});
    Visit(EARTH);
    int hidden = 0, inSight = 0;
    for (int yaw = 0; yaw < 360; yaw += 45) {
        TurnCamera(yaw);
        for (const char* ghost : {"h_ghost_51", "h_ghost_52", "h_ghost_53"}) {
            const Camera& eye = GameController::camHandler->cam();
            Vector3 place = InView(ghost)->WorldPosition();
            PointerHit hit = pointers().Pick(Vector2(eye.WorldToScreen(place)));
            Ray ray = eye.ScreenToRay(Vector2(eye.WorldToScreen(place)));
            Vector3 toCenter = GameController::CurrentView()->object().WorldPosition() - ray.origin;
            float along = glm::dot(toCenter, ray.direction), beside = glm::length(toCenter - along * ray.direction);
            bool isBehind = beside < EarthController::RADIUS && glm::distance(ray.origin, place) > along;
            (isBehind ? hidden : inSight) += 1;
            if (isBehind) EXPECT_NE(hit.object, InView(ghost)) << ghost << " at " << yaw;
        }
    }
    EXPECT_GT(hidden, 0);
    EXPECT_GT(inSight, 0);
}

TEST_F(Hunts, AGiftIsPaidAtTheTapAndNeverComesBack) {
    OpenOn(DECEMBER, {"item_tetropods"});
    ASSERT_TRUE(Tap("item_holiday"));
    ASSERT_TRUE(Tap("sign of the gifts"));
    EXPECT_THAT(Words(), HasSubstr("Twelve gifts"));
    Hit(Key::Escape);
    Pass(1);
    BigNumber cubes = Calculator::bank().c;
    int logits = Item("stat_durire").OwnedInt();
    Visit(EARTH);
    Find("c_prize_1");
    EXPECT_THAT(Words(), HasSubstr("5 Varadodiz"));
    const BigNumber& withheld = BankGroupUI::GetBank(CurrencyType::PREMIUM)->withheld;
    EXPECT_EQ(withheld, 5) << "the bank shows them with the press";
    Tap("d_collect");
    EXPECT_EQ(withheld, 0);
    Visit(GARDEN_MICRO);
    Find("c_prize_2");
    Hunt::Gifts().SetEntryFound({.objectID = "c_prize_3", .prize = {{HidingPlace::PrizeType::Keepsake, 7}}});
    Frame();
    Kill();   // while the panel is open

    clock.StartAt(TimePoint::Date(2027, 12, 24));
    Open();
    Pass(0.1);
    EXPECT_EQ(Calculator::bank().c, cubes + 5);
    EXPECT_EQ(Item("stat_durire").OwnedInt(), logits + 10);
    EXPECT_EQ(Hunt::Gifts().GetEventProgress(), 3);
}

TEST_F(Hunts, GiftsThatAreAllFoundAreNoLongerAnnounced) {
    OpenOn(DECEMBER, {"item_tetropods"});
    EXPECT_TRUE(Tap("item_holiday"));
    FindAllBut(Hunt::Gifts(), 0);
    Pass(2.5);
    EXPECT_FALSE(Tap("item_holiday") || Tap("sign of the gifts"));
    Close();
    clock.StartAt(TimePoint::Date(2027, 12, 24));
    Open();
    OpenTree();
    Pass(2.5);
    EXPECT_FALSE(Tap("item_holiday"));
}

TEST_F(Hunts, TheButtonCountsDownFromTheFirstDayOn) {
    OpenOn(Hunt::Gifts().Dates().startDate, {"item_tetropods"});
    const SceneObject& button = *ui().object().FindDescendant("item_holiday");
    EXPECT_TRUE(button.FindDescendant("bar")->IsActiveInScene());
    std::string left = LocalizedTime::FormatCountdown((Hunt::Gifts().Dates().endDate - clocks().Utc()).Seconds());
    EXPECT_THAT(Words(), HasSubstr(left));
}

TEST_F(Hunts, AreNotThereForBeginnersNorOutOfSeason) {
    for (TimePoint day : {APRIL, OCTOBER, DECEMBER}) {
        OpenOn(day, {});
        for (const char* button : {"easter_title", "hallow_title", "item_holiday"})
            EXPECT_FALSE(ui().object().FindDescendant(button)) << button;
        Kill();
    }
    OpenOn(TimePoint::Date(2027, 7, 1), {"stat_fish", "item_tetropods"});
    EXPECT_THAT(GameController::CurrentView()->object().Parent()->FindChild("seasons")->Children(), testing::IsEmpty());
}

TEST_F(Hunts, TwentyFiveSecondsWithThePieEarnPiDay) {
    OpenOn(TimePoint::Date(2026, 3, 14), {});
    for (GameViewID view : {EARTH, TREE, EARTH}) {
        GameController::LoadView(view);
        Pass(20, 0.25);
        EXPECT_FALSE(Item("achievement_pi_day").OwnsAnyAmountOf());
    }
    Pass(8, 0.25);
    EXPECT_TRUE(Item("achievement_pi_day").OwnsAnyAmountOf());
}

TEST_F(Hunts, ThePieIsThereOnThePlayersOwnFourteenthOfMarch) {
    auto use = [](const char* zone) {
        setenv("TZ", zone, true);
        tzset();
    };
    use("WEST8");   // eight hours behind UTC
    OpenOn(TimePoint::Date(2026, 3, 14), {});
    auto isThere = [&] {
        for (GameViewID view : {TREE, EARTH}) {
            GameController::LoadView(view);
            Pass(3, 0.25);
        }
        const SceneObject* pie = InView("pie");
        return pie && pie->IsActive();
    };
    EXPECT_FALSE(isThere()) << "it is the 13th, at five in the afternoon";
    clock.PassUtc(3600_s * 8);
    EXPECT_TRUE(isThere());
    clock.PassUtc(3600_s * 22);
    EXPECT_TRUE(isThere()) << "at eleven in the evening";
    clock.PassUtc(3600_s * 2);
    EXPECT_FALSE(isThere());
    use("UTC0");
}

struct HidingPlaces : Hunts, testing::WithParamInterface<Hunt& (*)()> {};

TEST_P(HidingPlaces, CanBeTappedInFullGardens) {
    const Hunt& hunt = GetParam()();
    const char* scene = &hunt == &Hunt::Eggs() ? "lte_template" : "main";
    OpenOn(hunt.Dates().endDate - 86'400_s,
           {"item_tetropods", "item_primordial_soup", "item_brain_50", "tech_mass_production"}, scene);
    for (const HidingPlace& place : hunt.Places()) {
        PassUntil([&] { return GameController::GetView(place.view) != nullptr; });
        for (const auto& [id, kind] : GameController::GetView(place.view)->spawnerDict)
            Item(id).SetOwned(Item(id).IsGenerator() ? 100 : 1);
    }
    SaveSystem::SaveGameAndWait();
    Kill();
    Open(scene);
    for (const HidingPlace& place : hunt.Places()) {
        if (GameController::currentViewID != place.view) Visit(place.view);
        for (const auto& [id, kind] : GameController::CurrentView()->spawnerDict)
            ASSERT_TRUE(Item(id).OwnsAnyAmountOf()) << "the garden lacks " << id;
        EXPECT_TRUE(TurnTo(place.objectID)) << place.objectID;
    }
}

INSTANTIATE_TEST_SUITE_P(Each, HidingPlaces, testing::Values(Hunt::Eggs, Hunt::Ghosts, Hunt::Gifts),
                         [](const auto& test) { return test.param().row.name; });

}   // namespace
}   // namespace game
