/*
 * Writes a picture of two pixels, reads it back, and then spoils its bytes in several ways. A
 * refusal gives null and one logged error.
 */
#include "engine/render/Png.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/render/Texture.h"
#include "engine/system/Files.h"
#include "support/files/TemporaryFolder.h"

using namespace engine;

// What others send is looked at before memory is set aside for it.
TEST(Png, ReadsPicturesFromOutsideWithCare) {
    TemporaryFolder folder;
    std::filesystem::path path = folder / "two.png";
    // The second pixel is half transparent, and its color must come back unchanged by that.
    const uint8_t pixels[] = {255, 0, 0, 255, 1, 2, 3, 128};
    ASSERT_TRUE(SavePng(path, 2, 1, pixels));
    std::string good = *ReadFile(path);
    std::shared_ptr<Texture> texture = ReadPng(good, "two.png");
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->Width(), 2);
    EXPECT_EQ(std::vector<uint8_t>(texture->Pixel(0, 0), texture->Pixel(0, 0) + 8),
              std::vector<uint8_t>(pixels, pixels + 8));

    LogWatch log;
    EXPECT_FALSE(ReadPng("", "empty.png"));
    // The closing chunk of a PNG takes 12 bytes, so this cuts into what comes before it too.
    EXPECT_FALSE(ReadPng(good.substr(0, good.size() - 30), "short.png"));
    std::string huge = good;
    // The signature, the chunk's length and its type take 8 + 4 + 4 bytes, so the width starts at
    // 16.
    huge.replace(16, 4, std::string("\x7f\xff\xff\xff", 4));   // the width in its header
    EXPECT_FALSE(ReadPng(huge, "huge.png"));
    EXPECT_EQ(log.Errors(), 3);
}
