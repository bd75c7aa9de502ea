/*
 * Lays out a table of exhibits as a centred grid that fills a fixed area, and supplies the parts
 * that exhibits are made of. The shelf gives each exhibit a scaled stand and calls its build
 * function on an empty child there, so a builder works in its own small space and needn't know the
 * grid. Builders can put a figure or a bead in that space, repeat an action on a timer, or borrow
 * the striped texture, which is made on first use and then shared.
 */
#include "gallery/GalleryShelf.h"

#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "engine/text/TextRenderer.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game::Gallery {

void AddShelf(SceneObject& page, std::span<const Exhibit> exhibits, int columns) {
    constexpr Vector2 ROOM{12.2f, 6.2f}, MIDDLE{0, -0.25f};
    // The division rounds up, so a part row counts as a whole one; `columns` must be above zero.
    // Seven exhibits in 4 columns make 2 rows and cells of 3.05 by 3.1.
    Vector2 counts(columns, (int(exhibits.size()) + columns - 1) / columns), cell = ROOM / counts;
    // The tighter direction decides. For those cells it is the smaller of 1.39 and 1.24.
    float scale = std::min(cell.x / 2.2f, cell.y / 2.5f);
    for (int i = 0; const Exhibit& exhibit : exhibits) {
        Vector2 slot(i % columns, i / columns);
        SceneObject& stand = page.AddChild(exhibit.name);
        // Subtracting half of the last index centres the grid, and the factor of -1 puts the first
        // row on top.
        stand.SetPosition({MIDDLE + (slot - (counts - 1.f) / 2.f) * cell * Vector2(1, -1), 0});
        stand.SetScale(scale);
        SceneObject& name = stand.AddChild("name");
        name.SetPosition({0, -1.2f, 0});
        name.Add<TextRenderer>([&](TextRenderer& text) {
            // Divided by the stand's scale, so names have the same size on every shelf.
            text.SetStyle({.size = 0.125f / scale,
                           .color = Look::NOTE,
                           .align = TextAlign::Center,
                           .anchor = TextAnchor::Middle,
                           .wraps = false});
            text.SetText(exhibit.name);
        });
        exhibit.build(stand.AddChild("place"));
        ++i;
    }
    SceneObject& lamp = page.AddChild("lamp");
    lamp.SetRotation(Euler({35, 30, 0}));
    lamp.Add<Light>([](Light& light) { light.intensity = 0.75f, light.shadowStrength = 0; });
}

SceneObject& AddToy(SceneObject& place, std::string_view path, float size) {
    SceneObject& toy = place.AddChild("toy");
    SceneObject& figure = AddFigure(toy, path);
    figure.Get<Figure>()->FitInto(size);
    figure.SetRotation(Euler({0, 120, 0}));
    // Comes last, because the offset of the middle must be turned and scaled just as the figure
    // was.
    figure.SetPosition(figure.Rotation() * -figure.Get<Figure>()->Bounds().Center() * figure.Scale());
    return toy;
}

SceneObject& AddBead(SceneObject& place, float size) {
    SceneObject& bead = place.AddChild("bead");
    bead.Add<MeshRenderer>([&](MeshRenderer& renderer) {
        renderer.mesh = MakeSphere(size / 2, 10);
        renderer.materials = {Material::Find("painted")};
        renderer.tint = Look::HIGHLIGHT;
    });
    return bead;
}

// Each call sets up the next one after the action has run. While the owner is inactive the action
// is skipped, but the timer goes on, so it resumes when the owner is shown again.
void Every(SceneObject& owner, Duration wait, std::function<void()> action) {
    CallLater(owner, wait, [&owner, wait, action] {
        if (owner.IsActiveInScene()) action();
        Every(owner, wait, action);
    });
}

const std::shared_ptr<const Texture>& Stripes() {
    static const std::shared_ptr<const Texture> stripes = [] {
        constexpr int SIZE = 32;
        auto texture = std::make_shared<Texture>(SIZE, SIZE, PixelFormat::Color);
        texture->repeats = true;
        for (int i = 0; i < SIZE * SIZE; ++i) {
            int x = i % SIZE, y = i / SIZE;
            // The sum x + y makes the stripes diagonal, each 16 pixels wide along a row. The
            // pattern has a period of 32 in both directions, the size of the texture, so copies
            // join without a seam.
            uint32_t pixel = ((x + y) % SIZE < SIZE / 2 ? Look::IDEAS : Look::GLASS).Packed();
            texture->Write(x, y, 1, 1, reinterpret_cast<const uint8_t*>(&pixel));
        }
        return texture;
    }();
    return stripes;
}

}   // namespace game::Gallery
