/*
 * Fills the Shop page with tests for boosts, offers and flying prizes. Offer tools change the
 * testing settings of SpecialOfferManager, the current Shop or a remote override, and other code
 * picks these up. Prize tools put objects straight into the current view or use a spawner found in
 * the scene, and answer with a miss when it is not there. Where a row shows a changing label, a
 * function makes the text from the state.
 */
#include "boosts/PolicyView.h"
#include "boosts/prizes/FloaterRewardSpawner.h"
#include "boosts/prizes/FlyingPrizeView.h"
#include "boosts/prizes/QuantumCharges.h"
#include "boosts/prizes/ShootingStars.h"
#include "boosts/rules/ADController.h"
#include "boosts/rules/Boost.h"
#include "boosts/rules/SpecialOfferManager.h"
#include "boosts/rules/Supercharge.h"
#include "boosts/sale/OfferViews.h"
#include "boosts/sale/SaleButtons.h"
#include "core/GameController.h"
#include "debug/menu/DebugGates.h"
#include "debug/rows/Rows.h"
#include "engine/render/Camera.h"
#include "gallery/widgets/AdConsent.h"
#include "items/ItemInfo.h"
#include "items/ItemMatchers.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "save/TimerManager.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game::DebugTables {

namespace {

namespace SpecialOfferDebugMenuController {

using Offers = SpecialOfferManager;

// Holds the label of the last press, not the variant in force, which lives in the remote
// configuration.
Lasting<std::string> starterBundleOverride = "off";

// Starts both the timer of the offer and that of the pause after it with an empty duration, so
// that neither keeps the next flash offer waiting.
void ShowFlash() {
    for (const char* timer : {Offers::CurFlashTimer(), Offers::CurFlashCooldownTimer()})
        TimerManager::StartTimer(timer, {});
}

// The length is 4 * 24 + 12 = 108 hours, or four and a half days. It stays set until ResetAll
// takes it away.
void ShowEventEnd() { Offers::testing->eventEndOfferDur = Offers::HOUR * (4 * 24 + 12); }

// The settings are put back before the load, so that the scene starts with them already reset.
void ResetAll() {
    Offers::ResetBundles();
    Offers::testing->eventEndOfferDur.reset();
    Offers::testing->storeDebugUIEnabled = false;
    world().Load("Loader");
}

void ToggleStoreDebugUI() {
    Offers::testing->storeDebugUIEnabled ^= true;
    // Raised after the flip, so that listeners read the new value.
    DebugGates::UpdateDebugObjects.Raise();
}

// "off" leaves the last variant in force.
void ToggleStarterBundleOverride() {
    std::string& variant = starterBundleOverride;
    // Presses go from off to A, to B and back to off.
    variant = variant == "off" ? "A" : variant == "A" ? "B" : "off";
    if (variant != "off") RemoteConfigManager::ApplyOverride("starter_bundle_mode", variant);
}

// A null pointer stands for no shop, and the row reads its state in the same way. Turning it on
// makes a new Shop, so nothing is carried over from the one before.
void ToggleShop() { Shop::current = *Shop::current ? nullptr : std::make_shared<Shop>(); }

void ShowAllOffers() {
    auto& panel = AddPanel<UIBasePanel>(ui().GetPanelContainer(), "Offers", 480);
    SceneObject& list = Look::AddPanelList(*panel.panel, "offers");
    // No condition is tested here, so an offer gets its button whether or not the player could be
    // shown it now.
    for (const Offer* offer : OfferLists::All().ShopOffers()) SpecialOfferButton::MakeButton(list, *offer, "");
}

}   // namespace SpecialOfferDebugMenuController

// Takes hours and passes on minutes: 3 becomes 180 and 25 becomes 1500. Zero clears the boost and
// is the one case that gives a warning as its answer.
Row Boost(const char* label, double hours) {
    return Row::Button(label, [hours] {
        ADBoostButton::DEBUGResetAll2XBoostTimers(hours * 60);
        if (hours == 0) DebugAnswer::Give(LogLevel::Warning, "RESET ALL 2X BOOST TIMERS");
    });
}

Row Prize(const char* label, FlyingPrize::Kind kind) {
    auto show = [kind] {
        // The prize is added to the object of the current view, so there has to be one.
        if (!GameController::CurrentView()) return DebugAnswer::Miss("view");
        const Camera& camera = *Camera::Main();
        FlyingPrizeView& view = FlyingPrizeView::Add(GameController::CurrentView()->object(), kind);
        view.prize->chance = 0;
        // The kind sets the place across the picture, so that prizes of different kinds stand side
        // by side: kind 0 at 0.30 of the width, kind 4 at 0.30 + 4 * 0.13 = 0.82, all at 0.4 of
        // the height.
        Vector2 place = camera.PictureSize() * Vector2(0.3f + 0.13f * float(kind), 0.4f);
        view.object().SetWorldPosition(camera.ScreenToWorld({place, 12}));
    };
    return Row::Button(label, show).Closing();
}

void ShowStar() {
    // The view is loaded before the search, because the lane is looked for among what is loaded.
    // Unlike With, this search does not ask for inactive objects.
    GameController::LoadView(GameViewID::EARTH);
    StarLane* lane = FindLoaded<StarLane>();
    lane ? void(lane->SpawnShootingStar()) : DebugAnswer::Miss("sky with stars");
}

// Takes the first progress bar in the list, so the simulation must have at least one. Its row is
// limited to the dinosaurs and the Beyond.
void ChargeTheFirstBar() {
    ItemInfo& bar = *ItemInfoCacher::SelectItemsOfNodeType(NodeType::PROGRESS_BAR).front();
    // One is added, so the bar is owned even if it stood at zero. The upgrades are set to exactly
    // one instead, whatever they were before. Both are done before the boost begins.
    bar.ModifyOwned(1);
    for (const ItemEffect& upgrade : ItemInfoCacher::GetEffectsOn(bar.type)) upgrade.item->SetOwned(1);
    SuperChargeDino::instance()->BeginSuperChargeBoost();
}

void AddConsentSign(SceneObject& flow) {
    Image& sign = Look::AddIcon(flow, nullptr, 30);
    // Lets the icon receive presses, which it needs to work as a button.
    sign.takesPointer = true;
    sign.object().Add<AdConsent>([&](AdConsent& consent) {
        consent.icon = sign;
        // Despite their names, txtOn and txtOff are given sprites and not texts.
        consent.txtOn = FindSprite("ui/privacy/away");
        consent.txtOff = FindSprite("ui/privacy/yours");
    });
}

const DebugGroup boosts(DebugPage::Shop, "Boosts and interludes", []() -> Rows {
    return {
        Boost("No boost", 0),
        Boost("3 h of boost", 3),
        Boost("20 h", 20),
        Boost("25 h", 25),
        Row::Button("An interlude", [] { ADController::instance().ShowRewardVideo(); }).Closing(),
        Row::Button("A quote", [] { ui().ShowDecisionPanel(ADBoostButton::GetRandomPromoQuote(), "w_ok"); }).Closing(),
        Row::Button("The policy", PolicyView::ClickPrivacyPolicy).Closing(),
        Row::Button("The choices", PolicyView::ShowAdTerms).Closing(),
        Row::Widget(AddConsentSign)};
});

const DebugGroup offers(DebugPage::Shop, "Offers", []() -> Rows {
    using namespace SpecialOfferDebugMenuController;
    return {Row::Switch(
                "A shop", [] { return bool(*Shop::current); }, ToggleShop),
            Row::Button("Skip 24 hours", [] { Offers::SkipHoursMain(24); }),
            Row::Button("Next flash offer", ShowFlash).In({DINOSAURS, BEYOND, EVENT}).Closing(),
            Row::Button("Offer of the event's end", ShowEventEnd).In(EVENT).Closing(),
            Row::Button("Reset offers", ResetAll).Closing(),
            Row::Button("Starter offer", ToggleStarterBundleOverride).Saying([] {
                return "StarterOverride: " + *starterBundleOverride;
            }),
            Row::Button("Debug UI", ToggleStoreDebugUI).Closing().Saying([] {
                return std::string("Debug UI: ") + (Offers::testing->storeDebugUIEnabled ? "ON" : "OFF");
            }),
            Row::Switch("Offers of seconds", Offers::testing->cooldownTesting),
            Row::Switch("Offers of a minute", Offers::testing->cooldownTestingMed),
            Row::Button("All offers", ShowAllOffers).Closing(),
            Row::Button("A promotion", PromotionButton::ShowPanel).Closing()};
});

const DebugGroup prizes(DebugPage::Shop, "Prizes that fly by", []() -> Rows {
    // The view is read when the garden is filled, so the prizes go to the one shown at the press.
    auto fillGarden = [](MutationSpawner& spawner) { spawner.FillGarden(GameController::currentViewID); };
    Rows rows;
    // The number goes up along with the names, from 0 to 4, and is cast to a Kind. The order of
    // the names must therefore match the order of the enumerators, or a button would show another
    // prize than it says.
    for (int kind = 0;
         const char* name : {"Garden charge", "Tree charge", "Orbit asteroid", "Tree asteroid", "Pterosaur"})
        rows.push_back(Prize(name, FlyingPrize::Kind(kind++)));
    rows.insert(rows.end(),
                {Row::Button("A shooting star", ShowStar).In(MAIN).Closing(),
                 Cheat("A supercharge", ChargeTheFirstBar).In({DINOSAURS, BEYOND}).Closing(),
                 Row::Button("Fill the garden", With<MutationSpawner>("garden with prizes", fillGarden)).Closing(),
                 Row::Button("A floater", With<Floater_Reward_Spawner>("floater", &Floater_Reward_Spawner::SpawnReward))
                     .Closing()});
    return rows;
});

}   // namespace

}   // namespace game::DebugTables
