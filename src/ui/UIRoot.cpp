/*
 * Builds the root of a scene's screen, one layer after another under a single canvas, and hands
 * the parts to UIManager through its fields. The order of the calls is the order of the layers,
 * with later ones on top, so moving a line changes what covers what. Overlays start transparent,
 * while blockers and the bottom message start inactive. The rooms are called last, when every part
 * they may want to add to is there.
 */
#include "core/Room.h"
#include "engine/canvas/Image.h"
#include "engine/scene/Scene.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

namespace {

// Adds a layer that colours the whole screen and lets pointers through.
Image& AddOverlay(SceneObject& parent, std::string name) {
    // Transparent alone isn't enough: an overlay that took pointers would swallow every press
    // meant for the layers below it.
    Image& overlay = AddRect(parent, std::move(name)).object().Add<Image>();
    overlay.SetColor(CLEAR);
    overlay.takesPointer = false;
    return overlay;
}

// Adds a layer that keeps everything below it from being pressed, and tells when the player tried to.
SceneObject& AddBlocker(SceneObject& parent, std::string name) {
    SceneObject& blocker = AddRect(parent, std::move(name)).object();
    blocker.Add<TouchArea>();
    blocker.Add<engine::Button>().OnClick.Connect([] { UIManager::onModalClicked.Raise(); });
    blocker.SetActive(false);
    return blocker;
}

// Returns the label, but what is hidden is the glass around it: to show the message, the label's
// parent has to be activated.
Label& AddBottomMessage(SceneObject& parent) {
    Image& glass = Look::AddGlass(parent, "message", Look::BUTTON_RADIUS);
    glass.rect().SetAnchors(BOTTOM).SetPivot(BOTTOM).SetAnchoredPosition({0, 90});
    glass.object().Add<PileLayout>().SetPadding({.left = 20, .right = 20, .top = 12, .bottom = 12});
    glass.object().Add<SizeFitter>();
    glass.object().SetActive(false);
    return Look::AddText(glass.object(), "message");
}

}   // namespace

UIManager& BuildUI(Scene& scene) {
    BuildScope building;
    SceneObject& root = AddCanvas(scene, "UI").object();
    return root.Add<UIManager>([&](UIManager& manager) {
        manager.vignette = AddOverlay(root, "vignette");
        manager.fakeBloom = AddOverlay(root, "bloom");
        manager.belowHud = AddRect(root, "below the HUD").object();
        manager.hudCanvasGroup = AddRect(root, "HUD").object().Add<HudCanvasGroupController>();
        manager.Popups = AddRect(root, "popups").object().Add<UIPopupManager>();
        manager.panelCanvasGroup = AddRect(root, "panels").object().Add<HudCanvasGroupController>();
        // Belongs to the popups but is made after the panels, so that what is put here lies over
        // them.
        manager.Popups->front = AddRect(root, "popups in front").object();
        root.Add<UnaskedPanels>();
        manager.levelUpVignette = AddOverlay(root, "flash");
        manager.modalBG = AddBlocker(root, "blocker");
        manager.bottomMessageLabel = AddBottomMessage(root);
        manager.black = AddOverlay(root, "black");
        // Comes after "black", so it still catches presses when the screen is darkened.
        manager.purchaseModal = AddBlocker(root, "purchase blocker");
        Rooms::Call(&Room::addToScreen, manager);
    });
}

}   // namespace game
