/*
 * Ties a tree node to its item, routes selection to the view that holds it, and draws the curved
 * lines and light effects around the node. Init builds the list of lines from the item's
 * requirements, but a line gets its renderer when it is first drawn visibly. UpdateConnections
 * then works out each line's state from both ends, and Draw acts where that state has changed.
 * SendLight reads the state that Draw stored, so sparks skip hidden lines. Timed effects here run
 * in real time.
 */
#include "tree/nodes/NodeBase.h"

#include "chamber/view/ChamberView.h"
#include "core/ConstantColors.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/TreeLoadingProfile.h"
#include "engine/base/Clocks.h"
#include "engine/base/Random.h"
#include "engine/motion/Tween.h"
#include "engine/render/Renderer.h"
#include "items/ItemCards.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemSearches.h"
#include "nanobots/rules/AutomationManager.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/FrameTime.h"
#include "tree/views/GameViewAscension.h"
#include "tree/views/GameViewTechTree.h"
#include "tree/views/TreeSky.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void NodeBase::Init(ItemInfo& item) {
    itemInfo = item;
    item.lifeTile = this;
    // An earlier entry stays, so another object can answer for the item in place of its tile.
    if (!item.triggerable_tree) item.triggerable_tree = this;
    // A random place in the noise keeps neighbouring nodes from drifting in step.
    driftPlace = float(engine::random().Range(0.0, 100.0));
    TreeLoadingProfile::Scope scope(TreeLoadingProfile::Connections, item.type);
    FindConnections();
}

namespace {

bool IsOfRealityEngine(const ItemInfo& item) {
    return item.category == CategoryType::ASCENSION || item.type == "a_nano"_id;
}

bool IsInChamber() { return GameController::currentViewID == GameViewID::GARDEN_SIMULACRUM; }

// The order of these tests must match that in SelectItem. Otherwise a selection would be stored in
// one view and looked up in another, and IsCurrentInfo would be wrong.
ItemInfo* SelectedBeside(const ItemInfo& item) {
    if (IsOfRealityEngine(item)) return GameViewAscension::CurrentInfo();
    return IsInChamber() ? GameViewMapRoom::CurrentInfo() : GameViewTechTree::CurrentInfo();
}

}   // namespace

bool NodeBase::IsCurrentInfo() const { return itemInfo && SelectedBeside(*itemInfo) == itemInfo.Get(); }

static SoundId SoundOfSelecting(const ItemInfo& item) {
    if (IsOfRealityEngine(item)) return "selectAscensionTile"_sound;
    // Items that match neither test inside this block go on to the general choice below.
    if (GameScene::IsDinosaurSim()) {
        if (IsEpicCardMetatype(item) || IsPrestigeMetatype(item)) return "selectEpicTile"_sound;
        if (IsRareCardMetatype(item)) return "selectRareTile"_sound;
    }
    return GameScene::IsEventScene() && item.category == CategoryType::UPGRADE ? "glassSelect"_sound
                                                                               : "selectNode"_sound;
}

void SelectItem(ItemInfo& item, SoundId sound) {
    // Read before the setters run, since they replace the selection that decides about the sound
    // and about which tile to refresh.
    Ref<ItemInfo> before = SelectedBeside(item);
    if (before != &item) AudioController::getSingleton().PlaySfx(sound ? sound : SoundOfSelecting(item));
    if (IsOfRealityEngine(item)) {
        GameViewAscension::SetCurrentInfo(&item);
    } else if (IsInChamber()) {
        GameViewMapRoom::SetCurrentInfo(&item);
    } else {
        GameViewTechTree::SetCurrentInfo(&item);
    }
    // This comes after the change, so that the former tile finds itself no longer selected when it
    // reads its state.
    if (before && before->lifeTile) before->lifeTile->Refresh();
}

Color LightOf(const ItemInfo& item) {
    if (!IsOfRealityEngine(item)) return LightAt(item.position);
    return item.baseCost.d > 0 ? Look::METABITS : Look::HIGHLIGHT;
}

void NodeBase::SetAsActiveNode() {
    if (itemInfo) SelectItem(*itemInfo);
}

// -- Lines

