// How much of the picture the HUD leaves to the world.

#include "core/GameController.h"
#include "engine/canvas/Pointers.h"
#include "engine/render/Screen.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "save/SaveSystem.h"
#include "support/WholeGame.h"
#include "support/looks/Speaking.h"
#include "support/worlds/AmongTheStars.h"
#include "support/worlds/InEvent.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/LifeTile.h"
#include "tree/views/GameViewTechTree.h"
#include "tuning/HeadStart.h"
#include "tuning/rules/autosim/AutoSimComplete.h"
#include "tutorial/main/FutureInfoButton.h"
#include "ui/UIManager.h"
#include "ui/hud/HudShade.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

constexpr double MOST = 0.2;

template <class Game>
class HudMeasure : public Game {
protected:
    ~HudMeasure() override { screen().Resize(1280, 720); }

    // Where a press meets the HUD and not the world. The card of what the player has selected doesn't count: they have
    // asked for it.
    static double Covered() {
        constexpr int STEP = 8;
        int all = 0, covered = 0;
        for (int y = STEP / 2; y < screen().height; y += STEP) {
            for (int x = STEP / 2; x < screen().width; x += STEP, ++all) {
                PointerHit hit = pointers().Pick({x, y});
                if (!hit.isOnCanvas || !hit.object || !hit.object->IsChildOf(ui().hud->object())) continue;
                covered += !hit.object->GetInParents<UITooltipToggle>(Inactive::Include);
            }
        }
        return double(covered) / all;
    }

    void CheckViews(const std::string& stage, std::initializer_list<const char*> views = {"Tree", "Earth"}) {
        for (auto [shape, width, height] : {std::tuple{"wide", 1280, 720}, {"tall", 720, 1280}}) {
            screen().Resize(width, height);
            for (const char* view : views) {
                this->Pass(0.5);
                EXPECT_TRUE(this->Tap(view));
                this->Pass(1.5);
                double share = Covered();
                fmt::print("  {:>8}  {:5} {:6} {:4.1f} %\n", stage, shape, view, share * 100);
                EXPECT_GT(share, 0) << stage << ": the HUD is there";
                EXPECT_LE(share, MOST) << stage << ", " << shape << ", " << view;
            }
        }
    }
};

using HudShare = HudMeasure<WholeGame>;
using PlayThroughWithHud = HudShare;
using HudShareInEvents = HudMeasure<InEvent>;
using HudShareAmongTheStars = HudMeasure<AmongTheStars>;

}   // namespace

TEST_F(HudShare, LetsNobodyHitATileThroughItsGaps) {
    Open();
    OpenTree();
    Pass(1);
    PointerEvent miss, hit;
    hit.position = screen().Center();
    for (float x = 0; x < 200 && !HudShade::Covers(miss.position); ++x) {
        Vector2 place{x, 677};
        if (!pointers().Pick(place).isOnCanvas) miss.position = place;
    }
    auto& tile = dynamic_cast<LifeTile&>(*"item_earth"_item->lifeTile);
    tile.OnPointerClick(miss);
    EXPECT_FALSE(GameViewTechTree::CurrentInfo());
    tile.OnPointerClick(hit);
    EXPECT_TRUE(GameViewTechTree::CurrentInfo());
}

// The season is the one that adds most to the HUD: a meter, and how much is still hidden.
TEST_F(PlayThroughWithHud, CoversAFifthAtMost) {
    clock.StartAt(TimePoint::Date(2026, 4, 5));
    Open();
    OpenTree();
    double played = 0;
    for (double minutes : {1, 5, 15, 30, 60, 90, 180, 1000, 10000, 50000}) {
        // After weeks, the player has read what comes next.
        if (minutes > 10000)
            SaveSystem::statesDictionary().Set(FutureInfoButton::SeenStateKey, FutureInfoButton::PressCountToHide);
        PlayAhead((minutes - std::exchange(played, minutes)) * 60);
        PassTutorials();
        CheckViews(fmt::format("{:.0f} min", minutes));
    }
}

TEST_F(HudShare, KeepsItsButtonsInPlaceFromViewToView) {
    Open();
    OpenTree();
    PlayAhead(180 * 60);
    PassTutorials();
    const Hud& hud = *ui().Find<Hud>();
    std::map<std::string, Rect> places;
    for (const char* view : {"Tree", "Earth", "Soup", "Ocean", "Land", "Tree"}) {
        Pass(0.5);
        EXPECT_TRUE(Tap(view));
        Pass(1.5);
        for (const SceneObject* row : {hud.views.Get(), hud.tools.Get()}) {
            for (const auto& button : row->Children()) {
                if (!button->IsActive()) continue;
                Rect place = RectOf(*button).AreaOnScreen();
                Vector2 moved = places.try_emplace(button->name, place).first->second.Center() - place.Center();
                EXPECT_LT(glm::length(moved), 1) << button->name << " in " << view;
            }
        }
    }
    EXPECT_TRUE(places.contains("calendar") && places.contains("Camera"));
}

