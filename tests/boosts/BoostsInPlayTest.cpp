#include "boosts/prizes/FloaterRewardSpawner.h"
#include "boosts/prizes/FlyingPrizeView.h"
#include "boosts/prizes/QuantumCharges.h"
#include "boosts/prizes/ShootingStars.h"
#include "boosts/rules/ADController.h"
#include "boosts/rules/Boost.h"
#include "boosts/rules/ConsentCoordinator.h"
#include "boosts/rules/SpecialOfferManager.h"
#include "boosts/rules/Supercharge.h"
#include "boosts/sale/SaleButtons.h"
#include "core/GameController.h"
#include "core/Settings.h"
#include "economy/BoostTime.h"
#include "economy/Calculator.h"
#include "economy/ShootingStarController.h"
#include "economy/TapIncome.h"
#include "economy/TimeManager.h"
#include "engine/canvas/Pointers.h"
#include "engine/render/Camera.h"
#include "game/Preloader.h"
#include "items/ItemInfo.h"
#include "online/rules/accounts/RemoteData.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/BackendLogin.h"
#include "save/TimerManager.h"
#include "support/looks/Words.h"
#include "support/services/Online.h"
#include "support/services/WithAccounts.h"
#include "support/worlds/AmongDinosaurs.h"
#include "text/Localization.h"
#include "tree/camera/CameraHandler.h"
#include "tree/nodes/NodeBase.h"
#include "tree/views/GameView.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/panels/UIDecisionPanel.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;
using namespace game;

namespace {

class BoostsInPlay : public Online {
protected:
    // Begins with an income, five Varadodiz and the boost's button.
    void Begin() {
        GameController::LoadView(GameViewID::EARTH);
        for (const char* id : {"item_earth", "item_amino_acid", "item_eukayoitc_cell"})
            ItemInfo::FindItem(id).SetOwned(1);
        Calculator::CallOnUpdate();
        Calculator::SetBank(Cry::MakeC(5));
        Pass(2);
    }
    // True if the policy was shown.
    bool StartThroughTheLoader() {
        StartProgram();
        opensUnaskedPanels = true;
        world().Load("Loader");
        Pass(1);
        opensUnaskedPanels = false;
        bool isShown = UIBasePanel::HasActivePanels() && Tap("w_gotit");
        Pass(6, 0.05);
        return isShown;
    }
    void WatchToTheEnd() {
        ASSERT_TRUE(Tap("watch"));
        Pass(17, 0.1);
    }
    FlyingPrizeView& Place(FlyingPrize::Kind kind) {
        FlyingPrizeView& view = FlyingPrizeView::Add(GameController::CurrentView()->object(), kind);
        view.prize->chance = 0;
        view.object().SetWorldPosition(Camera::Main()->ScreenToWorld({900, 400, 12}));
        Frame();
        return view;
    }
    static double Left() { return BoostTime::Current().MinutesLeft(); }
    static UIDecisionPanel& Shown() { return static_cast<UIDecisionPanel&>(*UIBasePanel::ActivePanel()); }
    static const std::string& PanelText() { return Shown().bodyText->Text(); }
};

}   // namespace

