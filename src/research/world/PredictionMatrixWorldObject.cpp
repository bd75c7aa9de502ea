/*
 * Stands the prediction matrix in the engine's view, shows the running research on its rings and
 * shards, and answers a tap with the panel and a tooltip. AddTo builds the parts hidden.
 * CheckUnlock shows them once the tab is unlocked and hands the state of holders and research to
 * shards and rings; it runs on enable and when either changes. Between those calls OnFrame moves
 * the progress of `displayedResearch`, and OnAfterFrame renews the tooltip while the matrix is
 * selected.
 */
#include "research/world/PredictionMatrixWorldObject.h"

#include "core/Constants.h"
#include "core/GameController.h"
#include "engine/physics/Collider.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "research/card/PredictionMatrixCardPresentation.h"
#include "research/panel/PredictionMatrixPanel.h"
#include "research/rules/PredictionMatrixLocalization.h"
#include "research/rules/PredictionMatrixPalette.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "research/world/FutureShardWorldObject.h"
#include "text/LocalizedUiText.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/ItemTree.h"
#include "tree/views/GameViewAscension.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using Definitions = PredictionMatrixResearchDefinitions;
using Manager = PredictionMatrixResearchManager;
using WorldObject = PredictionMatrixWorldObject;

namespace {

constexpr Vector3 PLACE{5.7f, -26.2f, 0};   // the engine's tree leaves room here
constexpr float RADIUS = 1.2f, ORBIT = 1.95f;

Shape Circle(float radius) {
    return {.rect = Rect::Around({0, 0}, Vector2(2 * radius)), .color = CLEAR, .radius = radius};
}

}   // namespace

// Starts from the card for a matrix without research and returns it as it is if none runs.
// Otherwise the icon, ring and explanation are replaced, while title, category and description
// stay.
ItemCard PredictionMatrixTooltipStatus() {
    using namespace LocalizedUiText;
    namespace Texts = PredictionMatrixLocalization;
    ItemCard card{.title = Get("t_prediction_matrix"),
                  .category = Get("a_ascension"),
                  .icon = Definitions::MatrixIcon(),
                  .ring = Color::Hex(0x808b90),
                  .explanation = Get("w_prediction_offline"),
                  .description = Get("w_prediction_matrix_tooltip_desc")};
    auto unit = research().ActiveResearch();
    if (!unit) return card;
    const auto& definition = *Definitions::TryGet(*unit);
    // Both parts are brought to whole seconds before they are added, so the countdown starts from
    // a whole number.
    Duration time = Texts::WholeSeconds(research().GetRemainingTime(*unit)) +
                    Texts::WholeSeconds(research().GetEstimatedTimeToMaximum(*unit, {}));
    auto marked = [](std::string_view text) {
        return Texts::Colored(text, matrixPalette().predictionSpeedHighlightColor);
    };
    card.icon = definition.GetTooltipIcon();
    card.ring = PredictionMatrix::GetHolderDefinition(*unit).SectionColor();
    card.explanation = Format("w_prediction_matrix_active", marked(definition.EffectDescription())) + "\n" +
                       Format("matrix_time_to_max", marked(Texts::FormatCountdown(time)));
    return card;
}

// -- Building the matrix

WorldObject& WorldObject::AddTo(SceneObject& view) {
    BuildScope building;
    SceneObject& object = view.AddChild("matrix object");
    object.SetPosition(PLACE);
    instance = object.Add<WorldObject>([](WorldObject& added) { added.Build(); });
    return *instance;
}

void WorldObject::Build() {
    visualRoot = object().AddChild("visuals");
    // CheckUnlock switches this child and not the component's own object, which has to stay active
    // to follow the unlocking. It also takes the hidden state as the sign that the matrix is new.
    visualRoot->SetActive(false);
    // The radius of 2.35 reaches past the orbit at 1.95, so that a tap on a shard counts as well.
    visualRoot->Add<CircleCollider>().radius = ORBIT + 0.4f;

    Color accent = matrixPalette().MatrixAccent();
    // The lens has a radius of about 1.3 and the selection ring about 1.39, so the ring runs just
    // outside the lens.
    Shape orbit = Circle(ORBIT), lens = Circle(RADIUS * 1.08f), glow = Circle(RADIUS * 1.16f);
    orbit.border = accent.WithAlpha(0.3f);
    lens.color = Color::Hex(0x16304e);
    lens.bottom = Look::NIGHT;
    lens.glow = accent.WithAlpha(0.5f);
    lens.glowWidth = 0.9f;
    glow.border = Look::HIGHLIGHT;
    orbit.borderWidth = glow.borderWidth = 0.04f;
    auto& body = visualRoot->AddChild("lens").Add<ShapeRenderer>();
    body.SetShapes({orbit, lens});
    body.object().SetPosition({0, 0, 0.4f});
    selectedGlow = visualRoot->AddChild("selected");
    selectedGlow->Add<ShapeRenderer>().SetShapes({glow});
    selectedGlow->SetActive(false);

    constexpr float RING = 120;   // in units of its canvas
    SceneObject& face = AddRect(*visualRoot, "face").PlaceAt(CENTER, {0, 0}, Vector2(RING)).object();
    // 2 * 1.2 / 120 = 0.02, so the 120 canvas units of the face span 2.4 units of the world, the
    // diameter of the rings.
    face.SetScale(2 * RADIUS / RING);
    face.Add<Canvas>([](Canvas& canvas) {
        canvas.space = Canvas::Space::World;
        // Leaves taps to the collider behind the rings.
        canvas.takesPointers = false;
    });
    ringPresentation = face.Add<PredictionMatrixCardPresentation>([&](PredictionMatrixCardPresentation& rings) {
        rings.scaleRingsWithOrientation = false;
        rings.AddRings(face, RING);
    });

    // GetShard looks a shard up by its place in this list, and CheckUnlock uses the same number as
    // holder index. The definitions therefore have to come in the order of their indices.
    for (const auto& holder : PredictionMatrix::HolderDefinitions()) {
        SceneObject& shard = shards.emplace_back(FutureShardWorldObject::AddTo(*visualRoot, holder))->object();
        // Holder 0 stands at the top and the others follow clockwise. With five holders, index 1
        // turns by -72 degrees and lands at about (1.85, 0.60), its upper end pointing away from
        // the centre.
        Quaternion turn = glm::angleAxis(
            -2 * std::numbers::pi_v<float> * float(holder.Index()) / PredictionMatrix::HolderCount, Vector3(0, 0, 1));
        shard.SetRotation(turn);
        shard.SetPosition(turn * Vector3(0, ORBIT, 0));
    }
}

