/*
 * Joins the rock in the tree to the player's saved taps and to the sequence that draws it. A touch
 * on the surface reaches TryAdvanceBreach, which has the rules count the tap and moves the figure
 * on only if they accept it. When the count is full, a routine plays the finale, reveals the
 * ghosts step by step and only then records the breach as complete. Restore rebuilds the figure,
 * the ghosts and the counter from the save, and runs whenever the rock has to appear or vanish.
 * The tools at the end set the saved values first and then take the same paths.
 */
#include "chamber/breach/FutureRock.h"

#include "chamber/breach/FutureBreachSequence.h"
#include "chamber/breach/GhostFutureNode.h"
#include "chamber/rules/FutureBreach.h"
#include "chamber/semblance/SemblanceSpeech.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "engine/base/Log.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "engine/text/TextRenderer.h"
#include "items/ItemLiterals.h"
#include "online/guests/TreeGuests.h"
#include "presentation/audio/AudioController.h"
#include "save/SaveSystem.h"
#include "text/Localization.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cinema/StageHold.h"
#include "tree/nodes/NodeBase.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/ActiveInHierarchyManager.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

namespace {

// For the rock, progress is a percentage of the goal, which Restore hands to the sequence.
ItemInfo& Taps() { return *"stat_future_click_progress"_item; }
// The amount owned is the last step of the ghosts that has been shown, from 0 to 3.
ItemInfo& GhostSteps() { return *"stat_future_rock_ghost_reveal_progress"_item; }

// The ghosts show where shards will be. Each gives way to its shard's tile.
ActiveInHierarchyManager& AddGhosts(SceneObject& tree) {
    // The number is the step at which a ghost appears: one at the first, two at the second, two at
    // the third. The highest must not exceed the number of endingNodeDelays, or its ghosts would
    // never be reached.
    constexpr std::pair<std::string_view, int> GHOSTS[] = {{"k_future_space"_id, 1},
                                                           {"k_future_intelligence"_id, 2},
                                                           {"k_future_exploration"_id, 2},
                                                           {"k_future_life"_id, 3},
                                                           {"k_future_earth"_id, 3}};
    SceneObject& all = tree.AddChild("future ghosts");
    return all.Add<ActiveInHierarchyManager>([&](ActiveInHierarchyManager& manager) {
        for (auto [id, step] : GHOSTS) {
            Ref<ItemInfo> shard = ItemInfo::FindItem(id);
            SceneObject& place = AddAt(all, "place", shard->position);
            SceneObject& ghost = place.AddChild(fmt::format("ghost_{}", id));
            ghost.Add<GhostFutureNode>([&](GhostFutureNode& node) { node.itemID = shard->type; });
            // The ghost hangs on its shard and the place around it on the saved step. They are two
            // objects so that neither condition overrides the other.
            ShowWhile(ghost, [shard] { return shard && shard->locked() && !shard->OwnsAnyAmountOf(); });
            manager.instructions.push_back({place, {{GhostSteps().type, double(step)}}});
        }
    });
}

void AddWhatComesBeforeTheRock(SceneObject& tree, Vector2 place) {
    SceneObject& experiment = AddAt(tree, "experiment", place);
    experiment.Add<Future_Breach_1>();
    ShowWhile(experiment, [] {
        return "tech_emergent_technoligy"_item->OwnsAnyAmountOf() && !FutureBreach::IsFutureBreachPt1Finished();
    });
}

// The field of view in which a square of this size is whole, whatever shape the window has.
float FovToSee(float size) {
    const CameraHandler& camera = *GameController::camHandler;
    // Below an aspect of 0.8 the height grows as the window narrows: a size of 12 at an aspect of
    // 0.5 gives 12 / 0.625 = 19.2.
    float height = size / std::min(1.f, camera.cam().Aspect() * 1.25f);
    return glm::degrees(2 * std::atan(height / 2 / camera.CamDistance()));
}

void ShowPopup(const char* body, std::function<void()> next) {
    ui().ShowDecisionPanel({.headerText = "k_future_rock_header",
                            .bodyText = body,
                            .buttonParams = {SemblanceButton("w_ok", Look::MAIN, std::move(next))},
                            .showCloseButton = true,
                            .showRuzizudedPopup = true});
}
void ShowPopup2() { ShowPopup("k_future_rock_body_2", {}); }
void ShowPopup1() { ShowPopup("k_future_rock_body_1", ShowPopup2); }

const RegisterTemplate hit("particle/ClickHitParticle", [](SceneObject& surface) -> SceneObject& {
    SceneObject& chips = surface.AddChild("chips");
    chips.Add<ParticleSystem>([](ParticleSystem& burst) {
        burst.rate = 0;
        burst.bursts = {{0, 10}};
        burst.force = Z_AXIS * 4.f;
        burst.lifetime = 0.8f;
        burst.isInWorld = false;
    });
    return chips;
});

}   // namespace

