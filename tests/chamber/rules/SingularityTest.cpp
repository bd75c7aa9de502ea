#include "chamber/rules/Singularity.h"

#include <gtest/gtest.h>

#include "economy/Calculator.h"
#include "prestige/rules/RealityReboot.h"
#include "support/WholeGame.h"
#include "support/worlds/Chapters.h"
#include "support/worlds/Rebooting.h"

using namespace game;
using enum SingularityPhase;
using Models = RuzizudedPhaseModels;

namespace {

class SingularityLevel : public WholeGame {
protected:
    SingularityLevel() {
        OpenWithoutScene();
        OwnTheEngine();
    }
    static ItemInfo& item() { return *"k_real_singularity"_item; }
};

}   // namespace

TEST(SingularityPhases, FollowEachOtherAndSkipThoseOfShards) {
    struct Case {
        SingularityPhase phase, previous, next;
        const char *head, *chapter;
    };
    for (auto [phase, previous, next, head, chapter] :
         {Case{Initial, Default, Default, "Dead Ruzizuded", ""},
          {Default, Default, AfterFutureOfSpace, "Dead Ruzizuded", "k_reusable_rocket"},
          {AfterFutureOfSpace, Default, AfterFutureOfIntelligence, "Singularity Phase 0", "k_artificial_intelligence"},
          {AfterFutureOfEarth, AfterFutureOfLife, Final, "Singularity_Phase 4", ""},
          {LegacyShard9, AfterFutureOfEarth, Final, "Singularity_Phase 5", ""},
          {Final, AfterFutureOfEarth, Final, "Singularity_Phase 5", ""}}) {
        SCOPED_TRACE(Models::Label(phase));
        EXPECT_EQ(Models::Previous(phase), previous);
        EXPECT_EQ(Models::Next(phase), next);
        EXPECT_EQ(Models::Source(phase), std::string("nodes/Ruzizuded Phases/") + head);
        EXPECT_EQ(Models::ChapterEndItemId(phase), chapter);
    }
    EXPECT_EQ(Models::ResourcePath(LegacyShard9), "");
}

TEST(SingularityPercent, GoesToTheEvenNumberFromAHalf) {
    EXPECT_EQ(Singularity::PercentText(12.5f), "12%");
    EXPECT_EQ(Singularity::PercentText(37.5f), "38%");
}

TEST_F(SingularityLevel, RisesOnceWithAChapterAndSurvivesAKillAndAReboot) {
    PassTheBreach();
    PlayChaptersUpToTheEndOf("k_reusable_rocket");
    EXPECT_EQ(Singularity::Level(), 1);
    ASSERT_TRUE(primaryMissions()->EndChapter(MissionsV2::TreeType::FUTURE));
    Frame();
    Kill();

    OpenWithoutScene();
    EXPECT_EQ(Singularity::Level(), 2);
    AssendReset::BigResetWithoutTransition();
    EXPECT_EQ(Singularity::Level(), 2);
}

TEST_F(SingularityLevel, ComesBackAsTheLargerOfWhatWasSaved) {
    struct Case {
        double owned, progress;
        int level;
        SingularityPhase phase;
    };
    for (auto [owned, progress, level, phase] : {Case{0, 3, 3, AfterFutureOfIntelligence},
                                                 {4, 2, 4, AfterFutureOfExploration},
                                                 {0, -2, 0, Initial},
                                                 {0, NAN, 0, Initial},
                                                 {0, INFINITY, 0, Initial},
                                                 {0, 12, 12, Final}}) {
        SCOPED_TRACE(progress);
        item().SetOwned(owned);
        item().progress = progress;
        Singularity::Restore();
        EXPECT_EQ(Singularity::Level(), level);
        EXPECT_EQ(item().progress, level);
        EXPECT_EQ(Singularity::Phase(), phase);
    }
}

TEST_F(SingularityLevel, CatchesUpWithTheLastChapterThatIsOver) {
    MissionsV2::Chapter& third = *primaryMissions()->GetChapter("k_lunar_base");
    for (MissionsV2::Mission& mission : third.missions) MarkMissionCollected(mission);
    Singularity::Restore();
    EXPECT_EQ(Singularity::Level(), 0);
    third.Glitch()->dVar4 = 1;
    Singularity::Restore();
    EXPECT_EQ(Singularity::Level(), 4);
}

TEST_F(SingularityLevel, TakesShardsOnlyOnceItIsBought) {
    using enum Singularity::Purchase;
    ItemInfo& bought = *"tech_singularity"_item;
    bought.baseCost = Cry::MakeB(100);
    Singularity::GetShard();
    ExpectError("no muny");
    EXPECT_EQ(Singularity::DoUnlockableBehavior(bought), Nothing);
    EXPECT_TRUE(Singularity::HasShard());

    Calculator::GivePayment(Cry::MakeB(200));
    EXPECT_EQ(Singularity::DoUnlockableBehavior(bought), First);
    EXPECT_EQ(Singularity::Level(), 1);
    bought.SetOwned(0);   // as after a reboot
    EXPECT_EQ(Singularity::DoUnlockableBehavior(bought), Again);
    EXPECT_FALSE(Singularity::CompleteFinalSequence());

    for (int i = 0; i < 9; ++i) Singularity::UpgradeSingularity();
    EXPECT_EQ(Singularity::Level(), 6);
    EXPECT_EQ(Singularity::DoUnlockableBehavior(bought), Shard);
    EXPECT_EQ(Singularity::DoUnlockableBehavior(bought), Nothing);
    EXPECT_EQ(Singularity::Level(), 7);
    EXPECT_TRUE(Singularity::CompleteFinalSequence());
    EXPECT_EQ(Singularity::Phase(), Final);
}
