// The figures of all items that have one, as they stand in the lenses of the trees:
//
//     deep-time --scene "gallery lenses" --wait 2 --press "page 2" --wait 2 --shot life.png
//
// The last two pages have the dinosaurs and the Beyond. "clay 2" shows page 2 as it is while nobody owns it.

#include "core/GameScene.h"
#include "engine/canvas/Layout.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "gallery/Gallery.h"
#include "items/ItemInfo.h"
#include "items/ItemRegistration.h"
#include "items/ItemTiles.h"
#include "tree/nodes/ItemTree.h"
#include "tree/nodes/TileFace.h"
#include "tree/nodes/TileFigure.h"
#include "tree/views/TreeSky.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// A page holds 11 * 6 = 66 lenses, so the five pages have 330 places.
constexpr size_t COLUMNS = 11, ROWS = 6, A_PAGE = COLUMNS * ROWS, LENS_PAGES = 5;
constexpr Vector2 CELL(2.8f, 2.7f);

// A progress bar counts in any case. Generators, trophies and glitches count only if they also
// have a tile.
bool HasLens(const ItemInfo& item) {
    bool isLife = item.IsGenerator() || item.category == CategoryType::TROPHY || item.category == CategoryType::GLITCH;
    return item.nodeType == NodeType::PROGRESS_BAR || (isLife && HasTile(item));
}

// Clears the shelf and builds the chosen page anew, counting from the first item each time. A page
// keeps its content only as long as the order of the items stays the same.
void ShowLenses(SceneObject& shelf, size_t page, bool isOwned) {
    for (const auto& lens : shelf.Children()) lens->Destroy();
    size_t number = 0;
    for (auto& [id, item] : ItemInfo::items()) {
        if (!HasLens(*item)) continue;
        SceneObject& lens = shelf.AddChild(id);
        TileFace& face = lens.Add<TileFace>();
        // The count rises only if AddTo succeeds, so items without a figure leave no gaps. The
        // value before the step is compared: the item counted as 66 gives 66 / 66 = 1 and is the
        // first on the second page.
        if (!TileFigure::AddTo(lens, *item) || number++ / A_PAGE != page) {
            lens.Destroy();
            continue;
        }
        // Takes back the step made in the condition above, so that item gets place 0.
        size_t place = (number - 1) % A_PAGE;
        // Centers the grid around 0. Place 13 is column 2 of row 1 and gives (-3, 1.5), which CELL
        // turns into (-8.4, 4.05) before the lens is lowered by 0.5.
        Vector2 cell(float(place % COLUMNS) - (COLUMNS - 1) * 0.5f, (ROWS - 1) * 0.5f - float(place / COLUMNS));
        lens.SetPosition({cell * CELL - Vector2(0, 0.5f), 0});
        face.SetContent({.state = isOwned ? TileState::Owned : TileState::NotYet,
                         .nameSize = 0.28f,
                         .nameRoom = NameRoom{CELL.x, CELL.x},
                         .showsFigure = true,
                         .glass = GlassAt(item->position),
                         .isGenerator = item->IsGenerator(),
                         .name = id,
                         .owned = item->IsGenerator() && item->nodeType != NodeType::PROGRESS_BAR ? "150" : ""});
    }
}

void BuildLenses(Scene& scene) {
    GameScene::SetSimulation(SimulationOrigin::MainSimulation);
    RegisterItems(SimulationOrigin::MainSimulation);
    SceneObject& eye = scene.Add("camera");
    eye.SetPosition({0, 0, -10});
    const Camera& camera = eye.Add<Camera>([](Camera& camera) {
        camera.hasPerspective = false;
        // Half of six and a half rows, 6.5 * 2.7 / 2 = 8.775, which leaves a quarter of a row free
        // above and below.
        camera.halfHeight = (ROWS + 0.5f) * CELL.y / 2;
    });
    float height = 2 * camera.halfHeight;
    // Tells the tree's code what is in sight and how many pixels a unit has: a picture 1080 high
    // gives 1080 / 17.55, about 62. It is set before the first lenses are made.
    ItemTree::sight = {Rect::Around({0, 0}, {height * camera.Aspect(), height}), camera.PictureSize().y / height};

    SceneObject& shelf = scene.Add("lenses");
    SceneObject& bar = Look::AddRow(Gallery::AddPageCanvas(scene.Add("pages")).object(), "pages", 4);
    RectOf(bar).PlaceAt(TOP_RIGHT, {-8, -8}, {900, 26});
    for (size_t page = 0; page < LENS_PAGES; ++page) {
        for (bool isOwned : {true, false}) {
            std::string name = fmt::format("{} {}", isOwned ? "page" : "clay", page + 1);
            // The page and the flag are copied because they are gone after the loop, while the
            // shelf belongs to the scene and can be kept by reference.
            auto show = [&shelf, page, isOwned] { ShowLenses(shelf, page, isOwned); };
            Look::AddNote(Look::AddRowButton(bar, name, show).object(), name);
        }
    }
    ShowLenses(shelf, 0, true);
}

const RegisterScene lenses("gallery lenses", BuildLenses);

}   // namespace

}   // namespace game