TEST_F(BoostsInPlay, ANewPlayerTakesThemAllAndFindsTheBoostAgain) {
    EXPECT_TRUE(StartThroughTheLoader());
    Begin();
    ASSERT_TRUE(Tap("Boost") && Tap("w_boost"));
    EXPECT_NEAR(Left(), 60, 1);
    ASSERT_TRUE(Tap("Boost"));
    WatchToTheEnd();
    EXPECT_NEAR(Left(), 300, 1);
    ASSERT_TRUE(Tap("buy"));
    EXPECT_NEAR(Left(), 540, 1);
    EXPECT_EQ(Calculator::bank().c, 3);
    ASSERT_TRUE(Tap("close"));

    PassUntil([] { return FindLoaded<ADShootingStar>() != nullptr; });
    Pass(7, 0.1);
    BigNumber tap = TapIncome::ValueOf(CurrencyType::ZEZ);
    ASSERT_TRUE(Tap("shooting star") && Tap("collect"));
    Pass(5, 0.1);
    EXPECT_GT(*ShootingStarController::timeleft, 15) << "it waits until the player is ready";
    ASSERT_TRUE(Tap("w_ok"));
    EXPECT_FALSE(IsPlayerFree()) << "an introduction would cost the boost's seconds";
    Pass(15, 0.1);
    EXPECT_EQ(TapIncome::Pay(CurrencyType::ZEZ).amount.a, tap * 30);
    Pass(0.6);
    EXPECT_FALSE(ShootingStarController::isClickBoosted);

    GameController::LoadView(GameViewID::TREE);
    Pass(2, 0.1);
    Floater_Reward_Spawner& floater = *Floater_Reward_Spawner::instance();
    floater.SpawnReward();
    PassUntil([&] {
        Vector2 place(Camera::Main()->WorldToScreen(floater.reward->WorldPosition()));
        return glm::distance(place, Camera::Main()->PictureSize() / 2.f) < 60;
    });
    std::shared_ptr<FlyingPrize> charge = floater.reward->Get<FlyingPrizeView>()->prize;
    ASSERT_TRUE(Tap("AdSuperCellTree"));
    EXPECT_TRUE(charge->IsPaid());

    Close();
    EXPECT_FALSE(StartThroughTheLoader());
    EXPECT_TRUE(ADBoostButton::isBoosted());
    EXPECT_NEAR(Left(), 538, 2);
}

TEST_F(BoostsInPlay, TheFreeHourStaysUntilItIsTaken) {
    Open();
    Begin();
    ASSERT_TRUE(Tap("Boost"));
    Close();
    Open();
    Begin();
    ASSERT_TRUE(Tap("Boost") && Tap("w_boost"));
    EXPECT_NEAR(Left(), 60, 1);
    EXPECT_FALSE(ADBoostButton::HasFreeBoost());
}

TEST_F(BoostsInPlay, ABoostThatIsReadySaysSoBelowAFullBar) {
    Open();
    Begin();
    ADBoostButton::UseFreeBoost();
    const SceneObject& button = *ui().object().FindDescendant("Boost");
    auto reads = [&](std::string_view word) {
        return std::ranges::count(button.GetAllInChildren<Label>(), word, &Label::Text) == 1;
    };
    EXPECT_FALSE(reads("READY"));
    Pass(1.1);
    EXPECT_TRUE(reads("READY"));
    const SceneObject& bar = *button.FindDescendant("bar");
    EXPECT_TRUE(bar.IsActiveInScene());
    EXPECT_EQ(bar.GetInChildren<Image>()->GetFill().amount, 1);
}

TEST_F(BoostsInPlay, AFlyingPrizeCrossesTheMiddleOfThePictureAlsoBehindAPanel) {
    Open();
    OpenTree();
    Floater_Reward_Spawner& floater = *Floater_Reward_Spawner::instance();
    Rect picture{{0, 0}, Camera::Main()->PictureSize()};
    auto place = [&] { return Vector2(Camera::Main()->WorldToScreen(floater.reward->WorldPosition())); };
    for (int flight = 0; flight < 4; ++flight) {
        if (flight == 2) ui().ShowDecisionPanel({.bodyText = "The game goes on", .pause = false});
        floater.SpawnReward();
        EXPECT_FALSE(picture.Contains(place()));
        float nearest = picture.Width();
        Vector2 last(0);
        for (; floater.reward; Pass(0.1, 0.1))
            nearest = std::min(nearest, glm::distance(last = place(), picture.Center()));
        EXPECT_LT(nearest, picture.Height() * 0.06f);
        EXPECT_FALSE(picture.Contains(last));
    }
}

TEST_F(BoostsInPlay, WithoutAdsOnlyVaradodizServe) {
    OverrideSetting("ads", "none");
    Open();
    Begin();
    ADBoostButton::UseFreeBoost();
    ASSERT_TRUE(Tap("Boost"));
    Hit(Key::Enter);   // spends nothing, as nobody has chosen yet
    Press("watch");
    Pass(17, 0.1);
    EXPECT_EQ(Left(), 0);
    ASSERT_TRUE(Tap("buy") && Tap("buy") && Tap("buy"));
    EXPECT_NEAR(Left(), 480, 1) << "the third was one Varadodiz short";
}

