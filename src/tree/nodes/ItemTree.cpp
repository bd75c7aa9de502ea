#include "tree/nodes/ItemTree.h"

#include "core/GameController.h"
#include "core/TreeLoadingProfile.h"
#include "text/Localization.h"
#include "tree/camera/CameraHandler.h"
#include "tree/nodes/Landmarks.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/TileFace.h"
#include "tree/nodes/TileState.h"
#include "tree/views/GeneratorPulse.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

constexpr int FORESIGHT = 3;   // how many steps lie between what is owned and what is announced

// The part of the tree's plane that the camera shows.
Rect SeenArea() {
    const CameraHandler& camera = *GameController::camHandler;
    const Camera& eye = camera.cam();
    float depth = glm::distance(camera.GetRootPosition(), eye.object().WorldPosition());
    return {eye.ScreenToWorld({0, 0, depth}), eye.ScreenToWorld({eye.PictureSize(), depth})};
}

// How many units of the tree one unit of the UI covers.
float SeenPixel() {
    return SeenArea().Height() * ui().Canvas().ScaleFactor() / GameController::camHandler->cam().PictureSize().y;
}

}   // namespace

void ItemTree::OnCreate() {
    NodeBase::OnStateChanged.Connect(this, [this](ItemInfo& item) {
        if (!item.lifeTile || !item.lifeTile->object().IsChildOf(object())) return;
        if (item.lifeTile->IsKnown()) {
            known.min = glm::min(known.min, Vector2(item.position));
            known.max = glm::max(known.max, Vector2(item.position));
        }
        if (item.IsGenerator()) seen = {};   // there may be one landmark more, so the tiles are looked at anew
        RefreshAfter(item, FORESIGHT);
    });
    localization().OnLanguageChanged.Connect(this, [this] {
        seen = {};   // landmarks need other room, so the tiles are looked at anew
        for (const Ref<NodeBase>& tile : tiles) {
            if (tile && tile->IsActive()) tile->Refresh();
        }
    });
    GeneratorPulse::OnGenCalcCycleComplete.Connect(this, [this] {
        for (const Ref<NodeBase>& tile : tiles) {
            if (tile && tile->IsActive()) tile->ShowIncome(GeneratorPulse::timePerCycle);
        }
    });
}

void ItemTree::AddTile(NodeBase& tile) {
    const ItemInfo& item = *tile.itemInfo;
    for (const Ref<NodeBase>& other : tiles) {
        if (!other) continue;
        Vector2 way = other->itemInfo->position - item.position;
        if (std::abs(way.x) > NameRoom().oneLine) continue;
        float radius = TileRadius(item), otherRadius = TileRadius(*other->itemInfo);
        tile.nameRoom.MakeWay(radius, way.x, way.y, otherRadius);
        other->nameRoom.MakeWay(otherRadius, -way.x, -way.y, radius);
        tile.sideRoom.MakeWay(radius, way.x, way.y, otherRadius);
        other->sideRoom.MakeWay(otherRadius, -way.x, -way.y, radius);
    }
    tiles.push_back(tile);
    for (const RequiredInfoParam& req : tile.itemInfo->reqInfos()) grownFrom[req.reqInfo.Get()].push_back(tile);
    seen = {};
}

// Nodes that grow out of a changed item may become visible now, or be drawn in another way.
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

NodeBase* ItemTree::GetNextTile() {
    auto suggestable = [this](bool isBought) {
        std::vector<Ref<NodeBase>> found;
        for (const Ref<NodeBase>& tile : tiles) {
            const ItemInfo* item = tile ? tile->itemInfo.Get() : nullptr;
            if (!item || item->locked() || item->OwnsAnyAmountOf() != isBought) continue;
            if (item->category != CategoryType::STORY_EVENT && item->category != CategoryType::GLITCH)
                found.push_back(tile);
        }
        return found;
    };
    auto best = [](const std::vector<Ref<NodeBase>>& among) -> NodeBase* {
        auto generator = std::ranges::find_if(among, [](auto& tile) { return tile->itemInfo->IsGenerator(); });
        return generator != among.end() ? generator->Get() : among.empty() ? nullptr : among.back().Get();
    };
    // A purchase or a reboot since the last call must not lead to a tile that is no longer open.
    std::erase_if(openTiles,
                  [](auto& tile) { return !tile || tile->itemInfo->locked() || tile->itemInfo->OwnsAnyAmountOf(); });
    if (openTiles.empty()) openTiles = suggestable(false);
    if (openTiles.empty()) return best(suggestable(true));
    NodeBase* next = best(openTiles);
    openTiles.erase(openTiles.begin());
    return next;
}

const NodeBase* ItemTree::NearestOpenTile(Vector2 place) const {
    const NodeBase* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const Ref<NodeBase>& tile : tiles) {
        if (!tile || !tile->itemInfo->IsSoldInTree()) continue;
        float distance = glm::distance(Vector2(tile->itemInfo->position), place);
        if (distance < least && !tile->itemInfo->locked()) least = distance, nearest = tile.Get();
    }
    return nearest;
}

