#pragma once

#include "items/ItemInfo.h"
#include "tree/views/GameView.h"

namespace game {

class ItemTree;

// A view that shows a tree of items, straight from the front. It is panned and zoomed, and goes after what has grown.
class TreeView : public GameView {
public:
    TreeView();
    void Init() override;
    void Load(ItemInfo* info) override;
    void SetStartPosition(ItemInfo* info) override;
    void SetTargetZoom(float part) override;
    void ModifyViewPosition(engine::Vector2 delta) override;
    float FurthestFov() const override;
    engine::Rect PanArea() const override;
    void OnCreate() override;
    void OnFrame() override;

    ItemTree* Tree() const { return tree; }

protected:
    bool ActivateAfterCameraPlacement() const override { return true; }
    void PrepareForActivation() override;
    // Where it begins when nobody says so.
    virtual engine::Vector3 FirstPlace() const = 0;

    // However far the player pans, some of the tree stays in sight.
    engine::Vector3 ClampXY(engine::Vector3 place) const override;

    engine::Vector2 SeenSize() const;   // of the picture, in the tree's units, as it begins

    // Brings an item out from below cards and panels. Otherwise nothing moves: the next tap shall meet it, too. But a
    // player who taps a star of the whole tree wants to be there.
    void ShowSelected(const ItemInfo* info);

private:
    float FovFor(float height) const;   // that a picture of the tree is so high
    float WholeFov() const;
    void GlideTo(const ItemInfo& info);
    void ShowWhatGrewFrom(const ItemInfo& item);
    engine::Vector2 WayIntoSight(engine::Vector2 place, engine::Vector2 room) const;
    void Follow(engine::Vector2 way);

    ItemTree* tree = nullptr;
    engine::Ref<const ItemInfo> selected;
};

}   // namespace game
