// The scenes "gallery boosts" and "gallery boosts dinosaurs": a simulation with a button for each boost, prize and
// offer.

#include "ads/privacy/PolicyView.h"
#include "ads/prizes/FlyingPrizeView.h"
#include "ads/prizes/MutationSpawner.h"
#include "ads/prizes/ShootingStars.h"
#include "ads/rules/ADBoostButton.h"
#include "ads/rules/ADController.h"
#include "ads/rules/SpecialOfferManager.h"
#include "ads/rules/SuperChargeDino.h"
#include "ads/sale/SaleButton.h"
#include "ads/sale/SpecialOfferButton.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "engine/canvas/Layout.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "items/ItemInfo.h"
#include "items/ItemMatchers.h"
#include "rewards/calendar/FloaterRewardSpawner.h"
#include "tree/views/GameView.h"
#include "tutorial/rules/ShowsTutorials.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

namespace {

// Needs a main camera and a current view, as both are dereferenced; the prize becomes part of that
// view's object.
void ShowRarePrize(FlyingPrize::Kind kind) {
    const Camera& camera = *Camera::Main();
    FlyingPrizeView& view = FlyingPrizeView::Add(GameController::CurrentView()->object(), kind);
    view.prize->chance = 0;
    // Spreads the kinds over the width of the picture, so that they don't cover each other: kind 0
    // stands at 0.30 of the width, kind 4 at 0.82, all at 0.4 of the height.
    Vector2 place = camera.PictureSize() * Vector2(0.3f + 0.13f * float(kind), 0.4f);
    view.object().SetWorldPosition(camera.ScreenToWorld({place, 12}));
}

void ShowStar() {
    // The star lane is looked for below the current view, so the switch to the earth has to come
    // first.
    GameController::LoadView(GameViewID::EARTH);
    GameController::CurrentView()->object().GetInChildren<StarLane>()->SpawnShootingStar();
}

// Needs at least one progress bar among the items, because front() has no meaning for an empty
// selection. The bar gains one, while each upgrade that acts on it is set to exactly one, whatever
// it was before.
void ChargeTheFirstBar() {
    ItemInfo& bar = *ItemInfoCacher::SelectItemsOfNodeType(NodeType::PROGRESS_BAR).front();
    bar.ModifyOwned(1);
    for (const ItemEffect& upgrade : ItemInfoCacher::GetEffectsOn(bar.type)) upgrade.item->SetOwned(1);
    SuperChargeDino::instance()->BeginSuperChargeBoost();
}

void OpenAShop() {
    Shop::current = std::make_shared<Shop>();
    ItemInfo& rank = ItemInfo::FindItem("stat_dino_rank");
    // Raises the rank to 5 but never lowers it: 2 becomes 5, and 8 stays 8. Other simulations keep
    // the rank they have.
    if (GameScene::IsDinosaurSim()) rank.SetOwned(std::max(rank.owned(), 5.0));
}

void ShowAllOffers() {
    auto& panel = AddPanel<UIBasePanel>(ui().GetPanelContainer(), "Offers", 480);
    SceneObject& list = Look::AddPanelList(*panel.panel, "offers");
    for (const Offer* offer : OfferLists::All().ShopOffers()) SpecialOfferButton::MakeButton(list, *offer, "");
}

void AddButtons() {
    SceneObject& buttons = AddRect(ui().Popups->object(), "boosts").PlaceAt(TOP_RIGHT, {-8, -8}, {330, 330}).object();
    GridLayout& grid = buttons.Add<GridLayout>();
    // Two columns fit: 162 + 3 + 162 makes 327 of the 330 available.
    grid.SetCellSize({162, 36});
    grid.SetSpacing(3);
    ShowWhile(buttons, [] { return !UIBasePanel::HasActivePanels(); });
    auto add = [&](const std::string& name, std::function<void()> show) {
        // The function is copied into the handler, since the parameter is gone by the time of a
        // click. The reference to buttons stays good, as it names the scene object and not a local
        // variable.
        Look::AddPushInButton(buttons, name, Look::DISMISS, [&buttons, show] {
            show();
            // Applies the condition of ShowWhile once more right after the click, so a panel that
            // show has opened hides the buttons at once.
            buttons.SetActive(!UIBasePanel::HasActivePanels());
        });
    };
    // The hours are passed on times 60, so 20 hours become 1200. Each handler keeps its own copy
    // of the number.
    for (int hours : {0, 3, 20, 25})
        add(fmt::format("{} hours", hours), [hours] { ADBoostButton::DEBUGResetAll2XBoostTimers(hours * 60); });
    // The counter runs along with the names, so these must stay in the order of FlyingPrize::Kind:
    // "garden charge" is value 0 and "pterosaur" value 4. The capture advances it when the button
    // is made, not when it is clicked, and so each button keeps its own kind.
    for (int kind = 0;
         const char* name : {"garden charge", "tree charge", "orbit asteroid", "tree asteroid", "pterosaur"})
        add(name, [shown = FlyingPrize::Kind(kind++)] { ShowRarePrize(shown); });
    // The star needs the earth view of the main simulation; elsewhere a supercharge takes its
    // place in the grid.
    if (GameScene::IsMainSim()) add("a star", ShowStar);
    else add("a supercharge", ChargeTheFirstBar);
    // The spawner and the view are looked up at the click, so this fills the garden that is open
    // then.
    add("fill the garden", [] { FindLoaded<MutationSpawner>()->FillGarden(GameController::currentViewID); });
    add("a floater", [] { Floater_Reward_Spawner::instance()->SpawnReward(); });
    add("an interlude", [] { WatchAd(nullptr, nullptr); });
    add("a quote", [] { ui().ShowDecisionPanel(ADBoostButton::GetRandomPromoQuote(), "w_ok"); });
    add("the policy", PolicyView::ClickPrivacyPolicy);
    add("the choices", PolicyView::ShowAdTerms);
    add("a shop", OpenAShop);
    add("all offers", ShowAllOffers);
    add("a promotion", PromotionButton::ShowPanel);

    Image& sign = Look::AddIcon(buttons, nullptr, 30);
    sign.takesPointer = true;
    sign.object().Add<AdConsent>([&](AdConsent& consent) {
        consent.icon = sign;
        consent.txtOn = FindSprite("ui/privacy/away");
        consent.txtOff = FindSprite("ui/privacy/yours");
    });
}

// Leads into the game, and waits there for the first view.
class Guide final : public Component {
public:
    const char* simulation = "main";

    void OnStart() override {
        // Both switches lie outside this class, and nothing here turns them on again when the
        // guide is gone.
        opensUnaskedPanels = showsTutorials = false;
        // Comes before the load, as the guide would otherwise go away with its own scene and
        // nobody would wait for the view.
        object().KeepAcrossScenes();
        world().Load(simulation);
    }
    void OnFrame() override {
        // Asked anew in each frame, since the view appears only some time after the load. Once it
        // is there, the buttons are added and the guide destroys itself, so they aren't added
        // twice.
        if (!GameController::CurrentView()) return;
        AddButtons();
        object().Destroy();
    }
};

const RegisterScene boosts("gallery boosts", [](Scene& scene) { scene.Add("guide").Add<Guide>(); });
// The same guide with another simulation. The name is set while the component is being added,
// ahead of OnStart, which reads it.
const RegisterScene dinosaurs("gallery boosts dinosaurs", [](Scene& scene) {
    scene.Add("guide").Add<Guide>([](Guide& guide) { guide.simulation = "lte_template"; });
});

}   // namespace

}   // namespace game
