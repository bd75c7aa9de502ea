/*
 * Moves, tints and hides the nodes, lines and walls of the chamber during the crash and the
 * rebuilding, and puts back what it recorded of them. CrashNodes keeps the original nodes at the
 * front of its list, each with a spoke of the same index, and the new nodes behind them.
 * CrashWalls sends the old panels out of the picture and lights the new walls. Both work from the
 * places recorded at construction, so a call with the same progress gives the same pose, however
 * often it is made.
 */
#include "chamber/crash/CrashStructure.h"

#include <numeric>

#include "chamber/view/ChamberLine.h"
#include "chamber/view/ChamberSphere.h"
#include "chamber/view/ChamberView.h"
#include "core/GameController.h"
#include "engine/base/Random.h"
#include "engine/motion/Turns.h"
#include "engine/scene/Scene.h"
#include "presentation/effects/materials/OffsetLineTexture.h"
#include "tree/camera/CameraHandler.h"

using namespace engine;

namespace game {

static const PropertyId COLOR("_Color");

MaterialSwap::MaterialSwap(const SceneObject& root) {
    for (MeshRenderer* renderer : root.GetAllInChildren<MeshRenderer>(Inactive::Include))
        originals.emplace_back(renderer, renderer->materials);
}

// A single material replaces the whole list, however many slots there were. The recorded lists
// stay untouched, so one material can follow another without a Restore between them.
void MaterialSwap::Apply(const std::shared_ptr<Material>& material) const {
    for (const auto& [renderer, own] : originals)
        if (renderer) renderer->materials.assign(1, material);
}

void MaterialSwap::Restore() const {
    for (const auto& [renderer, own] : originals)
        if (renderer) renderer->materials = own;
}

// -- Nodes

CrashNodes::Node::Node(GlassNode& glass)
    : node(glass),
      position(glass.object().Position()),
      scale(glass.object().Scale()),
      modelPosition(glass.modelContainer->Position()),
      spiralIn(!glass.modelContainer->IsActive()),
      tint(*glass.modelContainer),
      cubeTint(glass.glassMesh->object()) {
    // The place, the scale and the state of the model are read before this switch, so they are
    // those from before the show.
    glass.SetCinematicPresentation(true);
}

// `litGlass` is a copy, so dimming it leaves the material it came from alone. `white` is shared
// with whoever passed it in, and SetLines changes it for them too.
CrashNodes::CrashNodes(GameViewMapRoom& chamber, std::shared_ptr<Material> white)
    : white(std::move(white)), litGlass(Material::Find("lit glass")->Copy()), lines(chamber.sphere().Lines()) {
    std::span originals = ChamberGlitches::FirstCrashNodeIds();
    for (std::string_view id : originals) {
        GlassNode* glass = chamber.sphere().NodeOfGlitch(id);
        // An id without a node adds neither a node nor a spoke, which keeps the indices of the two
        // lists equal.
        if (!glass) continue;
        nodes.emplace_back(*glass).spiralIn = false;
        spokes.emplace_back(TerminusLine::AddTo(*chamber.glassContainer, fmt::format("Validation link {}", id),
                                                std::array{glass->FloatingPosition(), Vector3(0)}));
        spokes.back()->lr->SetEnabled(false);
    }
    // Nodes below this index are originals and have a spoke; those from it on are new and have
    // none.
    originalCount = int(nodes.size());
    // A new node whose model was inactive at the start comes down in a spiral; the others grow in
    // place.
    for (const Ref<GlassNode>& glass : chamber.sphere().GlassNodes())
        if (std::ranges::count(originals, glass->glitchID) == 0) nodes.emplace_back(*glass);
    for (const Ref<TerminusLine>& line : lines) {
        line->CinematicPresentation = true;
        line->offsetter->SetEnabled(false);   // until the line shows its own state again
    }
    PairOpposites();
}

// The width is a factor on the usual line width, so 1 and 1 give the normal look.
static void Show(LineRenderer& line, float width, float brightness) {
    LineLook look = line.Look();
    look.light = brightness;
    line.SetLook(look);
    line.SetWidth(TerminusLine::lineWidth * width);
}

CrashNodes::~CrashNodes() {
    for (const Ref<TerminusLine>& spoke : spokes)
        if (spoke) spoke->object().Destroy();
    for (const Ref<TerminusLine>& line : lines) {
        if (!line || !line->lr) continue;
        Show(*line->lr, 1, 1);
        line->CinematicPresentation = false;
    }
    // Nodes may have been moved, shrunk or switched off, so all of that is undone before each one
    // leaves its cinematic state.
    for (Node& each : nodes) {
        if (!each.node || world().IsTearingDown()) continue;
        each.node->object().SetPosition(each.position);
        each.node->object().SetScale(each.scale);
        each.node->modelContainer->SetPosition(each.modelPosition);
        each.node->object().SetActive(true);
        each.node->SetCinematicPresentation(false);
    }
}

// Every second pick is the remaining node farthest from the one before it. Four nodes numbered
// around a square give 0, 2, 1, 3. With an odd count the last one stays without a partner.
void CrashNodes::PairOpposites() {
    std::vector<int> remaining(size_t(originalCount), 0);
    std::iota(remaining.begin(), remaining.end(), 0);
    while (!remaining.empty()) {
        auto next = remaining.begin();
        if (diagonalGlitchOrder.size() % 2 == 1) {
            const Vector3& partner = nodes[diagonalGlitchOrder.back()].position;
            next = std::ranges::max_element(remaining, {},
                                            [&](int i) { return glm::distance(nodes[i].position, partner); });
        }
        diagonalGlitchOrder.push_back(*next);
        remaining.erase(next);
    }
}

// `first` is a place in the diagonal order, not a node's index, and has to be even to meet a real
// pair. With five originals, 0 gives two nodes, 4 gives one, and 5 gives none.
std::span<const int> CrashNodes::Pair(int first) const {
    if (first >= originalCount) return {};
    return std::span(diagonalGlitchOrder).subspan(size_t(first), size_t(std::min(2, originalCount - first)));
}

Vector3 CrashNodes::PlaceOf(int index) const { return nodes[index].node->object().WorldPosition(); }

// Only the outer end follows its node; the other end stays at the centre.
void CrashNodes::FollowNodes() const {
    for (int i = 0; i < originalCount; ++i) spokes[i]->lr->SetPoint(0, nodes[i].node->FloatingPosition());
}

// This works for original nodes only, since the others have no spoke.
void CrashNodes::LightNode(int index) {
    nodes[index].cubeTint.Apply(litGlass);
    spokes[index]->lr->SetEnabled(true);
}

void CrashNodes::DistortNodes(int first, float time) {
    for (int i : Pair(first)) {
        auto phase = float(i);
        Vector3 jitter(0.3f * std::sin(47 * time + phase), 0.2f * std::sin(31 * time + phase),
                       0.15f * std::cos(53 * time + phase));
        // The jitter is added to the recorded place and not to the current one, so the model never
        // drifts away. The phase differs by index, so the two of a pair don't shake alike.
        nodes[i].node->modelContainer->SetPosition(nodes[i].modelPosition + jitter);
    }
}

void CrashNodes::BlackoutNodePair(int first) {
    for (int i : Pair(first))
        if (!nodes[i].wireframe)
            nodes[i].wireframe = std::make_unique<FirstCrashVisuals::GardenWireframe>(nodes[i].node->object());
}

void CrashNodes::SetNodeRed(int index) {
    Node& each = nodes[index];
    // The wireframe gives the old looks back when it goes, so it has to go before the red is
    // applied.
    each.wireframe.reset();
    each.node->modelContainer->SetPosition(each.modelPosition);
    for (const MaterialSwap* swap : {&each.tint, &each.cubeTint}) swap->Apply(Material::Find("crash red"));
}

void CrashNodes::ScaleOriginalNode(int index, float scale) {
    nodes[index].node->object().SetScale(nodes[index].scale * scale);
}

void CrashNodes::SetLines(float width, float brightness) {
    // Whatever wears one of these two materials dims along with the lines.
    white->properties.Set(COLOR, WHITE.Times(brightness));
    litGlass->properties.Set("_EmissionColor", Color::Hex(0x2c4456).Times(brightness));
    bool areShown = width > 0 && !nodesHidden;
    for (const Ref<TerminusLine>& line : lines) {
        // A line shows only when the nodes at both its ends are complete. Spokes are merely
        // switched off here, and LightNode is what switches them on.
        line->lr->SetEnabled(areShown && line->a->IsComplete() && line->b->IsComplete());
        Show(*line->lr, width, brightness);
    }
    for (const Ref<TerminusLine>& spoke : spokes) {
        if (!areShown) spoke->lr->SetEnabled(false);
        Show(*spoke->lr, width, brightness);
    }
}

void CrashNodes::HideNodesAndLines() {
    // With this set, SetLines keeps the lines off at any width.
    nodesHidden = true;
    for (Node& each : nodes) each.node->object().SetActive(false);
    SetLines(0, 1);
}

// A node comes down from high above, and circles the chamber once on its way.
Vector3 CrashNodes::NodeArrivalPoint(const Node& node, float progress) {
    // The square makes the node slow down as it arrives. At the start it is 90 above its place, at
    // 1.5 times its distance from the axis. At a progress of 0.5, `away` is 0.25: a quarter turn
    // is left, 22.5 of height, and a distance of 1.125.
    float away = (1 - progress) * (1 - progress);
    Vector3 around = AboutAxis(Y_AXIS, -360 * away) * Vector3(node.position.x, 0, node.position.z) * (1 + away / 2);
    return around + Y_AXIS * (node.position.y + 90 * away);
}

void CrashNodes::PrepareHiddenNodes() {
    for (int i = 0; i < originalCount; ++i) ScaleOriginalNode(i, 0);
    RevealNewNodes(0, 0);
    SetLines(0, 1);
}

// The nodes set off one after the other. Of ten, the first arrives at a progress of 0.625, while
// the last starts at about 0.34 and arrives at 0.96. The lag stays below 0.6, so all have arrived
// at 1.
void CrashNodes::RevealNewNodes(float scaleProgress, float spiralProgress) {
    std::span added = std::span(nodes).subspan(size_t(originalCount));
    for (size_t i = 0; i < added.size(); ++i) {
        const Node& each = added[i];
        float lag = 0.6f * float(i) / float(added.size());
        float arrived = std::clamp((each.spiralIn ? spiralProgress : scaleProgress) * 1.6f - lag, 0.f, 1.f);
        if (each.spiralIn) each.node->object().SetPosition(NodeArrivalPoint(each, arrived));
        else each.node->object().SetScale(each.scale * glm::smoothstep(0.f, 1.f, arrived));
    }
}

// -- Walls

CrashWalls::CrashWalls(GameViewMapRoom& room) : chamber(room), holosphereTint(room.holosphere.Get()) {
    for (auto [row, side] : {std::pair{&room.phase1PanelsUpper, 1.f}, {&room.phase1PanelsLower, -1.f}}) {
        for (const Ref<SceneObject>& panel : *row) {
            panel->SetActive(true);
            // The upper panels leave upwards and the lower ones downwards, each with its own
            // random share of the longest delay.
            panels.push_back(
                {panel, panel->Position(), side, float(engine::random().Value()), PropertyTint(panel.Get())});
        }
    }
    SetPhase2Visible(false);
    SetHardware(0);
}

// Colours and places go back; whether a wall is active stays as it is.
CrashWalls::~CrashWalls() {
    for (const Panel& panel : panels) {
        panel.tint.Restore();
        if (panel.object) panel.object->SetPosition(panel.position);
    }
    phase2FrameTint.Restore();
    holosphereTint.Restore();
}

void CrashWalls::SetPanelColor(int index, const Color& color) const { panels[size_t(index)].tint.Set(COLOR, color); }

// How far something has to rise, or with a side of -1 to sink, until it is out of the picture.
static float WayOutOfSight(const Vector4& sphere, float side) {
    const Camera& camera = GameController::camHandler->cam();
    float half = glm::radians(camera.fieldOfView) / 2;
    // This is the normal of the upper or lower edge plane of the view, pointing into the picture.
    // The depth behind that plane, with the sphere's radius and 5 to spare, is turned into a
    // vertical way. For a level camera with a field of view of 60, a centre 10 inside and a radius
    // of 2 give 17 / 0.87, about 19.6. The lower limit of 0.1 keeps the division sound when the
    // camera looks steeply up or down.
    Vector3 inwards = camera.object().WorldRotation() * Vector3(0, -side * std::cos(half), std::sin(half));
    float depth = glm::dot(inwards, Vector3(sphere) - camera.object().WorldPosition()) + sphere.w + 5;
    return depth / std::max(-inwards.y * side, 0.1f);
}

void CrashWalls::MoveOldPanels(float spread, float exitTime, float exitDuration, float maxDelay) {
    for (Panel& panel : panels) {
        SceneObject& object = *panel.object;
        if (!object.IsActive()) continue;
        // The panel first goes to its spread place without any exit offset, so the way out is
        // measured from there.
        object.SetPosition(panel.position + glm::normalize(panel.position) * 10.f * spread);
        // The distance can only grow, so a panel on its way out isn't pulled back when the camera
        // or the spread changes.
        for (const Renderer* renderer : object.GetAllInChildren<Renderer>())
            panel.exitDistance = std::max(panel.exitDistance, WayOutOfSight(renderer->Extent(), panel.side));
        // With a longest delay of 2, a share of 0.5 and a duration of 4, the panel leaves at 1 and
        // is gone at 5. The time has to reach the duration plus the longest delay for all to be
        // gone for certain.
        float gone = glm::smoothstep(0.f, exitDuration, exitTime - panel.exitDelayFraction * maxDelay);
        object.SetPosition(object.Position() + Y_AXIS * panel.side * panel.exitDistance * gone);
        if (gone >= 1) object.SetActive(false);
    }
}

void CrashWalls::SetPhase2Visible(bool isVisible) const {
    chamber->phase2Frame->SetActive(isVisible);
    chamber->phase2Panels->SetActive(isVisible);
}

void CrashWalls::SetHardware(float progress) {
    chamber->SampleHardwareUpgrade(progress);
    // The remembered fade is applied again after the sample, so it has the last word on the
    // holosphere.
    FadeHolosphere(holosphereProgress);
}

// The holosphere is made of light, so a darker colour makes it fainter.
void CrashWalls::FadeHolosphere(float progress) {
    holosphereProgress = std::clamp(progress, 0.f, 1.f);
    chamber->holosphere->object().SetActive(holosphereProgress > 0);
    holosphereTint.Multiply(COLOR, WHITE.Times(holosphereProgress));
}

// This has to come before LightPhase2Panels, which uses the lights made here. The walls are
// darkened before they are shown, so they don't appear fully lit for a moment.
void CrashWalls::BeginPhase2Lighting() {
    phase2Lights.emplace(*chamber->phase2Panels);
    phase2FrameTint = PropertyTint(chamber->phase2Frame.Get(), chamber->phase2Panels.Get());
    LightPhase2Panels(0);
    SetPhase2Visible(true);
}

void CrashWalls::LightPhase2Panels(float progress) {
    phase2Lights->SetProgress(progress);
    // The frame brightens as a whole while the panels light up piece by piece; at a progress of
    // 0.25 it has 0.16 of its light.
    phase2FrameTint.Multiply(COLOR, WHITE.Times(glm::smoothstep(0.f, 1.f, progress)));
}

}   // namespace game
