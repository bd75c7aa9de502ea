/*
 * Puts the Varadodiz shop together and ties it to the rest of the game. The window is made from a
 * registered template when somebody asks for its panel, and a reference to it lets other code find
 * it while it is open. The first page shows ways to earn, and the pages after it sell modules and
 * artifacts. Whether the shop is known decides if its button and its tool are shown, and the count
 * tells how much there is to look at.
 */
#include "stores/shop/VaradodizShop.h"

#include "boosts/rules/SpecialOfferManager.h"
#include "boosts/sale/OfferViews.h"
#include "boosts/sale/SaleButtons.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "rewards/calendar/DailySynthesisStrip.h"
#include "rewards/rules/DailySynthesis.h"
#include "stores/artifacts/ArtifactStore.h"
#include "stores/lists/ToolboxStore.h"
#include "stores/modules/UnlockRevealStore.h"
#include "stores/rules/Synthesizer.h"
#include "stores/shop/StoreWindow.h"
#include "stores/shop/SynthesizerCard.h"
#include "text/CurrencyTexts.h"
#include "text/ReadableNumbers.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/kit/TabStrip.h"

using namespace engine;

namespace game {

namespace {

Ref<StoreWindow> openWindow;

void AddEarnPage(SceneObject& page) {
    SpecialOfferButton::FollowCurrentOffer(page);
    FreeRiduviStore::Add(page);
    AddDailyRiduviStrip(page);
    Look::AddName(page, "w_shop_earn_title").object().Add<LayoutElement>().SetPreferredHeight(30);
    for (auto [term, icon] : {std::pair("w_shop_earn_missions", "ui/icons/missions"),
                              {"w_shop_earn_achievements", "ui/icons/trophy"},
                              {"w_shop_earn_days", "ui/icons/time"},
                              {"w_shop_earn_engine", "ui/icons/engine"}}) {
        // The term of the description comes from that of the title: "w_shop_earn_days" leads to
        // "w_shop_earn_days_desc". A new row therefore needs both texts.
        Look::StoreRow row = Look::AddStoreRow(page, term, std::string(term) + "_desc", FindSprite(icon));
        row.object.Get<Image>()->SetEnabled(false);   // in a frame, as on the other pages, it would look like a button
    }
}

SceneObject& MakeShop(SceneObject& layer) {
    StoreWindow& window = StoreWindow::Add(layer, "Varadodiz shop", "w_shop", 660);
    openWindow = window;
    // The window asks for this text in every frame, so a purchase or a claim shows in the balance
    // without further notice.
    window.balanceText = [] { return fmt::format("{} {}", riduviText, MakeReadableNumber(Calculator::bank().c)); };
    ParentHScrollRect& pager = *window.pager;
    // Pages are reached by number from outside, for example by the shortcut to the synthesizer, so
    // their order here has to agree with the tab numbers in use.
    AddEarnPage(pager.AddPage("earn", "w_shop_earn"));
    UnlockRevealStore::AddPage(pager, ModuleShelf::Stackable(), "w_shop_upgrades");
    UnlockRevealStore::AddPage(pager, ModuleShelf::OneTime(), "w_shop_modules");
    DurireStore::Add(window, true);
    return window.object();
}

// Registered under the name that the shortcut passes to ShowPanel; the two have to stay the same.
const RegisterTemplate shop("ui/CanvasBuyGems", MakeShop);
const RegisterTool shopTool({.order = 10,
                             .name = "w_shop",
                             .note = "w_shop_note",
                             .icon = "ui/icons/shop",
                             .open = [] { ui().ShowStorePopup(); },
                             .isShown = VaradodizShop::IsKnown,
                             .hasButton = true});

}   // namespace

// A window on its way out counts as none. Callers then open a new shop instead of turning the
// pages of one that is about to vanish.
StoreWindow* VaradodizShop::Window() { return openWindow && !openWindow->IsClosing() ? openWindow.Get() : nullptr; }

bool VaradodizShop::IsKnown() {
    // The gate is looked up by name once, at the first call, but asked anew each time in the main
    // simulation. Elsewhere the shop is known from the start.
    static const Gate hasBank = Gates::Named("Varadodiz bank");
    return !GameScene::IsMainSim() || hasBank();
}

int VaradodizShop::GetCount() {
    // A ready synthesizer and an offer not yet revealed count as one each. With both, 2 one-time
    // modules and 3 stackable ones, the badge stands at 7.
    return int(FreeRiduviInit::IsReady()) + int(!SpecialOfferManager::newOfferRevealed()) +
           ModuleShelf::OneTime().GetCount() + ModuleShelf::Stackable().GetCount();
}

void VaradodizShop::AddButton(SceneObject& row) {
    UIButtonBase& button = Look::AddIconButton(row, "Shop", FindSprite("ui/icons/shop"), nullptr);
    button.onButtonDown = [&store = button.object().Add<PremiumStoreButton>()] { store.OnPressed(); };
    AddHoverName(button.object(), "w_shop");
    AddIndicator(button.object(),
                 CountNowAndThen([] { return GetCount() + int(DailyRiduviManager::isDailyRewardAvail()); }),
                 [] { return FreeRiduviInit::IsReady() || DailyRiduviManager::isDailyRewardAvail(); });
    ShowWhile(button.object(), IsKnown);
    // In an event the first Varadodiz have no bank yet, so they fly to this button.
    if (GameScene::IsEventScene()) UIPopupManager::SetTarget(CurrencyType::PREMIUM, RectOf(button.object()));
}

}   // namespace game
