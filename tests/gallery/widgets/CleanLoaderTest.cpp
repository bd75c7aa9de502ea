/*
 * Lays out a label of two words and checks, letter by letter, which of them ColorTextBox has
 * turned cyan.
 */
#include "gallery/widgets/CleanLoader.h"

#include "engine/canvas/Canvas.h"
#include "support/Stage.h"

using namespace engine;

using CleanLoaderTest = Stage;

TEST_F(CleanLoaderTest, ColorsOnlyTheFirstWord) {
    Canvas& canvas = AddCanvas(scene, "canvas");
    Label& text = AddRect(canvas, "text").PlaceAt(CENTER, {0, 0}, {400, 100}).object().Add<Label>();
    text.SetText("Deep Time");
    game::ColorTextBox(text);
    std::span<const Shape> letters = text.Layout().Shapes();
    // Nine characters give eight shapes, as the space draws nothing. So the first word is shapes 0
    // to 3.
    ASSERT_EQ(letters.size(), 8u);
    for (size_t i = 0; i < letters.size(); i++) {
        EXPECT_EQ(letters[i].color == Color32(Color{0, 1, 1, 1}), i < 4) << i;
    }
}
