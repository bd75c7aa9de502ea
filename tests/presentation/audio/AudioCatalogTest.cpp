#include "presentation/audio/AudioCatalog.h"

#include <gtest/gtest.h>

#include <regex>

#include "engine/base/Text.h"
#include "engine/sound/Mixer.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/Files.h"

using namespace engine;
using namespace game;

// Decodes the real thing, and looks at the place where it begins again.
TEST(AudioCatalog, MusicGoesRoundWithoutASeam) {
    mixer().SetHeard(true);
    AudioClip& clip = *audioCatalog().Find("bgmLteExtinctStinger")->clip;
    std::shared_ptr<Samples> samples = clip.Load(clip.Frames() - 1000);
    while (samples->ready < clip.Frames() + 1000 && !samples->failed) std::this_thread::yield();
    mixer().SetHeard(false);
    ASSERT_FALSE(samples->failed);
    auto at = [&](int64_t frame) { return *samples->At(clip.Frames() + frame); };
    auto bend = [&](int64_t frame) { return std::abs(at(frame + 1) - 2 * at(frame) + at(frame - 1)); };
    int usual = 0;
    for (int64_t i = -500; i < -10; ++i) usual = std::max(usual, bend(i));
    for (int64_t i = -3; i < 3; ++i) EXPECT_LE(bend(i), 2 * usual + 20) << i;
}

TEST(AudioCatalog, HasEverySoundThatTheCodeNames) {
    std::filesystem::path sources = std::filesystem::canonical(ContentFolder()).parent_path() / "src";
    // Ids in calls that play a sound, ids in variables for such a call, and those of music wherever they stand. Many
    // files have a short way of their own to play one, such as Play("locked") or Sound("locked"). What a plain Play is
    // asked for may also be a clip of an animation.
    std::regex asked(R"re(\bPlay(?:Sfx|VoiceSfx|OneOfMany|Bgm\w*)\([^]*|\b(?:Play\w*|[sS]ound)\((?:\w+ \? )?"[^]*)re"
                     R"re(|\b\w*(?:[sS]fx|[sS]ound) = [^]*|"bgm\w+")re");
    std::regex name(R"re("([^"]+)")re");
    std::string clips;
    for (const auto& entry : std::filesystem::directory_iterator(ContentFolder() / "clips"))
        clips += ReadFile(entry.path()).value_or("");
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
        if (entry.is_directory()) continue;
        for (const std::string& statement : Split(ReadFile(entry.path()).value_or(""), ';')) {
            auto has = [&](const char* word) { return statement.find(word) != statement.npos; };
            std::smatch request;   // most statements needn't be looked at closely
            if (!has("\"") || !(has("Play") || has("fx = ") || has("ound") || has("\"bgm"))) continue;
            if (!std::regex_search(statement, request, asked)) continue;
            std::string text = request.str();
            for (std::sregex_iterator id(text.begin(), text.end(), name), end; id != end; ++id, ++count)
                EXPECT_TRUE(audioCatalog().Has(id->str(1)) || clips.find("clip " + id->str(1) + " ") != clips.npos)
                    << entry.path().filename() << " plays " << id->str();
        }
    }
    EXPECT_GT(count, 50) << "requests are written in another way now";
}