TEST_F(BoostsInPlay, ThePanelTellsOfTheOverdriveThatItsTimeBegins) {
    Open();
    Begin();
    ADBoostButton::UseFreeBoost();
    ADBoostButton::Grant(900);
    ASSERT_TRUE(Tap("Boost"));
    EXPECT_EQ(Shown().headerText->Text(), localization().Get("w_enjoy_boost"));
    ASSERT_TRUE(Tap("buy"));
    EXPECT_THAT(Shown().headerText->Text(), testing::HasSubstr("OVERDRIVE"));
}

TEST_F(BoostsInPlay, TheLastInterludeMayGoBeyondTheCap) {
    Open();
    Begin();
    ADBoostButton::UseFreeBoost();
    ADBoostButton::Grant(1300);
    ASSERT_TRUE(Tap("Boost"));
    WatchToTheEnd();
    EXPECT_NEAR(Left(), 1540, 1);
    EXPECT_EQ(PanelText(), localization().Get("w_maxoverdrive"));
    EXPECT_FALSE(Press("buy"));
}

TEST_F(BoostsInPlay, InterludesTellOfAllThatThePlayerHasMetBeforeOneComesAgain) {
    constexpr const char* MET[] = {"item_earth", "item_amino_acid", "item_dna", "item_prokaryotic_cell"};
    Open();
    for (const char* id : MET) ItemInfo::FindItem(id).SetOwned(1);
    std::set<std::string> told;
    for (size_t i = 0; i < std::size(MET); ++i) {
        WatchAd([] {}, [] {});
        Pass(0.5, 0.1);
        told.insert(UIBasePanel::ActivePanel()->panel->GetInChildren<Label>()->Text());
        UIBasePanel::CloseAllPanels();
        Pass(1, 0.1);
    }
    EXPECT_EQ(told.size(), std::size(MET));
}

TEST_F(BoostsInPlay, AnAsteroidPaysFourTimesForAWholeInterludeOrAVaradodiz) {
    Open();
    Begin();
    BigNumber paid, before;
    ScopedConnection noting =
        FlyingPrize::OnPaid.Connect([&](const FlyingPrize&) { paid = Calculator::bank().a - before; });
    struct Case {
        const char* button;
        bool closesEarly;
        double times;
    };
    for (auto [button, closesEarly, times] :
         {Case{"collect", false, 1}, {"buy", false, 4}, {"watch", true, 1}, {"watch", false, 4}}) {
        SCOPED_TRACE(button);
        Ref<FlyingPrizeView> view = Place(FlyingPrize::Kind::AD_FlyingAsteroid);
        BigNumber worth = view->prize->Worth().a;
        ASSERT_TRUE(Tap("AD_FlyingAsteroid"));
        before = Calculator::bank().a;
        ASSERT_TRUE(Tap(button));
        if (closesEarly) ASSERT_TRUE(Tap("close"));
        else if (view) view->object().Destroy();   // the prize has flown away meanwhile
        PassUntil([] { return !ADController::bAdBeingWatched(); });
        Pass(1, 0.1);
        EXPECT_NEAR((paid / worth).ToDouble(), times, 0.15) << "with the income of the interlude's time";
        EXPECT_FALSE(view);
    }
}

TEST_F(BoostsInPlay, OneChargeAtATimeWaitsInAGardenThatIsOpen) {
    Open();
    MutationSpawner& spawner = *FindLoaded<MutationSpawner>();
    Pass(6, 0.1);
    EXPECT_FALSE(spawner.mutation) << "before the first life";
    Begin();
    for (const char* id : {"achievement_first_life", "stat_amino"}) ItemInfo::FindItem(id).SetOwned(1);
    PassUntil([&] { return bool(spawner.mutation); }, 5.2);
    Ref<SceneObject> first = spawner.mutation;
    ASSERT_TRUE(first && first->IsChildOf(GameController::GetView(GameViewID::GARDEN_MICRO)->object()));
    spawner.SpawnMutationInWorld();
    EXPECT_EQ(spawner.mutation, first);

    ASSERT_TRUE(Tap("Soup"));
    Pass(2, 0.1);
    Cry before = Calculator::bank();
    ASSERT_TRUE(Press("ADSuperCell") && Press("ADSuperCell"));
    EXPECT_NEAR(((Calculator::bank() - before).a / Calculator::CalculateAddedIncome(1).a).ToDouble(), 35, 0.01);
    EXPECT_FALSE(UIBasePanel::HasActivePanels());
    Pass(0.3);
    spawner.SpawnMutationInWorld();
    EXPECT_TRUE(!first && spawner.mutation);
}

