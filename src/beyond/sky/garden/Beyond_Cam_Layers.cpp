/*
 * Decides which bodies are drawn for the current camera target and zoom tier, and hides the others
 * once they have faded out. OnCreate turns the configured layers into a list of bodies, each with
 * its carriers and faders. OnFrame calls Decide when the target, the tier or the cutscene state
 * changes or an update was requested; Decide sets isWanted on the bodies and brings the labels in
 * line. CullWhatHasFaded then runs in each frame with a game view, since fading goes on after the
 * decision.
 */
#include "beyond/sky/garden/Beyond_Cam_Layers.h"

#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/labels/BeyondOverlay.h"
#include "beyond/sky/labels/BeyondOverlayController.h"
#include "beyond/sky/looks/Faders.h"
#include "core/GameController.h"
#include "core/NewLife.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/GardenObject.h"

using namespace engine;

namespace game {

namespace {

template <class T>
bool Lists(const std::vector<Ref<T>>& list, const T* wanted) {
    return wanted && std::ranges::any_of(list, [=](const Ref<T>& listed) { return listed == wanted; });
}

bool IsInCutscene() { return newLifeInProgress || GameViewBeyondGarden::GetInUniverseRankUp(); }

// Does nothing if there is no label controller, no body or no label for it, so callers needn't
// check.
void SetLabelCulled(const GardenObject* body, bool isCulled) {
    const BeyondOverlayController* labels = BeyondOverlayController::instance.Get();
    if (BeyondOverlay* overlay = labels && body ? labels->LookupBeyondOverlay(*body) : nullptr)
        overlay->camCulled = isCulled;
}

}   // namespace

void Beyond_Cam_Layers::OnCreate() {
    instance = this;
    gameView = Get<GameViewBeyondGarden>();
    // The camera skips this layer, so moving an object into it hides the object without
    // deactivating it.
    if (GameController::camHandler) GameController::camHandler->cam().layers &= ~(1u << CULLED);
    for (int index = 0; index < std::ssize(layers); ++index) {
        for (const Ref<SceneObject>& root : layers[size_t(index)].objs) {
            // A root listed in several layers becomes one body with several indices. As the layers
            // are visited in ascending order, layers.front() is the lowest, which other methods
            // rely on.
            auto known = std::ranges::find(bodies, root, &Body::root);
            if (known != bodies.end()) {
                known->layers.push_back(index);
                continue;
            }
            auto gardenObjs = root->GetAllInChildren<GardenObject>(Inactive::Include);
            auto faders = root->GetAllInChildren<GeneralParticleFader>(Inactive::Include);
            for (GeneralParticleFader* fader : faders) fader->isCulled = true;
            bodies.push_back({root, {index}, {gardenObjs.begin(), gardenObjs.end()}, {faders.begin(), faders.end()}});
        }
    }
}

// -- Bodies and their layers

std::vector<int> Beyond_Cam_Layers::LayersOfTier(int tier, int layerCount) {
    constexpr int SUPERCLUSTER = 12;   // the Milky Way is still seen from there
    tier = std::min(tier, layerCount - 1);
    std::vector<int> drawn;
    // Draws the tier with one neighbour on each side, within the list. With 15 layers, tier 0
    // gives 0 and 1, tier 5 gives 4 to 6, tier 12 gives 10 to 13, and tier 20 is first cut to 14
    // and gives 13 and 14.
    for (int layer = std::max(tier - (tier == SUPERCLUSTER ? 2 : 1), 0); layer <= tier + 1 && layer < layerCount;
         ++layer)
        drawn.push_back(layer);
    return drawn;
}

// The pointer leads into `bodies`, so it holds only as long as that vector isn't changed.
const Beyond_Cam_Layers::Body* Beyond_Cam_Layers::BodyOf(const SceneObject& object) const {
    auto found =
        std::ranges::find_if(bodies, [&](const Body& body) { return body.root && object.IsChildOf(*body.root); });
    return found == bodies.end() ? nullptr : &*found;
}

std::optional<int> Beyond_Cam_Layers::GetCullLayer(const SceneObject& object) const {
    const Body* body = BodyOf(object);
    return body ? std::optional(body->layers.front()) : std::nullopt;
}

// An object that belongs to no body is never culled.
bool Beyond_Cam_Layers::IsCulled(const SceneObject& object) const {
    const Body* body = BodyOf(object);
    return body && !body->isWanted;
}

void Beyond_Cam_Layers::TurnOffAllLayersObjs() const {
    for (const CullLayer& layer : layers)
        for (const Ref<SceneObject>& root : layer.objs) root->SetActive(false);
}

void Beyond_Cam_Layers::TurnOnLayerObjs(const CullLayer& layer) {
    for (const Ref<SceneObject>& root : layer.objs) root->SetActive(true);
}

// -- What is drawn

void Beyond_Cam_Layers::OnFrame() {
    if (!gameView) return;
    // Each exchange stores the new value and returns the old one, so a change is noticed in one
    // frame only.
    bool isNewTarget = std::exchange(lastcht, CameraHandlerTarget::lastTarget) != CameraHandlerTarget::lastTarget;
    bool isNewTier = std::exchange(lastZoomTier, gameView->ZoomTierIndex()) != gameView->ZoomTierIndex();
    newLifeNeedCullUpdate |= std::exchange(wasInCutscene, IsInCutscene()) != IsInCutscene();
    // The exchange stands first so that it always runs. Behind the other tests it could be
    // skipped, and the request would cause a second decision in the next frame.
    if (std::exchange(newLifeNeedCullUpdate, false) || isNewTarget || isNewTier)
        Decide(lastcht.Get(), lastZoomTier, isNewTarget);
    CullWhatHasFaded();
}

void Beyond_Cam_Layers::Decide(const CameraHandlerTarget* target, int tier, bool isNewTarget) {
    // Some tiers also draw the layer of another one: galaxies with their neighbours, and the universe with the last
    // body in it.
    static const std::map<int, int> ALSO_AT_TIER = {{10, 11}, {11, 10}, {14, 13}};
    const Body* focused = target && !Lists(ignoredCHT, target) ? BodyOf(target->object()) : nullptr;
    // A new target shows its own layer at any tier. After that, zooming out past this layer
    // switches to the layers of the tier: for a body in layer 4, a change to tier 7 shows 6 to 8,
    // and the body itself.
    bool followsFocus = focused && (isNewTarget || tier <= focused->layers.front());
    if (followsFocus) {
        int own = focused->layers.front();
        // The extra layer depends on the tier, not on the body: at tier 10, a body in layer 10 is
        // shown with layer 11. Without an entry the own layer is just listed twice, which does no
        // harm.
        Show(std::array{own, ALSO_AT_TIER.contains(tier) ? ALSO_AT_TIER.at(tier) : own}, focused);
    } else {
        Show(LayersOfTier(tier, int(layers.size())), focused);
    }
    skyState().orbitLinesCulled = followsFocus && IsInCutscene();
    if (followsFocus && Lists(superClusterExceptionCHT, target)) {
        // Must follow Show, which sets isWanted anew for each body and would undo the exclusion.
        for (Body& body : bodies) body.isWanted &= !Lists(superClusterTargetCullObjs, body.root.Get());
    }
    // Comes last because the labels follow the final isWanted.
    SyncOverlays();
}

void Beyond_Cam_Layers::Show(std::span<const int> drawn, const Body* focused) {
    for (Body& body : bodies)
        body.isWanted = &body == focused || std::ranges::find_first_of(body.layers, drawn) != body.layers.end();
}

void Beyond_Cam_Layers::ShowOverlays(bool areAllowed) {
    for (const Body& body : bodies) {
        for (const Ref<GardenObject>& labelled : body.gardenObjs)
            SetLabelCulled(labelled.Get(), !areAllowed || !body.isWanted);
    }
    // The label of sol is set apart from the bodies and depends only on whether labels are
    // allowed.
    SetLabelCulled(sol.Get(), !areAllowed);
}

void Beyond_Cam_Layers::CullWhatHasFaded() {
    for (const Body& body : bodies) {
        // An unwanted body stays visible while any of its faders still shows something, so it
        // fades out instead of vanishing. A body without faders is hidden at once.
        bool isSeen = body.isWanted;
        for (const Ref<GeneralParticleFader>& fader : body.faders) {
            if (!fader) continue;
            fader->isCulled = !body.isWanted;
            isSeen |= fader->ShownOpacity() > 0;
        }
        for (const Ref<GardenObject>& carrier : body.gardenObjs) {
            int layer = isSeen ? DRAWN : CULLED;
            // The comparison spares a call to SetLayer in frames where nothing changes.
            if (carrier && carrier->object().Layer() != layer) carrier->object().SetLayer(layer, true);
        }
    }
}

// Leaves isWanted as it is, so SyncOverlays can later restore the labels from it.
void Beyond_Cam_Layers::CullAllOverlays() { ShowOverlays(false); }
void Beyond_Cam_Layers::SyncOverlays() { ShowOverlays(!IsInCutscene()); }

void Beyond_Cam_Layers::CullCachedBeyondGarden() {
    CullAllOverlays();
    BeyondOverlayController::allowOverlay() = false;
}

void Beyond_Cam_Layers::UnCullCachedBeyondGarden() {
    // Only a request: the labels come back when the next OnFrame decides again, even if target and
    // tier are the same.
    newLifeNeedCullUpdate = true;
    BeyondOverlayController::allowOverlay() = !newLifeInProgress;   // a reveal on the tree wants no overlays
}

}   // namespace game
