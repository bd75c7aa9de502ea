#include "engine/canvas/Canvas.h"
#include "gallery/widgets/RenderedText.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

class RenderedTexts : public Stage {
protected:
    // How many letters can be seen.
    static int Shown(TextLayout& text) { return int(text.Shapes().size()); }

    Canvas& canvas = AddCanvas(scene, "canvas");
    Label& label = AddRect(canvas, "text").PlaceAt(CENTER, {0, 0}, {400, 100}).object().Add<Label>();
};

TEST_F(RenderedTexts, FindWholeNumbersInATextAsItIsRead) {
    struct Case {
        const char* text;
        int number;
        std::optional<RenderedText::Range> found;
    };
    for (const auto& [text, number, found] : {Case{"from <b>250</b> to 200", 200, {{12, 14}}},
                                              {"250 to 200", 20, {}},
                                              {"99999999999", 2147483647, {}},
                                              {"من ٢٥٠ إلى", 250, {{3, 5}}}}) {
        SCOPED_TRACE(text);
        label.SetText(text);
        EXPECT_EQ(RenderedText::TryFindNumber(label.Layout(), number), found);
    }
    label.SetText("a <i>cell</i>");
    EXPECT_EQ(RenderedText::TryFind(label.Layout(), "cell"), (RenderedText::Range{2, 5}));
    EXPECT_EQ(RenderedText::CharAt(label.Layout(), -1), U'\0');
    EXPECT_EQ(RenderedText::CharAt(label.Layout(), 6), U'\0');
    EXPECT_FALSE(RenderedText::TryGetBounds(label.Layout(), {2, 6}));
}

TEST_F(RenderedTexts, CrossOutANumberForAsLongAsItIsThere) {
    label.SetText("It costs 250 now");
    CanvasRect& line = AddRect(canvas, "line");
    Label& instead = AddRect(canvas, "instead").object().Add<Label>();
    RenderedNumberStrike::Attach(label, 250, line, instead);
    Rect number = *RenderedText::TryGetBounds(label.Layout(), *RenderedText::TryFindNumber(label.Layout(), 250));
    EXPECT_FLOAT_EQ(line.Width(), number.Width() + 12);
    EXPECT_FLOAT_EQ(line.AreaOnCanvas().Center().x, label.rect().AreaOnCanvas().Center().x + number.Center().x);
    label.Reveal(3);
    Frame();
    EXPECT_FALSE(line.object().IsActive());
    label.Reveal(TextLayout::ALL);
    Frame();
    EXPECT_TRUE(line.object().IsActive());
    label.SetText("It is free");
    Frame();
    EXPECT_FALSE(line.object().IsActive());
    EXPECT_FALSE(instead.object().IsActive());
    RenderedNumberStrike::Detach(label);
    Frame();
    label.SetText("It costs 250 again");
    Frame();
    EXPECT_FALSE(line.object().IsActive());
}
