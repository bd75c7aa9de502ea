/*
 * Fills rows of Mars buildings from the number of items owned. GardenLandscape creates the rows
 * once, on the first RefreshView, and each GardenRow then tops itself up in every fixed step.
 */
#include "tree/gardens/life/GardenLandscape.h"

#include "engine/base/Log.h"
#include "engine/motion/Turns.h"
#include "engine/scene/SceneObject.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"

using namespace engine;

namespace game {

void GardenRow::Init(ItemInfo& setType, GardenObject::Look setLook, float setSpacing) {
    item = setType;
    look = std::move(setLook);
    spacing = setSpacing;
}

void GardenRow::CheckStateOfSystem() {
    if (!item || std::isinf(item->owned())) return;
    // Buildings are added but never removed, so a falling number leaves the row as it is. Owning
    // 3.7 gives three buildings, as the fourth would need 4.
    while (objs.size() < MOST && double(objs.size() + 1) <= item->owned()) {
        SceneObject& place = object().AddChild("plot");
        place.SetPosition({0, spacing * float(objs.size()), 0});
        // A building in the row is upright and as large as its look says, however the row lies.
        place.SetWorldRotation(Euler({0, 180, 0}));
        // Undoes the scale that the row inherits: in a row of scale 0.05 the plot gets 20.
        place.SetScale(1 / glm::length(Vector3(object().WorldMatrix()[0])));
        GardenObject::Add(place, *item, look);
        objs.emplace_back(place);
    }
}

void GardenLandscape::InitializeRows() {
    rows = {InitRow("m_rover"_id, "model/mars/rover", 0, 20),
            InitRow("m_human_expedition"_id, "model/mars/rocket", 15, 20),
            InitRow("m_settlement"_id, "model/mars/hab", 30, 20),
            InitRow("m_martian_factory"_id, "model/mars/factory", 45, 20),
            InitRow("m_first_city"_id, "model/mars/city", 75, 38)};
}

GardenRow& GardenLandscape::InitRow(const char* itemID, const char* model, float offset, float spacing) {
    constexpr float FILLED = 0.8f;   // a building's size, as a part of the way to the next
    SceneObject& line = object().AddChild(fmt::format("row of {}", itemID));
    line.SetPosition({offset, 0, 0});
    GardenRow& row = line.Add<GardenRow>();
    // As the plots undo the landscape's scale, the size must contain it. At a scale of 0.05, a
    // spacing of 20 becomes 1 and the building 0.8.
    row.Init(ItemInfo::FindItem(itemID), {model, spacing * FILLED * object().Scale().x}, spacing);
    return row;
}

void GardenLandscape::RefreshView() {
    if (rows.empty()) InitializeRows();
    for (const Ref<GardenRow>& row : rows) row->CheckStateOfSystem();
}

SceneObject* GardenLandscape::GetGoFromType(const ItemInfo& item) {
    // Refreshing first creates missing rows and adds buildings just bought, so the caller can get
    // a building before the next fixed step.
    RefreshView();
    for (const Ref<GardenRow>& row : rows) {
        if (row->item == &item) return row->objs.empty() ? nullptr : row->objs.front().Get();
    }
    LogError("Could not find row for item: {}", item.type);
    return nullptr;
}

}   // namespace game
