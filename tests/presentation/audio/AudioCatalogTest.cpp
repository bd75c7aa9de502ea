#include "presentation/audio/AudioCatalog.h"

#include <gtest/gtest.h>

#include <regex>

#include "engine/sound/Mixer.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/Files.h"

using namespace engine;
using namespace game;

// Decodes the real thing, and looks at the place where it begins again.
TEST(AudioCatalog, MusicGoesRoundWithoutASeam) {
    mixer().SetHeard(true);
    AudioClip& clip = *audioCatalog().Find("bgmLteExtinctStinger")->clip;
    std::shared_ptr<Samples> samples = clip.Load();
    while (clip.State() == AudioClip::LoadState::Loading) std::this_thread::yield();
    mixer().SetHeard(false);
    ASSERT_EQ(samples->ready, clip.Frames());
    auto at = [&](int64_t frame) { return samples->values[size_t((frame + clip.Frames()) % clip.Frames() * 2)]; };
    auto bend = [&](int64_t frame) { return std::abs(at(frame + 1) - 2 * at(frame) + at(frame - 1)); };
    int usual = 0;
    for (int64_t i = -500; i < -10; ++i) usual = std::max(usual, bend(i));
    for (int64_t i = -3; i < 3; ++i) EXPECT_LE(bend(i), 2 * usual + 20) << i;
}

TEST(AudioCatalog, HasEverySoundThatTheCodeNames) {
    std::filesystem::path sources = std::filesystem::canonical(ContentFolder()).parent_path() / "src";
    std::regex call(R"re((PlaySfx|PlayVoiceSfx|PlayBgm\w*)\("(\w[^"]*)")re");
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
        if (entry.path().extension() != ".cpp") continue;
        std::string text = ReadFile(entry.path()).value_or("");
        for (std::sregex_iterator found(text.begin(), text.end(), call), end; found != end; ++found)
            EXPECT_TRUE(audioCatalog().Has((*found)[2].str())) << entry.path().filename() << " plays " << (*found)[2];
    }
}
