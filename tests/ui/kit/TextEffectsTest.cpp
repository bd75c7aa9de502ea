#include "engine/base/Text.h"
#include "engine/canvas/Canvas.h"
#include "support/Stage.h"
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
    EXPECT_EQ(Shown(label.Layout()), 7) << "letters are missing";
    typewriter.Show("a third one");
    typewriter.Hide();
    Pass(1);
    EXPECT_EQ(label.Text(), "");
    EXPECT_FALSE(typewriter.Show(" \n").IsRunning());
}

TEST_F(TextEffects, TypeAsFastOnASlowMachine) {
    auto& typewriter = label.object().Add<Typewriter>();
    typewriter.Show("a text that takes three seconds");
    Pass(2, 0.25);
    EXPECT_NEAR(Shown(label.Layout()), 15, 3);   // spaces don't count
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
