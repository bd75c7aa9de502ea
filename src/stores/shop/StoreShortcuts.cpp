// The ways from anywhere in the game to where something can be had.

#include "core/GameController.h"
#include "core/GameScene.h"
#include "economy/PurchaseAdvice.h"
#include "items/ItemLiterals.h"
#include "presentation/CameraHandler.h"
#include "presentation/audio/AudioController.h"
#include "simulations/rows/SideStore.h"
#include "stores/artifacts/DurireStore.h"
#include "stores/boosts/BoostStore.h"
#include "stores/lists/SectionedStore.h"
#include "stores/shop/StoreWindow.h"
#include "stores/shop/VaradodizShop.h"
#include "tree/nodes/NodeBase.h"
#include "ui/UIManager.h"
#include "ui/hud/DashboardUI.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using PanelState = AbstractDashboard::PanelState;

// -- The shop

void UIManager::ShowStorePopup(int tab, ItemInfo* info) {
    if (!VaradodizShop::Window()) ShowPanel("ui/CanvasBuyGems");
    StoreWindow& window = *VaradodizShop::Window();
    window.pager->SetIdxImmediate(tab);
    if (info) window.Get<DurireStore>()->ScrollToNew(*info, true);
}

void UIManager::GoToRiduviShop(bool scrollToShop) {
    if (StoreWindow* window = VaradodizShop::Window()) return window->pager->SnapToIdx(VaradodizShop::EARN);
    if (!scrollToShop) ShowStorePopup();
}

// -- Too little of something

// `kind` names the picture: "riduvi", "mutagen" or "darkmatter". Without a way to more, there is only "OK".
static void ShowNotEnough(const char* kind, const char* title, const char* body, std::function<void()> toShop) {
    UIDecisionPanelButtonParams button{.color = Look::DISMISS, .text = "w_ok", .placeInRow = true};
    if (toShop) {
        button = {.color = Look::PREMIUM,
                  .text = "w_go_to_shop",
                  .onButtonDown = std::move(toShop),
                  .closePanelOnButtonDown = true,
                  .placeInRow = true};
    }
    ui().ShowDecisionPanel({.headerText = title,
                            .bodyText = body,
                            .spriteURL = std::string("ui/UINotEnoughImg/") + kind,
                            .buttonParams = {std::move(button)},
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

void UIManager::ShowNotEnoughVaradodizPopup(bool scrollToShop) {
    ShowNotEnough("riduvi", "w_no_riduvi_title", "w_no_riduvi_desc",
                  [scrollToShop] { ui().GoToRiduviShop(scrollToShop); });
}

void UIManager::ShowNotEnoughSciencePopup() {
    std::function<void()> toShop = [] {
        UIBasePanel::CloseAllPanels();   // the card that was too dear covers the dashboard
        ui().ShowStoreBoostTab(CurrencyType::SCI);
    };
    if (GameScene::IsDinosaurSim()) return ShowNotEnough("mutagen", "w_no_mutagen_title", "w_no_mutagen_desc", toShop);
    bool isSold = "stat_beyond_rank"_item->owned() > 1;
    ShowNotEnough("darkmatter", "w_no_darkmatter_title", isSold ? "w_no_darkmatter_desc" : "w_no_darkmatter_desc_rank1",
                  isSold ? toShop : nullptr);
}

// -- The dashboard

void UIManager::ShowStoreBoostTab(CurrencyType currencyType) {
    if (currencyType != CurrencyType::SCI) return ShowStorePopup();
    auto* boosts = Find<BoostStore>();
    if (!boosts || !hud || !hud->Dashboard) return;
    hud->Dashboard->SetPanelState(PanelState::Boost);
    if (boosts->IsActive()) boosts->StartRoutine(boosts->ScrollToScience());
}

void UIManager::ShowGeneratorInDash(std::string_view itemID) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(itemID);
    if (!item || !hud || hud->GetState() < HudState::Split) return;
    auto open = [this](PanelState tab) {
        if (DashboardUI::lastPanelState != tab) hud->Dashboard->SetPanelState(tab);
    };
    if (GameScene::IsBeyond()) {
        open(PanelState::Dinos);
        if (auto* bodies = hud->Dashboard->object().GetInChildren<SideStore>()) bodies->ScrollTo(*item);
    }
    bool isListed = item->IsSoldInTree() || item->category == CategoryType::STORY_EVENT;
    if (!GameScene::IsMainSim() || !isListed || DashboardUI::lastPanelState == PanelState::Objectives) return;
    open(item->IsGenerator() ? PanelState::Life : PanelState::Research);
    if (auto* store = hud->Dashboard->object().GetInChildren<SectionedStore>()) store->ScrollTo(itemID);
}

// -- The tree

void UIManager::ShowNextUnlock() {
    const ItemInfo* next = GameController::currentViewID == GameViewID::TREE ? GetSuggestedPurchase(nullptr) : nullptr;
    if (!next || !next->lifeTile) return;
    AudioController::getSingleton().PlaySfx("selectNode");
    GameController::camHandler->PlaceAt(next->lifeTile->object().WorldPosition());
}

const Sprite* UIManager::GetRelatedItemSprite(const ItemInfo& info) const {
    auto found = relatedItemSprites.find(info.type);
    return found == relatedItemSprites.end() ? nullptr : found->second;
}

}   // namespace game
