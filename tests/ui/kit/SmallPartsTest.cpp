#include "core/GameScene.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "engine/render/Camera.h"
#include "items/ItemInfo.h"
#include "support/Stage.h"
#include "support/looks/Speaking.h"
#include "tree/camera/CameraHandler.h"
#include "ui/hud/PopNote.h"
#include "ui/kit/Collapsible.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/kit/UISpriteResolver.h"

using namespace engine;
using namespace game;

namespace {

class SmallParts : public Stage {
protected:
    SmallParts() {
        for (const char* id : {"item_flat_worm", "stat_ascend", "item_the_rock", "item_fish"}) {
            ItemInfo::RegisterMe({.type = id});
        }
    }
    SceneObject& layer = AddCanvas(scene, "canvas").object();
};

// Moves a camera when its handler does: after all others.
struct Carrier final : Component {
    static constexpr int ORDER = CameraHandler::ORDER;
    Vector3 place{0};
    void OnAfterFrame() override { object().SetPosition(place); }
};

}   // namespace

TEST_F(SmallParts, GatesOpenAndCloseWithWhatThePlayerOwns) {
    SceneObject& one = AddRect(layer, "one").object();
    ShowWhile(one, Gates::OwnedExactly("item_fish", 1));
    SceneObject& any = AddRect(layer, "any").object();
    ShowWhile(any, Gates::Not(Gates::Owned("item_fish")));
    EXPECT_FALSE(one.IsActive()) << "at once, not after the first look";
    for (int owned : {0, 1, 2}) {
        SCOPED_TRACE(owned);
        ItemInfo::FindItem("item_fish").SetOwned(owned);
        Pass(0.1);
        EXPECT_EQ(one.IsActive(), owned == 1);
        EXPECT_EQ(any.IsActive(), owned == 0);
    }
}

TEST_F(SmallParts, GatesFollowBarsSimulationsAndReboots) {
    ItemInfo& fish = ItemInfo::FindItem("item_fish");
    Gate stands = Gates::BarStands("item_fish"), isMain = Gates::InSimulations({SimulationOrigin::MainSimulation});
    Gate known = Gates::TechUnlocked("item_fish"), knownAnew = Gates::TechUnlocked("item_fish", true);
    GameScene::SetSimulation(SimulationOrigin::MainSimulation);
    EXPECT_TRUE(stands() && isMain());
    EXPECT_FALSE(known());
    fish.running = true;
    GameScene::SetSimulation(SimulationOrigin::Beyond);
    ItemInfo::FindItem("stat_ascend").SetOwned(1);
    EXPECT_FALSE(stands() || isMain() || knownAnew());
    EXPECT_TRUE(known()) << "whoever has rebooted has met it";
    GameScene::SetSimulation(SimulationOrigin::MainSimulation);
}

TEST_F(SmallParts, NotesMakeRoomForNewOnes) {
    auto& notes = AddRect(layer, "notes").object().Add<PopNotes>();
    for (const char* id : {"item_flat_worm", "stat_ascend", "item_the_rock", "item_fish", "item_unheard_of"}) {
        notes.Show(ItemInfo::FindItem(id));
        Pass(1);
    }
    EXPECT_EQ(notes.object().Children().size(), PopNotes::MOST);
    Pass(62);
    EXPECT_TRUE(notes.object().Children().empty());
    for (int i = 0; i < 10; ++i) notes.Show(ItemInfo::RegisterMe({.type = fmt::format("item_{}", i)}));
    Pass(1);
    EXPECT_EQ(notes.object().Children().size(), PopNotes::MOST) << "also when all come at once";
    notes.object().SetActive(false);
    notes.Show(ItemInfo::FindItem("item_fish"));
    Pass(1);
    notes.object().SetActive(true);
    EXPECT_TRUE(notes.object().FindChild("item_fish")) << "it has waited for the player to come back";
}

TEST_F(SmallParts, ANoteTellsItsNameOnceEitherItselfOrUnderTheMouse) {
    auto& notes = AddRect(layer, "notes").object().Add<PopNotes>();
    notes.Show(ItemInfo::FindItem("item_fish"));
    for (bool isFolded : {false, true}) {
        EXPECT_EQ(notes.object().GetInChildren<Label>() == nullptr, isFolded);
        EXPECT_EQ(notes.object().GetInChildren<HoverName>()->text().empty(), !isFolded);
        Pass(7);
    }
}

TEST_F(SmallParts, ThingsInTheWorldAreFollowedUnlessTheyAreBehindTheViewer) {
    Carrier& carrier = scene.Add("camera").Add<Carrier>();
    carrier.object().Add<Camera>();
    SceneObject& star = scene.Add("star");
    SceneObject& sign = AddRect(layer, "sign").PlaceAt(CENTER, {0, 0}, {10, 10}).object();
    sign.Add<OverlayTracker>([&](OverlayTracker& tracker) { tracker.target = star; });
    star.SetPosition({0, 0, 10});
    Frame();
    EXPECT_EQ(RectOf(sign).AreaOnCanvas().Center(), RectOf(layer).AreaOnCanvas().Center());
    star.SetPosition({0, 0, -10});
    Frame();
    EXPECT_GT(RectOf(sign).AreaOnScreen().min.y, 2000);
    star.SetPosition({3, 2, 10});
    carrier.place = {3, 2, 0};
    Frame();
    EXPECT_EQ(RectOf(sign).AreaOnCanvas().Center(), RectOf(layer).AreaOnCanvas().Center());
}

