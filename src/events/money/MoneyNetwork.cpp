/*
 * Draws a web of glowing nodes that grows and shrinks with its machine. Init settles the places
 * and lines of all nodes at once, and activeNodeCount then says how many of them count, so adding
 * or removing a node only moves that border. Changes set a flag, and the picture and caption are
 * rebuilt at the end of the frame. Init has to come before the first flash, because there are no
 * places until then.
 */
#include "events/money/MoneyNetwork.h"

#include "engine/base/RandomPlaces.h"
#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "engine/text/TextRenderer.h"
#include "events/money/MachineParts.h"
#include "events/rules/EventRun.h"
#include "text/LocalizedUiText.h"
#include "tree/gardens/pieces/SecretParts.h"

using namespace engine;

namespace game {

BlockchainViz& BlockchainViz::Add(SceneObject& parent, float radius, const Color& color) {
    SceneObject& object = parent.AddChild("network");
    object.Add<SphereCollider>([&](SphereCollider& ball) { ball.radius = radius, ball.isTrigger = true; });
    BlockchainViz& network = object.Add<BlockchainViz>();
    network.radius = radius;
    // Compared with squared distances, so lines join nodes closer than about 0.41 of the radius.
    // For a radius of 0.95 the limit is about 0.153, a distance of 0.39.
    network.minLineSqrMag = 0.17f * radius * radius;
    network.color = color;
    network.picture = &object.Add<ShapeRenderer>();
    network.textMesh = &AddMachineText(object, "counts", {0, radius + 0.4f, 0}, {3, 0.8f}, 0.28f);
    network.textMesh->SetColor(color);
    network.flash = &AddSparks(object, "flash", WHITE, 0, 0);
    network.flash->size = radius * 0.6f, network.flash->lifetime = 0.3f;
    network.flashBloom = &AddSparks(object, "bloom", color, 0, 0);
    network.flashBloom->size = radius, network.flashBloom->lifetime = 0.6f;
    network.flashBloom->color = {{0, color.WithAlpha(0.4f)}, {1, color.WithAlpha(0)}};
    network.flashNoise = &AddSparks(object, "sparks", color, 0, radius);
    // What flashes stays at its node when the next one flashes.
    for (ParticleSystem* light : {network.flash, network.flashBloom, network.flashNoise}) light->isInWorld = true;
    return network;
}

void BlockchainViz::Init() {
    RefreshPositions();
    localization().OnLanguageChanged.Connect(this, [this] { hasChanged = true; });
}

void BlockchainViz::RefreshPositions() {
    auto squared = [](const Vector3& way) { return glm::dot(way, way); };
    positions.resize(MaxNodes);
    for (Vector3& position : positions) position = RandomInBall() * radius;
    // Squared lengths sort in the same order as lengths, so no root is needed.
    std::ranges::stable_sort(positions, {}, squared);
    lines.assign(MaxNodes, {});
    for (size_t node = 2; node < positions.size(); ++node) {
        // A line is stored with its later node only, so it vanishes with that node and can't lead
        // to a hidden one. The direct predecessor is left out: node 5 is compared with 0 to 3, and
        // nodes 0 and 1 have no lines of their own.
        for (size_t earlier = 0; earlier + 1 < node; ++earlier)
            if (squared(positions[node] - positions[earlier]) < minLineSqrMag) lines[node].push_back(earlier);
    }
}

int BlockchainViz::LineCount() const {
    size_t count = 0;
    for (const auto& ofNode : std::span(lines).first(size_t(activeNodeCount))) count += ofNode.size();
    return int(count);
}

void BlockchainViz::AddNode() {
    if (activeNodeCount < MaxNodes) ++activeNodeCount, hasChanged = true;
}

void BlockchainViz::RemoveNode() {
    // The count is lowered first, which makes it the index of the node that goes: from 5 nodes,
    // number 4 sparkles.
    if (activeNodeCount > 0) Sparkle(--activeNodeCount), hasChanged = true;
}

void BlockchainViz::FlashNode() {
    // With all nodes active there is no next place; index 100 would lie past the end of
    // `positions`.
    if (activeNodeCount == MaxNodes) return;
    for (ParticleSystem* light : {flash, flashBloom}) {
        light->object().SetPosition(positions[size_t(activeNodeCount)]);
        light->Emit(1);
    }
    Sparkle(activeNodeCount);
}

void BlockchainViz::Sparkle(int node) {
    flashNoise->object().SetPosition(positions[size_t(node)]);
    flashNoise->Emit(engine::random().Range(4, 8));
}

// What falls is a limit, starting at MaxNodes whatever the present count. A network of 40 nodes
// stays whole until the limit drops below 40, then shrinks with it. Nodes added meanwhile are cut
// back too. A duration of 0 or less leaves the network as it is.
void BlockchainViz::Drain(float duration) {
    if (duration <= 0) return;
    DriveValue(*this, MaxNodes, 0, Duration::Seconds(duration), [this](float most) {
        while (activeNodeCount > int(most)) RemoveNode();
    });
}

void BlockchainViz::OnAfterFrame() {
    // Many changes in one frame cost a single redraw. The flag starts out true, so the first frame
    // draws even without nodes.
    if (std::exchange(hasChanged, false)) Show();
}

void BlockchainViz::Show() {
    const float dot = radius * 0.04f, thread = radius * 0.016f;
    std::vector<Shape> shapes;
    for (size_t node = 0; node < size_t(activeNodeCount); ++node) {
        // Earlier nodes have smaller indices, so both ends of a line are active.
        for (size_t earlier : lines[node]) {
            const LinePoint ends[] = {{positions[node], thread, color}, {positions[earlier], thread, color}};
            AddLine(shapes, ends, {.additive = 0.6f});
        }
        shapes.push_back({.origin = positions[node],
                          .rect = {Vector2(-dot), Vector2(dot)},
                          .glow = color,
                          .radius = dot,
                          .glowWidth = dot * 2});
    }
    picture->SetShapes(std::move(shapes));
    textMesh->object().SetActive(activeNodeCount > 0);
    const LTEData& event = *EventRun::Playing();
    textMesh->SetText(LocalizedUiText::Format(event.OwnId("nodes"), activeNodeCount) + "\n" +
                      LocalizedUiText::Format(event.OwnId("connection"), LineCount()));
}

}   // namespace game