TEST_F(BoostsInPlay, ASkippedChargeWaitsButOneWithoutIncomeIsNotSold) {
    Open();
    Begin();
    ItemInfo::FindItem("stat_ascend").SetOwned(1);
    for (const char* id : {"item_amino_acid", "item_eukayoitc_cell"}) ItemInfo::FindItem(id).SetOwned(0);
    Calculator::CallOnUpdate();
    Place(FlyingPrize::Kind::ADSuperCell);
    ASSERT_TRUE(Tap("ADSuperCell"));
    EXPECT_FALSE(UIBasePanel::HasActivePanels());
    Pass(0.5);

    Begin();
    std::shared_ptr<FlyingPrize> prize = Place(FlyingPrize::Kind::ADSuperCell).prize;
    ASSERT_TRUE(Tap("ADSuperCell") && Tap("collect"));
    EXPECT_FALSE(prize->IsPaid());
    ASSERT_TRUE(Tap("ADSuperCell") && Tap("buy"));
    EXPECT_TRUE(prize->IsPaid());
}

TEST_F(BoostsInPlay, TimeAwayIsDoubledBeforeTheInterlude) {
    Open();
    Begin();
    clock.PassUtc(36000_s);
    Pass(3, 0.1);
    ASSERT_TRUE(TimeManager::instance().OfferedIncome());
    BigNumber waits = TimeManager::instance().OfferedIncome()->amount.a;
    ASSERT_TRUE(Tap("watch"));
    EXPECT_NEAR((Calculator::bank().a / waits).ToDouble(), 2, 0.01);
    ASSERT_TRUE(Tap("close"));
    Pass(3, 0.1);
    EXPECT_NEAR((Calculator::bank().a / waits).ToDouble(), 2, 0.01);
    EXPECT_FALSE(UIBasePanel::HasActivePanels());
}

TEST_F(BoostsInPlay, ConsentThatNeverComesDoesNotStopTheStart) {
    struct Silent final : ConsentService {
        void Update(const Request&, Answer) override {}
    };
    StartProgram();
    ConsentCoordinator::Shared().service = std::make_shared<Silent>();
    world().Load("Loader");
    Pass(9, 0.1);
    EXPECT_FALSE(Preloader::bLoadComplete);
    PassUntil([] { return *Preloader::bLoadComplete; }, 10);
    EXPECT_FALSE(CanWatchAd());
}

TEST_F(BoostsInPlay, RemoteDataIsCalledDeletedOnlyOnceItIs) {
    Open();
    Begin();
    PassUntil(BackendLogin::IsLoggedIn);
    std::string player = BackendLogin::playerId();
    std::optional<std::string> accountFault = "<b>busy";
    *RemoteData::deleteAccount = [&](RemoteData::Outcome outcome) { outcome(accountFault); };
    auto tryToDelete = [&] {
        EXPECT_TRUE(Tap("w_policy_delete_data") && Tap("w_yes"));
        PassUntil([] { return dynamic_cast<UIDecisionPanel*>(UIBasePanel::ActivePanel()) != nullptr; });
        Pass(0.6);
        bool isDone = PanelText() == localization().Get("w_policy_delete_success");
        EXPECT_TRUE(Tap("w_ok"));
        return isDone;
    };
    ui().ShowPanel("ui/CanvasPublicPolicyOptions");
    Pass(0.6);

    Trouble("DeletePlayer", {.error = BackendErrorCode::ConnectionError});
    EXPECT_FALSE(tryToDelete());
    EndTrouble();
    EXPECT_FALSE(tryToDelete());
    accountFault.reset();
    EXPECT_TRUE(tryToDelete());

    PassUntil(BackendLogin::IsLoggedIn);
    EXPECT_NE(BackendLogin::playerId(), player);
    EXPECT_TRUE(ItemInfo::FindItem("item_eukayoitc_cell").OwnsAnyAmountOf()) << "the save is untouched";
}