FutureRock& FutureRock::AddTo(SceneObject& tree) {
    Vector2 place("item_the_future"_item->position);
    AddWhatComesBeforeTheRock(tree, place);
    // The sequence and the rock sit on the site and not on the holder. Restore switches the holder
    // off, and OnFixedStep must go on running to bring it back.
    SceneObject& site = AddAt(tree, "breach", place);
    auto& sequence = site.Add<FutureBreachSequence>();
    // Enabling the rock calls Restore, which needs the holder, both texts, the sequence and the
    // ghosts, so all of them are set here.
    return site.Add<FutureRock>([&](FutureRock& rock) {
        instance = rock;
        rock.holder = site.AddChild("future rock");
        rock.holder->Add<SphereCollider>([](SphereCollider& area) { area.radius = 2.7f; });
        rock.holder->Add<ClickFutureBreach>();
        rock.txtClicks = AddCaption(*rock.holder, {0, -3.75f}, 0.85f, Look::LIFE);
        rock.txtClicks->order = 12;
        rock.info = AddCaption(rock.txtClicks->object(), {0, -0.75f}, 0.36f, Look::TEXT);
        sequence.figure = FutureBreachFigure::Build(*rock.holder, site);
        rock.breachSequence = sequence;
        rock.ghostNodeManager = AddGhosts(tree);
        localization().OnLanguageChanged.Connect(&rock, [&rock] { rock.UpdateCounter(); });
    });
}

// The goal comes from the sequence, so the counter, the counting of taps and the stages can't
// disagree about it.
int FutureRock::ClickGoal() const { return breachSequence->TotalClicks(); }
bool FutureRock::PortalUnlocked() const { return breachSequence->IsComplete(); }

void FutureRock::Restore() {
    breachSequence->Initialize(Taps().progress, FutureBreach::IsFutureBreachPt2Finished());
    holder->SetActive(FutureBreach::DoesRockStand());
    // While the rock stands, triggering the item means tapping the rock; otherwise the item's own
    // tile takes it.
    ItemInfo& future = *"item_the_future"_item;
    if (holder->IsActive()) future.triggerable_tree = this;
    else future.triggerable_tree = future.lifeTile.Get();
    ghostNodeManager->UpdateUnlockedItems();
    UpdateCounter();
}

// The rock appears with a purchase, and testers can open it: this follows both.
void FutureRock::OnFixedStep() {
    // The holder's active state serves as the memory of what was last shown, so the figure is
    // rebuilt only on a change.
    if (holder->IsActive() != FutureBreach::DoesRockStand()) Restore();
}

void FutureRock::UpdateCounter() {
    // The words below hang on this object and vanish with the number.
    txtClicks->object().SetActive(!breachEnding.IsRunning());
    int left = ClickGoal() - FutureBreach::RockTaps(ClickGoal());
    txtClicks->SetText(std::to_string(left));
    info->SetText(localization().Get("rock_taps_left", left));
}

// An accepted verb counts as handled even if the breach is over and the tap changes nothing.
bool FutureRock::TryTriggerItem(int verb, bool) {
    if (!Accepts(verb)) return false;
    TryAdvanceBreach();
    return true;
}

