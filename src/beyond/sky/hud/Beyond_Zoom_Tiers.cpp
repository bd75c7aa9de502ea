#include "beyond/sky/hud/Beyond_Zoom_Tiers.h"

#include "beyond/sky/camera/SolarCameraUtil.h"
#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "core/GameController.h"
#include "items/ItemLiterals.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/hud/HudStage.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

namespace {

constexpr float BUTTON = 38, GAP = 4;
constexpr int FIRST_RANK = 6;   // the rank of the Kuiper Belt, with which there is a second scale

constexpr Beyond_Zoom_Tiers::BeyondZoomTier TIERS[] = {
    {"s_inner_solar_system", "ui/sky/sun", 1300, 1}, {"s_kuiper_belt", "ui/sky/belt", 45000, FIRST_RANK},
    {"s_nearby_stars", "ui/sky/stars", 4.5e8, 17},   {"sky_nebulae", "ui/sky/nebula", 2.2e11, 20},
    {"s_milky_way", "ui/sky/galaxy", 3.3e12, 25},    {"s_local_group", "ui/sky/group", 1.3e14, 27},
    {"s_local_super", "ui/sky/cluster", 1.6e16, 29}, {"s_observable_universe", "ui/sky/universe", 3.4e18, 30},
};

int BeyondRank() { return "stat_beyond_rank"_item->OwnedInt(); }

}   // namespace

std::span<const Beyond_Zoom_Tiers::BeyondZoomTier> Beyond_Zoom_Tiers::Tiers() { return TIERS; }
int Beyond_Zoom_Tiers::MaxAllowedZoomTier() { return MaxZoomButton(BeyondRank()); }

void Beyond_Zoom_Tiers::OnCreate() {
    instance = this;
    buttonWidget = AddRect(object(), "zoom buttons").PlaceAt(RIGHT, {-18, 0}, {BUTTON, 0}).object();
    AddHoverName(Look::AddIconButton(*buttonWidget, "zoom in", FindSprite("ui/sky/in"), [this] { ZoomIn(); }).object(),
                 "sky_zoom_in");
    for (int zt = 0; zt < std::ssize(TIERS); ++zt) {
        buttons.push_back(Look::AddPlaceButton(*buttonWidget, fmt::format("zoom {}", zt + 1),
                                               FindSprite(TIERS[zt].icon), [this, zt] { GotoZoomTier(zt); }));
        AddHoverName(buttons.back()->object(), TIERS[zt].key);
    }
    AddHoverName(
        Look::AddIconButton(*buttonWidget, "zoom out", FindSprite("ui/sky/out"), [this] { ZoomOut(); }).object(),
        "sky_zoom_out");
    buttonWidget->SetActive(false);
}

bool Beyond_Zoom_Tiers::IsZoomActive() {
    const CameraHandlerTarget* focus =
        GameController::camHandler ? GameController::camHandler->focusCHT.Get() : nullptr;
    return focus && SolarTransform::Debug_CheckIfDefaultOrMoveableCHT(&focus->object());
}

bool Beyond_Zoom_Tiers::CheckActive() {
    return (BeyondRank() >= FIRST_RANK || "s_kuiper_belt"_item->owned() > 0) && SolarCameraUtil::IsSolarGarden() &&
           ui().hud->GetState() != HudState::Unloaded && !GameViewTechTree::CurrentInfo() && IsZoomActive();
}

void Beyond_Zoom_Tiers::OnFrame() {
    buttonWidget->SetActive(CheckActive());
    if (std::exchange(laidOutForRank, BeyondRank()) != BeyondRank()) UpdateVisibleButtonTiers();
    if (!buttonWidget->IsActive()) return;
    Arrange();
    UpdateIconColor();
}

void Beyond_Zoom_Tiers::UpdateVisibleButtonTiers() {
    auto offered =
        std::ranges::count_if(TIERS, [](const BeyondZoomTier& tier) { return tier.reqRank <= BeyondRank(); });
    for (int zt = 0; zt < std::ssize(buttons); ++zt) buttons[size_t(zt)]->object().SetActive(zt < offered);
}

// Places the buttons from below, the nearest scale first, in the middle of the visible world. What doesn't fit begins
// another column.
void Beyond_Zoom_Tiers::Arrange() {
    constexpr int LEAST = 3;
    CanvasRect &column = RectOf(*buttonWidget), &layer = *column.Parent();
    Rect stage = HudStage::Area();
    float low = layer.ToLocal(stage.min).y, high = layer.ToLocal(stage.max).y;
    auto shown = int(std::ranges::count_if(buttonWidget->Children(), [](auto& button) { return button->IsActive(); }));
    int lines = std::clamp(int((high - low) / (BUTTON + GAP)), LEAST, shown), place = 0;
    column.SetHeight(float(lines) * (BUTTON + GAP) - GAP);
    column.SetAnchoredPosition({column.AnchoredPosition().x, (low + high) / 2 - layer.Area().Center().y});
    for (const auto& button : buttonWidget->Children()) {
        if (!button->IsActive()) continue;
        Vector2 step(-float(place / lines), float(place % lines));
        RectOf(*button).PlaceAt(BOTTOM, step * (BUTTON + GAP), Vector2(BUTTON));
        ++place;
    }
}

// The camera may already reach a scale whose button comes with the next rank. Then no button is lit.
void Beyond_Zoom_Tiers::UpdateIconColor() {
    double distance = GameController::camHandler->GetCameraZoomTarget();
    auto next = std::find_if(TIERS + 1, std::end(TIERS), [=](auto& tier) { return distance < tier.zoomLevel; });
    currentIndex = next == std::end(TIERS) ? MaxAllowedZoomTier() : int(next - TIERS) - 1;
    if (std::exchange(highlighted, currentIndex) == currentIndex) return;
    for (int zt = 0; zt < std::ssize(buttons); ++zt) buttons[size_t(zt)]->SetActiveMenuItem(zt == currentIndex);
}

void Beyond_Zoom_Tiers::GotoZoomTier(int zt) {
    if (zt < 0 || zt >= std::ssize(TIERS))
        return LogError("GotoZoomTier: bad zt index: {}, expected range: [0, {})", zt, std::size(TIERS));
    if (zt > MaxAllowedZoomTier()) return LogError("GotoZoomTier: WARN: zt > max allowed({})", MaxAllowedZoomTier());
    if (IsZoomActive() && GameViewBeyondGarden::instance)
        GameViewBeyondGarden::instance->SetCamDistance(TIERS[zt].zoomLevel);
    currentIndex = zt;
}

void Beyond_Zoom_Tiers::ZoomOut() {
    if (currentIndex < MaxAllowedZoomTier()) GotoZoomTier(currentIndex + 1);
}

}   // namespace game
