// Parts of the missions in simulations and places that the main game doesn't reach:
//
//     deep-time --scene "gallery missions" --press "rank" --shot objectives.png

#include "chamber/view/ChamberTopBar.h"
#include "core/GameScene.h"
#include "engine/render/Camera.h"
#include "engine/system/DataFile.h"
#include "gallery/Gallery.h"
#include "gallery/widgets/GhostNodes.h"
#include "gallery/widgets/SpareDoors.h"
#include "items/ItemLiterals.h"
#include "items/ItemRegistration.h"
#include "missions/glitches/GlitchNode.h"
#include "missions/glitches/GlitchPopups.h"
#include "missions/kit/PrizePopup.h"
#include "missions/ranks/RankHud.h"
#include "missions/rules/MissionContent.h"
#include "missions/rules/MissionController.h"
#include "simulations/hub/GhostPortal.h"
#include "tree/nodes/ItemTree.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"

namespace game {

using namespace engine;

namespace {

// AddRank addresses these missions by their position, counted from 0: sponges are 0, lizards 3,
// the photo 4 and flat worms 6. Whoever adds, removes or moves a mission here has to change the
// indices there too.
constexpr const char* SAMPLE_RANK = R"(
rank "The first seas"
	collect item_sponge 25
		prize varadodiz 5
	collect item_dna 50
		prize varadodiz 5
	collect item_fish 10
		prize durire 10
	collect item_lizard 10
		prize durire 10
	photo item_jelly_fish 1
		prize durire 10
	collect item_mammal 1
		prize unlock item_monkey
	collect item_flat_worm 5
		prize lootbox gold
)";

// Sets the two counts before it makes the badge, so that the badge has a rank and a prestige to
// show from the start.
void AddBadgeOfDinosaurs(SceneObject& layer) {
    "stat_dino_rank"_item->SetOwned(12);
    "stat_dino_prestige"_item->SetOwned(2);
    SceneObject& badge = AddRect(layer, "rank of the dinosaurs").PlaceAt(TOP_RIGHT, {-24, -24}, {64, 64}).object();
    badge.Add<UIDinoShowRank>([&](UIDinoShowRank& shown) {
        shown.holder = AddRect(badge, "holder").object();
        shown.imgHouse = Look::AddIcon(*shown.holder, FindSprite("ui/icons/dinosaurs"), 40);
        shown.txtRank = Look::AddPlain(*shown.holder, 17, Look::TEXT, true);
        shown.txtRank->rect().PlaceAt(BOTTOM, {0, -6}, {40, 20});
        shown.txtPrestige = Look::AddPlain(*shown.holder, 12, Look::HIGHLIGHT);
        shown.txtPrestige->rect().PlaceAt(TOP_LEFT, {0, 0}, {20, 16});
        // This is the object of the prestige text itself, so switching it off hides that number
        // and leaves the rank alone.
        shown.goPrestige = shown.txtPrestige->object();
        // A radius of 4 on a square of 8 by 8 makes a round dot.
        shown.dot = AddRect(*shown.holder, "dot").PlaceAt(TOP_RIGHT, {0, 0}, {8, 8}).object().Add<Image>();
        shown.dot->SetStyle({.top = Look::AFFORDABLE, .bottom = Look::AFFORDABLE, .radius = 4});
    });
}

void AddRank(SceneObject& layer) {
    MissionController& controller =
        MissionController::Start(MissionContent::ReadRanks(DataFile::Parse(SAMPLE_RANK, "gallery")));
    // The reset comes before the progress is written below. In the other order it could wipe out
    // the sample numbers.
    controller.ResetRank();
    // This is a reference to the controller's own list. Groups and rows below get pointers to its
    // elements, so the list must not grow or shrink after that.
    std::vector<Mission>& missions = controller.missions();
    // Sets up missions in different stages. Lizards stand at 4 of 10 and stay incomplete, while
    // flat worms reach 5 of 5 and count as complete. Missions 4 and 5 are left as the reset made
    // them.
    for (auto [index, earned] : {std::pair{0, 25}, {1, 50}, {2, 10}, {3, 4}, {6, 5}}) {
        missions[size_t(index)].earned = earned;
        missions[size_t(index)].complete = earned >= missions[size_t(index)].reqAmount;
    }
    // These two are finished and their prizes taken. Missions 2 and 6 are complete but not
    // collected, so that this stage can be seen as well.
    missions[0].collected = missions[1].collected = true;
    // These missions form groups of three, which the main simulation doesn't have.
    controller.missionGroups[2].missions = {&missions[2], &missions[3], &missions[4]};
    // The fields above were changed directly, behind the controller's back, so it has to catch up
    // before the widgets below are built from it.
    controller.UpdateMission();

    SceneObject& groups = Look::AddColumn(layer, "groups");
    RectOf(groups).PlaceAt(TOP_LEFT, {18, -18}, {290, 400});
    RankHud::AddTo(groups);
    SceneObject& rows = Look::AddColumn(layer, "rows");
    // The groups reach from 18 to 308, so starting at 324 leaves a gap of 16 between the columns.
    RectOf(rows).PlaceAt(TOP_LEFT, {324, -18}, {240, 400});
    for (size_t index : {3, 4, 6}) UIMission::AddTo(rows).UpdateMission(&missions[index]);
    MissionGroupUI::AddTo(rows, "item").Refresh(controller.missionGroups[5]);
    Terminus_Chamber_Tracker_UI::AddTo(rows);
}

void AddNodes(SceneObject& tree) {
    // Fills a grid of three columns row by row, with a count that lives on inside the lambda. The
    // fifth call has count 4, which gives column 1 and row 1, so x = 4.7 and y = 0.2. The order of
    // the calls below thus decides where a node stands.
    auto place = [&, count = 0](const char* name) mutable -> SceneObject& {
        SceneObject& node = tree.AddChild(name);
        node.SetPosition({3.2f * float(count % 3) + 1.5f, 3.6f - 3.4f * float(count / 3), 0});
        ++count;
        return node;
    };
    ItemTree::sight = {Rect::Around({0, 0}, Vector2(100)), 50};   // figures are drawn only where they are seen
    // What the nodes may depend on is owned before the first of them is set up.
    for (const char* reached : {"item_eutherians", "stat_ascend", "a_ascension"})
        ItemInfo::FindItem(reached).SetOwned(1);
    "stat_total_player_level"_item->SetOwned(9);
    place("ready").Add<Glitch_Node>().Init(*"glitch_glires"_item);
    place("shut").Add<Glitch_Node>().Init(*"glitch_ungulates"_item);
    place("tetrapod").Add<GlitchNodeB>().Init(*"glitch_tetrapod"_item);
    place("ghost").Add<GhostNode>([](GhostNode& ghost) { ghost.itemID = "item_turtles"; });
    place("ghost mammal").Add<GhostMammalNode>([](GhostMammalNode& ghost) { ghost.itemID = "item_mammal"; });
    place("portal").Add<GhostPortal>([](GhostPortal& portal) { portal.currentKey = GhostPortal::PortalKey::Dino; });
    GlitchLockMarker::AddTo(place("marker"), 12);
    tree.AddChild("semblance").Add<TreeSemblence>();
}

// The order counts: the simulation is chosen and its items are registered first, because the rank
// text and the `_item` literals further down refer to items by name. The interface comes next,
// since its HUD layer holds the rank, the badge and the buttons.
void BuildMissions(Scene& scene) {
    GameScene::SetSimulation(SimulationOrigin::MainSimulation);
    RegisterItems(SimulationOrigin::MainSimulation);
    SceneObject& eye = scene.Add("camera");
    eye.Add<Gallery::StepBack>([](Gallery::StepBack& back) { back.place = {0, 0, -16}; });
    eye.Add<Camera>([](Camera& camera) {
        camera.background = Camera::Background::Sky;
        camera.fieldOfView = 40;
    });
    UIManager& root = BuildUI(scene);
    // Runs after this function has returned, so input is enabled once the scene is built and not
    // halfway through.
    CallLater(root, 0_s, [] { ui().EnableUIInput(); });
    SceneObject& layer = root.hudCanvasGroup->object();
    AddRank(layer);
    AddBadgeOfDinosaurs(layer);
    AddNodes(scene.Add("tree"));

    SceneObject& buttons = Look::AddRow(layer, "shows");
    RectOf(buttons).PlaceAt(BOTTOM_LEFT, {18, 18}, {1240, 48});
    auto add = [&](const char* name, std::function<void()> show) {
        Look::AddButton(buttons, name, Look::DISMISS, std::move(show));
    };
    // The items in these callbacks are looked up when a button is pressed. The callbacks capture
    // nothing, so they don't depend on this function's variables.
    add("logits", [] { UIDurireUnlock::Init(25, Reward::Kind::Logits); });
    add("exploration", [] { UIDurireUnlock::InitEventComplete(2); });
    add("store needs", [] { UnlockPreviewGlitch::Show(*"item_tiger"_item); });
    add("expanded", [] { Glitch_Node::ShowUnlockedPanel(*"glitch_glires"_item); });
    add("engine", [] { GhostNode::ShowConfirmationMenu(*"item_turtles"_item); });
    add("limit", UIRank::ShowMaxRankBeyondMessage);
}

// Constructing this object at startup makes the scene known under its name; BuildMissions runs
// when the scene is opened.
const RegisterScene missionsGallery("gallery missions", BuildMissions);

}   // namespace

}   // namespace game