TEST_F(WithAccounts, RemoteDataGoesWithTheAccountAlsoAfterAnAnswerWasLost) {
    GoOnline();
    SignIn();
    ExpectError("NotAuthenticated");
    std::vector<bool> wasDeleted;
    auto tryToDelete = [&] {
        RemoteData::DeleteAll([&](std::optional<std::string> error) { wasDeleted.push_back(!error); });
        PassOnline(50, 1);
    };
    Trouble("DeletePlayer", SILENCE);
    tryToDelete();
    EXPECT_TRUE(UserAccount::status().signedIn);
    EndTrouble();
    BackendGateway::UpdateUserData({.Data = {{"email", EMAIL}}});   // finds that its player is gone
    PassOnline(1);
    tryToDelete();
    EXPECT_EQ(wasDeleted, (std::vector{false, true}));
    EXPECT_EQ(Asked("POST", "user-remove").size(), 1u);
    EXPECT_FALSE(UserAccount::status().signedIn);
}

TEST_F(BoostsInPlay, TheWelcomeWaitsAMomentForAdsFromOutsideButNotWithoutANetwork) {
    struct Outside final : AdProvider {
        bool isReachable = true;
        bool IsOutside() const override { return true; }
        bool IsReachable() const override { return isReachable; }
        std::unique_ptr<Ad> Create(Kind) override { return nullptr; }
    };
    Open();
    Begin();
    for (bool isReachable : {true, false}) {
        SCOPED_TRACE(isReachable);
        auto provider = std::make_unique<Outside>();
        provider->isReachable = isReachable;
        ADController::instance().SetProvider(std::move(provider));
        clock.PassUtc(36000_s);
        Pass(3, 0.1);
        EXPECT_EQ(UIBasePanel::HasActivePanels(), !isReachable);
        Pass(6, 0.1);
        ASSERT_TRUE(Tap("take income"));
        Pass(5, 0.1);   // until the words about it have gone
    }
}

TEST_F(BoostsInPlay, TheStoreShowsANewOfferWhichThenStaysSeen) {
    Shop::current = std::make_shared<Shop>();
    Open();
    Begin();
    EXPECT_FALSE(SpecialOfferManager::newOfferRevealed());
    ASSERT_TRUE(Tap("Shop"));
    EXPECT_TRUE(ui().GetPanelContainer().FindDescendant("offer"));
    Open();
    EXPECT_TRUE(SpecialOfferManager::newOfferRevealed());
}

TEST_F(AmongDinosaurs, ASuperchargeIsStrongForAVaradodiz) {
    OpenAt(1);
    ItemInfo& bar = Item("d_archosaur");
    bar.SetOwned(5);
    Calculator::SetBank(Cry::MakeC(1));
    SuperChargeDino::OnOfferDue.Raise(bar);
    Pass(0.6);
    ASSERT_TRUE(Tap("buy"));
    EXPECT_EQ(SuperChargeDino::instance()->SpeedOf(bar), 30);
    EXPECT_GT(Calculator::bank().f, 0);
    Open("lte_template");
    EXPECT_EQ(SuperChargeDino::instance()->SpeedOf(Item("d_archosaur")), 1) << "it ends with its scene";
}

