#pragma once

#include "engine/scene/Component.h"
#include "tree/gardens/life/GardenObject.h"

namespace game {

// A row of buildings along its y axis: one for each that the player owns of an item, up to eleven.
class GardenRow final : public engine::Component {
public:
    static constexpr size_t MOST = 11;

    void Init(ItemInfo& setType, GardenObject::Look setLook, float setSpacing);
    void CheckStateOfSystem();

    engine::Ref<ItemInfo> item;
    std::vector<engine::Ref<engine::SceneObject>> objs;

    void OnFixedStep() override { CheckStateOfSystem(); }

private:
    GardenObject::Look look;
    float spacing = 0;
};

// The rows of Mars, side by side along the x axis. The garden lays the landscape flat and scales it.
class GardenLandscape final : public engine::Component {
public:
    std::vector<engine::Ref<GardenRow>> rows;

    engine::SceneObject* GetGoFromType(const ItemInfo& item);   // the first building of the item's row; null for none
    void RefreshView();

    void OnCreate() override { RefreshView(); }

private:
    void InitializeRows();
    GardenRow& InitRow(const char* itemID, const char* model, float offset, float spacing);
};

}   // namespace game
