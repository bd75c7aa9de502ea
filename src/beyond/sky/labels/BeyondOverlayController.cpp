/*
 * Keeps the list of bodies with their marks, and decides once a frame which of them show.
 * OnAfterFrame adds new bodies, drops dead ones, measures the overlays, sorts them for
 * SolveOcclusion and at last refreshes them. activeOverlays and ranked hold bare pointers, so they
 * count only within the frame that fills them. The places that the HUD covers are looked up during
 * sorting, so measuring works with those of an earlier frame.
 */
#include "beyond/sky/labels/BeyondOverlayController.h"

#include "beyond/sky/garden/Beyond_Cam_Layers.h"
#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/labels/BeyondOverlay.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/base/Profiler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/hud/Hud.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

bool& BeyondOverlayController::allowOverlay() { return skyState().allowOverlay; }

void BeyondOverlayController::OnCreate() { instance = this; }

// -- Adding and dropping overlays

void BeyondOverlayController::Generate() {
    const GameViewBeyondGarden* garden = GameViewBeyondGarden::instance.Get();
    // bRegen stays true on this way out, so the next frame tries again until the garden is active.
    if (!garden || !garden->IsActive()) return;
    bRegen = false;
    // Inactive bodies are registered too, and RankOverlays hides their overlays until they become
    // active. Known bodies get no second overlay, so the search can be repeated at will.
    for (GardenObject* body : garden->object().GetAllInChildren<GardenObject>(Inactive::Include))
        TryRegisterGardenObject(*body);
    if (auto* layers = garden->Get<Beyond_Cam_Layers>()) layers->SyncOverlays();
}

BeyondOverlay* BeyondOverlayController::LookupBeyondOverlay(const GardenObject& body) const {
    auto found = std::ranges::find_if(allOverlays, [&](const OverlayInfo& info) { return info.gardenObj == &body; });
    return found == allOverlays.end() ? nullptr : found->overlay.Get();
}

BeyondOverlay* BeyondOverlayController::TryRegisterGardenObject(GardenObject& body) {
    auto known = std::ranges::find_if(allOverlays, [&](const OverlayInfo& info) { return info.gardenObj == &body; });
    if (known != allOverlays.end()) return known->overlay.Get();
    OverlayInfo info{body};
    if (body.rend || body.Get<CameraHandlerTarget>()) info.overlay = BeyondOverlay::AddTo(object(), body);
    if (body.showFixedSizeOverlay) info.mark = FixedSizeOverlay::AddTo(object(), body);
    if (info.overlay || info.mark) allOverlays.push_back(info);
    return info.overlay.Get();
}

void BeyondOverlayController::TryUnregisterGardenObject(GardenObject& body) {
    DropOverlays(&body);
    const CameraHandlerTarget* target = CameraHandlerTarget::lastTarget.Get();
    if (target && &target->object() == &body.object()) DoCancelSelectionHelper();
}

// Null drops the overlays of bodies that no longer exist.
void BeyondOverlayController::DropOverlays(const GardenObject* body) {
    std::erase_if(allOverlays, [=](const OverlayInfo& info) {
        // The overlays hang under the controller's object and not under the body, so they don't
        // vanish with it and have to be destroyed here.
        if (info.gardenObj != body) return false;
        if (info.overlay) info.overlay->object().Destroy();
        if (info.mark) info.mark->object().Destroy();
        return true;
    });
}

// -- Tools

int BeyondOverlayController::RationalPercent(int part, int whole) {
    // Adding a half before the cast rounds a positive share: 2 of 3 gives 66.67 + 0.5, which is
    // cut to 67. The test also keeps a whole of zero out of the division.
    return whole < 1 ? 0 : int(float(part) * 100 / float(whole) + 0.5f);
}

SceneObject* BeyondOverlayController::FindGameStateParent(SceneObject& part) {
    auto* state = part.GetInParents<GameStateManager>(Inactive::Include);
    if (!state) LogError("FindGameStateParent: not found!: {}", part.name);
    return state ? &state->object() : nullptr;
}

// -- A frame

void BeyondOverlayController::OnAfterFrame() {
    if (bRegen) Generate();
    // Has to come before RankOverlays, which uses the stored bodies without a test for null.
    DropOverlays(nullptr);
    const GameViewBeyondGarden* garden = GameViewBeyondGarden::instance.Get();
    // Without a garden this is false, which keeps RankOverlays from asking a null garden for its
    // zoom tier.
    bool areAllowed = allowOverlay() && garden;

    RankOverlays(garden, areAllowed);
    SortOverlays();
    RefreshOverlays();
}