void NodeBase::FindConnections() {
    // The list is emptied first, so a second Init doesn't double the lines. Their objects hang on
    // the node's parent and have to be destroyed one by one. A line that was never shown has no
    // renderer.
    for (Line& line : std::exchange(lines, {})) {
        if (line.renderer) line.renderer->object().Destroy();
    }
    // What waits for a later part of the game stands alone.
    constexpr double LAST_LEVEL_WITH_LINES = 6;
    // The limit itself still has lines: a need of 6 passes, a need of 7 leaves the node without
    // any.
    if (std::ranges::any_of(itemInfo->required, [](const Req& req) {
            return req.id == "primary_lock_level"_id && req.need > LAST_LEVEL_WITH_LINES;
        }))
        return;
    for (const RequiredInfoParam& req : itemInfo->reqInfos()) {
        bool isDrawn = req.reqConnectionType == ConnectionType::NORM || req.reqConnectionType == ConnectionType::THICK;
        if (!isDrawn || !req.reqInfo || req.reqInfo->IsErrorItem()) continue;
        // Two requirements may name the same item. The first one that is drawn makes the line and
        // decides whether it is a trunk.
        if (std::ranges::find(lines, req.reqInfo, &Line::from) != lines.end()) continue;
        bool isTrunk = req.reqConnectionType == ConnectionType::THICK || itemInfo->IsGenerator();
        lines.push_back({.from = req.reqInfo, .isTrunk = isTrunk});
    }
}

// Only in the main tree do lines lead on to what is still locked. There they also lead to the ghosts of future shards,
// which stand where the shards' tiles will be.
NodeBase::Way NodeBase::WayOfLines() const {
    Way way = WayHere();
    // Relies on the order of Way: Open, Alive and Automated pass unchanged, as does any state of
    // an unlocked item. What is left is a locked item, hidden or to come, which needs a preview
    // marker to keep its lines.
    if (way > Way::ToCome || !itemInfo->locked()) return way;
    bool isGhost =
        ItemDefs::SpecialBorderItemIDs().contains(itemInfo->type) && !AutomationManager::isAutomationBuyModeOn;
    return (way == Way::ToCome || isGhost) && ShouldShowPreviewMarker(*itemInfo) ? Way::ToCome : Way::Hidden;
}

void NodeBase::UpdateConnections() {
    Way way = WayOfLines();
    for (Line& line : lines) {
        // A line is seen once the player can buy what stands at one of its ends.
        bool isSeen =
            line.from && line.from->lifeTile && (line.from->lifeTile->WayHere() >= Way::Open || way >= Way::Open);
        // If this node is ToCome and the source is Open, the line is drawn as ToCome; if both are
        // ToCome, it is hidden.
        Draw(line, isSeen ? way : Way::Hidden);
    }
}

namespace {

struct LineStyle {
    Color start = CLEAR, end = CLEAR;
    float width = 0.06f;
};

Vector2 AlongBow(Vector2 from, Vector2 to, float part) {
    // The control point lies beside the middle by 0.12 of the distance. From (0,0) to (10,0) it is
    // (5,1.2), and the curve passes through (5,0.6) halfway. Swapping the ends bends the line to
    // the other side.
    Vector2 way = to - from, bend = (from + to) * 0.5f + Vector2(-way.y, way.x) * 0.12f;
    return glm::mix(glm::mix(from, bend, part), glm::mix(bend, to, part), part);
}

// A curved line between two places while it changes its style. The part from the start up to `come`, a fraction of the
// length, has the new style.
std::vector<LinePoint> Bow(Vector2 from, Vector2 to, const LineStyle& old, const LineStyle& now, float come) {
    constexpr int PIECES = 24;
    std::vector<LinePoint> points;
    for (int i = 0; i <= PIECES; ++i) {
        float t = float(i) / PIECES;
        // With `come` at 0.5, points 0 to 12 of the 25 have the new style and 13 to 24 the old
        // one. At 1 all are new.
        const LineStyle& style = t <= come ? now : old;
        points.push_back({{AlongBow(from, to, t), 0}, style.width, Mix(style.start, style.end, t)});
    }
    return points;
}

}   // namespace

// The trunk, on which life goes from one generator to the next, is bright; twigs have the light of their age.
static LineStyle StyleOf(NodeBase::Way way, bool isTrunk, const Color& age) {
    constexpr Color DIM = Color::Hex(0x4d6577);
    float width = isTrunk ? 1.4f : 1;
    switch (way) {
        // Falls to the empty style, whose colours are clear, so a line that appears grows out of
        // nothing.
        case NodeBase::Way::Hidden: break;
        case NodeBase::Way::ToCome: return {DIM.WithAlpha(0.7f), DIM.WithAlpha(0.12f), 0.06f * width};
        case NodeBase::Way::Open: return {DIM.WithAlpha(0.7f), DIM.WithAlpha(0.6f), 0.06f * width};
        case NodeBase::Way::Automated:
            return {Constants::COLOR_AUTOMATION_2, Constants::COLOR_AUTOMATION_3, 0.07f * width};
        case NodeBase::Way::Alive: {
            Color light = isTrunk ? Mix(Look::LIFE, age, 0.2f).WithAlpha(0.75f) : age.WithAlpha(0.4f);
            return {light, light, isTrunk ? 0.1f : 0.06f};
        }
    }
    return {};
}

