/*
 * Draws small pills of text and a ring around a node, and throws off short bursts of sparks.
 * SetPills and SetLook keep the new data and mark the renderer as changed only if it differs, and
 * Build later turns that data into shapes. LayOut gives the area of each pill both to Build and to
 * PlaceTaps, so what is drawn and what can be tapped come from one calculation.
 */
#include "tree/nodes/NodeLabels.h"

#include "engine/motion/Tween.h"
#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "engine/render/Shape.h"

using namespace engine;

namespace game {

// Labels lie above the ring. Bursts share the order of the labels.
constexpr int RING_ORDER = 4, LABEL_ORDER = 5;

NodeLabels& NodeLabels::AddTo(SceneObject& parent) {
    return parent.AddChild("labels").Add<NodeLabels>([](NodeLabels& labels) { labels.order = LABEL_ORDER; });
}

void NodeLabels::SetPills(std::vector<Pill> newPills) {
    // Equal pills end here, so callers may pass the same list again and again without causing a
    // rebuild.
    if (pills == newPills) return;
    pills = std::move(newPills);
    MarkChanged();
    if (taps) PlaceTaps();
}

void NodeLabels::TakeTaps() {
    // PlaceTaps clears the patches it finds, so this component takes over a collider that is
    // already on the object.
    taps = &object().GetOrAdd<PatchesCollider>();
    PlaceTaps();
}

// A node shrinks below a finger and then springs back. What is far from its middle moves most, and the finger must not
// lose it.
void NodeLabels::PlaceTaps() {
    // A patch spans the pill as seen at both extremes of the scale. A pill from x = 1 to 2 gets a
    // patch from 1 / 1.15 = 0.87 to 2 / 0.9 = 2.22. Left of the middle the signs turn round, so
    // both quotients are compared at each end.
    constexpr float SMALLEST = 0.9f, LARGEST = 1.15f;
    taps->patches.clear();
    for (size_t i = 0; i < pills.size(); ++i) {
        Rect pill = LayOut(i);
        taps->patches.push_back(
            {glm::min(pill.min / SMALLEST, pill.min / LARGEST), glm::max(pill.max / SMALLEST, pill.max / LARGEST)});
    }
}

Rect NodeLabels::LayOut(size_t index) {
    const Pill& pill = pills[index];
    // The list grows but doesn't shrink, so it may hold more texts than there are pills. It must
    // grow before the reference below is taken, as growing can move the texts.
    texts.resize(std::max(texts.size(), pills.size()));
    TextLayout& text = texts[index];
    text.SetStyle({.size = pill.size,
                   .color = pill.ink,
                   .bold = true,
                   .align = TextAlign::Center,
                   .anchor = TextAnchor::Middle,
                   .wraps = false});
    text.SetText(pill.text);
    float height = pill.size * 1.55f;
    // The pill is at least as wide as it is high, so a single digit sits in a circle. At size 0.33
    // the height is 0.51, and a text 0.1 wide would otherwise get only 0.43.
    return Rect::Around(pill.place, {std::max(text.PreferredSize().x + pill.size, height), height});
}

void NodeLabels::Build(std::vector<Shape>& shapes) {
    for (size_t i = 0; i < pills.size(); ++i) {
        const Pill& pill = pills[i];
        // LayOut must run before the texts are read below: it makes the entry for this pill and
        // sets its words.
        shapes.push_back(
            {.rect = LayOut(i), .color = pill.fill, .border = pill.border, .radius = 99, .borderWidth = 0.03f});
        for (Shape letter : texts[i].Shapes()) {
            letter.origin += Vector3(pill.place, 0);
            shapes.push_back(letter);
        }
    }
}

NodeRing& NodeRing::AddTo(SceneObject& parent) {
    return parent.AddChild("ring").Add<NodeRing>([](NodeRing& ring) { ring.order = RING_ORDER; });
}

void NodeRing::SetLook(const Look& newLook) {
    // The exchange stores the new look and hands back the old one for the comparison.
    if (std::exchange(look, newLook) != newLook) MarkChanged();
}

void NodeRing::Build(std::vector<Shape>& shapes) {
    auto addArc = [&](const Color& color, float start, float degrees) {
        // Parts that are clear or empty add no shape, so one look can serve for a filling ring, a
        // turning mark or both.
        if (color.a <= 0 || degrees <= 0) return;
        shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(look.radius * 2)),
                          .color = CLEAR,
                          .border = color,
                          .radius = 99,
                          .borderWidth = look.width,
                          .effectValues = {0.5f, 0.5f, start, degrees},
                          .effect = degrees < 360 ? ShapeEffect::Arc : ShapeEffect::None});
    };
    addArc(look.track, 0, 360);
    addArc(look.color, 0, 360 * look.fill);
    // Three marks of 55 degrees leave gaps of 65. The remainder keeps the start within one turn: a
    // turn of 300 puts the second mark at 420 - 360 = 60.
    for (float start : {0.f, 120.f, 240.f}) addArc(look.mark, std::fmod(look.turn + start, 360.f), 55);
}

void BurstAt(SceneObject& node, const Color& color, int sparks, float reach, std::optional<Vector3> place) {
    // The burst is a sibling of the node, so it doesn't scale or vanish with it. The node must
    // have a parent, and a given place is in that parent's coordinates.
    SceneObject& burst = node.Parent()->AddChild("burst");
    burst.SetPosition(place.value_or(node.Position()) + Vector3(0, 0, -0.5f));
    burst.Add<ParticleSystem>([&](ParticleSystem& system) {
        system.order = LABEL_ORDER;
        system.rate = 0;
        system.bursts = {{0, sparks}};
        system.loops = false;
        system.source = ParticleStyle::Source::Circle;
        system.extent = Vector3(reach);
        system.speed = {1.5f * reach, 3.5f * reach};
        system.drag = 0.9f;
        system.lifetime = {0.4f, 0.9f};
        system.size = {0.15f, 0.4f};
        system.color = {{0, color}, {1, color.WithAlpha(0)}};
    });
    // Sparks live 0.9 seconds at most, so they have all faded when the burst goes.
    CallLater(burst, 1_s, [&burst] { burst.Destroy(); });
}

}   // namespace game