// Decides which overlays may show, and measures where these are on the screen.
void BeyondOverlayController::RankOverlays(const GameViewBeyondGarden* garden, bool areAllowed) {
    static ProfileLabel label("GVBG::BOC::RankOverlays");
    ProfileScope scope(label);
    activeOverlays.clear();
    for (const OverlayInfo& info : allOverlays) {
        if (info.mark) info.mark->object().SetActive(areAllowed);
        BeyondOverlay* overlay = info.overlay.Get();
        if (!overlay) continue;
        if (!areAllowed || !info.gardenObj->object().IsActiveInScene()) {
            overlay->HideAtOnce();
            continue;
        }
        const std::vector<ZoomTierID>& tiers = info.gardenObj->allowedZoomTiers;
        overlay->allowed =
            bDisableZoomTiers || tiers.empty() || std::ranges::count(tiers, garden->CurrentZoomTier().id) > 0;
        bool mayShow = overlay->allowed && !overlay->camCulled;
        // An overlay that fades still follows its body.
        if (mayShow || overlay->Alpha() > 0) overlay->Measure(covered);
        // An overlay that isn't shown hides no other.
        if (mayShow) activeOverlays.push_back(overlay);
        // An overlay that is left out of the ranking may still be the lastOccluder of another
        // label. With the flag cleared, TakesPart refuses it, and the other label is set free.
        if (!mayShow) overlay->occlusion.wasValidRect = false;
    }
}

void BeyondOverlayController::RefreshOverlays() {
    static ProfileLabel label("GVBG::BOC::RefreshOverlays");
    ProfileScope scope(label);
    // At a speed of 8, a frame of 0.05 seconds gives a step of 0.4. Beyond 0.125 seconds the
    // product would pass 1, so it is capped at the whole way.
    auto part = std::min(float(clocks().RealDeltaTime()) * alphaLerpSpeed, 1.f);
    // Goes through allOverlays and not activeOverlays, so that an overlay which has just dropped
    // out of the ranking is refreshed too and can fade.
    for (const OverlayInfo& info : allOverlays) {
        if (info.overlay) info.overlay->Refresh(part);
    }
}

// Hides the marks of bodies behind the focused one, and names below the HUD. The name of the focused body always stays,
// beside the button that leads back.
void BeyondOverlayController::HideCovered() {
    constexpr double LOOK_EVERY = 0.2;
    untilLook -= clocks().RealDeltaTime();
    if (untilLook <= 0) {
        // Set afresh and not added to, so that a long frame leads to one look and not to several
        // in a row.
        untilLook = LOOK_EVERY;
        covered.clear();
        if (auto* hud = dynamic_cast<const Hud*>(ui().hud.Get()); hud && hud->GetState() != HudState::Unloaded)
            covered = hud->CoveredPlaces();
        for (Rect& place : covered) place = {ui().Canvas().FromScreen(place.min), ui().Canvas().FromScreen(place.max)};
    }
    auto isFocus = [](const BeyondOverlay* overlay) { return overlay->gardenObj->IsSelected(); };
    auto focus = std::ranges::find_if(activeOverlays, isFocus);
    std::erase_if(activeOverlays, [&](BeyondOverlay* overlay) {
        if (isFocus(overlay)) return false;
        bool isHidden = (focus != activeOverlays.end() && overlay->IsBehind(**focus)) ||
                        std::ranges::any_of(covered, [&](const Rect& place) { return place.Overlaps(overlay->name); });
        if (isHidden) overlay->occlusion.wasValidRect = false;
        return isHidden;
    });
}

// The body of the open card comes first, then the nearest.
void BeyondOverlayController::SortOverlays() {
    static ProfileLabel label("GVBG::BOC::SortOverlays");
    ProfileScope scope(label);
    // Comes first, so that the overlays it removes can't hide others in SolveOcclusion.
    HideCovered();
    const ItemInfo* shown = GameViewTechTree::CurrentInfo();
    for (BeyondOverlay* overlay : activeOverlays) {
        const GardenObject& body = *overlay->gardenObj;
        // A squared distance is never negative, so -1 puts the body of the card in front. The test
        // of `shown` keeps a body without an item from matching when no card is open.
        overlay->sortScore = shown && body.item == shown ? -1 : DVector3(body.object().WorldPosition()).SqrMagnitude();
    }
    std::ranges::sort(activeOverlays, {}, &BeyondOverlay::sortScore);
    ranked.clear();
    for (BeyondOverlay* overlay : activeOverlays) ranked.push_back(&overlay->occlusion);
    SolveOcclusion(ranked);
}

}   // namespace game