TEST(UISpriteResolver, FindsPicturesThatMovedAndOpensNoFiles) {
    EXPECT_EQ(UISpriteResolver::Resolve("sprites\\altsheet\\power"), "sprites/ui-atlases/PauseMenu/power");
    EXPECT_EQ(UISpriteResolver::Resolve("sprites/altsheet/goodbye"), "sprites/altsheet/goodbye");
    for (const char* path :
         {"", "/etc/passwd", "../../secret/icon", "ui/icons/no such thing", "sprites/ui-atlases/PauseMenu"}) {
        EXPECT_EQ(UISpriteResolver::Load(path), nullptr);
    }
    for (const char* path : {"ui/icons/life", "sprites/altsheet/power", "sprites\\ui\\fullscreen"}) {
        EXPECT_NE(UISpriteResolver::Load(path), nullptr) << path;
    }
}

TEST_F(SmallParts, PicturesTellTheirNameToAMouseThatRests) {
    SceneObject& button = AddRect(layer, "button").PlaceAt(CENTER, {0, 0}, {50, 50}).object();
    button.Add<TouchArea>();
    AddHoverName(button, "What it is for");
    auto name = [&] { return button.GetInChildren<Label>() ? button.GetInChildren<Label>()->Text() : ""; };
    pointers().Move(LEFT_BUTTON, {640, 360});
    Frame();
    EXPECT_EQ(name(), "") << "it may be on its way elsewhere";
    Pass(0.5);
    EXPECT_EQ(name(), "What it is for");
    pointers().Move(LEFT_BUTTON, {10, 10});
    Frame();
    EXPECT_EQ(name(), "");
}

TEST_F(SmallParts, NoClipCutsANameOff) {
    SceneObject& lane = AddRect(layer, "lane").PlaceAt(CENTER, {0, 0}, {50, 50}).object();
    lane.Add<Clip>();
    SceneObject& button = AddRect(lane, "button").Fill().object();
    button.Add<TouchArea>();
    AddHoverName(button, "What it is for");
    pointers().Move(LEFT_BUTTON, {640, 360});
    Pass(0.5);
    Label* name = layer.GetInChildren<Label>();
    ASSERT_TRUE(name);
    EXPECT_FALSE(name->object().GetInParents<Clip>());
    EXPECT_FALSE(RectOf(lane).AreaOnScreen().Overlaps(name->rect().AreaOnScreen()));
    EXPECT_LT(glm::distance(name->rect().AreaOnScreen().Center(), Vector2(640, 360)), 150);
    pointers().Move(LEFT_BUTTON, {10, 10});
    Frame();
    EXPECT_FALSE(layer.GetInChildren<Label>());
}

TEST_F(SmallParts, WhatStandsInPlaceOfATermStaysWhenAFingerFollowsTheMouse) {
    Label &term = Look::AddText(layer, "w_tap_fast"), &written = Look::AddText(layer, "level");
    written.SetText("Level 9");
    localization().SetHands("_touch");
    EXPECT_EQ(term.Text(), localization().Get("w_tap_fast_touch"));
    EXPECT_EQ(written.Text(), "Level 9");
}

TEST_F(SmallParts, ANameAndItsAmountRunAsTheLanguageDoes) {
    Speaking language("en");
    SceneObject& panel = Look::AddColumn(layer, "panel", 0);
    RectOf(panel).PlaceAt(CENTER, {0, 0}, {300, 50});
    Label& amount = Look::AddFact(panel, "DNA", "7");
    Label& name = *amount.object().Parent()->Child(0).Get<Label>();
    for (auto [code, isNameOnTheLeft] : {std::pair{"en", true}, {"ar", false}, {"de", true}}) {
        language.Switch(code);
        Frame();
        float nameAt = name.rect().AreaOnScreen().Center().x, amountAt = amount.rect().AreaOnScreen().Center().x;
        EXPECT_EQ(nameAt < amountAt, isNameOnTheLeft) << code;
    }
}

TEST_F(SmallParts, ADoubleClickOpensAPartAndLeavesItOpen) {
    Collapsible& part = Collapsible::Add(layer, "DNA", "7");
    for (bool isClosed : {false, false, true}) {
        Frame();
        EXPECT_TRUE(Press("DNA"));
        Pass(0.2);
        EXPECT_EQ(part.IsCollapsed(), isClosed);
    }
}

TEST_F(SmallParts, TheArrowOfAClosedPartPointsToItsNameAlsoInANewLanguage) {
    Speaking language("en");
    Collapsible& part = Collapsible::Add(layer, "DNA", "7");
    const SceneObject& arrow = *part.object().FindDescendant("down");
    for (auto [code, side] : {std::pair{"en", 1}, {"ar", -1}, {"en", 1}}) {
        language.Switch(code);
        EXPECT_NEAR((arrow.Rotation() * Vector3(0, -1, 0)).x, side, 1e-3) << code;
    }
}
