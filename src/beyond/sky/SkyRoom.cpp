// The solar garden joins every scene of the Beyond, with its labels and its part of the HUD.

#include "beyond/sky/camera/SolarCameraUtil.h"
#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/garden/SkyBuilder.h"
#include "beyond/sky/hud/BeyondGardenHud.h"
#include "beyond/sky/hud/Beyond_Zoom_Tiers.h"
#include "beyond/sky/hud/SpaceTimeController.h"
#include "beyond/sky/labels/BeyondOverlayController.h"
#include "beyond/sky/looks/SkyLooks.h"
#include "beyond/sky/rules/SkyTable.h"
#include "core/Room.h"
#include "tree/hud/Hud.h"
#include "tree/views/WorldTouchHandler.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game {

namespace {

// A layer over the world and below all other parts of the UI. A drag that begins on one of its labels turns the sky, as
// anywhere else.
SceneObject& AddBottomLayer(std::string name) {
    SceneObject& layer = AddRect(ui().object(), std::move(name)).object();
    layer.MoveToBack();
    layer.Add<WorldTouchHandler>();
    return layer;
}

void AddSky(SceneObject& world) {
    GameViewBeyondGarden& garden = BuildSolarGarden(world, SkyTable::OfTheGame());
    Image& cover = AddBottomLayer("sky cover").Add<Image>();
    cover.SetColor(Look::NIGHT);
    cover.takesPointer = false;
    cover.object().SetActive(false);
    garden.loadingScreens.push_back(
        cover.object().Add<SolarGardenLoadingScreenFader>([](auto& fader) { fader.fadeDelay = 0.1f; }));
    AddBottomLayer("sky labels").Add<BeyondOverlayController>();
}

// The controls of time stand in the middle, or above the buttons where these reach that far.
void PlaceTime(CanvasRect& time, const Hud& hud) {
    constexpr float MARGIN = 18, ABOVE_BUTTONS = 16;
    const CanvasRect& views = RectOf(*hud.views);
    Vector2 buttons = Vector2(views.PreferredWidth(), views.Height()) * hud.views->Scale().x + 2 * MARGIN;
    bool hasRoom = buttons.x <= (time.Parent()->Width() - time.Width()) / 2;
    Vector2 corner = hasRoom ? BOTTOM : BOTTOM_RIGHT;
    time.SetAnchors(corner).SetPivot(corner);
    time.SetAnchoredPosition(hasRoom ? Vector2(0, MARGIN) : Vector2(-MARGIN, buttons.y - MARGIN + ABOVE_BUTTONS));
}

void AddSkyHud(Hud& hud) {
    SceneObject& layer = AddRect(hud.mainContents->object(), "sky").object();
    layer.MoveToBack();
    layer.Add<BeyondGardenHud>();
    hud.readOut = layer;
    layer.Add<Beyond_Zoom_Tiers>();

    SceneObject& time = AddRect(layer, "space-time").object();
    time.Add<SpaceTimeController>();
    RefreshEvery(time, 0.2_s, [&time, &hud] { PlaceTime(RectOf(time), hud); });
    ShowWhile(time, [&hud] { return SolarCameraUtil::IsSolarGarden() && hud.GetState() == HudState::Minimized; });
}

const RegisterRoom skyRoom("sky", {.simulations = {SimulationOrigin::Beyond},
                                   .open = [](const Mortal&) { SkyLooks::RegisterAsModels(); },
                                   .addToScene = AddSky,
                                   .addToHud = AddSkyHud});

}   // namespace

}   // namespace game