// Lines stand beside the nodes, so that all of them are drawn below every node, and below the amounts that float by.
void NodeBase::Draw(Line& line, Way way) {
    Way before = std::exchange(line.shown, way);
    // An unchanged state ends here, so repeated updates don't restart a change that is still
    // running.
    if (before == way) return;
    if (way == Way::Hidden) {
        if (line.renderer) line.renderer->object().SetActive(false);
        return;
    }
    Color age = LightOf(*itemInfo);
    LineStyle old = StyleOf(before, line.isTrunk, age), now = StyleOf(way, line.isTrunk, age);
    if (!line.renderer) {
        line.renderer =
            object().Parent()->AddChild("line").Add<LineRenderer>([](LineRenderer& renderer) { renderer.order = 0; });
    }
    LineRenderer& renderer = *line.renderer;
    renderer.object().SetActive(true);
    bool shines = way == Way::Alive && line.isTrunk;
    renderer.SetLook(shines ? LineLook{.glow = age.WithAlpha(0.25f), .glowWidth = 0.26f} : LineLook{});
    Vector2 from(line.from->position), to(itemInfo->position);
    // A change still running would go on writing its own points over the new ones.
    line.changing.Cancel();
    // The finished look is set first, and so is right even when no animation follows.
    renderer.SetPoints(Bow(from, to, old, now, 1));
    // If the player can see the line, the new style runs along it.
    if (!object().IsActiveInScene() || Constants::BORING_MODE) return;
    line.changing = Drive(renderer.object(), 0.4_s, [=, &renderer](float t) {
                        renderer.SetPoints(Bow(from, to, old, now, t));
                    }).InRealTime();
}

bool NodeBase::IsToCelebrate() {
    constexpr double AS_ONE = 0.2;   // purchases within so many seconds are celebrated as one
    if (clocks().RealTime() < quietUntil) return false;
    // Refused calls don't extend the pause. After a purchase at 10.0 s, one at 10.1 is quiet and
    // one at 10.25 is celebrated, so steady buying still shows.
    quietUntil = clocks().RealTime() + AS_ONE;
    return true;
}

void NodeBase::Drift(SceneObject& part, const Vector3& place, bool isAdrift) {
    constexpr float WAY = 0.16f, BACK = 0.1f, ARRIVED = 1e-3f;
    if (isAdrift && !Constants::BORING_MODE) {
        float time = FrameTime::WayInNoise(0.5);
        Vector2 drift(PerlinNoise(time + driftPlace, driftPlace) - 0.5f,
                      PerlinNoise(driftPlace, time - driftPlace) - 0.5f);
        // Noise of about 0 to 1 becomes a shift of up to about 0.16 each way on both axes; depth
        // stays as given.
        part.SetPosition(place + Vector3(drift * 2.f * WAY, 0));
    } else if (part.Position() != place) {
        Vector3 next = glm::mix(part.Position(), place, BACK);
        // Each call covers a tenth of the way left, which alone would never quite arrive. The snap
        // makes the position equal to its place, so later calls do nothing.
        part.SetPosition(glm::distance(next, place) < ARRIVED ? place : next);
    }
}

void NodeBase::SendLight() {
    constexpr int PIECES = 10;
    constexpr float TAIL = 0.45f;   // the length of the spark's tail, as a part of the line
    for (const Line& line : lines) {
        if (!line.from || !line.from->OwnsAnyAmountOf() || line.shown == Way::Hidden) continue;
        SceneObject& spark = object().Parent()->AddChild("spark");
        auto& streak = spark.Add<LineRenderer>([](LineRenderer& renderer) {
            renderer.order = 1;
            renderer.SetLook({.glow = Look::HIGHLIGHT.WithAlpha(0.55f), .glowWidth = 0.45f, .light = 1.5f});
        });
        Drive(spark, 0.55_s,
              [&streak, from = Vector2(line.from->position), to = Vector2(itemInfo->position)](float t) {
                  std::vector<LinePoint> points;
                  for (int i = 0; i <= PIECES; ++i) {
                      // The head runs from 0 to 1.45 and the tail's end from -0.45 to 1. At t =
                      // 0.5 they are at 0.725 and 0.275. Clamping lets the spark emerge from the
                      // source and shrink into the node.
                      float toHead = float(i) / PIECES, part = t * (1 + TAIL) - TAIL * (1 - toHead);
                      Vector2 place = AlongBow(from, to, std::clamp(part, 0.f, 1.f));
                      // Width and opacity both fall to zero at the tail's end.
                      points.push_back({{place, 0}, 0.22f * toHead, Look::LIFE.WithAlpha(toHead)});
                  }
                  streak.SetPoints(std::move(points));
              })
            .InRealTime()
            .Then([&spark] { spark.Destroy(); });
    }
}

}   // namespace game
