// The room of the stores: starts the synthesizer with each simulation, and lets scenes show time warps and open the
// shops.

#include "core/Room.h"
#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "missions/ranks/MissionGroupUI.h"
#include "online/rules/notifications/NotificationManager.h"
#include "presentation/audio/AudioController.h"
#include "presentation/audio/SoundPack.h"
#include "rewards/rules/Grants.h"
#include "stores/artifacts/ArtifactConfirmation.h"
#include "stores/artifacts/ArtifactStore.h"
#include "stores/boosts/RowTimeWarpBoost.h"
#include "stores/details/LifeTileDetailUI.h"
#include "stores/details/UnlockDetailUI.h"
#include "stores/rules/Synthesizer.h"
#include "stores/shop/StoreShortcuts.h"
#include "stores/shop/VaradodizShop.h"
#include "tree/cards/UIToolTip.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/ScrollViews.h"

using namespace engine;

namespace game {

namespace {

void Open(const Mortal& run) {
    AnswerShortcuts(run);
    FreeRiduviInit::OnFullIn.Connect(&run,
                                     [](int seconds) { NotificationManager::GetInstance().ScheduleCubeMax(seconds); });
    NotificationManager::ask->secondsUntilSynthesizerIsFull = [] {
        return FreeRiduviInit::IsUnlocked() ? FreeRiduviInit::TimeTillMax() : 0;
    };
}

// The dashboard shows the time flux while it works.
void ClaimTimeFlux() {
    HudBase* hud = GameController::UI ? ui().hud.Get() : nullptr;
    if (hud && hud->Dashboard) hud->Dashboard->SetPanelState(AbstractDashboard::PanelState::Boost, false);
    TimeWarp::FreeClaim();
}

void Start(Simulation& simulation) {
    FreeRiduviInit::Init();
    Calculator::OnItemBought.Connect(&simulation, FreeRiduviInit::CheckForUpgradeBought);
    Grants::OnFreeTimeFlux.Connect(&simulation, ClaimTimeFlux);
}

void FollowSounds(const ItemInfo& item) {
    Sound_Pack_Manager::instance().GetCurrentSoundPack();
    if (item.ContainsMetaTag(MetaTag::STORE_SOUND_OTHER) && !Artifacts::IsWorn(item))
        AudioController::getSingleton().ResumeMusic();
}

void AddToScene(SceneObject& world) {
    TimeWarp::OnWarped.Connect(&world, ShowTimeWarp);
    Artifacts::OnCosmeticChange.Connect(&world, FollowSounds);
    Sound_Pack_Manager::instance().GetCurrentSoundPack();
    UIToolTip::OnShowMoreDetails.Connect(&world, [](ItemInfo& item) {
        if (GameScene::IsMainSim() && item.IsGenerator()) LifeTileDetailUI::ShowPopup(item);
    });
    MissionGroupUI::OnDetailsWanted.Connect(&world, [](MissionGroup& group) { UnlockDetailUI::ShowPopup(group); });
    Calculator::OnRefusal.Connect(&world, [](const Purchase& purchase) {
        if (purchase.isCardLevel) ui().ShowNotEnoughSciencePopup();
    });
}

void AddToHud(Hud& hud) {
    VaradodizShop::AddButton(*hud.views);
    AddDurireStoreBtn(*hud.views);
}

void AddScrollRate(SceneObject& settings) {
    Slider& slider = Look::AddSlider(settings, "settings_scroll_rate");
    slider.SetRange(0.25f, 3);
    slider.SetValueSilently(ScrollPreferencesSystem::CurrentScrollRate());
    slider.OnChanged.Connect(&slider, ScrollPreferencesSystem::SetCurrentScrollRate);
}

const RegisterRoom room("stores", {.open = Open,
                                   .start = Start,
                                   .everySecond = FreeRiduviInit::UpdateTimer,
                                   .afterReboot = FreeRiduviInit::Init,
                                   .addToScene = AddToScene,
                                   .addToHud = AddToHud,
                                   .treeIsBuilt = CheckForSelectedItem,
                                   .addToSettings = AddScrollRate});

}   // namespace

}   // namespace game
