#include "engine/render/Texture.h"

#include <gtest/gtest.h>

using namespace engine;

// Pictures that come from files aren't kept in memory beside the graphics card's copy, but what was written is.
TEST(Texture, ForgetsOnlyWhatItCanReadAgain) {
    int reads = 0;
    Texture texture(2, 1, PixelFormat::Gray, 1, [&](int) { return ++reads, std::vector<uint8_t>{7, 8}; });
    EXPECT_EQ(reads, 0);
    for (int round = 1; round <= 2; ++round) {
        EXPECT_EQ(*texture.Pixel(1, 0), 8);
        EXPECT_EQ(*texture.Pixel(0, 0), 7);
        EXPECT_EQ(reads, round);
        round == 1 ? texture.ForgetPixels(0) : Texture::LetGoOfAll();
    }
    texture.stays = true;
    for (int again = 0; again < 2; ++again) {
        EXPECT_EQ(*texture.Pixel(1, 0), 8);
        EXPECT_EQ(reads, 3);
        Texture::LetGoOfAll();
    }
    const uint8_t written = 9;
    texture.Write(0, 0, 1, 1, &written);
    texture.ForgetPixels(0);
    EXPECT_EQ(*texture.Pixel(0, 0), 9);
    EXPECT_EQ(*texture.Pixel(1, 0), 8);
    texture.AddLayer();
    EXPECT_EQ(*texture.Pixel(1, 0, 1), 0);
}
