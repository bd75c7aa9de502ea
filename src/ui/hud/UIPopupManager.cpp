#include "ui/hud/UIPopupManager.h"

#include "core/ConstantColors.h"
#include "core/Constants.h"
#include "core/Currencies.h"
#include "core/GameScene.h"
#include "core/SoundId.h"
#include "economy/ShootingStarController.h"
#include "engine/base/Clocks.h"
#include "engine/base/Random.h"
#include "engine/canvas/CanvasParticles.h"
#include "engine/canvas/Pointers.h"
#include "engine/scene/Scene.h"
#include "presentation/effects/light/RimSparks.h"
#include "text/CurrencyTexts.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

using OverrideType = UIPopupManager::OverrideType;

// The icon that shows a prize, and its size: a loot box is larger than a coin.
struct Prize {
    const char* icon;
    float scale;
};
Prize PrizeOf(OverrideType type) {
    switch (type) {
        case OverrideType::MUTA: return {mutaText, 1};
        case OverrideType::DARK: return {matterText, 1};
        case OverrideType::GOLDGEODE: return {goldGeodeText, 2};
        case OverrideType::YELLOWDWARF: return {yellowDwarfText, 2};
        case OverrideType::NEUTRONSTAR: return {neuronStarText, 2};
        default: return {logitCurrencyText, 1};
    }
}

std::string InColorOfTheBoost(const std::string& text) {
    return ShootingStarController::isClickBoosted ? "<color=#00FF00> " + text + " </color>" : text;
}

using Goals = std::vector<Ref<CanvasRect>>;
std::map<CurrencyType, Goals> currencyTargets;
std::map<OverrideType, Goals> prizeTargets;

void Add(Goals& goals, CanvasRect& target) {
    std::erase_if(goals, [](const auto& goal) { return !goal; });
    goals.emplace_back(target);
}

CanvasRect* FirstShown(const Goals& goals) {
    auto shown = std::ranges::find_if(goals, [](const auto& goal) { return goal && goal->canvas(); });
    return shown == goals.end() ? nullptr : shown->Get();
}

}   // namespace

// -- Popups

UIPopup& UIPopupManager::Take(Vector2 screenPos, bool isBehindPanels) {
    auto found = std::ranges::find_if(pool, [](auto& popup) { return popup && !popup->object().IsActive(); });
    if (found == pool.end()) {
        std::erase_if(pool, [](auto& popup) { return !popup; });
        BuildScope building;
        SceneObject& object =
            AddRect(*this, "popup").SetAnchors(BOTTOM_LEFT).SetPivot(CENTER).SetSizeDelta({0, 0}).object();
        object.Add<CanvasGroup>().SetBlocksPointer(false);
        Label& text = Look::AddName(object, "");
        TextStyle style = text.Style();
        style.size = 22;
        style.glow = Look::NIGHT.WithAlpha(0.8f);
        style.glowWidth = 5;
        style.align = TextAlign::Center;
        style.anchor = TextAnchor::Middle;
        text.SetStyle(style);
        Image& picture = Look::AddIcon(object, nullptr, 48);
        pool.push_back(object.Add<UIPopup>([&](UIPopup& popup) {
            popup.text = text;
            popup.rewardIcon = picture;
        }));
        found = pool.end() - 1;
    }
    ++(*found)->useCounter;
    SceneObject& object = (*found)->object();
    SceneObject& on = isBehindPanels || !front ? this->object() : *front;
    if (object.Parent() != &on) object.SetParent(&on, Place::Drop);
    object.SetActive(true);
    object.MoveToFront();
    object.SetScale(1);
    object.SetRotation({1, 0, 0, 0});
    CanvasRect& layer = RectOf(this->object());
    RectOf(object).SetAnchoredPosition(layer.ToLocal(screenPos) - layer.Area().min);
    object.Get<CanvasGroup>()->SetAlpha(0);
    CenterFloatingText(**found, 420);
    return **found;
}

