#include "simulations/hub/WorldSwitcherButton.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/canvas/Layout.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "level/rules/PlayerLevel.h"
#include "prestige/rules/MegaResetLogic.h"
#include "save/TimerManager.h"
#include "simulations/hub/Hub.h"
#include "simulations/rules/Worlds.h"
#include "text/NumberFormat.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/kit/UIButtonBase.h"

using namespace engine;

namespace game {

using enum SimulationOrigin;

namespace {

Color ColorOf(SimulationOrigin world) {
    return IsWorldOpen(world) ? UI_Bubble_Select::ColorOf(world) : Look::NOTE.WithAlpha(0.35f);
}

// Null for a world that is closed or has no ranks.
std::optional<int> RankOf(SimulationOrigin world) {
    if (world == MainSimulation) return PlayerLevel::currentLevel();
    if (world == Event || !IsWorldOpen(world)) return {};
    return RankIn(world);
}

bool HasFreeGeode() { return TimerManager::GetRemainingTime("FreeLootbox") <= Duration(); }

}   // namespace

WorldSwitcherButton& WorldSwitcherButton::AddTo(SceneObject& parent) {
    UIButtonBase& button = Look::AddRowButton(parent, "Worlds", UI_Bubble_Select::Show);
    SceneObject &object = button.object(), &row = object.Child(0);
    row.Get<HorizontalLayout>()->SetPadding({.left = 10, .right = 10, .top = 13, .bottom = 13});
    row.Get<HorizontalLayout>()->SetSpacing(6);
    AddHoverName(object, "s_bubble_universe");
    // A reset takes the reboots back, but not the worlds.
    ShowWhile(object, [] {
        if (!GameScene::IsMainSim()) return true;
        return !Calculator::isAscending &&
               (Calculator::HasPrestigedMainSim() || MegaResetLogic::IsLegacyProtocolInitialized() ||
                "stat_main_simulation_reset_count"_item->OwnsAnyAmountOf());
    });

    return object.Add<WorldSwitcherButton>([&](WorldSwitcherButton& made) {
        made.AddSign(row, MainSimulation, "ui/icons/earth");
        made.AddSign(row, Dinosaurs, "ui/icons/dinosaurs");
        made.AddSign(row, Event, "ui/icons/explorations");
        made.AddSign(row, Beyond, "ui/icons/beyond");
    });
}

void WorldSwitcherButton::AddSign(SceneObject& row, SimulationOrigin world, const char* picture) {
    if (world == GameScene::Simulation()) return;
    Image& icon = Look::AddIcon(row, FindSprite(picture), 24);
    Label& rank = Look::AddPlain(icon.object(), 12, Look::TEXT, true);
    Look::Align(rank, TextAlign::Center);
    rank.rect().PlaceAt(BOTTOM, {0, -12}, {30, 14});
    Image& dot = AddRect(icon.object(), "dot").PlaceAt(TOP_RIGHT, {3, 6}, {8, 8}).object().Add<Image>();
    dot.SetStyle({.top = Look::AFFORDABLE, .bottom = Look::AFFORDABLE, .radius = 4});
    signs.push_back({world, icon, dot, rank});
}

Image* WorldSwitcherButton::GetIcon(SimulationOrigin world) const {
    auto sign = std::ranges::find(signs, world, &Sign::world);
    return sign == signs.end() ? nullptr : sign->icon.Get();
}

Image* WorldSwitcherButton::GetDinoIcon() const { return GetIcon(Dinosaurs); }
Image* WorldSwitcherButton::GetBeyondIcon() const { return GetIcon(Beyond); }
bool WorldSwitcherButton::IsDinoUnlocked() { return IsWorldOpen(Dinosaurs); }
bool WorldSwitcherButton::IsBeyondUnlocked() { return IsWorldOpen(Beyond); }

void WorldSwitcherButton::OnCreate() {
    using enum UIPopupManager::OverrideType;
    for (auto [prize, world] : {std::pair{MUTA, Dinosaurs},
                                {GOLDGEODE, Dinosaurs},
                                {DARK, Beyond},
                                {YELLOWDWARF, Beyond},
                                {NEUTRONSTAR, Beyond}}) {
        if (Image* icon = GetIcon(world)) UIPopupManager::SetTarget(prize, icon->rect());
    }
    OnDinoRankUnlockFail.Connect(this, [this] { FlashRed(Dinosaurs); });
    OnBeyondRankUnlockFail.Connect(this, [this] { FlashRed(Beyond); });
    RefreshEvery(object(), 0.5_s, [this] { Refresh(); });
}

void WorldSwitcherButton::Refresh() {
    // Events show no closed worlds to a player who has none of the others yet.
    bool showsClosedWorlds = !GameScene::IsEventScene() || IsDinoUnlocked() || IsBeyondUnlocked();
    for (Sign& sign : signs) {
        // The sign of events stays hidden until the player can enter an event.
        sign.icon->object().SetActive(IsWorldOpen(sign.world) || (sign.world != Event && showsClosedWorlds));
        if (!sign.flashing.IsRunning()) sign.icon->SetColor(ColorOf(sign.world));
        std::optional<int> rank = RankOf(sign.world);
        sign.rank->SetText(rank ? FormatNumber(*rank, "N0") : "");
        sign.dot->object().SetActive(sign.world == Beyond ? IsAstronomyClaimDue()
                                                          : sign.world == Dinosaurs && rank > 1 && HasFreeGeode());
    }
}

void WorldSwitcherButton::FlashRed(SimulationOrigin world) {
    auto sign = std::ranges::find(signs, world, &Sign::world);
    if (sign == signs.end()) return;
    sign->flashing = Drive(*this, 0.5_s, [icon = sign->icon, rank = sign->rank, world](float t) {
                         icon->SetColor(Mix(Look::DANGER, ColorOf(world), t));
                         rank->SetColor(Mix(Look::DANGER, Look::TEXT, std::min(t / 0.6f, 1.f)));   // sooner
                     }).InRealTime();
}

}   // namespace game
