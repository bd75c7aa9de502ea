/*
 * Builds the chamber's glass nodes, keeps their look in step with the missions, and handles
 * cutscene effects and taps. RefreshPresentation asks the progress callback for the state and
 * hands it to ApplyPresentation if it differs from presentedState, the look last applied by a
 * refresh. Effects and cutscene looks go round that path and leave presentedState empty, so that
 * the next permitted refresh draws the node anew. A node that is broken, held by a cutscene or
 * still without its model keeps its look, though its tracked state goes on being updated.
 */
#include "chamber/view/GlassNode.h"

#include "chamber/rules/ChamberShape.h"
#include "chamber/rules/FutureBreach.h"
#include "chamber/semblance/SemblanceCore.h"
#include "chamber/view/ChamberView.h"
#include "core/GameController.h"
#include "engine/base/Random.h"
#include "engine/figures/Figure.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/motion/Movers.h"
#include "presentation/effects/motion/Rotators.h"
#include "presentation/figures/ItemModels.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"

using namespace engine;

namespace game {

using enum TerminusNodeState;

namespace {

// A model fitted into 1.5 rests inside the glass of 1.7. As a ghost it is scaled by 3 to about
// 4.5, and so stands well outside the glass.
constexpr float GLASS_SIZE = 1.7f, MODEL_SIZE = 1.5f, GHOST_SCALE = 3;

float Between(double least, double most) { return float(engine::random().Range(least, most)); }

SceneObject& Spin(SceneObject& object, float speed, Vector3 axis = Y_AXIS) {
    auto& spin = object.Add<RotationAxis>();
    spin.speed = speed;
    spin.axis = axis;
    return object;
}

// A template under the node's own path wins over the item's figure.
Template ModelOf(const ItemInfo& item) {
    std::string path = "model/terminus/" + item.type;
    if (Template::Has(path) || HasFigure(path)) return FindModel(path);
    // An error item takes the fallback figure, so ItemModel is asked only about items that are not
    // errors.
    return item.IsErrorItem() ? FindModel("model/terminus/fallback") : ItemModel(item);
}

// The gold in which a finished item is set. From afar its bars are thinner than a pixel and break into dots, so lines
// run along them.
SceneObject& AddSetting(SceneObject& parent) {
    // The edge lines are made once, at the first call, and serve every setting after that.
    static const std::vector<Shape> edges = [] {
        constexpr float WIDTH = 0.056f;
        constexpr Color GOLD = Color::Hex(0xf4d27a);
        std::vector<Shape> lines;
        ChamberShape::Points corners = ChamberShape::MakeCube(GLASS_SIZE);
        for (auto [a, b] : ChamberShape::CubeEdges(corners))
            AddLine(lines, std::array{LinePoint{corners[a], WIDTH, GOLD}, LinePoint{corners[b], WIDTH, GOLD}}, {});
        return lines;
    }();
    SceneObject& setting = AddFigure(parent, "model/chamber/setting");
    setting.AddChild("edges").Add<ShapeRenderer>().SetShapes(edges);
    return setting;
}

// Plays a burst, which removes itself.
void Burst(SceneObject& node, std::string_view path) { Template::Find(path).Make(node).Destroy(4_s); }

// The function is kept in a registered template long after this call, so it captures its values by
// copy. Its sparks all start at once and live for 2 seconds at most, well within the 4 seconds
// after which Burst destroys the object.
Template::Function BurstOf(Color color, int count, Throw speed) {
    return [=](SceneObject& parent) -> SceneObject& {
        SceneObject& burst = parent.AddChild("burst");
        burst.Add<ParticleSystem>([&](ParticleSystem& sparks) {
            static_cast<ParticleStyle&>(sparks) = {.rate = 0,
                                                   .bursts = {{0, count}},
                                                   .source = ParticleStyle::Source::Shell,
                                                   .speed = speed,
                                                   .lifetime = {0.8f, 2},
                                                   .size = {0.12f, 0.34f},
                                                   .drag = 0.85f,
                                                   .color = {{0, WHITE}, {0.2f, color}, {1, color.WithAlpha(0)}},
                                                   .light = 1.4f,
                                                   .loops = false,
                                                   .isInWorld = false};
        });
        SpriteRenderer& flash = AddHalo(burst, "flash", 9, color);
        Drive(flash, 0.9_s, [&flash, color](float t) { flash.SetColor(color.WithAlpha(1 - t)); }).Ease(OutQuad);
        return burst;
    };
}

// Burst finds these templates by name, so a name changed here must change in its callers, too.
const RegisterTemplate start("NewLifeTerminusStart", BurstOf(Color::Hex(0x4ae1ff), 60, {2, 5})),
    finish("NewLifeTerminusFinish", BurstOf(Color::Hex(0xf9dc6a), 110, {2, 7})),
    reveal("ParticlesBuyProgbar", BurstOf(Color::Hex(0xfff1c4), 140, {2, 6})),
    shatter("TerminusBreakNode", BurstOf(Color::Hex(0xff5a6a), 90, {4, 11}));

}   // namespace

// The ids and holders are filled in while the component is being added, because OnCreate and
// AddModel depend on them.
GlassNode& GlassNode::AddTo(SceneObject& parent, const ChamberGlitches::GlitchRow& row, Progress progress) {
    BuildScope building;
    SceneObject& object = parent.AddChild(fmt::format("TerminusNode({})", row.glitch));
    // The cube's corners lie 0.85 * sqrt(3), or about 1.47, from its centre, so a radius of 1.5
    // just encloses them.
    object.Add<SphereCollider>([](SphereCollider& shell) {
        shell.radius = 1.5f;
        shell.isTrigger = true;
    });
    return object.Add<GlassNode>([&](GlassNode& node) {
        node.glitchID = row.glitch;
        node.itemID = row.item;
        node.statID = row.factoryStat;
        node.chamberProgress = std::move(progress);
        node.cht = object.Add<CameraHandlerTarget>([](CameraHandlerTarget& target) {
            target.followHeight3 = 0;
            // The node applies these settings itself, through Focus and OnPointerClick.
            target.applySettings = CameraHandlerTarget::ApplySettings::ScriptOnly;
            target.showReticule2 = false;
        });
        SceneObject& floater = *(node.floater = object.AddChild("floater"));
        // Random delays, speeds and heights keep the nodes from bobbing in step.
        floater.Add<FloatObject>([](FloatObject& floating) {
            floating.delay = Between(0, 100);
            floating.frequency = Between(0.8, 1.2);
            floating.amplitude = Between(0.2, 0.4);
        });

        // All nodes share this one mesh, so a change to it would show in each of them.
        static const std::shared_ptr<const Mesh> cube = MakeBox(Vector3(GLASS_SIZE));
        node.glassMesh = floater.AddChild("glass").Add<MeshRenderer>();
        node.glassMesh->mesh = cube;
        node.glassMesh->materials = {Material::Find("node glass")};
        node.modelContainer = floater.AddChild("model");
        node.inactiveHolder = AddFigure(floater, "model/chamber/shutters");
        node.undiscoveredHolder = Spin(AddFigure(floater, "model/chamber/seed"), 50, {0.3f, 1, 0.2f});
        node.inProgressHolder = Spin(AddFigure(floater, "model/chamber/scanner"), -35);
        node.completeHolder = AddSetting(floater);
        node.nullHolder = AddFigure(floater, "model/chamber/shard");
    });
}

void GlassNode::OnCreate() {
    // Whenever the current info changes, the node gives up its selection. This is how selecting
    // one node deselects the others.
    GameViewMapRoom::OnInfoChanged.Connect(this, [this](ItemInfo*) { tooltipSelected = false; });
    AddModel();
}

// Reads the figure only when the node is first shown: a chamber that nobody visits reads no item's figure.
void GlassNode::AddModel() {
    model = Spin(modelContainer->AddChild("turning"), 18);
    SceneObject& figure = ModelOf(ItemInfo::FindItem(itemID)).Make(*model);
    if (auto* form = figure.Get<Figure>()) {
        // The fitting must come first, because the shift below uses the resulting scale. With the
        // centre at height 0.5 and a scale of 0.3, the figure moves down by 0.15, so that it turns
        // about its own middle.
        form->FitInto(MODEL_SIZE);
        figure.SetPosition(-form->Bounds().Center() * figure.Scale());
    }
    // Remembers each renderer's material, hidden ones included, since ApplyPresentation swaps it
    // for the ghost and needs it back on completion.
    for (MeshRenderer* renderer : figure.GetAllInChildren<MeshRenderer>(Inactive::Include))
        ownMaterials.emplace_back(renderer, renderer->SharedMaterial());
}

void GlassNode::OnFrame() {
    if (look && origin)
        modelContainer->SetWorldRotation(LookRotation(origin->WorldPosition() - object().WorldPosition()));
}

void GlassNode::OnDisable() {
    // Selection, preview and effect end with the node's activity. Cancelling also empties
    // presentedState, so the refresh in OnEnable draws the look again.
    tooltipSelected = decodePreview = false;
    CancelPresentationEffect();
}

Vector3 GlassNode::FloatingPosition() const {
    // The floater's offset is scaled, then rotated, then added: at height 5 with scale 2 and no
    // rotation, an offset of 0.3 gives 5.6.
    return object().Position() + object().Rotation() * (object().Scale() * floater->Position());
}

// -- The look of the node

TerminusNodeState GlassNode::GetPresentationState() const {
    // The preview lifts an unfinished node to InProgress, but does not take a complete one back.
    return decodePreview && tracked != Complete ? InProgress : tracked;
}

void GlassNode::RefreshPresentation() {
    bool isOnCube = !FutureBreach::IsPostFutureBreach();   // on the cube, nodes are larger
    cht->followCamDist4 = isOnCube ? 15 : 12;
    cht->fov = isOnCube ? 50 : 42;
    cht->spinFov = GameViewMapRoom::FovLimits();
    // Updated before the early return, so that taps and sounds know the new state even while the
    // look has to wait. A running effect refreshes the look itself when it ends.
    tracked = chamberProgress(glitchID);
    if (KeepsItsLook() || presentationEffect.IsRunning() || presentedState == GetPresentationState()) return;
    presentedState = GetPresentationState();
    ApplyPresentation(*presentedState);
    if (tooltipSelected) ShowTooltip();
}

void GlassNode::ApplyPresentation(TerminusNodeState state) {
    // If the glitch has no item, every holder and the model stay hidden, and just the glass
    // remains.
    bool isValid = ItemInfo::FindItemOrNull(glitchID) != nullptr;
    inactiveHolder->SetActive(isValid && state == TerminusNodeState::Inactive);
    // The comparisons here rely on the order of the states: Inactive, Undiscovered, InProgress,
    // Complete. The seed is therefore active for Inactive as well, together with the shutters.
    undiscoveredHolder->SetActive(isValid && state <= Undiscovered);
    inProgressHolder->SetActive(isValid && state == InProgress);
    completeHolder->SetActive(isValid && state == Complete);
    nullHolder->SetActive(false);
    modelContainer->SetActive(isValid && state >= InProgress);
    modelContainer->SetScale(state == Complete ? 1 : GHOST_SCALE);

    // The models of these two nodes are so plump that their ghosts would glare.
    bool isFaint = glitchID == "glitch_fish" || glitchID == "glitch_augemented_human";
    std::shared_ptr<Material> ghost = Material::Find(isFaint ? "faint ghost" : "ghost");
    for (const auto& [renderer, own] : ownMaterials)
        if (renderer) renderer->materials = {state == Complete ? own : ghost};
}

void GlassNode::CancelPresentationEffect() {
    presentationEffect.Cancel();
    // Emptied even if no effect was running, so the next refresh applies the look although the
    // state may be the same.
    presentedState.reset();
}

void GlassNode::BeginPresentationEffect(TerminusNodeState state) {
    if (KeepsItsLook()) return;
    CancelPresentationEffect();
    ApplyPresentation(state);
    // During this effect the item has its real size; the refresh at the end enlarges it to the
    // ghost if the node is in progress.
    if (state == InProgress) modelContainer->SetScale(1);
    presentationEffect = CallLater(*this, 2.7_s, [this, state] {
        // Cleared first, since RefreshPresentation returns early while an effect counts as
        // running.
        presentationEffect = Tween();
        RefreshPresentation();
        Burst(object(), state == InProgress ? "NewLifeTerminusFinish" : "NewLifeTerminusStart");
        AudioController::getSingleton().PlaySfx("terminusUnlock2"_sound);
    });
}

void GlassNode::DecodeEffect() {
    if (KeepsItsLook()) return;
    // An undiscovered node keeps its seed for 2.7 seconds, and then the refresh shows it as in
    // progress because of this flag. It has to survive the cancelling in BeginPresentationEffect,
    // which leaves it alone.
    decodePreview = true;
    BeginPresentationEffect(IsComplete() ? Complete : Undiscovered);
}

void GlassNode::EndDecodePreview() {
    // Without a preview this returns at once, so an effect started for another reason runs on.
    if (!std::exchange(decodePreview, false)) return;
    CancelPresentationEffect();
    RefreshPresentation();
}

// This doesn't stop a running effect, whose end would refresh the node and replace this look.
void GlassNode::SetInProgress() {
    if (!KeepsItsLook()) ApplyPresentation(InProgress);
    presentedState.reset();
}

void GlassNode::SetInactive() {
    if (!KeepsItsLook()) ApplyPresentation(TerminusNodeState::Inactive);
    presentedState.reset();
}

void GlassNode::SetNull() {
    if (!KeepsItsLook()) ShowShard();
    presentedState.reset();
}

void GlassNode::ShowShard() {
    for (const Ref<SceneObject>& holder : {inactiveHolder, undiscoveredHolder, inProgressHolder, completeHolder})
        holder->SetActive(false);
    // The model keeps the scale and materials it had last. BreakNode hides it again, while SetNull
    // leaves it beside the shard.
    modelContainer->SetActive(true);
    nullHolder->SetActive(true);
}

void GlassNode::SetCinematicPresentation(bool active) {
    // Set before the refresh: when a cutscene takes the node, the refresh updates the state and
    // leaves the look; when it lets go, the look is drawn anew.
    isCinematic = active;
    CancelPresentationEffect();
    RefreshPresentation();
}

void GlassNode::BreakNode() {
    if (brokenForCutscene) return;
    decodePreview = false;
    CancelPresentationEffect();
    // Nothing in this class clears the flag, so later refreshes, effects and looks pass the node
    // by.
    brokenForCutscene = true;
    ShowShard();
    modelContainer->SetActive(false);
    Burst(object(), "TerminusBreakNode");

    nullHolder->Add<SphereCollider>().takesPointer = false;
    auto& body = nullHolder->Add<RigidBody>();
    // The push is sideways, up to 10 along x and z, with none upwards. The shard gets a collider
    // and a body of its own, apart from the node's trigger.
    body.AddForce({Between(-10, 10), 0, Between(-10, 10)}, ForceMode::Impulse);
    body.angularVelocity = {Between(-50, 50), Between(-50, 50), Between(-50, 50)};
}

// -- Taps

void GlassNode::Focus(float seconds, bool playSound) const {
    constexpr Vector3 PAST_THE_MIDDLE(20, -55, 0);
    if (!GameController::camHandler) return;
    // The chamber's middle is the origin of the parent's space, so the negated position points
    // inwards. A node at (-5, 0, 0) gives atan2(5, 0) = 90 degrees; with the constant added, the
    // camera has a pitch of 20 and a yaw of 35.
    Vector3 inwards = -object().Position();
    cht->ApplyCamSettings(seconds, playSound);
    GameController::camHandler->SetRotation(PAST_THE_MIDDLE + Y_AXIS * glm::degrees(std::atan2(inwards.x, inwards.z)));
}

void GlassNode::ShowTooltip() {
    // Without an item for the stat, the tooltip falls back on the glitch's own item.
    ItemInfo* stat = ItemInfo::FindItemOrNull(statID);
    GameViewMapRoom::SetCurrentInfo(stat ? stat : &ItemInfo::FindItem(glitchID));
    tooltipSelected = true;   // set only now, since each new selection clears it
}

void GlassNode::PlaySelectSfx() const {
    // Indexed by state, so the order must match the enum, and a new state needs a sound here.
    constexpr SoundId SOUNDS[] = {"glassInactive"_sound, "glassUndiscovered"_sound, "glassInProgress"_sound,
                                  "glassComplete"_sound};
    if (!brokenForCutscene) AudioController::getSingleton().PlaySfx(SOUNDS[size_t(GetPresentationState())]);
}

void GlassNode::OnPointerClick(PointerEvent& event) {
    if (isCinematic || event.isDragging || ChamberGlitches::cutsceneInProgress) return;
    if (deselectOnClick) DoCancelSelectionHelper();
    // A further tap brings the camera near again, but keeps the side from which the player has chosen to look.
    if (tooltipSelected) cht->ApplyCamSettings(-1, false);
    else Focus(-1, false);
    // Must come after the check above, since it sets tooltipSelected; otherwise a first tap would
    // pass for a further one.
    ShowTooltip();
    PlaySelectSfx();
}

}   // namespace game