TEST_F(HudShare, HasRoomForTheWordsOfItsMissions) {
    Open();
    OpenTree();
    PlayAhead(180 * 60);
    PassTutorials();
    const Hud& hud = *ui().Find<Hud>();
    for (const char* language : {"en", "de", "ru"}) {
        Speaking speaking(language);
        for (const char* view : {"Tree", "Earth"}) {
            SCOPED_TRACE(fmt::format("{} {}", language, view));
            Tap(view);
            Pass(1);
            const CanvasRect& bar = RectOf(*hud.mainContents->object().FindDescendant("lane bar"));
            EXPECT_GE(bar.Width(), bar.PreferredWidth() - 1);
            EXPECT_FALSE(bar.AreaOnScreen().Overlaps(RectOf(*hud.tools).AreaOnScreen()));
            if (!hud.Tooltips->object().IsActive()) continue;
            EXPECT_FALSE(bar.AreaOnScreen().Overlaps(RectOf(hud.Tooltips->expandedTooltip->object()).AreaOnScreen()));
        }
    }
}

TEST_F(HudShare, KeepsItsMissionsOnOneSideWhateverTheirWords) {
    Open();
    OpenTree();
    PlayAhead(60 * 60);
    PassTutorials();
    for (auto [width, height] : {std::pair{1024, 768}, {1280, 720}, {2560, 1080}}) {
        SCOPED_TRACE(width);
        screen().Resize(width, height);
        std::set<float> heights;
        for (const char* language : {"en", "zh-CN", "ru"}) {
            Speaking speaking(language);
            Pass(1);
            const Hud& hud = *ui().Find<Hud>();
            heights.insert(RectOf(*hud.mainContents->object().FindDescendant("lane bar")).AreaOnScreen().min.y);
        }
        EXPECT_EQ(heights.size(), 1u);
    }
    screen().Resize(1280, 720);
}

// All missions of a late rank are still to do, which is when their list is longest.
TEST_F(HudShare, IsAFifthAtMostInTheOtherWorlds) {
    struct World {
        SimulationOrigin origin;
        const char *name, *rank, *scene, *sight;
    };
    for (const World& world :
         {World{SimulationOrigin::Dinosaurs, "dinosaurs", "stat_dino_rank", "lte_template", "Garden"},
          World{SimulationOrigin::Beyond, "beyond", "stat_beyond_rank", "lte_beyond", "Sky"}}) {
        OpenWithoutScene(world.origin);
        ItemInfo::FindItem(world.rank).SetOwned(40);
        SaveSystem::SaveGameAndWait();
        Kill();
        Open(world.scene);
        Pass(5);
        PassTutorials();
        UIBasePanel::CloseAllPanels();
        CheckViews(world.name, {"Tree", world.sight});
        Kill();
    }
}

TEST_F(HudShareAmongTheStars, LeavesTheSunFreeAboveTheOpenPanelOfATallWindow) {
    OpenAt(12);
    PassTutorials();
    UIBasePanel::CloseAllPanels();
    for (auto [width, height] : {std::pair{500, 880}, {600, 1000}, {1080, 1920}}) {
        SCOPED_TRACE(width);
        screen().Resize(width, height);
        Pass(1);
        ui().hud->SetState(HudState::Minimized);
        ASSERT_TRUE(Tap("Sky"));
        ui().hud->SetState(HudState::Split);
        Pass(3);
        const Hud& hud = *ui().Find<Hud>();
        ASSERT_TRUE(GameController::camHandler->focusCHT);
        Vector2 sun = GameController::camHandler->focusCHT->GetScreenSpaceRectAdvanced()->Center();
        Rect around = Rect::Around(sun, Vector2(0.03f * float(height)));
        EXPECT_TRUE(hud.HudBase::WorldArea().Contains(sun));
        for (const Rect& place : hud.CoveredPlaces()) EXPECT_FALSE(place.Overlaps(around));
    }
}

// The event is the one with the most banks, with nearly everything bought.
TEST_F(HudShareInEvents, IsAFifthAtMost) {
    StartRules("money");
    OwnEventItems(50);
    SaveSystem::SaveGameAndWait();
    Open("EventGame");
    Pass(5);
    UIBasePanel::CloseAllPanels();
    CheckViews("event", {"Tree", "Garden"});
}

}   // namespace game