void UIPopupManager::CenterFloatingText(UIPopup& popup, float width) {
    popup.text->rect().SetAnchors(CENTER).SetPivot(CENTER).SetAnchoredPosition({0, 0}).SetSizeDelta({width, 0});
}

void UIPopupManager::ShowFloatingPopup(const std::string& msg, Vector2 screenPos, const FloatingText& look) {
    UIPopup& popup = Take(screenPos);
    if (look.isBelowHud) popup.object().SetParent(ui().belowHud.Get(), Place::Drop);
    popup.ShowText(InColorOfTheBoost(msg));
    if (look.centerText) CenterFloatingText(popup, 0.9f * RectOf(object()).Width());
    popup.Rise(look.duration, look.vDist, look.isDoubleTap);
}

void UIPopupManager::ShowUIPopupAndMove(const std::string& msg, Vector2 startPos, Vector2 endPos) {
    CanvasRect& layer = RectOf(object());
    Take(startPos).ShowMovingPopup(msg, layer.ToLocal(endPos) - layer.Area().min);
}

// How far a text can rise until it would cover a part of the screen that stands above it. With next to no room, it
// sinks.
static float RoomAbove(Vector2 from, Label& text, float wanted) {
    constexpr float STEP = 20, LEAST = 40;
    float scale = text.rect().canvas()->ScaleFactor();
    Vector2 half = text.NaturalSize() / 2.f;
    auto isFree = [&](float x, float y) { return !pointers().Pick(from + Vector2(x, y) * scale).isOnCanvas; };
    if (!isFree(0, 0)) return wanted;   // the sum is paid by a part of the screen
    std::vector<float> columns{0};
    for (float side : {-half.x, half.x})
        if (isFree(side, 0)) columns.push_back(side);
    float room = 0;
    while (room < wanted && std::ranges::all_of(columns, [&](float x) { return isFree(x, room + STEP + half.y); }))
        room += STEP;
    return room < std::min(LEAST, wanted) ? -LEAST : std::min(room, wanted);
}

void UIPopupManager::LetSumRise(const std::string& customMsg, Vector2 screenPos, CurrencyType type,
                                const UIPopup::Rising& rising) {
    UIPopup& popup = Take(screenPos, true);   // the game may go on below a panel
    popup.ShowText(InColorOfTheBoost(customMsg));
    // Beside the edge of the screen, a long sum begins further in.
    float half = popup.text->NaturalSize().x * rising.scale / 2 + rising.drift;
    CanvasRect& rect = RectOf(popup.object());
    Vector2 place = rect.AnchoredPosition();
    rect.SetAnchoredPosition({std::max(std::min(place.x, RectOf(object()).Width() - half), half), place.y});
    std::string icon = customMsg.substr(0, customMsg.find('>') + 1);   // the icon is the first tag of the text
    float size = std::min(rising.scale, 1.0f);
    // The first sum of all makes its bank appear while it rises.
    auto bank = [this, type, goal = Ref(GetCurrencyTarget(type))] {
        return goal == offscreenTarget ? &GetCurrencyTarget(type) : goal.Get();
    };
    popup.RiseAndFlyTo(bank, std::move(icon), RoomAbove(screenPos, *popup.text, size * size * 160), rising);
}

void UIPopupManager::ShowCurrencyMessage(const std::string& customMsg, Vector2 screenPos, CurrencyType type,
                                         const UIPopup::Rising& rising) {
    if (GameScene::IsEventScene()) PlayerEngagedWithEvent.Raise();
    // An amount that names no currency goes to the first bank: among dinosaurs, that isn't the one for entropy.
    if (type == CurrencyType::ZEZ) type = CurrenciesOf(GameScene::Simulation()).front().type;
    LetSumRise(customMsg, screenPos, type, rising);
}

void UIPopupManager::ShowCurrencyMessage(CurrencyType type, BigNumber value, Vector2 screenPos) {
    LetSumRise(MakeReadableCurrency(type, value, true), screenPos, type, {});
}

