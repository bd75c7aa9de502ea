/*
 * Moves one assistant's body through the current view and lets it tap for income or buy the item
 * in desireItem. SwapSkin makes the body and ViewSwitch places it; OnFrame then moves it and runs
 * the timers for tapping and hovering. The body can be absent, so most steps check it first. In
 * the tree view the mode decides between wandering and buying, while the other views only fly to a
 * point and tap.
 */
#include "nanobots/assistants/Assistant.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/TapIncome.h"
#include "engine/base/Clocks.h"
#include "engine/base/RandomPlaces.h"
#include "engine/render/Camera.h"
#include "events/rules/EventRun.h"
#include "nanobots/bodies/AssistantBody.h"
#include "nanobots/bodies/NanobotPlaces.h"
#include "nanobots/rules/NanobotTapController.h"
#include "simulations/nodes/BarActions.h"
#include "simulations/rules/Bars.h"
#include "stores/rules/BurstsAndWarps.h"
#include "tree/nodes/NodeBase.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/UIToggleButton.h"

using namespace engine;

namespace game {

using namespace NanobotPlaces;
using enum ASSISTANT_MODE;

namespace {

struct Pace {
    float tapDelay, delaybuy;   // seconds between two taps, and of hovering before a purchase
    float baseSpeed, buyingDistance;
};

// The virtual player does everything faster.
Pace PaceNow() {
    // The virtual player's buying distance is so large that it need not reach the tile, and its
    // hover of 0.00833 s is over almost at once.
    return AssistantGroup::IsVirtualPlayerOn() ? Pace{0.4f, 0.00833f, 400, 1e11f} : Pace{1.5f, 0.15f, 10, 1.3f};
}

std::optional<CurrencyType> DrawCurrency() {
    return GameScene::IsEventScene() ? EventRun::DrawCurrency() : NanobotTapController::ResolveTapCurrency();
}

}   // namespace

void Assistant::SetMode(ASSISTANT_MODE newMode) {
    // The mode is kept even without a body; only the change of looks needs one.
    mode = newMode;
    if (body) mode == BUYER ? body->SetAsBuyer() : body->SetAsEarner();
}

void Assistant::SwapSkin(std::string_view skin) {
    if (body) body->object().Destroy();
    body = AssistantBody::Make(object(), botSkin = skin);
    // A negative start spreads the first taps of the group. Place 1 of 4 starts at -0.5, so at a
    // delay of 1.5 s it first taps after about 2 s.
    tapTime = -2 * float(place) / float(ofSoMany);
    // A new body starts as an earner, whatever the old one was doing.
    mode = EARNER;
    ViewSwitch();
}

void Assistant::ViewSwitch() {
    SceneObject* holder = ResolveCurrentViewTransform();
    if (!body || !holder || GameController::currentViewID == GameViewID::ASCENSION) return;
    SceneObject& shown = body->object();
    shown.SetParent(holder);
    shown.SetScale(InfoOfView().scale);
    if (ViewMode() == TapperViewMode::Tree) {
        shown.SetWorldPosition(pntTap = GetTreeSpawnPosition());
    } else if (ViewMode() == TapperViewMode::Earth) {
        // Here the body starts at the spawn position and OnFrame flies it to its orbit point. In
        // the other views it is put straight onto its target.
        pntTap = GetOrbitPoint(place, ofSoMany);
        shown.SetWorldPosition(GetEarthSpawnPosition());
    } else {
        shown.SetWorldPosition(pntTap = ResolveGardenTapPoint(place, ofSoMany));
    }
    // Done after the jump, so that the noise centres on the new place and no trail is left from
    // the old one.
    body->noise->ResetCenter();
    body->ResetAction();
    body->CleanTrail();
}

void Assistant::Kill() {
    // ViewSwitch may have moved the body under a view's holder, so destroying this object alone
    // would not reach it.
    if (body) body->object().Destroy();
    object().Destroy();
}

void Assistant::OnFrame() {
    if (AssistantGroup::triggingReboot || !body) return;
    auto seconds = float(clocks().DeltaTime());
    if (ViewMode() == TapperViewMode::Tree) return NormalMove(seconds);
    MoveTowards(body->object(), pntTap, PaceNow().baseSpeed * seconds);
    TapMove(seconds);
}

void Assistant::NormalMove(float seconds) {
    Pace pace = PaceNow();
    Vector3 here = body->object().WorldPosition();
    if (mode == EARNER) {
        // Within 2 units of its goal an earner picks a new one, so it keeps wandering.
        if (glm::distance(here, pntTap) < 2) pntTap = GetTreeHangoutPoint();
        MoveTowards(body->object(), pntTap, pace.baseSpeed * 0.5f * seconds);
        return TapMove(seconds);
    }
    body->noise->NoiseStep(1);
    std::optional<Vector3> tile = BesideTile(desireItem.Get());
    // Without a tile to go to, a buyer falls back to the tapping step.
    if (!tile) return TapMove(seconds);
    MoveTowards(body->object(), *tile, pace.baseSpeed * 2.5f * seconds);
    // Hovering must be unbroken: leaving the buying distance sets the time back to 0.
    hangTime = glm::distance(here, *tile) < pace.buyingDistance ? hangTime + seconds : 0;
    // TryBuy runs only after the hover and outside a time warp. A failed attempt leaves hangTime
    // as it is, so it is repeated in the next frame if the item is still wanted and near.
    if (hangTime > pace.delaybuy && !TimeWarp::timeWarpInProgress && !TryBuy()) TapMove(seconds);
}

// A tap of an assistant pays as much as ten of the player's.
void Assistant::TapMove(float seconds) {
    // While the group is buying, the test ends before the addition, so tapTime stands still.
    if (AssistantGroup::AreBuying() || (tapTime += seconds) <= PaceNow().tapDelay) return;
    tapTime = 0;
    std::optional<CurrencyType> currency = DrawCurrency();
    if (currency) TapIncome::Pay(*currency, 10, true);
    // Without a currency nothing is paid, but the burst is still shown, as ZEZ.
    StartRoutine(CurrencySpawn(currency.value_or(CurrencyType::ZEZ)));
    body->PlayAction();
}

bool Assistant::TryBuy() {
    ItemInfo& item = *desireItem;
    // Something that is no generator is bought once; if it is owned by now, the wish is dropped.
    if (!item.IsGenerator() && item.OwnsAnyAmountOf()) {
        desireItem = nullptr;
        return false;
    }
    int count = AssistantGroup::IsVirtualPlayerOn() && item.IsGenerator() ? item.MaxPlayerCanBuy() : 1;
    // This runs in every frame, and BuyItem would show the player each purchase that can't be paid.
    if (!Calculator::CanPlayerAffordItem(item, count)) return false;
    Calculator::BuyItem({.item = &item, .count = count, .sound = false});
    if (GameScene::IsBeyond()) {
        Calculator::CalScience(item);
        if (!Bars::IsNextRankNew(item)) BarActions::RankUp(item, item.maxLevelReached);
    }
    if (item.lifeTile) item.lifeTile->OnNanoBuySuccess();
    // The next item needs a full hover of its own.
    hangTime = 0;
    desireItem = nullptr;
    body->PlayAction();
    return true;
}

Routine Assistant::CurrencySpawn(CurrencyType currency) {
    co_await 0.33_s;
    // The assistant may have lost its body during the wait.
    if (!body || !Camera::Main() || !ui().Popups) co_return;
    Vector2 start(Camera::Main()->WorldToScreen(body->noise->object().WorldPosition()));
    ui().Popups->CurrencyExplosion(
        currency, 5, start, {.spawnDuration = 0.05_s, .arcStrength = 30, .randomRadius = 20, .isBehindPanels = true});
}

SceneObject& AddRowAssistant(SceneObject& parent, Assistant& shown) {
    // The callbacks hold a Ref and test it, because the row may outlast the assistant.
    Ref<Assistant> assistant = shown;
    SceneObject& row = Look::AddRow(parent, "assistant");
    Look::AddIconButton(row, "find assistant", FindSprite("ui/nanobots/bots"), [assistant] {
        if (!assistant) return;
        if (assistant->Mode() == EARNER) GameController::LoadView(GameViewID::EARTH);
        else if (assistant->desireItem) GameController::CenterMapOnItem(assistant->desireItem.Get(), true);
    });
    for (auto [term, mode] : {std::pair{"nanobots_tap", EARNER}, {"nanobots_buy", BUYER}}) {
        UIToggleButton& tab = Look::AddTab(row, term, nullptr, [assistant, mode] {
            if (assistant) assistant->SetMode(mode);
        });
        tab.Get<LayoutElement>()->SetMin({80, 38}).SetPreferred({80, 38});
        // The mode also changes outside these tabs, as in SwapSkin, so the highlight is polled.
        RefreshEvery(tab.object(), 0.1_s,
                     [assistant, mode, &tab] { tab.SetActiveMenuItem(assistant && assistant->Mode() == mode); });
    }
    return row;
}

}   // namespace game
