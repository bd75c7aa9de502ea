// The solar garden at any rank, and all its bodies side by side:
//
//     deep-time --scene "gallery sky" --wait 1 --press "rank 25" --press "zoom 5" --wait 4 --shot galaxy.png
//     deep-time --scene "gallery sky" --press bodies --press s_saturn --wait 4 --shot saturn.png
//     deep-time --scene "gallery bodies" --press "page 2" --shot bodies.png

#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/looks/SkyLooks.h"
#include "beyond/sky/rules/SkyTable.h"
#include "engine/canvas/Layout.h"
#include "engine/render/Camera.h"
#include "engine/system/Application.h"
#include "gallery/Gallery.h"
#include "items/ItemLiterals.h"
#include "presentation/figures/UIModelPreview.h"
#include "simulations/SideController.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tutorial/rules/ShowsTutorials.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"

namespace game {

using namespace engine;

namespace {

SceneObject& AddGrid(SceneObject& parent, Vector2 cell) {
    // The bar hangs 8 below the top and is 30 high, so it ends at 38. The margin of 44 keeps the
    // grid clear of it.
    SceneObject& grid = AddRect(parent, "grid").Fill({.left = 16, .right = 16, .top = 44}).object();
    grid.Add<GridLayout>([&](GridLayout& layout) { layout.SetCellSize(cell), layout.SetSpacing(4); });
    return grid;
}

SceneObject& AddBar(SceneObject& parent) {
    SceneObject& bar = Look::AddRow(parent, "tour", 4);
    RectOf(bar).PlaceAt(TOP_RIGHT, {-8, -8}, {720, 30});
    return bar;
}

// The name serves both as the object's name and as the text on the button.
void AddSmallButton(SceneObject& parent, const std::string& name, std::function<void()> action) {
    Look::AddNote(Look::AddRowButton(parent, name, std::move(action)).object(), name);
}

// A Beyond in which the player owns every body.
class SkyTour final : public SideController {
public:
    SkyTour() : SideController(SimulationOrigin::Beyond) {}

private:
    // The refresh must follow the change of rank, or the garden would go on showing the old one.
    static void SetRank(int rank) {
        "stat_beyond_rank"_item->SetOwned(rank);
        GameStateManager::TriggerGSMRefresh();
    }

    // Ownership and rank are set before the view loads, so the garden starts with its bodies in
    // place. Scenery is passed over both here and in the list of buttons below.
    void ShowStartView() override {
        for (const SkyTable::Body& body : SkyTable::OfTheGame().bodies) {
            if (!body.isScenery) ItemInfo::FindItem(body.id).SetOwned(1);
        }
        SetRank(30);
        LoadView(GameViewID::SOLAR);
        ComeOutOfTheDark();

        SceneObject &layer = ui().hudCanvasGroup->object(), &bar = AddBar(layer), &bodies = AddGrid(layer, {152, 36});
        // The list of bodies covers the view, so it starts hidden. The first button of the bar
        // opens and closes it.
        bodies.SetActive(false);
        AddSmallButton(bar, "bodies", [&bodies] { bodies.SetActive(!bodies.IsActive()); });
        AddSmallButton(bar, "reveal", [] {
            // The garden is looked up on the press, not when the button is made. `at` throws if
            // the garden has no spawner with this key.
            GameStateManager::DebugTriggerNewLife(GameViewBeyondGarden::instance->spawnerDict.at("s_jupiter").Get());
        });
        AddSmallButton(bar, "stars", [] {
            // The result of the search is used without a test, so this path must match the
            // garden's tree of objects.
            SceneObject& pack = *GameViewBeyondGarden::instance->object().FindChild("DefaultCHT/star pack");
            pack.SetActive(!pack.IsActive());
        });
        for (int rank : {1, 6, 17, 25, 30})
            AddSmallButton(bar, fmt::format("rank {}", rank), [rank] { SetRank(rank); });
        for (const SkyTable::Body& body : SkyTable::OfTheGame().bodies) {
            if (body.isScenery) continue;
            // The id is copied into the action, while the grid is held by reference and must live
            // as long as its buttons. The grid closes first, so that the selected body can be
            // seen.
            AddSmallButton(bodies, body.id, [&bodies, id = body.id] {
                bodies.SetActive(false);
                GameViewBeyondGarden::instance->ForceSelectItemByID(id, false, false);
            });
        }
    }
};

void BuildSky(Scene& scene) {
    // The tour saves as any simulation does, and must not give its bodies to the player.
    const std::filesystem::path& folder = application().dataFolder;
    // The test keeps a second build of this scene from moving on to a gallery folder inside the
    // gallery folder. The move has to come before the simulation is built, or the tour could touch
    // the player's own save.
    if (folder.filename() != "gallery") application().MoveTo(folder / "gallery");
    showsTutorials = false;
    AddSideTree(BuildSimulation<SkyTour>(scene));
}

// Shows the bodies that have a look, without a simulation. The names are gathered once, and a page
// is made only when it is asked for, so at most one page of models is wanted at a time.
void BuildBodies(Scene& scene) {
    constexpr size_t A_PAGE = 32;
    constexpr Vector2 CELL{152, 156};
    scene.Add("camera").Add<Camera>([](Camera& camera) { camera.background = Camera::Background::Sky; });
    SceneObject& canvas = Gallery::AddPageCanvas(scene.Add("bodies")).object();
    SceneObject &grid = AddGrid(canvas, CELL), &bar = AddBar(canvas);
    std::vector<std::string> looks;
    for (const SkyTable::Body& body : SkyTable::OfTheGame().bodies) {
        if (SkyLooks::Has(body.id) && !body.isScenery) looks.push_back(body.id);
    }
    // The names are captured by value because the buttons use them long after this function has
    // returned. The grid belongs to the scene, so a reference is enough.
    auto show = [&grid, looks, CELL](size_t page) {
        for (const auto& card : grid.Children()) card->Destroy();
        // The last page may be short. With 70 looks, page 1 covers 32 to 63 and page 2 stops at
        // 69.
        for (size_t i = page * A_PAGE; i < std::min(looks.size(), (page + 1) * A_PAGE); ++i) {
            // The template keeps its own copy of the id, so it doesn't depend on the loop or on
            // the list.
            Template model(looks[i], [id = looks[i]](SceneObject& parent) -> SceneObject& {
                return SkyLooks::MakeModel(id, parent);
            });
            SceneObject& card = AddModelPreview(grid, CELL, model).object();
            RectOf(Look::AddNote(card, looks[i]).object()).PlaceAt(BOTTOM_LEFT, {4, 0}, {CELL.x, 18});
        }
    };
    // Pages count from zero inside and from one on the buttons. Seventy looks give three buttons,
    // 64 give two, and an empty list gives none.
    for (size_t page = 0; page * A_PAGE < looks.size(); ++page)
        AddSmallButton(bar, fmt::format("page {}", page + 1), [=] { show(page); });
    show(0);
}

const RegisterScene sky("gallery sky", BuildSky), bodies("gallery bodies", BuildBodies);

}   // namespace

}   // namespace game