TEST_F(AmongDinosaurs, ASuperchargeShowsOneSumASecond) {
    OpenAt(1);
    ItemInfo& bar = Item("d_archosaur");
    bar.SetOwned(5);
    GameController::CenterMapOnItem(&bar, false);
    Pass(3);
    SuperChargeDino::instance()->StartSuper(bar, SuperChargeDino::NORMAL);
    size_t most = 0;
    std::set<double> sums;
    for (int frame = 0; frame < 300; ++frame) {
        Frame();
        most = std::max(most, ui().Popups->ActiveCount());
        for (const Label* label : ui().Popups->object().GetAllInChildren<Label>())
            if (double sum = NumberAfter(">", label->Text()); sum > 0) sums.insert(sum);
    }
    EXPECT_GT(most, 0);
    EXPECT_LT(most, 4);
    ASSERT_FALSE(sums.empty());
    EXPECT_LT(*sums.rbegin(), 1.5 * *sums.begin()) << "each second pays the same, but for a payment more or less";
}

TEST_F(AmongDinosaurs, ACardBringsASuperchargeThatATapSetsOff) {
    OpenAt(1);
    ItemInfo& bar = Item("d_archosaur");
    bar.SetOwned(5);
    Item("d_opisthopubic_pelvis").SetOwned(1);
    Calculator::CallOnUpdate();
    SuperChargeDino& charges = *SuperChargeDino::instance();
    for (int second = 0; second <= SuperChargeDino::maxTime && !charges.IsCharged(bar); ++second) charges.Step(1);
    GameController::CenterMapOnItem(&bar, true);
    Pass(2, 0.1);
    ASSERT_TRUE(bar.lifeTile->object().FindChild("supercharge"));
    SuperChargeDino::OnChanged.Raise(bar);   // an earlier charge of this bar runs out

    ASSERT_TRUE(Tap(bar.lifeTile->object().name));
    if (UIBasePanel::HasActivePanels()) ASSERT_TRUE(Tap("collect"));
    EXPECT_EQ(charges.SpeedOf(bar), 4);
    EXPECT_EQ(bar.owned(), 5) << "the tap bought nothing";
    EXPECT_FALSE(bar.lifeTile->object().FindChild("supercharge"));
}

TEST_F(AmongDinosaurs, AQuantumChargeInTheValleyPaysFossils) {
    OpenAt(2);
    Item("d_archosaur").SetOwned(5);
    Item("d_opisthopubic_pelvis").SetOwned(1);
    Calculator::CallOnUpdate();
    GameController::LoadView(GameViewID::GARDEN_DINOS);
    Pass(5, 0.1);
    Ref<SceneObject> charge = FindLoaded<MutationSpawner>()->mutation;
    ASSERT_TRUE(charge);
    FlyingPrize& prize = *charge->Get<FlyingPrizeView>()->prize;
    prize.chance = 1;
    BigNumber due = Calculator::bank().f + prize.Worth().f;
    ASSERT_GT(prize.Worth().f, 0);
    ASSERT_TRUE(Tap("ADSuperCell"));
    EXPECT_GE(Calculator::bank().f, due);
    EXPECT_FALSE(charge);
}

TEST_F(AmongDinosaurs, ASaleAndItsPanelEndWithTheirTime) {
    OpenAt(5);
    EXPECT_FALSE(Press("Sale"));
    Shop::current = std::make_shared<Shop>();
    Pass(0.2);
    ASSERT_TRUE(Tap("Sale"));
    ASSERT_TRUE(Tap("offer info") && Tap("close"));
    EXPECT_TRUE(ui().GetPanelContainer().FindChild("Special offer"));
    TimerManager::AddTime("ShopOfferDino", 0_s);
    Pass(1);
    EXPECT_FALSE(UIBasePanel::HasActivePanels() || Press("Sale"));
}

TEST_F(AmongDinosaurs, ASaleThatIsOnlyAnnouncedTakesNoTaps) {
    OpenAt(5);
    Shop::current = std::make_shared<Shop>();
    Pass(0.2);
    FindLoaded<SaleButton>()->SetHeaderOnly();
    Press("Sale");
    Pass(1);
    EXPECT_FALSE(UIBasePanel::HasActivePanels());

    SpecialOfferManager::SetPrevPanel([panel = ui().ShowDecisionPanel("w_ok", "w_ok")] { panel->ClosePanel(); });
    SpecialOfferManager::TryClosePrevPanel();
    SpecialOfferManager::TryClosePrevPanel();
    Pass(1);
    EXPECT_FALSE(UIBasePanel::HasActivePanels());
}
