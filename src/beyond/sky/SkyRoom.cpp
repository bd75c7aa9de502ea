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

void AddSkyHud(Hud& hud) {
    SceneObject& layer = AddRect(hud.mainContents->object(), "sky").object();
    layer.MoveToBack();
    layer.Add<BeyondGardenHud>();
    hud.readOut = layer;
    layer.Add<Beyond_Zoom_Tiers>();

    SceneObject& time = AddRect(layer, "space-time").object();
    time.Add<SpaceTimeController>();
    auto place = [&time](GameOrientation orientation) {
        bool isTall = orientation == GameOrientation::Portrait;
        Vector2 corner = isTall ? BOTTOM_RIGHT : BOTTOM;
        RectOf(time).SetAnchors(corner).SetPivot(corner).SetAnchoredPosition(isTall ? Vector2(-18, 84)
                                                                                    : Vector2(0, 18));
    };
    place(UIManager::Orientation());
    UIManager::OnOrientationChanged.Connect(&time, place);
    ShowWhile(time, [&hud] { return SolarCameraUtil::IsSolarGarden() && hud.GetState() == HudState::Minimized; });
}

const RegisterRoom skyRoom("sky", {.simulations = {SimulationOrigin::Beyond},
                                   .open = [](const Mortal&) { SkyLooks::RegisterAsModels(); },
                                   .addToScene = AddSky,
                                   .addToHud = AddSkyHud});

}   // namespace

}   // namespace game
