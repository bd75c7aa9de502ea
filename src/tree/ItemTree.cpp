/*
 * Keeps the tiles of one tree, together with an index from a required item to the tiles that need
 * it. When an item changes its state, the index is followed a few steps outwards, and the tiles
 * found there are drawn again with their lines. The list of tiles also serves to find the picture
 * that shows the most of interest, and to show just the tiles near what the camera sees. AddTile
 * fills both list and index, so a tile must have its item by then.
 */
#include "tree/ItemTree.h"

#include "economy/GeneratorPulse.h"
#include "game/GameController.h"
#include "presentation/CameraHandler.h"
#include "tree/NodeBase.h"
#include "tree/SunTile.h"
#include "tree/TileState.h"

using namespace engine;

namespace game {

namespace {

// TileStateOf passes the same 3 to SearchForReqUnlockedTypeUpgrade, so the two should change
// together.
constexpr int FORESIGHT = 3;                // steps from what is owned to what is announced
constexpr float NEAR_ENOUGH_TO_READ = 34;   // units from the lower edge of the picture to the upper

// What the camera shows of the plane that the tree stands in.
Rect SeenArea() {
    const CameraHandler& camera = *GameController::camHandler;
    const Camera& eye = camera.cam();
    float depth = glm::distance(camera.GetRootPosition(), eye.object().WorldPosition());
    return {eye.ScreenToWorld({0, 0, depth}), eye.ScreenToWorld({eye.PictureSize(), depth})};
}

}   // namespace

void ItemTree::OnCreate() {
    NodeBase::OnStateChanged.Connect(this, [this](ItemInfo& item) {
        if (!item.lifeTile || !item.lifeTile->object().IsChildOf(object())) return;
        if (item.lifeTile->IsKnown()) {
            known.min = glm::min(known.min, Vector2(item.position));
            known.max = glm::max(known.max, Vector2(item.position));
        }
        RefreshAfter(item, FORESIGHT);
    });
    GeneratorPulse::OnGenCalcCycleComplete.Connect(this, [this] {
        for (const Ref<NodeBase>& tile : tiles) {
            if (tile && tile->IsActive()) tile->ShowIncome(GeneratorPulse::timePerCycle);
        }
    });
}

void ItemTree::AddTile(NodeBase& tile) {
    tiles.push_back(tile);
    for (const RequiredInfoParam& req : tile.itemInfo->reqInfos()) grownFrom[req.reqInfo.Get()].push_back(tile);
    // Forgetting the last area makes the next HideTilesNotInView go through the tiles even if the
    // camera stands still. Otherwise the new tile would not be shown or hidden until the camera
    // moves.
    seen = {};
}

// What grows out of an item that has changed may be seen now, or be drawn in another way.
void ItemTree::RefreshAfter(const ItemInfo& item, int steps) {
    auto found = grownFrom.find(&item);
    // The count of steps also ends the recursion if requirements form a circle. A tile that is
    // reached by two paths is refreshed twice.
    if (steps == 0 || found == grownFrom.end()) return;
    for (const Ref<NodeBase>& tile : found->second) {
        if (!tile) continue;
        tile->Refresh();
        tile->UpdateConnections();
        RefreshAfter(*tile->itemInfo, steps - 1);
    }
}

std::vector<NodeBase*> ItemTree::WhatNeeds(const ItemInfo& item) const {
    std::vector<NodeBase*> nodes;
    auto found = grownFrom.find(&item);
    if (found == grownFrom.end()) return nodes;
    for (const Ref<NodeBase>& tile : found->second) {
        if (tile) nodes.push_back(tile.Get());
    }
    return nodes;
}

// BestPicture adds these up, so one tile that can be bought (20) outweighs nine owned ones (18).
static int InterestIn(TileState state) {
    switch (state) {
        case TileState::Hidden: return 0;
        case TileState::ToCome:
        case TileState::Complete: return 1;
        case TileState::Owned: return 2;
        case TileState::BehindLevel:
        case TileState::NotYet: return 16;
        case TileState::CanBeBought: return 20;
    }
    return 0;
}

// Tries frames of the given size that have one sight on their left edge and one on their lower
// edge, drops those without the place, and returns the middle of what the best one holds. With
// place (0, 0), size (10, 6), a CanBeBought tile at (8, 0) and a NotYet tile at (-4, 0), the frame
// from (0, 0) counts 20 and the one from (-4, 0) counts 16, so the result is (4, 0).
Vector2 ItemTree::BestPicture(Vector2 place, Vector2 size) const {
    struct Sight {
        Vector2 place;
        int interest;
    };
    // The place is itself a sight, without interest, so at least one frame fits, and with nothing
    // else around the result is the place.
    std::vector<Sight> sights{{place, 0}};
    auto add = [&](Vector2 where, int interest) {
        Vector2 way = glm::abs(where - place);
        if (interest > 0 && way.x <= size.x && way.y <= size.y) sights.push_back({where, interest});
    };
    for (const Ref<NodeBase>& tile : tiles) {
        if (tile && tile->itemInfo) add(Vector2(tile->itemInfo->position), InterestIn(TileStateOf(*tile->itemInfo)));
    }
    if (auto* sun = object().GetInChildren<SunTile>(Inactive::Include)) add(Vector2(sun->object().Position()), 10);

    // The best picture has something at its left edge, and something at its lower one.
    Vector2 middle = place;
    int most = -1;
    for (const Sight& left : sights) {
        for (const Sight& low : sights) {
            Vector2 corner(left.place.x, low.place.y);
            auto isIn = [&](Vector2 where) {
                Vector2 way = where - corner;
                return way.x >= 0 && way.y >= 0 && way.x <= size.x && way.y <= size.y;
            };
            if (!isIn(place)) continue;
            Rect shown{place, place};
            int interest = 0;
            for (const Sight& sight : sights) {
                if (!isIn(sight.place)) continue;
                shown = {glm::min(shown.min, sight.place), glm::max(shown.max, sight.place)};
                interest += sight.interest;
            }
            // Of equal sums the first one found stays. The box of what is shown is no larger than
            // the frame, so a picture of that size around its centre still holds all that was
            // counted.
            if (interest > most) most = interest, middle = shown.Center();
        }
    }
    return middle;
}

NodeBase* ItemTree::Furthest() const {
    NodeBase* furthest = nullptr;
    for (const Ref<NodeBase>& tile : tiles) {
        if (!tile || !tile->itemInfo || !tile->itemInfo->OwnsAnyAmountOf()) continue;
        if (!furthest || tile->itemInfo->position.x > furthest->itemInfo->position.x) furthest = tile.Get();
    }
    return furthest;
}

bool ItemTree::IsObjectOnScreen(const SceneObject& object) {
    if (!GameController::camHandler) return false;
    const Camera& eye = GameController::camHandler->cam();
    Vector3 place = eye.WorldToScreen(object.WorldPosition());
    return place.z > 0 && Rect{eye.PictureSize() * 0.01f, eye.PictureSize() * 0.99f}.Contains(place);
}

bool ItemTree::IsReadable() { return GameController::camHandler && SeenArea().Height() < NEAR_ENOUGH_TO_READ; }

void ItemTree::HideTilesNotInView() {
    if (!GameController::camHandler) return;
    Rect area = SeenArea();
    if (std::exchange(seen, area) == area) return;
    // The margin is a quarter of the height, but at most 8 units: a height of 20 gives 5, one of
    // 40 gives 8.
    Rect reach = area.Grown(std::min(area.Height() * 0.25f, 8.f));
    bool isNear = IsReadable();
    for (const Ref<NodeBase>& tile : tiles) {
        if (!tile) continue;
        bool isVisible = reach.Contains(tile->object().WorldPosition());
        // A tile out of reach keeps its old detail until it comes into reach again.
        if (isVisible) tile->SetDetail(isNear);
        tile->SetNodeVisible(isVisible);
    }
}

}   // namespace game
