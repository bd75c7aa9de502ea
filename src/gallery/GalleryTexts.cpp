/*
 * Builds the gallery page that shows how labels draw text. BuildTexts puts a canvas on the page,
 * picks a layout for the screen's orientation and fills four panels, two of them from the tables
 * at the top. AddPanel makes a titled box and hands back its rectangle, and AddText hangs labels
 * on that rectangle, so a panel has to exist before its texts.
 */
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/render/Screen.h"
#include "engine/text/Font.h"
#include "gallery/Gallery.h"

using namespace engine;

namespace game {

namespace {

const Color BRIGHT = Color::Hex(0xe8eef2), QUIET = Color::Hex(0x93a7b5);

// The markup stands in reading order, in the right-to-left scripts too. All rows tell the same
// number in the units of their language: 12.5 million is 125 lakh (125 x 100,000) or 1250 times
// 10,000.
constexpr std::pair<const char*, const char*> SCRIPTS[] = {
    {"English", "<b>Life</b> finds a way, <color=yellow>12.5</color> million times."},
    {"العربية", "تجد <b>الحياة</b> طريقها <color=yellow>12.5</color> مليون مرة."},
    {"עברית", "<b>החיים</b> מוצאים דרך <color=yellow>12.5</color> מיליון פעמים."},
    {"हिन्दी", "<b>जीवन</b> रास्ता खोज लेता है, <color=yellow>125</color> लाख बार।"},
    {"ไทย", "<b>ชีวิต</b>ย่อมหาทางของมันเองได้ <color=yellow>12.5</color> ล้านครั้ง"},
    {"日本語", "<b>生命</b>は道を見つける、<color=yellow>1250</color>万回も。"},
    {"简体中文", "<b>生命</b>总会找到出路，<color=yellow>1250</color>万次。"},
    {"한국어", "<b>생명</b>은 길을 찾는다, <color=yellow>1250</color>만 번이나."},
    {"Русский", "<b>Жизнь</b> найдёт дорогу <color=yellow>12,5</color> миллиона раз."},
    {"Ελληνικά", "Η <b>ζωή</b> βρίσκει τον δρόμο, <color=yellow>12,5</color> εκατομμύρια φορές."},
};

// In the last sentence the bold and slanted parts overlap and the underline ends without a start,
// so the page also shows how a label copes with broken markup.
constexpr const char* TAGS =
    "<b>bold</b>, <i>slanted</i>, <u>underlined</u>, <color=#15c1a7>in</color> <color=#f9dc6a>colour</color>, "
    "<size=120%>larger</size> and <size=12>smaller</size>, <voffset=0.3em>raised</voffset>, "
    "<font=\"Quicksand\"><b>in another hand</b></font>, and <b>wrongly <i>nested</b> or</i> never closed</u>."
    "<line-height=170%><br><align=center><sprite=0> 12.48 M   <sprite=1> 35   <sprite=4> 7   "
    "<color=#ff9a42><sprite=107 tint=1></color> 3";

CanvasRect& AddPanel(Canvas& canvas, const char* title, Vector2 place, Vector2 size) {
    CanvasRect& panel = AddRect(canvas.object(), title).PlaceAt(TOP_LEFT, place, size);
    panel.object().Add<Image>([](Image& image) {
        image.SetStyle({.top = Color::Hex(0x182838),
                        .bottom = Color::Hex(0x0b1521),
                        .radius = 20,
                        .border = Color::Hex(0x2d4152),
                        .glow = Color{0, 0, 0, 0.45f},
                        .glowWidth = 40,
                        .glowOffset = {0, -12},
                        .hairline = 0.1f});
    });
    // The title is 40 narrower than the panel, which leaves 20 on both sides.
    AddRect(panel.object(), "Title")
        .PlaceAt(TOP_LEFT, {20, -14}, {size.x - 40, 28})
        .object()
        .Add<Label>([&](Label& label) {
            label.SetStyle({.font = Font::Find("Quicksand"), .size = 20, .color = BRIGHT, .bold = true});
            label.SetText(title);
        });
    return panel;
}

Label& AddText(CanvasRect& panel, const Rect& area, std::string_view text, const TextStyle& style) {
    // Areas count y downwards but PlaceAt counts it upwards, hence the minus: an area that begins
    // at {20, 54} is placed at {20, -54}.
    CanvasRect& rect = AddRect(panel.object(), "Text").PlaceAt(TOP_LEFT, {area.min.x, -area.min.y}, area.Size());
    return rect.object().Add<Label>([&](Label& label) {
        label.SetStyle(style);
        label.SetText(text);
    });
}

}   // namespace

// Shows texts in ten scripts, in all sizes and with every tag.
void Gallery::BuildTexts(SceneObject& page) {
    Canvas& canvas = page.Add<Canvas>();
    // The four panels stand two by two, or in a column on a tall screen.
    constexpr int TOP = 84;   // leaves room for the tabs
    bool isTall = screen().IsPortrait();
    canvas.SetReference(isTall ? Vector2(830, 1476) : Vector2(1387, 780), 1);
    // In the column, row 0 fills the upper two places and row 1 the lower two, so the tops lie at
    // 84, 508, 932 and 1204. The last panel is 248 high and ends at 1452, inside the canvas height
    // of 1476.
    auto place = [isTall](int column, int row) {
        return isTall ? Vector2(111, -TOP - (row ? 848 + 272 * column : 424 * column))
                      : Vector2(77 + 624 * column, -TOP - 424 * row);
    };

    CanvasRect& scripts = AddPanel(canvas, "Ten scripts", place(0, 0), {608, 400});
    // Ten rows of 33 put the last one at 351 to 381, inside the panel's 400.
    float y = 54;
    for (auto [name, text] : SCRIPTS) {
        AddText(scripts, {{20, y}, {110, y + 30}}, name, {.size = 14, .color = QUIET, .anchor = TextAnchor::Middle});
        AddText(scripts, {{120, y}, {580, y + 30}}, text, {.size = 16, .color = BRIGHT, .anchor = TextAnchor::Middle});
        y += 33;
    }

    CanvasRect& sizes = AddPanel(canvas, "From 12 to 80", place(1, 0), {608, 400});
    y = 52;
    // Each row is 1.3 times its font size high, with a gap of 4: size 80 takes 104, and the last
    // row ends at 349.
    for (float size : {12.f, 14.f, 16.f, 20.f, 28.f, 40.f, 80.f}) {
        AddText(sizes, {{20, y}, {600, y + size * 1.3f}}, "Trilobite 640K",
                {.size = size, .color = BRIGHT, .wraps = false});
        y += size * 1.3f + 4;
    }

    CanvasRect& tags = AddPanel(canvas, "Tags and pictures", place(0, 1), {608, 248});
    AddText(tags, {{20, 54}, {580, 230}}, TAGS, {.size = 16, .color = BRIGHT});

    CanvasRect& looks = AddPanel(canvas, "Outline, light, shadow", place(1, 1), {608, 248});
    TextStyle title{.font = Font::Find("Quicksand"), .size = 40, .color = Color::Hex(0xfff1c4), .bold = true};
    // Copies, so that the three samples differ in their effect alone.
    TextStyle outlined = title, glowing = title, shaded = title;
    outlined.outline = Color::Hex(0xbe3246);
    outlined.outlineWidth = 2;
    glowing.glow = Color::Hex(0x15c1a7);
    glowing.glowWidth = 6;
    // The shadow is a black glow that is moved away from the letters.
    shaded.glow = BLACK;
    shaded.glowWidth = 5;
    shaded.glowOffset = {0, -4};
    AddText(looks, {{20, 54}, {600, 110}}, "Extinction", outlined);
    AddText(looks, {{20, 108}, {600, 160}}, "Singularity", glowing);
    AddText(looks, {{20, 162}, {600, 214}}, "Eukaryotic Cell", shaded);
}

}   // namespace game
