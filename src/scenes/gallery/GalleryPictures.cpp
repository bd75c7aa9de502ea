/*
 * Fills a gallery page with the distinct pictures of all registered items, each in a lens above
 * the name of its item. BuildPictures sets up only the list and its grid; the AllPictures
 * component on the grid registers the items and adds the columns when it starts.
 */
#include "engine/pictures/Sprite.h"
#include "items/ItemInfo.h"
#include "items/ItemRegistration.h"
#include "scenes/gallery/Gallery.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

void AddPicture(SceneObject& grid, const ItemInfo& item, const Sprite& picture) {
    SceneObject& column = Look::AddColumn(grid, item.type, 4);
    column.Get<VerticalLayout>()->SetSizes(StackLayout::Sizes::Preferred, StackLayout::Sizes::Preferred);
    column.Get<VerticalLayout>()->SetAlignment(TOP);
    Look::AddLens(column, "lens", &picture, Look::LIFE, 64);
    Label& name = Look::AddNote(column, item.DisplayName());
    // The style is copied, changed and set back, which keeps all the rest of what AddNote chose.
    TextStyle style = name.Style();
    style.align = TextAlign::Center;
    name.SetStyle(style);
}

// Draws them when somebody first looks: there are a thousand.
class AllPictures final : public Component {
public:
    void OnStart() override {
        RegisterItems(SimulationOrigin::MainSimulation);
        // Starting with the sprite for missing pictures keeps out items that fall back on it.
        std::unordered_set<const Sprite*> shown{FindInlineSprite("missing")};   // the log names items without a picture
        for (auto& [id, item] : ItemInfo::items()) {
            const Sprite* picture = item->icon();
            // The insertion succeeds only for a sprite not seen before, so of two items that share
            // an icon, only the first one met gets a column.
            if (picture && shown.insert(picture).second) AddPicture(object(), *item, *picture);
        }
    }
};

}   // namespace

void Gallery::BuildPictures(SceneObject& page) {
    AddPageCanvas(page);
    SceneObject& list = Look::AddList(page, "pictures", 0);
    RectOf(*list.Parent()).Fill({.left = 16, .right = 6, .top = 84});
    SceneObject& grid = AddRect(list, "grid").object();
    grid.Add<GridLayout>().SetCellSize({112, 112});
    grid.Add<AllPictures>();
}

}   // namespace game