void UIPopupManager::ShowCurrencyIcon(CurrencyType type, Vector2 screenPos, OverrideType overrideType,
                                      const UIPopup::Flight& flight) {
    UIPopup& popup = Take(screenPos, flight.isBehindPanels);
    popup.object().MoveToBack();   // keeps texts in front of the icon
    UIPopup::Flight way = flight;
    if (type == CurrencyType::PREMIUM) way.sound = "VaradodizStack"_sound;
    if (overrideType == OverrideType::NONE) {
        popup.ShowText(GetCurrencyIconText(type));
    } else {
        Prize prize = PrizeOf(overrideType);
        popup.ShowText(prize.icon);
        way.scale *= prize.scale;
    }
    popup.FlyTo(GetCurrencyTarget(type, overrideType, way.forceOffscreen), way);
}

void UIPopupManager::ShowCurrencyIconReverse(CurrencyType type, Vector2 screenPos) {
    CanvasRect& bank = GetCurrencyTarget(type);
    UIPopup& popup = Take(bank.ToScreen(bank.Area().Center()));
    popup.ShowText(GetCurrencyIconText(type));
    CanvasRect& layer = RectOf(object());
    popup.FlyTo(layer.ToLocal(screenPos) - layer.Area().min, 1_s, 30);
}

void UIPopupManager::ShowRewardIcon(const Sprite* sprite, Vector2 screenPos, CanvasRect& target) {
    if (Constants::BORING_MODE) return;
    UIPopup& popup = Take(screenPos);
    popup.ShowPicture(sprite);
    popup.FlyTo(target, {.duration = 0.8_s, .arc = 150});
}

void UIPopupManager::ShowRankUpParticles(Vector2 screenPos) {
    // Bursts that begin together don't go out together.
    auto seconds = float(engine::random().Range(0.5, 1.3));
    ParticleStyle sparks = RimSparks(Constants::COLOR_RANK_UP, 40);
    sparks.lifetime = {seconds / 2, seconds};
    CanvasRect& layer = RectOf(object());
    CanvasRect& spot = AddRect(object(), "rank-up").SetAnchors(BOTTOM_LEFT).SetSizeDelta({0, 0});
    spot.SetAnchoredPosition(layer.ToLocal(screenPos) - layer.Area().min);
    AddCanvasParticles(spot.object(), "sparks", sparks).Emit(40);
    CallLater(spot, Duration::Seconds(seconds), [&spot] { spot.object().Destroy(); }).InRealTime();
}

void UIPopupManager::ClearAllPopups() {
    StopRoutines();
    DebugResetPool();
    // Whatever else floats here goes, too: sparks, rings of light.
    for (auto& child : object().Children()) {
        bool isGoal = offscreenTarget && child.get() == &offscreenTarget->object();
        if (!isGoal && !child->Get<UIPopup>()) child->Destroy();
    }
}

void UIPopupManager::DebugResetPool() {
    for (auto& popup : pool) {
        if (popup && popup->object().IsActive()) popup->Free();
    }
}

void UIPopupManager::SetDebugCaptions() {
    for (size_t id = 0; id < pool.size(); ++id) {
        if (pool[id]) pool[id]->ShowText(fmt::format("[pool {}]", id));
    }
}

void UIPopupManager::PrintDebugPoolStatus() const {
    size_t dead = size_t(std::ranges::count(pool, false, [](auto& popup) { return bool(popup); }));
    std::string text = fmt::format("pool: {} / {}\n", pool.size() - dead - ActiveCount(), pool.size());
    if (dead > 0) text += fmt::format("!!! DESTROYED COUNT: {} !!!\n", dead);
    for (size_t id = 0; id < pool.size(); ++id) {
        if (!pool[id]) continue;
        const SceneObject& popup = pool[id]->object();
        int uses = pool[id]->useCounter;
        auto written = [](const Vector3& v) { return fmt::format("({:.3f}, {:.3f}, {:.3f})", v.x, v.y, v.z); };
        text += fmt::format("id={}, useCounter={} puid={}, inUse?{}, vis:{}, pos={}, scale={}\n", id, uses,
                            int64_t(id) + int64_t(uses) * 100000, popup.IsActive(), popup.IsActiveInScene(),
                            written(popup.WorldPosition()), written(popup.Scale()));
    }
    LogInfo("{}", text);
}

