/*
 * Fills a gallery page with a grid of moving figures and one still picture. BuildFigures goes
 * through the model paths, then through two icons that have only a sprite to make a model from.
 * For each of them AddFigureCard makes a named glass card with a model preview and a component
 * that animates the previewed figure every frame. The last card holds a plain image instead,
 * without that component.
 */
#include "engine/figures/Figure.h"
#include "presentation/figures/IconRenderer.h"
#include "presentation/figures/UIModelPreview.h"
#include "scenes/gallery/Gallery.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr Vector2 CARD{190, 170};

constexpr const char* SHOWN[] = {"model/primordial_soup/cell_eukaryotic",
                                 "model/jellyTree",
                                 "model/fishTree",
                                 "model/insectTree",
                                 "model/bird",
                                 "model/foxTree",
                                 "model/humenTree",
                                 "model/head",
                                 "model/plants/oak",
                                 "model/parthenonTree",
                                 "model/eiffelTree"};

// Lets the figure of its preview walk, and smile if it can.
struct Perform : Component {
    void OnFrame() override {
        Figure& figure = *Get<UIModelPreview>()->RendererInstance()->avatar->Get<Figure>();
        figure.SetPace(1);
        // Swings around 50 between 0 and 100: a sine of 0 gives 50, a sine of 1 gives 100 and a
        // sine of -1 gives 0.
        figure.SetBlendShape("smile", 50 + 50 * float(std::sin(clocks().Time())));
    }
};

SceneObject& AddCard(SceneObject& grid, const std::string& name) {
    SceneObject& card = Look::AddGlass(grid, name, 14).object();
    RectOf(Look::AddNote(card, name).object()).PlaceAt(BOTTOM_LEFT, {12, 6}, {CARD.x - 24, 18});
    return card;
}

void AddFigureCard(SceneObject& grid, const std::string& name, Template model) {
    SceneObject& preview = AddModelPreview(AddCard(grid, name), CARD, std::move(model)).object();
    // The bottom inset leaves a strip for the name that AddCard has put there.
    RectOf(preview).Fill({.top = 4, .bottom = 22});
    preview.Add<Perform>();
}

}   // namespace

void Gallery::BuildFigures(SceneObject& page) {
    SceneObject& grid = AddRect(AddPageCanvas(page), "figures").Fill({30, 30, 90, 30}).object();
    grid.Add<GridLayout>([](GridLayout& layout) { layout.SetCellSize(CARD), layout.SetSpacing(14); });
    // The name is what follows the last slash, so "model/plants/oak" is shown as "oak". Without a
    // slash, rfind gives npos, and npos + 1 wraps to 0, which keeps the whole path.
    for (std::string path : SHOWN) AddFigureCard(grid, path.substr(path.rfind('/') + 1), FindModel(path));
    for (const char* icon : {"sprites/atlases/PrimarySimulation/item_dna", "ui/icons/tree"})
        AddFigureCard(grid, "an icon without a recipe", FindModel("", FindSprite(icon)));

    Image& picture = AddRect(AddCard(grid, "a staged picture"), "picture").Fill({6, 6, 6, 28}).object().Add<Image>();
    picture.SetSprite(FindSprite("gallery/glade"));
    picture.SetFit(ImageFit::Cover);
    picture.SetStyle({.radius = 10});
}

}   // namespace game