bool FutureRock::TryAdvanceBreach() {
    GameViewTechTree::SetCurrentInfo(&*"item_the_future"_item);
    if (FutureBreach::IsFutureBreachPt2Finished() || breachEnding.IsRunning()) return false;
    if (FutureBreach::TapRock(ClickGoal())) breachSequence->TryAdvance();
    // This looks at the count and not at whether the tap was accepted. So a rock whose taps are
    // all in, but whose ending was never completed, starts it with the next touch; SkipTheRock
    // relies on this.
    if (FutureBreach::RockTaps(ClickGoal()) == ClickGoal()) BeginBreachEnding();
    UpdateCounter();
    return true;
}

// -- The ending

void FutureRock::BeginBreachEnding() {
    std::optional<std::string> error = breachSequence->GetConfigurationError();
    if (error) LogWarning("{}; the future opens without its show", *error);
    // Without a complete figure, with cutscenes off or with the rock out of sight, the future
    // opens at once, so the player is never stuck at a full count.
    if (error || Constants::SkipCutscenes || !IsActive()) return FutureBreach::CompleteFutureBreachPt2();
    // The controller runs the ending, so that it goes on also when the tree is hidden.
    breachEnding = GameController::instance()->StartRoutine(FinishBreachSequence(this));
}

Routine FutureRock::FinishBreachSequence(Ref<FutureRock> rock) {
    constexpr float WHOLE_ROCK = 12, ALL_GHOSTS = 42;
    constexpr Duration SWING = 0.3_s;
    {
        // Both holds last until the closing brace, so they are released before the popup opens.
        StageHold stage;
        HudHold hud = ui().HideHud();   // an open side panel would push the show aside
        GameViewTechTree::SetCurrentInfo(nullptr);
        CameraHandler& camera = *GameController::camHandler;
        // From wherever the player has left it, the camera swings to the Earth of the future and back.
        camera.PanTo("k_future_earth"_item->position, float(SWING.Seconds()));
        camera.ZoomTo(FovToSee(WHOLE_ROCK), 1);
        AudioController::getSingleton().PlaySfx("EntropyBurst"_sound);
        AudioController::getSingleton().PlayBgmInterlude("bgm_future01_breach"_sound);

        FutureBreachFinale& finale = rock->breachSequence->finale;
        // The finale decides when the camera draws back. The view's own field of view is set along
        // with the camera's, so that the two agree afterwards.
        finale.Play([time = rock->breachSequence->settings.endingCameraZoomDuration] {
            GameView& tree = *GameController::CurrentView();
            GameController::camHandler->ZoomTo(tree.fov = FovToSee(ALL_GHOSTS), float(time.Seconds()));
        });
        // This is as long as the first pan, so the way back begins when the camera has arrived.
        co_await engine::RealTime{SWING};
        camera.PanTo(rock->object().WorldPosition(), 1);
        // The second condition lets the routine go on if the finale ends or is stopped before its
        // reveal.
        co_await Until{[&finale] { return finale.HasRevealStarted() || !finale.IsAnimating(); }};
        co_await BreachFutureCR(rock);
        // Recorded only after the ghosts are done: an ending cut short before this leaves the
        // breach open to be played again.
        FutureBreach::CompleteFutureBreachPt2();
    }
    ShowPopup1();
}

Routine FutureRock::BreachFutureCR(Ref<FutureRock> rock) {
    FutureBreachSequence& sequence = *rock->breachSequence;
    int steps = 0;
    for (Duration delay : sequence.settings.endingNodeDelays) {
        co_await engine::RealTime{delay};
        // The step is stored before the update, because the manager's instructions refer to this
        // amount. With the default delays the steps come 0.5, 2.5 and 4 seconds after the start.
        GhostSteps().SetOwned(++steps);
        rock->ghostNodeManager->UpdateUnlockedItems(true);
    }
    // The fade starts only when ghosts and finale are both at rest. It is an animation of the
    // finale too, hence the second wait.
    co_await Until{[&] { return !rock->GhostNodesAreAnimating() && !sequence.finale.IsAnimating(); }};
    sequence.finale.FadeFutureVisuals();
    co_await Until{[&] { return !sequence.finale.IsAnimating(); }};
    co_await engine::RealTime{sequence.settings.endingCompletionDelay};
}

