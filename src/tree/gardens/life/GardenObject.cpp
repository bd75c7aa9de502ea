/*
 * Gives a garden inhabitant its figure, its entrance and its reaction to selection. An object with
 * a look gets its model from Dress, either in time through DressInTime or at once when GrowIn,
 * DissolveIn or Select needs it. The model hangs below the body, which carries the scale for
 * growing and bouncing, while the collider sits on the object itself. One object at most is
 * selected in the whole game: Select first undoes the previous selection through Deselect, then
 * starts animation, sound and listeners.
 */
#include "tree/gardens/life/GardenObject.h"

#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/sound/AudioSource.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "presentation/audio/SfxInfo.h"
#include "presentation/effects/materials/Dissolve.h"
#include "presentation/figures/ItemModels.h"
#include "social/cosmetics/Cosmetics.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/buttons/CivOverlay.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/SpawnOnPlanet.h"
#include "tree/gardens/loading/LoadingFrameBudget.h"
#include "tree/views/GameViewTechTree.h"

using namespace engine;

namespace game {

GardenObject& GardenObject::Add(SceneObject& parent, ItemInfo& item, Look look) {
    SceneObject& object = parent.AddChild(item.type);
    SceneObject& body = object.AddChild("body");
    object.Add<CameraHandlerTarget>([&](CameraHandlerTarget& target) {
        target.overrideTarget = body;
        // The camera keeps its distance by size: a size of 1 gives a distance of 4.1 and a height
        // of about 1.72.
        target.followCamDist4 = 1.5f + look.size * 2.6f;
        target.followHeight3 = target.followCamDist4 * 0.42f;
        target.fov = 40;
        target.overlayRadiusScalar = 1.2f;
    });
    GardenObject& life = object.Add<GardenObject>([&](GardenObject& added) {
        added.item = item;
        // Moving the look empties it, so the camera target above has to read the size first.
        added.look = std::move(look);
    });
    AddCosmeticOf(item.type, object);
    return life;
}

void GardenObject::InitItemInfo() {
    // An item set beforehand wins, then the override, then the item of the manager around this
    // object. With none of them it stays null.
    if (item) return;
    auto* manager = object().GetInParents<GameStateManager>(Inactive::Include);
    if (!overrideItemID.empty()) item = ItemInfo::FindItem(overrideItemID);
    else if (manager) item = ItemInfo::FindItem(manager->itemID);
}

void GardenObject::OnCreate() {
    if (!audioSource) audioSource = object().GetInChildren<AudioSource>(Inactive::Include);
    if (!audioSource) return;
    AudioController::getSingleton().RouteSfxSource(audioSource.Get());
    // The source stays off until PlaySelectSound switches it on; Deselect switches it off again.
    if (!alwaysPlayAudio) audioSource->SetEnabled(false);
}

void GardenObject::OnEnable() {
    if (LacksFigure()) StartRoutine(DressInTime());
    if (animator && !boolString.empty()) animator->SetBool(boolString, true);
}

void GardenObject::OnStart() {
    if (animator) {
        animator->SetEnabled(true);
        // Without a fixed offset, equal animals start at random points and don't move in step.
        animator->SetFloat("offset", animOffset > 0 ? animOffset : float(engine::random().Value()));
        animator->speed =
            overrideAnimSpeed > 0 ? overrideAnimSpeed : float(engine::random().Range(minAnimSpeed, maxAnimSpeed));
    }
    InitItemInfo();
    if (!useCivOverlay) return;
    if (CivOverlayController::instance) CivOverlayController::instance->GetGeneratorOverlay(*this);
    else LogWarning("No civ overlay, aborting");
}

CameraHandlerTarget& GardenObject::CamHandlerTarget() const {
    if (auto* target = object().GetInChildren<CameraHandlerTarget>(Inactive::Include)) return *target;
    return object().Add<CameraHandlerTarget>([](CameraHandlerTarget& plain) {
        plain.followCamDist4 = SpawnOnPlanet::defaultFollowDist;
        plain.followHeight3 = SpawnOnPlanet::defaultFollowViewHeight;
        plain.applySettings = CameraHandlerTarget::ApplySettings::ScriptOnly;
    });
}

Color GardenObject::CalculateOverlayColor() {
    const auto* orbit = object().Parent() ? object().Parent()->Get<OrbitTint>() : nullptr;
    // White stands for no colour of its own. The orbit's tint is stored, so later calls return it
    // without asking again.
    if (orbit && overlayColor == WHITE) overlayColor = orbit->TintColor().WithAlpha(1);
    return overlayColor;
}

// -- The object's figure

std::string GardenObject::ModelPath() const {
    if (!look || !item) return "";
    // A worn skin goes before the model of the look, and that before the item's usual model.
    return !worn.empty() ? worn : !look->model.empty() ? look->model : ModelPathOf(*item);
}

// Waits until the frame has time left and the model is loaded. The path is asked for anew in each
// frame, so a skin put on meanwhile is respected.
Routine GardenObject::DressInTime() {
    while (!LoadingFrameBudget::HasTimeLeft() || !IsModelAtHand(ModelPath())) co_await NextFrame();
    Dress();
}

void GardenObject::Dress() {
    if (!LacksFigure() || !item) return;
    isDressed = true;
    SceneObject& model = FindModel(ModelPath(), item->icon()).Make(Body());
    Vector3 size(look->size);
    if (auto* figure = model.Get<Figure>()) {
        figure->FitInto(look->size);
        size = figure->Bounds().Size() * model.Scale();
        // Puts the middle of the figure at the body's origin. The body is then raised by half the
        // height, so a figure 2 high stands from 0 to 2 and scales around its middle.
        model.SetPosition({0, -figure->Bounds().Center().y * model.Scale().y, 0});
    } else {
        model.SetScale(look->size);
        if (auto* main = model.GetInChildren<Figure>(Inactive::Include); main && main->object().Parent() == &model)
            size.y *= std::max(main->Bounds().Size().y * main->object().Scale().y, 0.3f);
        model.SetPosition({0, -size.y / 2, 0});
    }
    model.SetRotation(Euler({0, look->yaw, 0}));
    Body().SetPosition({0, size.y / 2, 0});
    BoxCollider& box = object().GetOrAdd<BoxCollider>();
    box.center = Body().Position();
    box.size = glm::max(size, Vector3(look->size * 0.6f));   // the player can hit thin figures, too
    // A model that answers taps itself goes first.
    box.takesPointer = !model.GetInChildren<Collider>(Inactive::Include);
}

void GardenObject::Wear(std::string_view skin) {
    if (!look || worn == skin) return;
    worn = skin;
    // Before the first Dress, storing the skin is enough. Afterwards the flag must be cleared, or
    // Dress would see a figure in place and do nothing.
    if (!std::exchange(isDressed, false)) return;
    for (const auto& old : Body().Children()) old->Destroy();
    Dress();
}

void GardenObject::GrowIn(Duration delay) {
    constexpr float TINY = 0.001f;
    if (!look || !IsActive()) return;
    Dress();
    // Starts just above 0, and before the delay, so the figure doesn't stand there at full size
    // while it waits.
    Body().SetScale(TINY);
    scaling = ScaleTo(Body(), 1, 0.7_s).Delay(delay).Ease(OutBack);
}

// While the figure dissolves, it has materials of its own. Afterwards it shares those of equal figures again, and is
// drawn together with them.
void GardenObject::DissolveIn() {
    if (!look || !IsActive()) return;
    Dress();
    // Has to happen before the materials are collected, or those of a running dissolve would be
    // kept as the shared ones.
    dissolving.Finish();
    SceneObject& model = *Body().Children().back();
    // A model without a figure at its root grows instead.
    if (!model.Get<Figure>()) return GrowIn();
    std::vector<std::pair<Ref<MeshRenderer>, std::vector<std::shared_ptr<Material>>>> shared;
    for (MeshRenderer* piece : model.GetAllInChildren<MeshRenderer>(Inactive::Include))
        shared.emplace_back(piece, piece->materials);
    DissolveController& dissolve = model.Add<DissolveController>();
    dissolve.multiMaterialRenderer = true;
    dissolve.SetValue(0);
    // The time the value needs from 0 to MaxVal at the controller's speed, so the materials change
    // back when the figure is whole.
    Duration length = Duration::Seconds(DissolveController::MaxVal / dissolve.transitionSpeed);
    dissolving = CallLater(dissolve, length, [&dissolve, shared] {
        for (const auto& [piece, materials] : shared) {
            if (!piece) continue;
            piece->materials = materials;
            piece->overrides.Clear();
        }
        dissolve.SetEnabled(false);
        Destroy(dissolve);
    });
}

// -- Selection

void GardenObject::Select(bool allowDisableColliders) {
    // Has to come first, as it clears selected. It also switches the colliders of the previous
    // object on again, even if that is this same object.
    Deselect();
    selected = this;
    InitItemInfo();
    Dress();
    GameViewTechTree::SetCurrentInfo(item.Get());
    if (animator) animator->SetTrigger(onSelectAnimTrigger);
    else if (look && !scaling.IsRunning()) Bounce();
    PlaySelectSound();
    OnSelectedListeners.Raise();
    if (disableCollidersOnSelect && allowDisableColliders) DisableColliders();
}

void GardenObject::Deselect() {
    // The reference may be empty, because nothing was selected or the object is gone.
    GardenObject* before = std::exchange(selected, nullptr).Get();
    if (!before) return;
    if (before->audioSource && !before->alwaysPlayAudio) before->audioSource->SetEnabled(false);
    if (before->disableCollidersOnSelect) before->EnableColliders();
}

void GardenObject::Bounce() {
    scaling = Drive(*this, 0.45_s, [this](float t) {
        // One and a half waves that fade out. At a sixth of the time the stretch is about 0.18, so
        // the body is 1.18 high and 0.91 wide; at the end it is 0 and the scale exactly 1.
        float stretch = 0.22f * std::sin(t * glm::radians(540.f)) * (1 - t);
        Body().SetScale({1 - stretch / 2, 1 + stretch, 1 - stretch / 2});
    });
}

void GardenObject::PlaySelectSound() {
    AudioController& audio = AudioController::getSingleton();
    if (audio.IsSfxMuted()) return;
    if (!audioSource) {
        if (!onSelectSfx.empty()) audio.PlaySfx(onSelectSfx);
        return;
    }
    audioSource->SetEnabled(true);
    SfxInfo* sfx = audio.TryGetSfxInfo(onSelectSfx);
    // Without an entry for the sound, the source plays the clip it already has.
    if (!sfx) return audioSource->Play();
    audioSource->SetVolume(sfx->volumeMultiplier);
    for (AudioClip* clip : sfx->GetClips()) {
        if (clip) audioSource->PlayOnce(*clip);
    }
}

void GardenObject::SetColliders(bool areOn) const {
    for (Collider* collider : object().GetAllInChildren<Collider>(Inactive::Include)) collider->SetEnabled(areOn);
}

bool GardenObject::MayBeTapped(const PointerEvent& event) const {
    // Nobody means an animal that has come below the hand since the last click.
    return allowSelect && allowSelectGlobal && !event.isDragging && !event.isStray;
}

void GardenObject::OnPointerDown(PointerEvent& event) {
    // applyOnPointerDown decides whether the press or the release selects, so one tap never
    // selects twice.
    if (applyOnPointerDown && MayBeTapped(event)) Select();
}

void GardenObject::OnPointerUp(PointerEvent& event) {
    if (!applyOnPointerDown && MayBeTapped(event)) Select();
}

}   // namespace game
