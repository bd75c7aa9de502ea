/*
 * Takes the player to the place where something is sold when other code asks UIManager for it.
 * Four handlers are connected at once: for the shop, the synthesizer, the science boosts and a
 * single row of a store. The shop is opened if need be, while the dashboard handlers give up
 * quietly when the HUD or the item is missing. A tab is opened before the store on it is searched
 * for and scrolled.
 */
#include "stores/shop/StoreShortcuts.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "simulations/rows/SideStore.h"
#include "stores/artifacts/ArtifactStore.h"
#include "stores/boosts/BoostStore.h"
#include "stores/lists/SectionedStore.h"
#include "stores/shop/StoreWindow.h"
#include "stores/shop/VaradodizShop.h"
#include "ui/UIManager.h"
#include "ui/hud/DashboardUI.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using PanelState = AbstractDashboard::PanelState;

// -- The shop

static void OpenShop(int tab, ItemInfo* info) {
    // Window() is null also for a shop that is closing, so a new one is made then. The next line
    // relies on the panel being there as soon as ShowPanel returns.
    if (!VaradodizShop::Window()) ui().ShowPanel("ui/CanvasBuyGems");
    StoreWindow& window = *VaradodizShop::Window();
    window.pager->SetIdxImmediate(tab);
    if (info) window.Get<DurireStore>()->ScrollToNew(*info, true);
}

static void OpenSynthesizer(bool isShopOpen) {
    // An open shop just turns to the page. Otherwise isShopOpen decides whether the shop has to be
    // asked for first.
    if (StoreWindow* window = VaradodizShop::Window()) return window->pager->SnapToIdx(VaradodizShop::EARN);
    if (!isShopOpen) ui().ShowStorePopup();
}

// -- The dashboard

static void ScrollToScience() {
    auto* boosts = ui().Find<BoostStore>();
    HudBase* hud = ui().hud.Get();
    if (!boosts || !hud || !hud->Dashboard) return;
    hud->Dashboard->SetPanelState(PanelState::Boost);
    // Asked after the tab was switched, since the scrolling is started on the store itself and
    // needs it active.
    if (boosts->IsActive()) boosts->StartRoutine(boosts->ScrollToScience());
}

static void ScrollToRow(std::string_view itemID) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(itemID);
    HudBase* hud = ui().hud.Get();
    if (!item || !hud || hud->GetState() < HudState::Split) return;
    auto open = [hud](PanelState tab) {
        // The tab that is already open is not set again.
        if (DashboardUI::lastPanelState != tab) hud->Dashboard->SetPanelState(tab);
    };
    if (GameScene::IsBeyond()) {
        open(PanelState::Dinos);
        if (auto* bodies = hud->Dashboard->object().GetInChildren<SideStore>()) bodies->ScrollTo(*item);
    }
    bool isListed = item->IsSoldInTree() || item->category == CategoryType::STORY_EVENT;
    // A player who is looking at the objectives is not pulled away from them.
    if (!GameScene::IsMainSim() || !isListed || DashboardUI::lastPanelState == PanelState::Objectives) return;
    open(item->IsGenerator() ? PanelState::Life : PanelState::Research);
    if (auto* store = hud->Dashboard->object().GetInChildren<SectionedStore>()) store->ScrollTo(itemID);
}

void AnswerShortcuts(const Mortal& run) {
    UIManager::OnShopWanted.Connect(&run, OpenShop);
    UIManager::OnSynthesizerWanted.Connect(&run, OpenSynthesizer);
    UIManager::OnScienceWanted.Connect(&run, ScrollToScience);
    UIManager::OnRowWanted.Connect(&run, ScrollToRow);
}

}   // namespace game
