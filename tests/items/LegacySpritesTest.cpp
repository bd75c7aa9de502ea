/*
 * Checks how old sprite numbers are turned into pictures, and how often a missing picture is tried
 * and reported. The first test gives the resolver a small manifest and loaders that count their
 * calls, so caching shows in the numbers; the others ask the game's own sprites. Across them,
 * asking again must neither load nor complain again until the cache is invalidated.
 */
#include "items/LegacySprites.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/system/DataFile.h"
#include "items/ItemSpriteResolver.h"
#include "items/ItemSprites.h"

using namespace game;
using engine::Sprite;
using testing::ElementsAre;
using testing::HasSubstr;

TEST(LegacySprites, EachNumberIsLookedUpOnceUntilItIsInvalidated) {
    // The resolver is handed pointers to these sprites and loaders that refer to the counters, so
    // they are declared before it and outlive it.
    const Sprite whole{.name = "whole"}, left{.name = "left"}, right{.name = "right"};
    int loads = 0;
    std::vector<std::string> warnings;
    auto manifest = LegacySpriteIndexManifest::Read(engine::DataFile::Parse(R"(
retired 1
atlas nowhere
	1 a
	2 b repeats 1
	3 c
resource sheet
	4 right
	4 left
resource picture
	5
)",
                                                                            "test"));
    LegacySpriteOverrideResolver resolver(
        &manifest, [&](std::string_view path) { return ++loads, path == "picture" ? &whole : nullptr; },
        [&](std::string_view) { return ++loads, std::vector<const Sprite*>{nullptr, &left, &right}; },
        [&](const std::string& warning) { warnings.push_back(warning); },
        [&](std::string_view) { return ++loads, nullptr; });

    // Left are 3, 4 and 5: number 1 is retired, and 2 goes with it.
    EXPECT_EQ(resolver.OverrideCount(), 3);
    EXPECT_TRUE(resolver.IsRuntimeRetired(2));   // it repeats a number that is retired
    EXPECT_TRUE(manifest.IsRuntimeRetired(2));
    EXPECT_EQ(resolver.GetResidencyReport(), "");
    for (int round = 1; round <= 2; ++round) {
        for (int again = 0; again < 2; ++again) {
            EXPECT_EQ(resolver.TryGetSprite(2), nullptr);
            EXPECT_EQ(resolver.TryGetSprite(3), nullptr);
            EXPECT_EQ(resolver.TryGetSprite(4), &right);
            EXPECT_EQ(resolver.TryGetSprite(5), &whole);
        }
        // A round loads once each for 3, 4 and 5. The failure of 3 is remembered like a success,
        // and the retired 2 is never loaded.
        EXPECT_EQ(loads, 3 * round);
        resolver.Invalidate();
    }
    // Number 4 is listed twice, and the first entry, right, wins. The failure of 3 is warned about
    // once, although it was tried again in the second round.
    EXPECT_THAT(warnings, ElementsAre(HasSubstr("duplicate runtime sprite override for legacy index 4"),
                                      HasSubstr("sprite override 3 -> atlas:nowhere/c could not be loaded")));

    resolver.TryGetSprite(4);
    resolver.TryGetSprite(5);
    // Dropping by number leaves 4 resident and clears 5. The attempts keep counting through both
    // kinds of invalidation, so 4 and 5 stand at three.
    resolver.Invalidate([](int number) { return number == 5; });
    EXPECT_EQ(resolver.GetResidencyReport(),
              "\n  override[3] atlas:nowhere/c resident=False loadAttempts=2"
              "\n  override[4] resource:sheet/right resident=True loadAttempts=3"
              "\n  override[5] resource:picture resident=False loadAttempts=3");
}

TEST(LegacySprites, NumbersWithoutPictureNameTheirSheetOnce) {
    struct Case {
        int number;
        const char* source;
    };
    // The number's range decides which sheet the message names, even for a negative number.
    for (const Case& c : {Case{1500, "IconSpriteSheet_b"}, Case{3500, "IconAchievementSheet"},
                          Case{100123, "sprites/load"}, Case{-3, "IconSpriteSheet"}}) {
        engine::LogWatch log;
        for (int again = 0; again < 2; ++again) EXPECT_EQ(getSprite(c.number), nullptr);
        EXPECT_EQ(log.Lines().size(), 1);
        EXPECT_EQ(log.Count(fmt::format("(source '{}')", c.source)), 1);
    }
    EXPECT_EQ(getSprite(13009), engine::FindSprite("sprites/atlases/EventBadges/ach_badge_cat_3_fix"));
    EXPECT_EQ(GetLoadFolderSprite("Entropy_TAP"), engine::FindSprite("sprites/load/entropy_tap"));
    // The comparison above would also hold if both sides were null.
    EXPECT_TRUE(GetLoadFolderSprite("Entropy_TAP"));
}

TEST(ItemSpriteResolver, ReportsWhatIsMissingOnce) {
    const ItemSpriteReference unheardOf = ItemSpriteReference::Beyond("unheard_of");
    engine::LogWatch log;
    EXPECT_EQ(ItemSpriteResolver::TryResolve(unheardOf), nullptr);
    EXPECT_EQ(ItemSpriteResolver::Resolve({"sprites/atlases/Beyond", ""}), nullptr);
    // Neither TryResolve nor a reference without a sprite name logs anything. Below, Resolve logs
    // the unknown name once, and once more after Invalidate.
    EXPECT_TRUE(log.Lines().empty());
    for (size_t round = 1; round <= 2; ++round) {
        for (int again = 0; again < 2; ++again) EXPECT_EQ(ItemSpriteResolver::Resolve(unheardOf), nullptr);
        EXPECT_EQ(log.Lines().size(), round);
        ItemSpriteResolver::Invalidate();
    }
}
