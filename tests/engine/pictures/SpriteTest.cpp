/*
 * Looks sprites up by atlas and name, by path and by number, and goes through the list of sprites
 * for entries marked as missing.
 */
#include "engine/pictures/Sprite.h"

#include <gmock/gmock.h>

#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

using namespace engine;

TEST(Sprites, AreFoundByAtlasAndName) {
    const SpriteAtlas* atlas = SpriteAtlas::Load("Texts");
    ASSERT_TRUE(atlas);
    const Sprite* entropy = atlas->Find("EmojiOne_0");
    ASSERT_TRUE(entropy);
    EXPECT_EQ(entropy->color, Color::Hex(0xffeb04));
    EXPECT_EQ(entropy, FindInlineSprite(0));
    // The atlas is found in lower case here and as "Texts" above, while the sprite's own name must
    // match exactly.
    EXPECT_EQ(entropy, FindSprite("texts/EmojiOne_0"));

    EXPECT_FALSE(atlas->Find("emojione_0"));   // names are exact
    EXPECT_FALSE(SpriteAtlas::Load("../texts"));
    EXPECT_FALSE(FindSprite("EmojiOne_0"));
    EXPECT_FALSE(FindInlineSprite(-1));
}

// A picture whose icon does not exist was drawn as a crossed box.
TEST(Sprites, EveryPictureHasItsIcon) {
    for (const DataNode& atlas : DataFile::Load(ContentFolder().parent_path() / "pictures/sprites.txt")) {
        for (const DataNode& sprite : atlas.Children()) {
            const DataNode* missing = sprite.Find("missing");
            // The message is put together only if the check fails, so a null pointer is not
            // followed here.
            EXPECT_FALSE(missing) << atlas.Word(1) << " " << sprite.Key() << ": there is no icon " << missing->Word(1);
        }
    }
}
