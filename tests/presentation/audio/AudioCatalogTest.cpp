#include "presentation/audio/AudioCatalog.h"

#include <gtest/gtest.h>

#include "core/SoundId.h"
#include "engine/sound/Mixer.h"
#include "support/WaitFor.h"

using namespace engine;
using namespace game;

// Decodes the real thing, and looks at the place where it begins again.
TEST(AudioCatalog, MusicGoesRoundWithoutASeam) {
    mixer().SetHeard(true);
    AudioClip& clip = *audioCatalog().Find("bgmLteExtinctStinger")->clip;
    std::shared_ptr<Samples> samples = clip.Load(clip.Frames() - 1000);
    WaitFor([&] { return samples->ready >= clip.Frames() + 1000 || samples->failed; });
    mixer().SetHeard(false);
    ASSERT_FALSE(samples->failed);
    auto at = [&](int64_t frame) { return *samples->At(clip.Frames() + frame); };
    auto bend = [&](int64_t frame) { return std::abs(at(frame + 1) - 2 * at(frame) + at(frame - 1)); };
    int usual = 0;
    for (int64_t i = -500; i < -10; ++i) usual = std::max(usual, bend(i));
    for (int64_t i = -3; i < 3; ++i) EXPECT_LE(bend(i), 2 * usual + 20) << i;
}

TEST(AudioCatalog, HasEverySoundThatTheCodeNames) {
    ASSERT_FALSE(SoundIdsInCode().empty());
    for (std::string_view id : SoundIdsInCode())
        EXPECT_TRUE(audioCatalog().Has(id)) << "\"" << id << "\" is played, and content/sounds doesn't have it";
}
