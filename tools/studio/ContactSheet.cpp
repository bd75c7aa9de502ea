/*
 * Draws figures and sprite icons into a grid of captioned cells and returns it as one PNG. The
 * words are first turned into paths, whose number decides how large the grid and its cells are.
 * Each cell then gets a Set of its own, in which the figure is built, posed and shot onto the
 * Paper that all cells share. Changes to a figure have to come before its shot, and they also
 * supply the caption.
 */
#include "studio/ContactSheet.h"

#include "engine/base/Text.h"
#include "engine/figures/Figure.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/CloseUp.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "studio/Set.h"

using namespace engine;

namespace studio {

namespace {

// A word can bring in several figures, and a figure that matches two words is listed twice. Case
// makes no difference.
std::vector<std::string> Choose(std::span<const std::string> words) {
    std::vector<std::string> chosen;
    for (const std::string& word : words) {
        size_t before = chosen.size();
        for (const std::string& path : FigurePaths()) {
            if (ToLower(path).find(ToLower(word)) != std::string::npos) chosen.push_back(path);
        }
        // A sprite counts only if no figure matched the word. The word itself then serves as the
        // path, and DrawCell looks the sprite up again.
        if (chosen.size() == before && !FindSprite(word))
            throw std::runtime_error(fmt::format("no figure has \"{}\" in its path", word));
        if (chosen.size() == before) chosen.push_back(word);
    }
    return chosen;
}

// Each of these functions sets the figure up for the picture with this number, and answers the caption.

std::string ShowSize(Figure& figure, int number) {
    size_t triangles = 0;
    for (MeshRenderer* renderer : figure.object().GetAllInChildren<MeshRenderer>()) {
        // The finest mesh comes first, followed by the chain of coarser ones from the renderer's
        // own mesh. If that mesh is the finest, it is skipped so that it isn't listed twice.
        std::vector sizes{FinestOf(renderer->mesh)};
        for (auto size = renderer->mesh; size; size = size->coarser)
            if (size != sizes.front()) sizes.push_back(size);
        // A number past the end gives the last mesh. The renderer gets a copy without neighbours,
        // so the links between the shared meshes stay intact and no other size can take its place.
        auto only = std::make_shared<Mesh>(*sizes[std::min(size_t(number), sizes.size() - 1)]);
        only->coarser = nullptr;
        only->finer = nullptr;
        triangles += only->indices.size() / 3;
        renderer->mesh = only;
    }
    return fmt::format("{} triangles", triangles);
}

std::string ShowShape(Figure& figure, int number) {
    std::set<std::string> names;
    for (MeshRenderer* renderer : figure.object().GetAllInChildren<MeshRenderer>()) {
        for (const BlendShape& shape : renderer->mesh->blendShapes) names.insert(shape.name);
    }
    // Number 0 is the figure at rest, so 1 stands for the first name in alphabetical order. Past
    // the last name, the figure stays at rest without a caption.
    if (number == 0 || size_t(number) > names.size()) return "";
    const std::string& name = *std::next(names.begin(), number - 1);
    figure.SetBlendShape(name, 100);
    return name;
}

void DrawCell(Paper& paper, const Rect& area, const std::string& path, SheetKind kind, int number) {
    Set set;
    set.isRough = true;
    Figure& figure = *FindModel(path, FindSprite(path)).Make(set.cast).Get<Figure>();
    const BoundingBox& bounds = figure.Bounds();
    Vector3 size = bounds.Size(), middle = bounds.Center();
    // The ground reaches 12% beyond half the diagonal of the footprint: 3 by 4 has a diagonal of 5
    // and gets a radius of 2.8. Tall, thin figures get 0.3 of their height instead. It lies at
    // height 0, or lower if the figure reaches below that.
    set.AddGround(Color::Hex(0x3f6468), std::max(std::hypot(size.x, size.z) * 0.56f, size.y * 0.3f),
                  {middle.x, std::min(bounds.min.y, 0.f), middle.z});
    // Something long is seen more from its side.
    set.view.x = size.z > size.x * 1.5f ? 52 : 30;
    figure.SetPhase(kind == SheetKind::Moving ? float(number) / 4 : 0.1f);

    std::string note;
    if (kind == SheetKind::Sides && number == 1) set.view = {-118, 22};
    if (kind == SheetKind::Moving) figure.SetPace(1), set.view.x += 20;
    if (kind == SheetKind::Sizes) note = ShowSize(figure, number);
    if (kind == SheetKind::Shapes) note = ShowShape(figure, number);
    if (kind == SheetKind::Sides && number == 1) note = fmt::format("{:.2f} x {:.2f} x {:.2f}", size.x, size.y, size.z);

    paper.DrawBackdrop(area, Color::Hex(0x1f3d4a), Color::Hex(0x0a1420));
    set.Shoot(paper, area);
    paper.DrawText(area.min + Vector2(8, 16), number == 0 ? path + "  " + note : note);
}

}   // namespace

std::string DrawContactSheet(std::span<const std::string> words, SheetKind kind) {
    constexpr int WIDTH = 1800, LARGEST_CELL = 600;
    std::vector<std::string> paths = Choose(words);
    int each = kind == SheetKind::Sides ? 2 : kind == SheetKind::Sizes ? 3 : 4, cells = int(paths.size()) * each;
    // Columns come in whole groups, so a figure's cells share a row. Five figures from two sides
    // make 10 cells: sqrt(14) / 2 rounds to 2 groups, thus 4 columns of 450 pixels and 3 rows.
    int columns = each * std::max(int(std::lround(std::sqrt(cells * 1.4) / each)), 1);
    int side = std::min(WIDTH / columns, LARGEST_CELL);
    Paper paper(columns * side, (cells + columns - 1) / columns * side);
    paper.DrawBackdrop(paper.Whole(), Color::Hex(0x0a1420), Color::Hex(0x0a1420));
    for (int i = 0; i < cells; ++i)
        DrawCell(paper, Rect::Of(Vector2(i % columns, i / columns) * float(side), Vector2(float(side))),
                 paths[size_t(i / each)], kind, i % each);
    return paper.Png();
}

}   // namespace studio
