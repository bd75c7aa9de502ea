// The ways to other scenes, and to more of a currency.

#include "core/GameScene.h"
#include "items/ItemLiterals.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

namespace game {

// -- When the player can't pay

// `kind` names the picture: "riduvi", "mutagen" or "darkmatter". Without a way to more, there is only "OK".
static void ShowNotEnough(const char* kind, const char* title, const char* body, std::function<void()> toShop) {
    // This button has no action of its own, and it stays as it is when `toShop` is empty.
    UIDecisionPanelButtonParams button{.color = Look::DISMISS, .text = "w_ok", .placeInRow = true};
    if (toShop) {
        // Replaces the whole button, so a field that isn't named here falls back to its default
        // instead of keeping the value from above.
        button = {.color = Look::PREMIUM,
                  .text = "w_go_to_shop",
                  .onButtonDown = std::move(toShop),
                  .closePanelOnButtonDown = true,
                  .placeInRow = true,
                  .height = 80};
    }
    // The picture's path is made from `kind`: "mutagen" gives "ui/UINotEnoughImg/mutagen". A new
    // kind therefore needs a picture of that name.
    ui().ShowDecisionPanel({.headerText = title,
                            .bodyText = body,
                            .spriteURL = std::string("ui/UINotEnoughImg/") + kind,
                            .buttonParams = {std::move(button)},
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

void UIManager::ShowNotEnoughVaradodizPopup(bool scrollToShop) {
    // The flag is captured by value, since the button is pressed long after this function has
    // returned.
    ShowNotEnough("riduvi", "w_no_riduvi_title", "w_no_riduvi_desc",
                  [scrollToShop] { ui().GoToRiduviShop(scrollToShop); });
}

void UIManager::ShowNotEnoughSciencePopup() {
    // Runs when the button is pressed. The panels are closed first, then the event for science is
    // raised.
    std::function<void()> toShop = [] {
        UIBasePanel::CloseAllPanels();   // the card of the item that was too dear covers the dashboard
        ui().ShowStoreBoostTab(CurrencyType::SCI);
    };
    // The dinosaur simulation leaves here, always with a way to the shop. The check of the rank
    // below applies only to the others.
    if (GameScene::IsDinosaurSim()) return ShowNotEnough("mutagen", "w_no_mutagen_title", "w_no_mutagen_desc", toShop);
    // Boosts for science count as sold from the second rank on: with 0 or 1 owned, the panel gets
    // the text for rank 1 and only "OK"; with 2, it gets the button to the shop.
    bool isSold = "stat_beyond_rank"_item->owned() > 1;
    ShowNotEnough("darkmatter", "w_no_darkmatter_title", isSold ? "w_no_darkmatter_desc" : "w_no_darkmatter_desc_rank1",
                  isSold ? toShop : nullptr);
}

void UIManager::ShowStoreBoostTab(CurrencyType currencyType) {
    // Currencies other than science open the shop with the default arguments, so on page 0 and at
    // no artifact.
    currencyType == CurrencyType::SCI ? OnScienceWanted.Raise() : ShowStorePopup();
}

// The lookup goes by the item's type and adds nothing to the map; callers must expect null.
const engine::Sprite* UIManager::GetRelatedItemSprite(const ItemInfo& info) const {
    auto found = relatedItemSprites.find(info.type);
    return found == relatedItemSprites.end() ? nullptr : found->second;
}

// -- Other scenes

void UIManager::EnterLteScene() { OnDeparture.Raise({.scene = "lte_template"}); }
void UIManager::EnterBeyond() { OnDeparture.Raise({.scene = "lte_beyond"}); }
void UIManager::EnterExplore() { OnDeparture.Raise({.scene = "EventGame"}); }
void UIManager::EnterLoungeScene() { OnDeparture.Raise({.scene = "lte_architects_lounge_vip"}); }
void UIManager::ExitCurrentSceneAndLoadMain() {
    // `savesFirst` isn't named here and keeps its default of true, so this departure asks for a
    // save as well as for blocked input.
    OnDeparture.Raise({.scene = "main", .blocksInput = true, .waitForComplete = true});
}
void UIManager::ExitLoadingTesting() { OnDeparture.Raise({.scene = "mainloadtest", .blocksInput = true}); }

// By way of LoadSceneGeneric this departure is raised with `savesFirst` false.
void UIManager::RebootWorld() { LoadSceneGeneric("Ascension"); }
void UIManager::StartupWorld(const std::string& subTextStr) {
    OnDeparture.Raise({.scene = "reality", .savesFirst = false, .waitForComplete = true, .text = subTextStr});
}
void UIManager::ShowLegacyProtocolTransition(const std::string& headerString, const std::string& subTextStr) {
    OnDeparture.Raise({.scene = "legacy_protocol",
                       .savesFirst = false,
                       .waitForComplete = true,
                       .heading = headerString,
                       .text = subTextStr});
}
// For departures that need no save: input stays free, and the other scene isn't held back until it
// is complete.
void UIManager::LoadSceneGeneric(const std::string& sceneName) {
    OnDeparture.Raise({.scene = sceneName, .savesFirst = false});
}

}   // namespace game
