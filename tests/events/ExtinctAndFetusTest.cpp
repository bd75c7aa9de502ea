// The two events whose gardens have a life of their own, and whose generators end.

#include "core/Constants.h"
#include "core/GameController.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/TimeManager.h"
#include "engine/motion/Turns.h"
#include "engine/render/Particles.h"
#include "engine/text/TextRenderer.h"
#include "events/extinct/PlanetStages.h"
#include "events/fetus/UnbornChild.h"
#include "events/rules/Extinctions.h"
#include "events/scene/EventController.h"
#include "items/ItemRows.h"
#include "stores/rows/StoreRow.h"
#include "stores/rules/BurstsAndWarps.h"
#include "stores/rules/StoreRules.h"
#include "support/looks/Words.h"
#include "support/worlds/InEvent.h"
#include "tree/gardens/reveal/UINewLifeController.h"
#include "tree/nodes/LifeTile.h"
#include "tree/views/GameView.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"

namespace game {
namespace {

using namespace engine;
using testing::HasSubstr;

class GrowingGarden : public InEvent {
protected:
    void OpenWith(const std::string& key, const std::vector<std::string>& owned) {
        StartRules(key);
        for (const std::string& id : owned) {
            Item(id).SetOwned(1);
            Item(id).didShowCutscene = true;
        }
        SaveSystem::SaveGameAndWait();
        Open("EventGame");
        Pass(2);
    }
    void OpenBefore(const std::string& key, const std::string& next) {
        std::vector<std::string> owned;
        for (const ItemDefinition& item : LoadedItemRows("events/" + key + "/tree.txt")) {
            if (item.type == next) break;
            owned.push_back(item.type);
        }
        OpenWith(key, owned);
    }
    void Confirm() {
        PassUntil(
            [] { return UINewLifeController::newLifeInstance && UINewLifeController::newLifeInstance->TryClickOK(); });
        Pass(1.5);
    }
    static SceneObject& Garden() { return GameController::GetView(GameViewID::GARDEN_DINOS)->object(); }
    static LifeTile& Tile(std::string_view id) { return dynamic_cast<LifeTile&>(*Item(id).lifeTile); }
    static std::string Words() { return WordsOn(ui().object()); }
};

// -- Extinctions

using Extinct = GrowingGarden;

TEST_F(Extinct, ThePlanetIsAtTheLatestStageThatWasRevealedAndFadesToTheNext) {
    OpenWith("extinct", {"lte_extinct_start_node", "lte_extinct_g_fish"});
    LteVisualController& planet = *LteVisualController::instance;
    EXPECT_EQ(planet.stages.size(), 18u);
    EXPECT_EQ(planet.currentStage, 5);
    planet.bottomText = Garden().AddChild("age").Add<TextRenderer>();
    planet.SetAgeText();
    EXPECT_EQ(planet.bottomText->Text(), "444-400 million years ago");
    for (const LteStage& stage : std::span(planet.stages).subspan(1))
        EXPECT_TRUE(Garden().FindDescendant("life of " + stage.unlockItemId)) << stage.stageId;

    GameController::LoadView(GameViewID::GARDEN_DINOS);
    const Properties& picture = planet.renderer->overrides;
    planet.UnlockTexture("lte_extinct_r_permian_extinction");
    EXPECT_EQ(picture.GetTexture("_SecTex"), planet.FindStage(7).substages.back().texture);
    EXPECT_EQ(planet.cloudParticles->most, 300);
    Pass(2);
    EXPECT_EQ(picture.GetTexture("_MainTex"), planet.FindStage(7).substages.back().texture);
    EXPECT_EQ(picture.GetTexture("_SecTex"), planet.FindStage(8).substages.front().texture);
    EXPECT_NEAR(picture.Number("_Blend"), 0.5, 0.15);
    Pass(5);
    EXPECT_EQ(picture.GetTexture("_SecTex"), planet.FindStage(8).substages.back().texture);
    EXPECT_EQ(picture.Number("_Blend"), 1);
    EXPECT_EQ(planet.cloudParticles->most, 1000);

    planet.UnlockTexture("lte_extinct_r_jaws");
    EXPECT_EQ(planet.currentStage, 9);
    planet.SetTexture(17);
    planet.UnlockTexture("");
    planet.SetTexture(-1);
    EXPECT_EQ(planet.currentStage, 17);
}

TEST_F(Extinct, EachEndsItsGeneratorAndNoOther) {
    StartRules("extinct");
    int extinctions = 0;
    for (const ItemDefinition& row : LoadedItemRows("events/extinct/tree.txt")) {
        Item(row.type).incomeRate();   // its row has asked for it before
        Buy(row.type);
        const Extinction* extinction = Extinctions::Find(row.type);
        EXPECT_EQ(Item(row.type).ContainsEffect(EffectMetaType::ZERO_BANK), extinction != nullptr) << row.type;
        EXPECT_EQ(EndOf(Item(row.type)), GeneratorEnd::None) << row.type;
        if (extinction) extinctions += EndOf(Item(extinction->generator)) == GeneratorEnd::DiedOut;
    }
    EXPECT_EQ(extinctions, 7);
    EXPECT_EQ(EndOf(Item("lte_extinct_g_life")), GeneratorEnd::None);
}

TEST_F(Extinct, TakesNoNightAndSellsNoTimeFlux) {
    StartRules("extinct");
    Buy("lte_extinct_g_life", 10);
    Calculator::GivePayment(Cry::MakeC(100));
    Pass(3);
    EXPECT_TRUE(TimeWarp::IsAvailable());
    Buy("lte_extinct_r_permian_extinction");
    Pass(1);
    EXPECT_FALSE(TimeWarp::IsAvailable()) << "what it brings would be gone at once";

    clock.PassUtc(28800_s);
    Pass(2.1);
    ASSERT_TRUE(TimeManager::instance().OfferedIncome());
    BigNumber ofNight = TimeManager::instance().OfferedIncome()->amount.a;
    TimeManager::instance().TakeOfflineIncome();
    Pass(1);
    EXPECT_GE(Calculator::bank().a, ofNight);
}

TEST_F(Extinct, ThePermianCountsTo97AndLeavesOnlyVaradodizFor25Seconds) {
    OpenBefore("extinct", "lte_extinct_r_permian_extinction");
    Calculator::SetBank(Cry::MakeC(12));
    Buy("lte_extinct_r_permian_extinction");
    auto isStone = [](const char* animal) {
        return Garden().FindDescendant(animal)->GetInChildren<MeshRenderer>()->SharedMaterial()->name ==
               "figure of stone";
    };
    Pass(1);
    EXPECT_TRUE(isStone("trilobite"));
    EXPECT_FALSE(isStone("dimetrodon"));
    Pass(3);
    EXPECT_THAT(Words(), HasSubstr("End of the Permian"));
    EXPECT_FALSE(UINewLifeController::newLifeInstance->TryClickOK());
    Pass(7);
    EXPECT_THAT(Words(), HasSubstr("\n97%\n"));
    Confirm();
    EXPECT_TRUE(isStone("dimetrodon"));
    GameController::LoadView(GameViewID::TREE);
    Pass(11);
    EXPECT_THAT(Words(), HasSubstr("Extinction\n"));
    EXPECT_EQ(Calculator::bank(), Cry::MakeC(12));
    Pass(3);
    EXPECT_THAT(Words(), testing::Not(HasSubstr("Extinction\n")));
    EXPECT_GT(Calculator::bank().a, 0);

    LifeTile& dead = Tile("lte_extinct_g_pangean");
    Calculator::GivePayment(Item("lte_extinct_g_pangean").cost() * 2);
    dead.TileClick();
    EXPECT_FALSE(dead.TileClick());
    auto& row = *Template::Find("ui/store/GeneratorRow").Make(ui().object()).Get<UIZorivezivItem>();
    row.Init(nullptr, Item("lte_extinct_g_pangean"));
    EXPECT_FALSE(row.TryTriggerItem(Trigger::PRIMARY, true)) << "a controller can't buy it either";
    EXPECT_TRUE(dead.object().FindDescendant("cracks"));
    EXPECT_TRUE(Item("lte_extinct_r_permian_extinction").lifeTile->object().FindDescendant("embers"));
}

TEST_F(Extinct, IsSoldByItsTileAloneAsTheRowsOfAListMoveUpBelowTheMouse) {
    constexpr std::string_view END = "lte_extinct_r_ordovician_extinction";
    OpenBefore("extinct", std::string(END));
    Calculator::SetBank(Item(END).cost() * 2);
    ASSERT_TRUE(Tap("Research"));
    Pass(1);
    for (int click = 0; click < 3; ++click) ASSERT_TRUE(Tap(fmt::format("buy {}", END)));
    EXPECT_FALSE(Item(END).OwnsAnyAmountOf());
    EXPECT_EQ(GameViewTechTree::CurrentInfo(), &Item(END)) << "the row has led to the tile";
    EXPECT_TRUE(Item(END).triggerable_tree->TryTriggerItem(Trigger::PRIMARY, false));
    EXPECT_TRUE(Item(END).OwnsAnyAmountOf());
}

TEST_F(Extinct, HowTheSixthEndsIsLeftOpen) {
    OpenBefore("extinct", "lte_extinct_r_anthropocene_extinction");
    Buy("lte_extinct_r_anthropocene_extinction");
    PassUntil([] { return Words().find("\n50%\n") != std::string::npos; }, 11);
    Pass(0.3);
    EXPECT_THAT(Words(), HasSubstr("\n???\n"));
}

// -- The nine months

class Fetus : public GrowingGarden {
protected:
    static LteFetusGrowthController& Child() {
        return *Garden().GetInChildren<LteFetusGrowthController>(Inactive::Include);
    }
    static const MeshRenderer& Skin(std::string_view part) {
        return *Garden().FindDescendant(part)->Get<MeshRenderer>();
    }
    static float Uprightness() { return (Child().monthNineFlipRoot->Rotation() * Y_AXIS).y; }
};

TEST_F(Fetus, ShowsTheLatestMonthThatIsOwnedInItsTone) {
    OpenWith("fetus", {"lte_fetus_g_month_1", "lte_fetus_g_month_2", "lte_fetus_g_month_5"});
    PlayerPrefsUtil::SetInt(BabySkin::SkinToneIndexSaveKey, 7);
    PlayerPrefsUtil::Save();
    KillAndEnter();
    Open("EventGame");
    EXPECT_EQ(Child().lastDisplayedMonth, 4);
    EXPECT_EQ(Child().currentAnimationFrame, 118);
    EXPECT_FLOAT_EQ(Child().monthOneScaleRoot->Scale().x, 1.4f);
    EXPECT_TRUE(Garden().FindDescendant("eyes")->IsActive());
    EXPECT_FALSE(Garden().FindDescendant("tail")->IsActive());
    EXPECT_EQ(Skin("head").SharedMaterial()->name, "baby");
    EXPECT_FLOAT_EQ(Skin("head").overrides.GetColor("_Color").r, BabySkin::Tone()->r);
    for (const char* part : {"eyes", "cord"}) EXPECT_FALSE(Skin(part).overrides.Has("_Color")) << part;

    Child().skin.Show(1);
    EXPECT_EQ(Skin("head").SharedMaterial()->name, "embryo");
    EXPECT_FLOAT_EQ(Skin("head").overrides.Number("_Opacity"), 0.7f);
    for (int outside : {-1, 8}) {
        PlayerPrefsUtil::SetInt(BabySkin::SkinToneIndexSaveKey, outside);
        Child().skin.Show(4);
        EXPECT_FALSE(Skin("head").overrides.Has("_Color"));
    }
    PlayerPrefsUtil::SetInt(BabySkin::SkinToneIndexSaveKey, 0);
    for (int tone = 0; BabySkin::Tone(); PlayerPrefsUtil::SetInt(BabySkin::SkinToneIndexSaveKey, ++tone))
        EXPECT_LE(BabySkin::Tone()->r, 1) << "skin that is brighter than white";
}

TEST_F(Fetus, TheNinthMonthPlaysItsFramesAndTurnsInSixSeconds) {
    OpenBefore("fetus", "lte_fetus_g_month_9");
    Buy("lte_fetus_g_month_9");
    PassUntil([] { return Child().lastDisplayedMonth == 8; }, 1);
    EXPECT_NEAR(Child().currentAnimationFrame, 285, 0.5);
    Pass(3);
    EXPECT_NEAR(Uprightness(), 0, 0.05);
    Pass(3.1);
    EXPECT_NEAR(Uprightness(), -1, 1e-4);
    EXPECT_LT(Child().currentAnimationFrame, 374);
    Pass(1.2);
    EXPECT_EQ(Child().currentAnimationFrame, 374);
}

TEST_F(Fetus, AMonthBoughtDuringABadgeIsShownAfterwards) {
    OpenBefore("fetus", "lte_fetus_g_month_4");
    ClaimUpTo("ach_badge_fetus");
    ASSERT_TRUE(EventController::instance->badgeCutsceneInProgress());
    Buy("lte_fetus_g_month_4");
    for (int tries = 0; tries < 20 && EventController::instance->badgeCutsceneInProgress(); ++tries) {
        EXPECT_EQ(Child().lastDisplayedMonth, 2);
        Pass(1);
        Hit(Key::Space);
    }
    Confirm();
    EXPECT_EQ(Child().lastDisplayedMonth, 3);
}

TEST_F(Fetus, TheBirthEndsTheMothersWorkAndFillsTheCradleAlsoAfterALoad) {
    OpenBefore("fetus", "lte_fetus_r_birth");
    Buy("lte_fetus_r_birth");
    Pass(4);
    EXPECT_FALSE(Child().cradle->IsActive());
    Pass(4);
    Confirm();
    for (int load = 0; load < 2; ++load) {
        EXPECT_TRUE(Child().cradle->IsActive());
        EXPECT_FALSE(Child().monthOneScaleRoot->IsActive());
        EXPECT_EQ(EndOf(Item("lte_fetus_g_mother")), GeneratorEnd::Outgrown);
        EXPECT_EQ(EndOf(Item("lte_fetus_g_month_9")), GeneratorEnd::Outgrown);
        EXPECT_EQ(EndOf(Item("lte_fetus_g_care")), GeneratorEnd::None);
        SaveSystem::SaveGameAndWait();
        KillAndEnter();
        Open("EventGame");
        Pass(0.5);
    }
}

}   // namespace
}   // namespace game
