/*
 * Lets a golden asteroid appear on an orbit of the garden after a random wait. The frame method is
 * the driver: while a reward exists it only looks after the label, and the countdown rests.
 * Selecting the asteroid passes the click on to the prize; once the prize is gone, the next frame
 * clears the orbit and the countdown goes on.
 */
#include "beyond/story/Floater_Beyond_Garden_Spawner.h"

#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/labels/BeyondOverlay.h"
#include "beyond/sky/labels/BeyondOverlayController.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/orbits/OrbitMotion.h"
#include "beyond/sky/orbits/OrbitalConfig.h"
#include "beyond/sky/orbits/OrbitalPaths.h"
#include "boosts/prizes/FlyingPrizeView.h"
#include "items/ItemLiterals.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/GardenObject.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using OrbitCandidate = Floater_Beyond_Garden_Spawner::OrbitCandidate;

std::vector<OrbitCandidate> Floater_Beyond_Garden_Spawner::OrbitsOfTheGame() {
    return {{1, "", {130, 0.35, 296, 14, 40, 80}},
            {1, "s_mars"_id, {220, 0.22, 650, 11, 304, 179}},
            {2, "s_asteroid_belt"_id, {410, 0.23, 1660, 25, 173, 310}},
            {1, "s_saturn"_id, {1100, 0.38, 7300, 7, 209, 340}}};
}

bool Floater_Beyond_Garden_Spawner::IsTechUnlocked(const std::string& id) {
    // An unknown id yields an error item, which has to be ruled out before ownership means
    // anything.
    const ItemInfo& item = ItemInfo::FindItem(id);
    return !item.IsErrorItem() && item.OwnsAnyAmountOf();
}

// The result points into the given vector, so it holds only while that vector is unchanged.
const OrbitCandidate* Floater_Beyond_Garden_Spawner::Pick(const std::vector<OrbitCandidate>& candidates) {
    const OrbitCandidate* picked = nullptr;
    double weights = 0;
    for (const OrbitCandidate& candidate : candidates) {
        bool isOpen = candidate.requireItemId.empty() || IsTechUnlocked(candidate.requireItemId);
        if (!isOpen || candidate.weight <= 0) continue;
        weights += candidate.weight;
        // Draws by weight in one pass: each open orbit replaces the pick with the chance of its
        // weight in the sum so far. With weights 1, 1, 2, 1 the third takes over with 2/4 and
        // survives the fourth with 4/5, which makes 2/5, its share of the total. Skipping weights
        // of zero or less keeps the sum above zero here.
        if (!picked || engine::random().Chance(candidate.weight / weights)) picked = &candidate;
    }
    return picked;
}

void Floater_Beyond_Garden_Spawner::WaitAnew() {
    untilNext = engine::random().Range(double(minTimeSpawn), double(maxTimeSpawn));
}

void Floater_Beyond_Garden_Spawner::OnFrame() {
    // An orbit without its reward is a caught asteroid. Remove clears the orbit, so this happens
    // once for each.
    if (orbit && !reward) Remove();
    if (reward) return Label();
    untilNext -= clocks().DeltaTime();
    if (untilNext > 0) return;
    // The new wait is set before the spawn, so when no orbit is open the next try comes after a
    // full wait and not in the next frame.
    WaitAnew();
    SpawnReward();
}

void Floater_Beyond_Garden_Spawner::SpawnReward() {
    constexpr float SIZE = 20;
    const OrbitCandidate* picked = Pick(candidates);
    if (candidates.empty()) LogWarning("WARN: Reward: zero orbit candidates to load!");
    else if (!picked) LogWarning("WARN: Reward: zero OrbitalElements passed reqs check!");
    // Returns before Remove, so an asteroid that is already there stays if no other can take its
    // place.
    if (!picked) return;
    if (reward) LogWarning("spawnreward: replacing reward!");
    Remove();

    BuildScope building;
    SceneObject& garden = GameViewBeyondGarden::instance->object();
    orbit = garden.AddChild("golden asteroid");
    SceneObject &plane = orbit->AddChild("plane"), &scale = plane.AddChild("scale");
    scale.SetScale(SIZE);
    reward = FlyingPrizeView::Add(scale, FlyingPrize::Kind::ADSuperCellOrbit);

    orbit->Add<OrbitalConfig>().LoadOrbitalElements(picked->orbitalElements);
    orbit->Add<OrbitBindings>([&](OrbitBindings& bindings) {
        bindings.parentBindings = garden.FindChild("s_sol"_id)->Get<OrbitBindings>();
        bindings.whichParentReferencePlane = OrbitBindings::OrbitalReferencePlane::MeanOrbitalElements;
        bindings.referencePlane = plane;
    });
    orbit->Add<OrbitMotion>([](OrbitMotion& motion) {
        // Starts at a random point of the orbit.
        motion.orbitProgress = engine::random().Value();
        motion.hasTrail = false;
    });
    orbit->Add<KeplerOrbit>();

    body = plane.Add<GardenObject>([](GardenObject& life) { life.overlayColor = Look::HIGHLIGHT; });
    body->OnSelectedListeners.Connect(this, [this] { Catch(); });
    plane.Add<CameraHandlerTarget>([&](CameraHandlerTarget& target) {
        target.applySettings = CameraHandlerTarget::ApplySettings::ScriptOnly;
        target.overrideTargetBrackets = scale;
    });
}

// Selecting the asteroid, as a tap on its label or a controller does, catches it: from far away, only the label can be
// seen. The camera stays where it is, so the body that it looks at stays selected.
void Floater_Beyond_Garden_Spawner::Catch() {
    // Selecting the asteroid has already changed the selection; this gives it back to the camera's
    // target, or clears it if there is none.
    const CameraHandlerTarget* focus = CameraHandlerTarget::lastTarget.Get();
    GardenObject::selected = focus ? focus->Get<GardenObject>() : nullptr;
    // The orbit outlives its reward by a moment, so a selection can still arrive when there is
    // nothing left to catch.
    if (reward) reward->OnClicked();
}

void Floater_Beyond_Garden_Spawner::Label() {
    BeyondOverlayController* labels = BeyondOverlayController::instance.Get();
    if (!labels || !body->IsActive()) return;
    BeyondOverlay* overlay = labels->LookupBeyondOverlay(*body);
    if (!overlay) overlay = labels->TryRegisterGardenObject(*body);
    // The flag also marks an overlay as done: the text and the name are set once, though this runs
    // in each frame with a reward. A newly made overlay gets them again.
    if (overlay && !std::exchange(overlay->bDisallowFocus, true)) {
        overlay->SetLabel("???");
        overlay->object().name = "QuantumCharge.overlay";
    }
}

// Also works when nothing is there. The label is unregistered first, while its body still exists.
void Floater_Beyond_Garden_Spawner::Remove() {
    if (body && BeyondOverlayController::instance) BeyondOverlayController::instance->TryUnregisterGardenObject(*body);
    if (reward) reward->object().Destroy();
    if (orbit) orbit->Destroy(2_s);   // the sparks of a caught asteroid stay on its orbit until they are out
    // Cleared at once although the object lingers, so that a new asteroid can get its own orbit
    // meanwhile.
    orbit = nullptr;
}

}   // namespace game
