/*
 * Builds a row button and fills its first child with an icon and a name.
 */
#include "ui/kit/MenuEntry.h"

#include "ui/kit/Look.h"

using namespace engine;

namespace game {

UIButtonBase& AddMenuEntry(SceneObject& list, const std::string& term, const std::string& icon,
                           std::function<void()> action) {
    UIButtonBase& entry = Look::AddRowButton(list, term, std::move(action));
    SceneObject& row = entry.object().Child(0);
    row.Get<Image>()->SetStyle(Look::RowGlass());
    Look::AddIcon(row, FindSprite(icon), 30, Look::LIFE);
    Label& name = Look::AddName(row, term);
    name.object().name = "name";
    // The name takes the spare width, which pushes whatever is added after it to the row's right
    // end.
    name.object().Add<LayoutElement>().SetFlexible({1, -1});
    return entry;
}

}   // namespace game
