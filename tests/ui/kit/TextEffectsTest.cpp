#include "engine/base/Text.h"
#include "engine/canvas/Canvas.h"
#include "support/Stage.h"
#include "ui/kit/RenderedText.h"
#include "ui/kit/TextEffects.h"

using namespace engine;
using namespace game;

class TextEffects : public Stage {
protected:
    // How many letters can be seen.
    static int Shown(TextLayout& text) { return int(text.Shapes().size()); }

    Canvas& canvas = AddCanvas(scene, "canvas");
    Label& label = AddRect(canvas, "text").PlaceAt(CENTER, {0, 0}, {400, 100}).object().Add<Label>();
};

TEST_F(TextEffects, FindWholeNumbersInATextAsItIsRead) {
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

TEST_F(TextEffects, CrossOutANumberForAsLongAsItIsThere) {
    label.SetText("It costs 250 now");
    CanvasRect& line = AddRect(canvas, "line");
    Label& instead = AddRect(canvas, "instead").object().Add<Label>();
    RenderedNumberStrike::Attach(label, 250, line, instead);
    Rect number = *RenderedText::TryGetBounds(label.Layout(), *RenderedText::TryFindNumber(label.Layout(), 250));
    EXPECT_FLOAT_EQ(line.Width(), number.Width() + 12);
    EXPECT_FLOAT_EQ(line.AreaOnCanvas().Center().x, label.rect().AreaOnCanvas().Center().x + number.Center().x);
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

TEST_F(TextEffects, TypeCharacterByCharacter) {
    auto& typewriter = label.object().Add<Typewriter>();
    typewriter.Show("first text");
    Pass(0.1);
    typewriter.Show("another", 1_s);
    Pass(1);
    EXPECT_EQ(label.Text(), "another");
    Pass(0.35);
    EXPECT_NEAR(Shown(label.Layout()), 3, 1);
    Pass(1);
    EXPECT_TRUE(typewriter.IsFinished());
    typewriter.Show("a third one");
    typewriter.Hide();
    Pass(1);
    EXPECT_EQ(label.Text(), "");
    EXPECT_FALSE(typewriter.Show(" \n").IsRunning());
}

TEST_F(TextEffects, TakeABreathAtACommaInTheWorld) {
    SceneObject& sign = scene.Add("sign");
    TextRenderer& text = sign.Add<TextRenderer>();
    auto& typewriter = sign.Add<TypeWriterPro>();
    typewriter.Show("Hello, you");
    while (Shown(text.Layout()) < 5) Pass(0.05);
    Pass(0.3);
    EXPECT_EQ(Shown(text.Layout()), 5);
    Pass(0.15);
    EXPECT_EQ(Shown(text.Layout()), 6);
    typewriter.Complete();
    EXPECT_EQ(Shown(text.Layout()), 9);
}

TEST_F(TextEffects, GlitchAllButThreeCharacters) {
    EXPECT_EQ(TextGlitcher::GlitchText("abc"), "abc");
    std::string glitched = TextGlitcher::GlitchText("ÄÄÄÄÄÄÄÄÄÄ");
    EXPECT_EQ(CharacterCount(glitched), 10u);
    EXPECT_EQ(glitched.find('e'), std::string::npos);
    EXPECT_GE(std::ranges::count_if(Decode(glitched), [](char32_t c) { return c == U'Ä'; }), 3);
}

TEST_F(TextEffects, CountOnFromTheNumberThatIsSeen) {
    auto& counter =
        scene.Add("counter").Add<NumberTweener>([&](NumberTweener& created) { created.displayText = label; });
    counter.SetTargetValue(100, "+");
    Pass(0.15);
    BigNumber seen = counter.DisplayedValue();
    EXPECT_TRUE(seen > 0 && seen < 100);
    counter.SetTargetValue(1000);
    Frame();
    EXPECT_TRUE(counter.DisplayedValue() >= seen);
    Pass(0.5);
    EXPECT_EQ(label.Text(), "+1,000");
}
