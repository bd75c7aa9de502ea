/*
 * Ties a node to its item, makes an item the current one, and draws the lines from the items that
 * a node requires. Init links both ways and collects the lines; UpdateConnections then decides how
 * each is to look, and Draw builds its curve when that look changes. The comparisons with
 * Way::Open depend on the order of the values in Way.
 */
#include "tree/NodeBase.h"

#include "engine/render/Renderer.h"
#include "presentation/audio/AudioController.h"
#include "tree/GameViewTechTree.h"
#include "ui/Look.h"

using namespace engine;

namespace game {

void NodeBase::Init(ItemInfo& item) {
    itemInfo = item;
    item.lifeTile = this;
    // The first node to take the item stays its triggerable one, while lifeTile goes to the
    // latest. FindConnections comes last because it reads itemInfo.
    if (!item.triggerable_tree) item.triggerable_tree = this;
    FindConnections();
}

ItemInfo* NodeBase::GetCurrentInfo() const { return GameViewTechTree::CurrentInfo(); }

void NodeBase::SetAsActiveNode() {
    if (itemInfo) SelectItem(*itemInfo);
}

void SelectItem(ItemInfo& item) {
    Ref<ItemInfo> before = GameViewTechTree::CurrentInfo();
    if (before != &item) AudioController::getSingleton().PlaySfx("selectNode");
    GameViewTechTree::SetCurrentInfo(&item);
    // The tile that was left is refreshed after the current item has changed, so that it no longer
    // finds itself selected. Choosing the same item again makes no sound, but still refreshes its
    // tile.
    if (before && before->lifeTile) before->lifeTile->Refresh();
}

// -- Lines

void NodeBase::FindConnections() {
    // The lines hang on the node's parent, so their objects have to be destroyed one by one before
    // the list is filled anew.
    for (Line& line : std::exchange(lines, {})) {
        if (line.renderer) line.renderer->object().Destroy();
    }
    for (const RequiredInfoParam& req : itemInfo->reqInfos()) {
        bool isDrawn = req.reqConnectionType == ConnectionType::NORM || req.reqConnectionType == ConnectionType::THICK;
        if (isDrawn && req.reqInfo && !req.reqInfo->IsErrorItem()) {
            lines.push_back({.from = req.reqInfo, .isThick = req.reqConnectionType == ConnectionType::THICK});
        }
    }
}

void NodeBase::UpdateConnections() {
    Way way = WayHere();
    for (Line& line : lines) {
        // The line to something that nobody knows of leads nowhere.
        bool isSeen = line.from && line.from->lifeTile && (line.from->lifeTile->WayHere() >= Way::Open || way >= Way::Open);
        Draw(line, isSeen ? way : Way::Hidden);
    }
}

void NodeBase::Draw(Line& line, Way way) {
    // A line is built again only when its way changes; moved items or another thickness alone
    // don't redraw it. A hidden line may have no renderer yet, since that is made when the line is
    // first shown.
    if (std::exchange(line.shown, way) == way) return;
    if (way == Way::Hidden) {
        if (line.renderer) line.renderer->object().SetActive(false);
        return;
    }
    constexpr Color DIM = Color::Hex(0x4d6577);
    bool isAlive = way == Way::Alive;
    Color start = isAlive ? Look::LIFE.WithAlpha(0.75f) : DIM.WithAlpha(0.7f);
    Color end = isAlive ? start : DIM.WithAlpha(way == Way::ToCome ? 0.12f : 0.6f);
    float width = (isAlive ? 0.09f : 0.06f) * (line.isThick ? 1.4f : 1);

    // A bow from what it needs to here. It stands beside the nodes, so that it is drawn below all of them.
    Vector2 from(line.from->position), to(itemInfo->position), way2 = to - from;
    // The middle of the curve lies half as far out as the bend. From (0, 0) to (10, 0) the bend is
    // at (5, 1.2), and the curve passes through (5, 0.6).
    Vector2 bend = (from + to) * 0.5f + Vector2(-way2.y, way2.x) * 0.12f;
    constexpr int PIECES = 20;
    std::vector<LinePoint> points;
    for (int i = 0; i <= PIECES; ++i) {
        float t = float(i) / PIECES;
        points.push_back({{glm::mix(glm::mix(from, bend, t), glm::mix(bend, to, t), t), 0}, width, Mix(start, end, t)});
    }
    if (!line.renderer) {
        line.renderer = object().Parent()->AddChild("line").Add<LineRenderer>([](LineRenderer& renderer) { renderer.order = 1; });
    }
    line.renderer->object().SetActive(true);
    line.renderer->SetPoints(std::move(points));
    line.renderer->SetLook(isAlive ? LineLook{.glow = Look::LIFE.WithAlpha(0.2f), .glowWidth = 0.22f} : LineLook{});
}

}   // namespace game