void WorldObject::OnCreate() {
    for (Event<>* change : {&Manager::ResearchStateChanged, &PredictionMatrix::HolderStateChanged})
        change->Connect(this, [this] { CheckUnlock(); });
    GameViewAscension::OnInfoChanged.Connect(
        this, [this](ItemInfo* info) { SetSelected(interactable && info && Definitions::TryGet(info->type)); });
}

// -- Following the research

void WorldObject::CheckUnlock() {
    // Changes that arrive while the object is inactive are skipped here; OnEnable catches up on
    // them.
    if (!object().IsActiveInScene()) return;
    // Has to be read before the visuals are switched on below, or the matrix would not count as
    // new and the tree would get no sight of it.
    bool isNew = PredictionMatrix::IsTabUnlocked() && !visualRoot->IsActive();
    if (auto* tree = object().GetInParents<ItemTree>(); tree && isNew) tree->AddSight(PLACE);
    visualRoot->SetActive(PredictionMatrix::IsTabUnlocked());
    if (!visualRoot->IsActive()) return SetSelected(false);
    auto unit = research().ActiveResearch();
    for (int index = 0; index < PredictionMatrix::HolderCount; ++index)
        GetShard(index).SetState(PredictionMatrix::IsHolderClaimed(index), PredictionMatrix::IsShardMaterialized(index),
                                 unit);
    // Stores the new unit and compares the old one with it. Tracking restarts just when the
    // research changes, not when a holder does.
    if (std::exchange(displayedResearch, unit) != unit) ringPresentation->ResetProgressTracking();
    ringPresentation->SetIcon(unit ? Definitions::TryGet(*unit)->GetTooltipIcon() : Definitions::MatrixIcon());
    ringPresentation->SetState(false, unit.has_value(), false);
    nextTooltipRefresh = 0;
}

void WorldObject::OnFrame() {
    if (!visualRoot->IsActive()) return;
    // Uses the unit that CheckUnlock last showed, so that progress of a new research doesn't reach
    // the rings before their tracking is reset.
    auto unit = displayedResearch;
    float progress = unit ? research().GetProgress(*unit) : 0;
    int level = unit ? Manager::GetLevel(*unit) : 0;
    ringPresentation->SetProgress(progress, level, unit ? Manager::GetMaximumLevel(*unit) : 1);
    ringPresentation->SetPredictionImage(unit, progress, level, unit ? Manager::GetPromotionCount(*unit) : 0);
}

// Holder 0 doesn't grow here, nor does a shard that is already materialized. Holder 2, for
// example, does if it isn't materialized and cutscenes aren't skipped.
void WorldObject::CelebrateClaim(int holderIndex) {
    if (!Constants::SkipCutscenes && holderIndex > 0 && !PredictionMatrix::IsShardMaterialized(holderIndex))
        GetShard(holderIndex).PlayMaterialization();
}

// -- The card and the selection

void WorldObject::SetSelected(bool value) {
    selected = value;
    if (selectedGlow) selectedGlow->SetActive(value);
    // Zero lies in the past, so a selected matrix renews its card in the next OnAfterFrame instead
    // of waiting out the interval.
    nextTooltipRefresh = 0;
}

// Puts up a fresh card and plans the next one a quarter of a second later. Without a Hud it
// returns before that, so a selected matrix tries again in the next frame.
void WorldObject::ShowTooltip() {
    constexpr double INTERVAL = 0.25;
    auto* hud = dynamic_cast<Hud*>(ui().hud.Get());
    if (!hud) return;
    hud->engineTooltips->SetOverRideTooltip(PredictionMatrixTooltipStatus());
    // Set just when it differs, so that the repeated refreshes don't set the same info again.
    if (ItemInfo* standIn = &*"item_raw_text"_item; GameViewAscension::CurrentInfo() != standIn)
        GameViewAscension::SetCurrentInfo(standIn);
    // Comes after the change of info, since the handler from OnCreate may clear the selection, and
    // before the next time is set, since SetSelected puts that back to zero.
    SetSelected(true);
    nextTooltipRefresh = clocks().RealTime() + INTERVAL;
}

void WorldObject::OnAfterFrame() {
    if (selected && clocks().RealTime() >= nextTooltipRefresh) ShowTooltip();
}

void WorldObject::OnPointerClick(PointerEvent& event) {
    if (!interactable || !event.IsPrimary() || event.isDragging) return;
    AudioController::getSingleton().PlaySfx("selectAscensionTile"_sound);
    bool isPortrait = UIManager::Orientation() == GameOrientation::Portrait;
    PredictionMatrixPanel::OpenPredictionMatrix(isPortrait ? HudState::Split : HudState::Maximized);
    ShowTooltip();
}

}   // namespace game
