#include "tree/nodes/ItemTree.h"

#include "core/GameController.h"
#include "presentation/CameraHandler.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/SunTile.h"
#include "tree/nodes/TileState.h"
#include "tree/views/GeneratorPulse.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

constexpr int FORESIGHT = 3;   // steps from what is owned to what is announced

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
    seen = {};
}

// What grows out of an item that has changed may be seen now, or be drawn in another way.
void ItemTree::RefreshAfter(const ItemInfo& item, int steps) {
    auto found = grownFrom.find(&item);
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

namespace {

float InterestIn(const ItemInfo& item) {
    switch (TileStateOf(item)) {
        case TileState::Hidden: return 0;
        case TileState::ToCome:
        case TileState::Complete: return 2;
        case TileState::Owned: return 4;
        case TileState::BehindLevel: return item.MetSimScoreRequirement() ? 60 : 2;
        case TileState::NotYet: return 16;
        case TileState::CanBeBought: return 60;
    }
    return 0;
}

struct Sight {
    Vector2 place;
    float interest;
};

// A little aside, if otherwise something lies over what the player wants to see. Nothing else may get out of sight for
// it.
Vector2 Uncover(Vector2 middle, Vector2 size, std::span<const Sight> sights, std::span<const Rect> covered) {
    constexpr int STEPS = 6;
    constexpr float FURTHEST = 0.2f;   // part of the picture
    constexpr float TILE = 1.7f, EACH_COUNTS = 4;
    Rect picture = Rect::Around({0, 0}, size).Grown(-1);
    auto hidden = [&](Vector2 from) {
        float sum = 0;
        for (const Sight& sight : sights) {
            Vector2 place = sight.place - from;
            auto covers = [&](const Rect& area) { return area.Grown(TILE).Contains(place); };
            bool isSeen = picture.Contains(place) && std::ranges::none_of(covered, covers);
            if (!isSeen && picture.Contains(sight.place - middle)) sum += EACH_COUNTS + sight.interest;
        }
        return sum;
    };
    Vector2 best = middle;
    float least = std::numeric_limits<float>::max();
    for (int x = -STEPS; x <= STEPS; ++x) {
        for (int y = -STEPS; y <= STEPS; ++y) {
            Vector2 way = Vector2(x, y) / float(STEPS);
            float loss = hidden(middle + way * size * FURTHEST) + 12 * glm::dot(way, way);
            if (loss < least) least = loss, best = middle + way * size * FURTHEST;
        }
    }
    return best;
}

}   // namespace

Vector2 ItemTree::BestPicture(Vector2 size, std::span<const Rect> covered) const {
    std::vector<Sight> sights;
    for (const Ref<NodeBase>& tile : tiles) {
        float interest = tile && tile->itemInfo ? InterestIn(*tile->itemInfo) : 0;
        if (interest > 0) sights.push_back({Vector2(tile->itemInfo->position), interest});
    }
    if (auto* sun = object().GetInChildren<SunTile>(Inactive::Include))
        sights.push_back({sun->object().Position(), 10});

    // A picture is worth what it shows, most of all in its middle. From each thing, the search moves to where there is
    // more.
    constexpr int STEPS = 12;
    Vector2 best(0);
    float most = 0;
    for (const Sight& start : sights) {
        Vector2 middle = start.place;
        float worth = 0;
        for (int i = 0; i < STEPS; ++i) {
            Vector2 sum(0);
            float seen = worth = 0;
            for (const Sight& sight : sights) {
                Vector2 way = (sight.place - middle) / (size * 0.5f);
                float nearness = 1 - glm::dot(way, way);
                if (nearness <= 0) continue;
                worth += sight.interest * nearness;
                seen += sight.interest;
                sum += sight.place * sight.interest;
            }
            middle = sum / seen;
        }
        if (worth > most) most = worth, best = middle;
    }
    return Uncover(best, size, sights, covered);
}

Vector2 ItemTree::KeepInSight(Vector2 place, Vector2 reach) const {
    Vector2 way(std::numeric_limits<float>::max());
    for (const Ref<NodeBase>& tile : tiles) {
        if (!tile || !tile->IsKnown()) continue;
        Vector2 there = Vector2(tile->itemInfo->position) - place;
        Vector2 missing = there * (1 - 1 / std::max(glm::length(there / reach), 1.f));
        if (glm::dot(missing, missing) < glm::dot(way, way)) way = missing;
        if (way == Vector2(0)) return place;
    }
    return way.x == std::numeric_limits<float>::max() ? place : place + way;
}

bool ItemTree::IsObjectOnScreen(const SceneObject& object) {
    if (!GameController::camHandler) return false;
    const Camera& eye = GameController::camHandler->cam();
    Vector3 place = eye.WorldToScreen(object.WorldPosition());
    return place.z > 0 && Rect{eye.PictureSize() * 0.01f, eye.PictureSize() * 0.99f}.Contains(place);
}

TileDetail ItemTree::SeenDetail() {
    // In units of the tree, and on the screen in those of the UI.
    constexpr float SIZE_OF_NAMES = 0.35f, LEAST_NAME = 9.5f, SIZE_OF_PICTURES = 1.2f, LEAST_PICTURE = 10;
    if (!GameController::camHandler) return TileDetail::Dot;
    float unit = GameController::camHandler->cam().PictureSize().y / SeenArea().Height() / ui().Canvas().ScaleFactor();
    if (SIZE_OF_NAMES * unit >= LEAST_NAME) return TileDetail::Words;
    return SIZE_OF_PICTURES * unit >= LEAST_PICTURE ? TileDetail::Picture : TileDetail::Dot;
}

void ItemTree::HideTilesNotInView() {
    if (!GameController::camHandler) return;
    Rect area = SeenArea();
    if (std::exchange(seen, area) == area) return;
    Rect reach = area.Grown(std::min(area.Height() * 0.25f, 8.f));
    TileDetail detail = SeenDetail();
    for (const Ref<NodeBase>& tile : tiles) {
        if (!tile) continue;
        bool isVisible = reach.Contains(tile->object().WorldPosition());
        if (isVisible) tile->SetDetail(detail);
        tile->SetNodeVisible(isVisible);
    }
}

}   // namespace game
