#pragma once

#include "items/ItemInfo.h"
#include "tree/views/GameView.h"
#include "ui/hud/HudState.h"

namespace game {

class ItemTree;

// A view that shows a tree of items, straight from the front. The player pans and zooms the view, and it moves by
// itself to the tiles that a purchase has brought.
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
    // Something has appeared by itself, and may stand behind the HUD. The view brings it into sight when the mouse
    // rests.
    void ShowNews(const ItemInfo& item) { news = item; }
    // Moves the view until this much around the place lies free of the HUD.
    void BringIntoSight(engine::Vector2 place, engine::Vector2 room) const;
    static bool IsMouseOnTile();   // then the view doesn't move by itself: the player may be about to click

protected:
    bool ActivateAfterCameraPlacement() const override { return true; }
    void PrepareForActivation() override;
    // Where the camera begins when there is no item to show.
    virtual engine::Vector3 FirstPlace() const = 0;

    // However far the player pans, some of the tree stays in sight.
    engine::Vector3 ClampXY(engine::Vector3 place) const override;

    engine::Vector2 SeenSize() const;   // the size of the picture as the view begins, in the tree's units

    // Brings an item into sight if a card or a panel covers it. From so far away that tiles are mere dots, the camera
    // goes to the item.
    void ShowSelected(const ItemInfo* info);

private:
    float FovFor(float height) const;   // the field of view that shows this height of the tree
    float WholeFov() const;
    void GlideTo(const ItemInfo& info);
    engine::Vector3 FreelySeen(const engine::Vector3& place, bool besideCard) const;
    static engine::Routine CenterOnceHudStands(engine::Ref<TreeView> view, engine::Vector3 place);
    // Brings an item into sight. If the player has clicked the item, the view waits until the mouse rests where neither
    // a tile nor the HUD is, so that the next click doesn't hit something else. A tile below its card comes out at
    // once.
    void Follow(const ItemInfo& item, bool withWhatGrew);
    void FollowNow(const ItemInfo& item);
    void KeepInSight(HudState state);
    void GoBackFromList();
    void GoToNextUnlock() const;
    bool IsHandAtWork();
    engine::Vector2 WayToWhatGrewFrom(const ItemInfo& item) const;
    std::vector<engine::Vector2> PlacesAround(const ItemInfo& item) const;
    engine::Vector2 WayIntoSight(std::span<const engine::Vector2> places, engine::Vector2 room) const;
    engine::Vector2 WayIntoSight(engine::Vector2 place, engine::Vector2 room) const;

    ItemTree* tree = nullptr;
    engine::Ref<const ItemInfo> selected;
    bool isNewlySelected = false;
    // What the view is about to bring into sight.
    struct Following {
        engine::Ref<const ItemInfo> item;
        bool withWhatGrew = false;
        engine::Vector3 lookedAt{0};   // where the view was when the item was chosen
        double from = 0;               // in real time: the card has to be there first
        bool isByHand = false;         // the player has clicked the item
        bool makesRoom = false;        // a list has opened, and the item may lie below it
    } following;
    engine::Ref<const ItemInfo> news;   // has appeared, and follows when nothing else does
    // The way that the camera has gone since for the item to stay in sight. The camera goes back when the list closes.
    struct WayAside {
        engine::Vector3 from, to;
    };
    std::optional<WayAside> wayAside;
    engine::Vector2 handPlace{0};   // where the mouse was when it last moved
    double lastTap = -1;            // on the sky, in real time
};

}   // namespace game