bool FutureRock::GhostNodesAreAnimating() const {
    return std::ranges::any_of(ghostNodeManager->instructions, [](const auto& instruction) {
        const SceneObject& place = *instruction.gameObject;
        // A ghost whose shard is owned is inactive, and a search without inactive children would
        // miss it.
        return IsTweening(place) || place.GetInChildren<GhostFutureNode>(Inactive::Include)->IsRevealing();
    });
}

// -- Skipping and repeating

void FutureRock::SetProgress(double percent) {
    Taps().progress = percent;
    SaveSystem::QueueSaveAtEndOfFrame();
    Restore();
}

// This fills the count without playing the ending.
void FutureRock::SkipTheRock() { SetProgress(100); }

// The ending is stopped first, or it would go on raising the step of the ghosts. Running tweens
// are finished before the objects are reset, so that they can't write over the reset. SetProgress
// comes last because it restores everything from the values cleared here.
void FutureRock::ResetBreachProgress() {
    breachEnding.Stop();
    Taps().SetOwned(0);
    GhostSteps().SetOwned(0);
    FutureBreach::KeepFutureOpen();
    for (const auto& instruction : ghostNodeManager->instructions) FinishTweens(*instruction.gameObject);
    ghostNodeManager->ResetObjects();
    SetProgress(0);
}

// Returns false also when the ending was passed over, as with cutscenes off; the future is then
// open all the same.
bool FutureRock::PlayBreachEnding() {
    if (breachSequence->GetConfigurationError()) return false;
    ResetBreachProgress();
    SkipTheRock();
    TryAdvanceBreach();
    return breachEnding.IsRunning();
}

// Both checks come before the reset, so a wrong number or an incomplete figure costs no progress.
bool FutureRock::JumpToBreachStage(int stageNumber) {
    if (stageNumber < 1 || stageNumber > FutureBreachSequence::StageCount) return false;
    if (breachSequence->GetConfigurationError()) return false;
    ResetBreachProgress();
    if (!breachSequence->TryJumpToStage(stageNumber)) return false;
    // The jump moves the figure without counting taps, so the save is brought level with it: stage
    // 9 of 100 taps gives 41 percent.
    Taps().progress = breachSequence->SavedProgress();
    UpdateCounter();
    return true;
}

// -- The touch

void ClickFutureBreach::OnPointerClick(PointerEvent& event) {
    if (event.IsTap() && !PhotoManager::IsLoaded()) ClickCommon(event.worldPosition, event.worldNormal);
}

void ClickFutureBreach::GamepadClick() {
    auto within = [](double reach) { return float(engine::random().Range(-reach, reach)); };
    // The made-up touch lies in front of the surface and about 3 above its middle, scattered by up
    // to 1 sideways and in height, with a normal that faces along negative Z.
    ClickCommon(object().WorldPosition() + Vector3{within(1), within(1) + 3, within(0.25) - 5.25f}, -Z_AXIS);
}

bool ClickFutureBreach::TryGamepadClickAnyDinoRock() {
    if (activeFutureBreachStates.empty()) return false;
    // The list is in the order of enabling, so the surface enabled longest takes the touch.
    activeFutureBreachStates.front()->GamepadClick();
    return true;
}

// A tap on a surface without a rock is only counted, and throws a few chips.
void ClickFutureBreach::ClickCommon(const Vector3& position, const Vector3& normal) {
    if (auto* rock = object().GetInParents<FutureRock>()) return void(rock->TryAdvanceBreach());
    Taps().progress += 1;
    GameViewTechTree::SetCurrentInfo(&*"item_the_future_anomaly"_item);
    SceneObject& chips = Template::Find("particle/ClickHitParticle").Make(*object().Parent());
    chips.SetWorldPosition(position);
    // The template pushes its chips along Z, which is turned here to point away from the surface.
    chips.SetWorldRotation(LookRotation(normal));
    // The chips live for 0.8 seconds, so the last are gone before their object is.
    chips.Destroy(1_s);
    AudioController::getSingleton().PlaySfx(engine::random().Chance(0.5) ? "rockHit1"_sound : "rockHit2"_sound);
}

}   // namespace game
