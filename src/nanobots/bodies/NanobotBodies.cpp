#include "nanobots/bodies/NanobotBodies.h"

#include "core/Constants.h"
#include "core/GameController.h"
#include "engine/base/Clocks.h"
#include "engine/base/RandomPlaces.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "nanobots/bodies/NanobotPlaces.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/BuyPass.h"
#include "nanobots/rules/NanobotTapController.h"
#include "nanobots/rules/NanobotUpgradeStats.h"
#include "presentation/effects/motion/Billboards.h"
#include "stores/rules/Artifacts.h"
#include "tree/cinema/StageHold.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"

using namespace engine;

namespace game {

using namespace NanobotPlaces;

// --- Bodies of either kind

void NanobotBodies::OnCreate() {
    spawnFrame = -1;
    GameController::OnViewChange.Connect(this, [this](GameViewID) {
        if (!bodies.empty() && bodies[0] && bodies[0]->object().Parent() == ResolveCurrentViewTransform()) return;
        UpdateNanobotPositionsInGarden();
    });
    Artifacts::OnCosmeticChange.Connect(this, [this](ItemInfo& item) {
        if (item.ContainsMetaTag(MetaTag::STORE_NANOBOT_SKIN)) ClearVisuals();
    });
    AutomationManager::OnDeactivated.Connect(this, [this] { SendOff(); });
}

void NanobotBodies::UpdateNanobotPositionsInGarden() {
    constexpr double ViewChangeRefreshDelay = 0.1;   // the camera has to stand first
    ClearVisuals();
    untilViewStands = ViewChangeRefreshDelay;
}

void NanobotBodies::OnFrame() {
    if (untilViewStands > 0 && (untilViewStands -= clocks().RealDeltaTime()) > 0) return;
    bool areSeen = AutomationManager::I && ResolveCurrentViewTransform() && !StageHold::IsHeld();
    size_t count = areSeen ? CountToShow() : 0;
    bool areAllThere = std::ranges::all_of(bodies, [](const auto& body) { return bool(body); });
    if (count != bodies.size() || !areAllThere) RebuildVisuals(count);
    for (size_t i = 0; i < bodies.size(); ++i) {
        bodies[i]->noise->NoiseStep(1);
        Move(*bodies[i], i);
    }
}

// Only the first bodies of a run spin in.
void NanobotBodies::RebuildVisuals(size_t count) {
    ClearVisuals();
    if (count == 0) return;
    if (*spawnFrame < 0) spawnFrame = clocks().FrameCount();
    bool useSpawnIn = *spawnFrame == clocks().FrameCount();

    for (std::string_view skin : NanobotSkinCatalog::ShareOut(NanobotSkinCatalog::GetActiveNanobotSkins(), count))
        bodies.emplace_back(AssistantBody::Make(*ResolveCurrentViewTransform(), skin));
    for (size_t i = 0; i < count; ++i) {
        AssistantBody& body = *bodies[i];
        Place(body, i, useSpawnIn);
        useSpawnIn ? body.SpinIn(InfoOfView().scale) : body.object().SetScale(InfoOfView().scale);
        if (NanobotUpgradeStats::ShouldApplyAutoStartBoost()) body.AddSparks();
    }
}

void NanobotBodies::ClearVisuals() {
    for (const auto& body : std::exchange(bodies, {}))
        if (body) body->object().Destroy();
}

void NanobotBodies::ClearTrails() {
    for (const auto& body : bodies)
        if (body) body->CleanTrail();
}

// Bodies that leave are no longer part of any run, so a new one may begin meanwhile.
void NanobotBodies::SendOff() {
    spawnFrame = -1;
    if (AutomationManager::I->quickDespawn) return ClearVisuals();
    for (const auto& body : std::exchange(bodies, {}))
        if (body) Leave(*body);
}

// --- Tappers

void NanobotTapperBodies::OnCreate() {
    NanobotBodies::OnCreate();
    NanobotTapController::OnTap.Connect(
        this, [this](int tapper, CurrencyType currency) { ShowTap(size_t(tapper), currency); });
}

size_t NanobotTapperBodies::CountToShow() const {
    return ViewMode() == TapperViewMode::Hidden ? 0 : size_t(AutomationManager::I->nanobotsTapping);
}

void NanobotTapperBodies::Place(AssistantBody& body, size_t index, bool useSpawnIn) {
    visuals.resize(bodies.size());
    Vector3& goal = visuals[index].goal;
    if (ViewMode() == TapperViewMode::Earth) {
        body.object().SetWorldPosition(useSpawnIn ? GetEarthSpawnPosition() : GetOrbitPoint(index, bodies.size()));
    } else if (ViewMode() == TapperViewMode::Tree) {
        body.object().SetWorldPosition(GetTreeSpawnPosition());
        goal = GetTreeHangoutPoint();
    } else {
        body.object().SetWorldPosition(goal = ResolveGardenTapPoint(index, bodies.size()));
        body.object().SetWorldRotation(LookRotation(goal - GardenFocus()));
        body.billboard->SetEnabled(InfoOfView().allowBillboard);
    }
}

// A body that is far from its place hurries: the player turns the earth and drags the tree faster than nanobots fly.
void NanobotTapperBodies::Move(AssistantBody& body, size_t index) {
    constexpr float moveSpeed = 10, IN_TREE = 0.2f, HANGOUT_REACH = 0.5f, HURRY = 3;
    Vector3 &goal = visuals[index].goal, place = body.object().WorldPosition();
    float speed = moveSpeed;
    if (ViewMode() == TapperViewMode::Earth) {
        goal = GetOrbitPoint(index, bodies.size());
        speed = std::max(speed, glm::distance(place, goal) * HURRY);
    } else if (ViewMode() == TapperViewMode::Tree) {
        if (glm::distance(place, goal) < HANGOUT_REACH || !IsInSight(goal)) goal = GetTreeHangoutPoint();
        speed = IsInSight(place) ? speed * IN_TREE : glm::distance(place, goal) * HURRY;
    }
    MoveTowards(body.object(), goal, speed * float(clocks().DeltaTime()));
}

// A large fleet taps faster than anybody could follow: only some of its taps are seen.
void NanobotTapperBodies::ShowTap(size_t tapper, CurrencyType currency) {
    constexpr double TapAnimationInterval = 0.4, ICON_INTERVAL = 0.07;
    if (tapper >= bodies.size() || !bodies[tapper]) return;
    AssistantBody& body = *bodies[tapper];
    double now = clocks().RealTime();
    if (now >= visuals[tapper].nextTapAnimationTime) {
        visuals[tapper].nextTapAnimationTime = now + TapAnimationInterval;
        body.PlayAction();
    }
    if (now < nextIconTime || !Camera::Main() || !ui().Popups) return;
    nextIconTime = now + ICON_INTERVAL * engine::random().Range(0.7, 1.3);   // so that other tappers have a turn
    Vector2 place(Camera::Main()->WorldToScreen(body.noise->object().WorldPosition()));
    ui().Popups->ShowCurrencyIcon(currency, place + RandomWithinOne<Vector2>() * 20.f, {},
                                  {.scale = 0.7f, .bump = 1.15f, .isBehindPanels = true});
}

// --- Buyers

// Trees are seen from the front, so up in the world is up on the screen.
static float ResolveTargetLeanDegrees(const Vector3& start, const Vector3& target) {
    constexpr float targetLeanMaxDegrees = 35;
    Vector2 way(target - start);
    if (glm::dot(way, way) <= 1e-4f) return 0;
    return std::clamp(glm::degrees(std::atan2(-way.x, way.y)), -targetLeanMaxDegrees, targetLeanMaxDegrees);
}

void NanobotBuyController::OnCreate() {
    NanobotBodies::OnCreate();
    BuyPass::OnNewCycle.Connect(this, [this] { PrepareRoutesForNewCycle(); });
    AutomationManager::OnDeactivated.Connect(this, [this] { routes.clear(); });
}

void NanobotBuyController::OnFrame() {
    if (!routes.empty()) cycleElapsedSeconds += clocks().DeltaTime() * Constants::DEBUG_TIME_SCALE->ToDouble();
    NanobotBodies::OnFrame();
}

bool NanobotBuyController::ShouldShowBodies() {
    return ViewMode() == TapperViewMode::Tree && AutomationManager::I->isAutomationOn;
}

void NanobotBuyController::PrepareRoutesForNewCycle() {
    constexpr double ONE_AFTER_ANOTHER = 0.08;
    BuyPass& pass = AutomationManager::I->Buyer();
    const BuyPass::Targets& targets = pass.NextPurchases();
    auto count = size_t(AutomationManager::I->nanobotsBuying);
    auto atTiles =
        size_t(std::ranges::count_if(targets, [](auto& item) { return BesideTile(item.Get()).has_value(); }));

    std::vector<BuyerRoute> next(count);
    double travel = pass.Tick().GetBuyTravelDurationSeconds();
    for (size_t i = 0, idle = 0; i < count; ++i) {
        BuyerRoute& route = next[i];
        if (i < targets.size()) route.target = targets[i];
        std::optional<Vector3> tile = BesideTile(route.target.Get());
        route.hasValidTile = tile.has_value();
        route.targetPosition = tile ? *tile : ResolveIdlePosition(idle++, count - atTiles, pass.Home());
        route.startPosition =
            i < routes.size() ? ResolveCurrentPosition(routes[i]) : ResolveIdlePosition(i, count, pass.Home());
        if (tile && (i >= routes.size() || routes[i].target != route.target))
            route.targetLeanDegrees = ResolveTargetLeanDegrees(route.startPosition, route.targetPosition);
        route.nextActionTime = travel + ONE_AFTER_ANOTHER * double(i);
    }
    routes = std::move(next);
    cycleElapsedSeconds = 0;
    travelSeconds = travel;
    for (const auto& body : bodies)
        if (body) body->ResetAction();
}

float NanobotBuyController::FlightProgress() const {
    return travelSeconds > 0 ? float(std::min(cycleElapsedSeconds / travelSeconds, 1.0)) : 1;
}

Vector3 NanobotBuyController::ResolveCurrentPosition(const BuyerRoute& route) const {
    return glm::mix(route.startPosition, route.targetPosition, InOutExpo(FlightProgress()));
}

void NanobotBuyController::Place(AssistantBody& body, size_t index, bool) {
    body.object().SetWorldPosition(ResolveCurrentPosition(routes[index]));
    body.SetAsBuyer();
}

void NanobotBuyController::Move(AssistantBody& body, size_t index) {
    constexpr float targetSpinCompletionProgress = 0.9f;
    constexpr double clawAnimationInterval = 0.9;
    BuyerRoute& route = routes[index];
    body.object().SetWorldPosition(ResolveCurrentPosition(route));

    float progress = FlightProgress(), lean = route.targetLeanDegrees.value_or(0);
    float spin = route.targetLeanDegrees && progress < 1 ? std::min(progress / targetSpinCompletionProgress, 1.f) : 0;
    body.billboard->SetRollOffset(lean * std::sin(progress * std::numbers::pi_v<float>));
    body.billboard->SetYawOffset(spin * (lean < 0 ? -360 : 360));

    if (!route.hasValidTile || cycleElapsedSeconds < route.nextActionTime) return;
    route.nextActionTime = cycleElapsedSeconds + clawAnimationInterval;
    body.PlayAction();
}

// The buyers gather where the player looks by then, and take their leave there.
void NanobotBuyController::Leave(AssistantBody& body) {
    constexpr float TreeSpawnScatterRadius = 4;
    body.billboard->SetRollOffset(0);
    body.billboard->SetYawOffset(0);
    Drive(body, Duration::Seconds(NanobotUpgradeStats::GetConfiguredBuyTravelDurationSeconds()),
          [&body, start = body.object().WorldPosition(), offset = RandomInDisc() * TreeSpawnScatterRadius](float t) {
              if (ViewMode() != TapperViewMode::Tree || !Camera::Main()) return;
              Vector3 end(Vector2(Camera::Main()->object().WorldPosition() + offset), start.z);
              body.object().SetWorldPosition(glm::mix(start, end, t));
          })
        .Ease(InOutSine)
        .Then([&body] { body.SpinOut(); });
}

}   // namespace game
