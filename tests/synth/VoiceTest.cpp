/*
 * Checks the length of spoken lines, and how their melody follows the punctuation.
 */
#include "synth/Voice.h"

#include <gtest/gtest.h>

#include "synth/Score.h"

using namespace synth;

TEST(Voices, MurmurAboutAsLongAsOneReadsAndSkipWhatIsNoWord) {
    std::string text =
        "Four and a half billion years ago there was a ball of hot rock, and nobody to see it. Everything that ever "
        "lived began here.";
    auto length = [](const std::string& line) {
        auto file = engine::DataFile::Parse("sound test\n\t" + line, "test");
        return WriteSound(file.Nodes()[0], {{"intro", "<b>Hello</b>, {0}!"}}).length;
    };
    double seconds = length("narrator A2 says \"" + text + "\"");
    // The text has 25 words, so 150 to 230 words a minute allow it 6.5 to 10 seconds.
    EXPECT_NEAR(25 / seconds * 60, 190, 40) << "words a minute";
    // The first number delays the line by a second, and the second one doubles its speed.
    EXPECT_NEAR(length("narrator A2 says \"" + text + "\" 1 2"), 1 + seconds / 2, 1e-6);
    // A term is looked up in the texts, and its tags and placeholder take next to no time.
    EXPECT_NEAR(length("narrator A2 says intro"), length("narrator A2 says \"Hello, !\""), 0.1);
    EXPECT_TRUE(Murmur("... ?", 50).empty());
}

TEST(Voices, SinkAtAFullStopAndRiseAtAQuestion) {
    std::vector<Note> told = Murmur("You are ready.", 50), asked = Murmur("You are ready?", 50);
    EXPECT_LT(told.back().pitch, told.front().pitch - 2);
    EXPECT_GT(asked.back().pitch, asked.front().pitch + 1);
}
