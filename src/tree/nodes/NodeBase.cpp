#include "tree/nodes/NodeBase.h"

#include "engine/motion/Tween.h"
#include "engine/render/Renderer.h"
#include "presentation/audio/AudioController.h"
#include "tree/views/GameViewAscension.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void NodeBase::Init(ItemInfo& item) {
    itemInfo = item;
    item.lifeTile = this;
    if (!item.triggerable_tree) item.triggerable_tree = this;
    FindConnections();
}

namespace {

bool IsOfRealityEngine(const ItemInfo& item) { return item.category == CategoryType::ASCENSION; }

ItemInfo* SelectedBeside(const ItemInfo& item) {
    return IsOfRealityEngine(item) ? GameViewAscension::CurrentInfo() : GameViewTechTree::CurrentInfo();
}

}   // namespace

bool NodeBase::IsCurrentInfo() const { return itemInfo && SelectedBeside(*itemInfo) == itemInfo.Get(); }

void SelectItem(ItemInfo& item) {
    Ref<ItemInfo> before = SelectedBeside(item);
    if (before != &item)
        AudioController::getSingleton().PlaySfx(IsOfRealityEngine(item) ? "selectAscensionTile" : "selectNode");
    if (IsOfRealityEngine(item)) {
        GameViewAscension::SetCurrentInfo(&item);
    } else {
        GameViewTechTree::SetCurrentInfo(&item);
    }
    if (before && before->lifeTile) before->lifeTile->Refresh();
}

void NodeBase::SetAsActiveNode() {
    if (itemInfo) SelectItem(*itemInfo);
}

// -- Lines

void NodeBase::FindConnections() {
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
        bool isSeen =
            line.from && line.from->lifeTile && (line.from->lifeTile->WayHere() >= Way::Open || way >= Way::Open);
        Draw(line, isSeen ? way : Way::Hidden);
    }
}

namespace {

struct LineStyle {
    Color start = CLEAR, end = CLEAR;
    float width = 0.06f;
};

// A bow between two places. It is changing from one style to another, and the new one has come so far from its start.
std::vector<LinePoint> Bow(Vector2 from, Vector2 to, const LineStyle& old, const LineStyle& now, float come) {
    constexpr int PIECES = 24;
    Vector2 way = to - from, bend = (from + to) * 0.5f + Vector2(-way.y, way.x) * 0.12f;
    std::vector<LinePoint> points;
    for (int i = 0; i <= PIECES; ++i) {
        float t = float(i) / PIECES;
        const LineStyle& style = t <= come ? now : old;
        Vector2 place = glm::mix(glm::mix(from, bend, t), glm::mix(bend, to, t), t);
        points.push_back({{place, 0}, style.width, Mix(style.start, style.end, t)});
    }
    return points;
}

}   // namespace

static LineStyle StyleOf(NodeBase::Way way, bool isThick) {
    constexpr Color DIM = Color::Hex(0x4d6577);
    float width = isThick ? 1.4f : 1;
    switch (way) {
        case NodeBase::Way::Hidden: break;
        case NodeBase::Way::ToCome: return {DIM.WithAlpha(0.7f), DIM.WithAlpha(0.12f), 0.06f * width};
        case NodeBase::Way::Open: return {DIM.WithAlpha(0.7f), DIM.WithAlpha(0.6f), 0.06f * width};
        case NodeBase::Way::Alive: return {Look::LIFE.WithAlpha(0.75f), Look::LIFE.WithAlpha(0.75f), 0.09f * width};
    }
    return {};
}

// Lines stand beside the nodes, so that all of them are drawn below every node.
void NodeBase::Draw(Line& line, Way way) {
    Way before = std::exchange(line.shown, way);
    if (before == way) return;
    if (way == Way::Hidden) {
        if (line.renderer) line.renderer->object().SetActive(false);
        return;
    }
    LineStyle old = StyleOf(before, line.isThick), now = StyleOf(way, line.isThick);
    if (!line.renderer) {
        line.renderer =
            object().Parent()->AddChild("line").Add<LineRenderer>([](LineRenderer& renderer) { renderer.order = 1; });
    }
    LineRenderer& renderer = *line.renderer;
    renderer.object().SetActive(true);
    renderer.SetLook(way == Way::Alive ? LineLook{.glow = Look::LIFE.WithAlpha(0.2f), .glowWidth = 0.22f} : LineLook{});
    Vector2 from(line.from->position), to(itemInfo->position);
    renderer.SetPoints(Bow(from, to, old, now, 1));
    // While the player looks, life runs along it.
    if (!object().IsActiveInScene()) return;
    Drive(renderer.object(), 0.55_s, [=, &renderer](float t) { renderer.SetPoints(Bow(from, to, old, now, t)); })
        .Ease(InOutQuad)
        .InRealTime();
}

}   // namespace game