void ItemTree::AddSight(Vector2 place) {
    sights.push_back(place);
    known = {glm::min(known.min, place), glm::max(known.max, place)};
}

Vector2 ItemTree::KeepInSight(Vector2 place, Vector2 reach) const {
    Vector2 way(std::numeric_limits<float>::max());
    auto consider = [&](Vector2 sight) {
        Vector2 there = sight - place;
        Vector2 missing = there * (1 - 1 / std::max(glm::length(there / reach), 1.f));
        if (glm::dot(missing, missing) < glm::dot(way, way)) way = missing;
    };
    std::ranges::for_each(sights, consider);
    for (const Ref<NodeBase>& tile : tiles) {
        if (tile && tile->IsKnown()) consider(tile->itemInfo->position);
        if (way == Vector2(0)) return place;
    }
    return way.x == std::numeric_limits<float>::max() ? place : place + way;
}

bool ItemTree::IsObjectOnScreen(const SceneObject& object) {
    if (!GameController::camHandler) return false;
    constexpr float EDGE = 0.01f;   // as a part of the picture, and as a distance from the camera
    const Camera& eye = GameController::camHandler->cam();
    Vector3 place = eye.WorldToScreen(object.WorldPosition());
    Vector2 part = Vector2(place) / eye.PictureSize();
    return place.z > EDGE && std::min(part.x, part.y) > EDGE && std::max(part.x, part.y) < 1 - EDGE;
}

TileDetail ItemTree::SeenDetail() {
    // SIZE_OF_PICTURES is in units of the tree; the others are sizes on the screen, in units of the UI.
    constexpr float LEAST_NAME = 9.5f, SIZE_OF_PICTURES = 1.2f, LEAST_PICTURE = 10;
    if (!GameController::camHandler) return TileDetail::Dot;
    float unit = 1 / SeenPixel();
    if (TileFace::NAME_SIZE * unit >= LEAST_NAME) return TileDetail::Words;
    return SIZE_OF_PICTURES * unit >= LEAST_PICTURE ? TileDetail::Picture : TileDetail::Dot;
}

// The newest generators come first, so that their names get room before all others.
std::unordered_map<const NodeBase*, Landmark> ItemTree::Landmarks(float pixel) {
    std::vector<const NodeBase*> generators;
    for (const Ref<NodeBase>& tile : tiles) {
        if (tile && tile->itemInfo->IsGenerator() && IsOpen(TileStateOf(*tile->itemInfo)))
            generators.push_back(tile.Get());
    }
    std::ranges::sort(generators, std::greater(), [](const NodeBase* tile) { return tile->itemInfo->position.x; });
    std::vector<LandmarkPlace> places;
    for (const NodeBase* tile : generators) {
        const ItemInfo& item = *tile->itemInfo;
        auto [width, isNew] = widthsOfNames.try_emplace(item.DisplayName());
        if (isNew) width->second = TileFace::WidthOfName(width->first);
        places.push_back({Vector2(item.position), TileRadius(item), width->second});
    }
    std::vector<Landmark> arranged = ArrangeLandmarks(places, pixel);
    std::unordered_map<const NodeBase*, Landmark> landmarks;
    for (size_t i = 0; i < generators.size(); ++i) landmarks[generators[i]] = arranged[i];
    return landmarks;
}

void ItemTree::HideTilesNotInView() {
    if (!GameController::camHandler) return;
    Rect area = SeenArea();
    if (std::exchange(seen, area) == area) return;
    sight = {area, GameController::camHandler->cam().PictureSize().y / area.Height()};
    TreeLoadingProfile::Scope scope(TreeLoadingProfile::Cull);
    work.visible = work.changed = 0;
    Rect reach = area.Grown(std::min(area.Height() * 0.25f, 8.f));
    TileDetail detail = SeenDetail();
    std::unordered_map<const NodeBase*, Landmark> landmarks;
    // The scale goes in steps. Otherwise, rounding errors of a camera that only pans would lay out the names anew.
    if (detail != TileDetail::Words) landmarks = Landmarks(std::exp(std::round(std::log(SeenPixel()) * 50) / 50));
    for (const Ref<NodeBase>& tile : tiles) {
        if (!tile) continue;
        bool isVisible = reach.Contains(tile->object().WorldPosition());
        auto landmark = landmarks.find(tile.Get());
        if (isVisible) tile->SetDetail(detail, landmark == landmarks.end() ? Landmark() : landmark->second);
        work.changed += tile->object().IsActive() != isVisible;
        tile->SetNodeVisible(isVisible);
        work.visible += isVisible;
    }
}

std::string ItemTree::DebugGetStats() const {
    return fmt::format("Visible: {} / {}\n#Changed: {}", work.visible, tiles.size(), work.changed);
}

}   // namespace game
