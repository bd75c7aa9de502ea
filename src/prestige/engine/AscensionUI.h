#pragma once

#include "core/GameViewID.h"
#include "engine/base/Lock.h"
#include "prestige/engine/DashboardUIAscension.h"

namespace game {

class Hud;
class ItemInfo;

// What the HUD shows in the reality engine: a dashboard of its own in the sliding panel, and below the banks the
// engine's title and the way into the next reboot or the next world. The sliding panel itself is the main HUD's, so
// that it stays open or closed when the view changes.
class AscensionUI final : public engine::Component {
public:
    static AscensionUI& AddTo(Hud& hud);
    inline static engine::Ref<AscensionUI> instance;

    engine::Ref<DashboardUIAscension> Dashboard;
    engine::Ref<engine::SceneObject> left;   // takes the place of the HUD's own column below the banks

    // Tutorials and sequences hold these locks to hide the button that starts a universe, to hide the reboot button,
    // and to shut the ways to other views.
    inline static engine::Lock overrideRebootBtn;
    inline static engine::Permission allowEndButton;
    inline static engine::Lock TutorialNavigationLocked;

    bool IsLoaded() const { return isLoaded; }
    // Goes to the engine if the player is elsewhere, and opens a tab.
    void OpenTab(AbstractDashboard::PanelState tab, bool sfx = true);
    void LeadToReboot();          // goes to the engine, with the reboot's button in sight
    void OnPressedLockedNode();   // says for a moment that the next reboot pays for the node
    void OnCloseClicked();        // leads back to the view that the player came from

    void OnStart() override;
    void OnDestroy() override;

    // --- For tests and tools

    static void ShowTerminusReq(const ItemInfo& info);   // goes to the first module that the item needs

private:
    void AddTitle();
    void OnViewChange(GameViewID view);
    void Load();
    void Unload();
    void OnBankPressed();

    engine::Ref<Hud> hud;
    engine::Ref<AbstractDashboard> mainDashboard;
    engine::Ref<engine::CanvasRect> mainTabs;
    engine::Ref<engine::CanvasGroup> notice;
    engine::Tween noticeFading, noticeSwelling;
    bool isLoaded = false;
};

}   // namespace game