void UIPopupManager::RemoveDeadPoolItems() {
    if (size_t dead = std::erase_if(pool, [](auto& popup) { return !popup; })) LogWarning("dead pool items: {}", dead);
}

size_t UIPopupManager::ActiveCount() const {
    return size_t(std::ranges::count_if(pool, [](auto& popup) { return popup && popup->object().IsActive(); }));
}

// -- Bursts

void UIPopupManager::CurrencyExplosion(CurrencyType type, int spawnCount, Vector2 startPos, const Icons& icons) {
    if (!Constants::BORING_MODE) StartRoutine(CurrencyExplosionCR(this, type, spawnCount, startPos, icons));
}

Routine UIPopupManager::CurrencyExplosionCR(Ref<UIPopupManager> manager, CurrencyType type, int spawnCount,
                                            Vector2 startPos, Icons icons) {
    double start = clocks().RealTime();
    for (int spawned = 0; spawned < spawnCount;) {
        double progress = std::min((clocks().RealTime() - start) / std::max(icons.spawnDuration.Seconds(), 1e-3), 1.0);
        for (; spawned < int(progress * spawnCount); ++spawned) {
            // Spreads the icons evenly over a disc.
            float angle = float(engine::random().Range(0.0, 2 * std::numbers::pi));
            float radius = icons.randomRadius * float(std::sqrt(engine::random().Value()));
            manager->ShowCurrencyIcon(type, startPos + radius * Vector2(std::cos(angle), std::sin(angle)),
                                      icons.overrideType,
                                      {.duration = icons.arcDuration,
                                       .arc = icons.arcStrength,
                                       .forceOffscreen = icons.forceOffscreen,
                                       .isBehindPanels = icons.isBehindPanels});
        }
        co_await NextFrame();
    }
}

void UIPopupManager::CryExplosion(const Cry& cry, Vector2 startPos, int amount, bool showQty, const Icons& icons) {
    std::vector<CurrencyType> held;
    BigNumber total;
    for (Cry::FieldSelector slot : Cry::FIELDS) {
        BigNumber value = cry.GetField(slot);
        total += value;
        if (value > 0) held.push_back(FindCurrency(SimulationOrigin::MainSimulation, slot)->type);
    }
    if (held.empty()) return;
    if (total < amount) amount = int(total.ToDouble());
    if (showQty) ShowFloatingPopup(MakeReadableCry(cry, {.linebreaks = true}), startPos);

    // What belongs to the reality engine counts, but has no icons that fly.
    constexpr std::array FLYING = {CurrencyType::ZEZ, CurrencyType::IDEA, CurrencyType::PREMIUM, CurrencyType::SCI,
                                   CurrencyType::DINO};
    for (CurrencyType type : held)
        if (std::ranges::count(FLYING, type) > 0) CurrencyExplosion(type, amount / int(held.size()), startPos, icons);
}

// -- Goals

void UIPopupManager::SetTarget(CurrencyType type, CanvasRect& target) { Add(currencyTargets[type], target); }

void UIPopupManager::SetTarget(OverrideType type, CanvasRect& target) { Add(prizeTargets[type], target); }

CanvasRect& UIPopupManager::GetCurrencyTarget(CurrencyType type, OverrideType overrideType, bool forceOffscreen) const {
    CanvasRect* target =
        FirstShown(overrideType == OverrideType::NONE ? currencyTargets[type] : prizeTargets[overrideType]);
    // A prize with a goal of its own always flies to that goal.
    if (target && (!forceOffscreen || overrideType != OverrideType::NONE)) return *target;
    if (!offscreenTarget) {
        offscreenTarget = AddRect(object(), "beyond the top").PlaceAt(TOP, {0, 40}, {1, 1});
    }
    return *offscreenTarget;
}

}   // namespace game
