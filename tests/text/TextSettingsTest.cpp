#include "text/TextSettings.h"

#include "engine/Stage.h"
#include "engine/canvas/Image.h"
#include "engine/system/Preferences.h"
#include "text/ReadableNumbers.h"
#include "text/Speaking.h"
#include "ui/Look.h"

using namespace engine;
using namespace game;

struct TextSettings : Stage {
    Canvas& canvas = AddCanvas(scene, "canvas");
    Speaking language{"en"};
};

TEST_F(TextSettings, ALanguageIsChosenByItsButton) {
    SceneObject& row = Look::AddRow(canvas.object(), "languages");
    for (const Localization::Language& offered : Localization::Languages()) {
        if (offered.code == "en" || offered.code == "de") AddLanguageButton(row, offered);
    }
    Frame();
    EXPECT_TRUE(Press("Deutsch"));
    EXPECT_EQ(localization().Code(), "de");
    EXPECT_EQ(preferences().GetText("Language"), "German");
}

TEST_F(TextSettings, AClickGoesOnToTheNextNotation) {
    SetNotation(NumberNotation::Custom);
    CanvasRect& rect = AddRect(canvas.object(), "notation").PlaceAt(CENTER, {0, 0}, {100, 40});
    rect.object().Add<Image>();
    Label& example = AddRect(rect, "example").object().Add<Label>();
    Label& title = AddRect(rect, "title").object().Add<Label>();
    rect.object().Add<UINumTypeDisplay>([&](UINumTypeDisplay& display) {
        display.text = example;
        display.title = title;
    });
    Frame();
    EXPECT_EQ(example.Text(), "1GG");
    Press("notation");
    EXPECT_EQ(example.Text(), "1Dc");
    EXPECT_EQ(CurrentNotation(), NumberNotation::Normal);
    Press("notation");
    EXPECT_EQ(title.Text(), "Scientific");
}
