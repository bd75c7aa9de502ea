#pragma once

#include "core/ConstantColors.h"
#include "core/SoundId.h"
#include "engine/canvas/DropDown.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Slider.h"
#include "engine/canvas/TextField.h"
#include "engine/canvas/Toggle.h"
#include "ui/kit/UIToggleButton.h"

namespace game {

// The building blocks of the game's screens: dark glass, warm light, and one colour for each meaning. Everything is
// measured for a canvas of 1280 by 720.
//
// Builders add a part to a parent, under a name that can be pressed. Texts are terms; what is no term stands as it is.
namespace Look {

using engine::Color;

// What a colour means. No colour stands alone: a word, a sign or a shape says the same.
constexpr Color ENTROPY = Constants::COLOR_ENTROPY, IDEAS = Constants::COLOR_IDEAS,
                METABITS = Constants::COLOR_METABITS;
constexpr Color DINOSAURS = Constants::COLOR_DINO_BRIGHT, BEYOND = Constants::COLOR_BEYOND_BRIGHT;
constexpr Color HIGHLIGHT = Constants::COLOR_HIGHLIGHT;   // for premium things, and for what is selected
constexpr Color AFFORDABLE = Color::Hex(0x15c1a7);        // only for prices that the player can pay
constexpr Color DANGER = Color::Hex(0xbe3246);
constexpr Color LIFE = Color::Hex(0xfff1c4);   // for things that are there, such as owned items
constexpr Color TEXT = Color::Hex(0xe9eff3), NOTE = Color::Hex(0x93a7b5);
constexpr Color GLASS = Color::Hex(0x162636), NIGHT = Color::Hex(0x0a1420);

// The colour of a button says what the button does. White text is readable on each of these colours, also while the
// pointer lights the button up.
constexpr Color MAIN = Color::Hex(0x128672), DISMISS = Color::Hex(0x484c57), BAD = Color::Hex(0xbd3549);
constexpr Color REBOOT = Color::Hex(0x1c8332), LEVEL = Color::Hex(0x9350d8), PREMIUM = Color::Hex(0x7d5b9a);

constexpr float TITLE_SIZE = 22, NAME_SIZE = 15, TEXT_SIZE = 15, NOTE_SIZE = 14;
constexpr float SMALLEST_SIZE = 10;   // only for what would be cut otherwise
constexpr float PANEL_RADIUS = 20, BUTTON_RADIUS = 14, CHIP_RADIUS = 10;

// -- Surfaces

// Glass for a panel: it takes pointers, so that nothing below is pressed by accident.
engine::ImageStyle Glass(float radius = PANEL_RADIUS);
engine::ImageStyle RowGlass();   // the glass of a row or a card on a panel
engine::Image& AddGlass(engine::SceneObject& parent, std::string name, float radius = PANEL_RADIUS);
// A round lens with a picture in it, such as on the tree.
engine::Image& AddLens(engine::SceneObject& parent, std::string name, const engine::Sprite* sprite, const Color& ring,
                       float size);
engine::Image& AddIcon(engine::SceneObject& parent, const engine::Sprite* sprite, float size,
                       const Color& color = engine::WHITE);
engine::Image& AddLine(engine::SceneObject& parent);   // a hairline between two parts

// -- Texts

engine::Label& AddTitle(engine::SceneObject& parent, const std::string& text);   // stands in the middle
engine::Label& AddName(engine::SceneObject& parent, const std::string& text);
engine::Label& AddText(engine::SceneObject& parent, const std::string& text);
engine::Label& AddNote(engine::SceneObject& parent, const std::string& text);
// One line of text that its owner writes, such as an amount. The text shrinks a little rather than running over its
// room.
engine::Label& AddPlain(engine::SceneObject& parent, float size = NOTE_SIZE, const Color& color = TEXT,
                        bool bold = false);
void Align(engine::Label& label, engine::TextAlign align);
// The text shrinks where it has no room, down to a size at which it is cut.
void KeepToOneLine(engine::Label& label, float smallest = 12);
// Where a long name would become too small in one line, it takes two. They need 26 units.
void KeepToTwoLines(engine::Label& label);
// Shows a term, also after the player has chosen another language.
void SetTerm(engine::Label& label, const std::string& term);

// -- Buttons. A button without a name of its own goes by its text.

UIButtonBase& AddButton(engine::SceneObject& parent, const std::string& text, const Color& color,
                        std::function<void()> action);
// A button without a side: it lies flat on its panel.
UIButtonBase& AddPushInButton(engine::SceneObject& parent, const std::string& text, const Color& color,
                              std::function<void()> action);
// A flat button over the whole width: what it does on the left, what that costs on the right.
UIButtonBase& AddPriceButton(engine::SceneObject& parent, const std::string& text, const std::string& price,
                             std::function<void()> action);
void SetPrice(UIButtonBase& button, const std::string& price);
// Makes a button of an object that is there already. The object looks as before; a press can be heard if there is a
// sound.
UIButtonBase& MakePressable(engine::SceneObject& object, std::function<void()> action, SoundId sound = {});
// A square of glass with an icon, as below the tree.
UIButtonBase& AddIconButton(engine::SceneObject& parent, std::string name, const engine::Sprite* icon,
                            std::function<void()> action);
// A square of glass for one of several places, of which one is the current.
UIToggleButton& AddPlaceButton(engine::SceneObject& parent, std::string name, const engine::Sprite* icon,
                               std::function<void()> action);
// A piece of glass as large as the parts in its first child, which stand side by side.
UIButtonBase& AddRowButton(engine::SceneObject& parent, std::string name, std::function<void()> action);
// The cross in the upper right corner of a panel.
UIButtonBase& AddCloseButton(engine::SceneObject& panel, std::function<void()> action);
// One of several tabs that stand side by side, with an icon or, without one, its name.
UIToggleButton& AddTab(engine::SceneObject& parent, std::string name, const engine::Sprite* icon,
                       std::function<void()> action);
// A price or an amount, with the sign of its currency.
engine::Label& AddChip(engine::SceneObject& parent, const std::string& text, const Color& color);

engine::Toggle& AddToggle(engine::SceneObject& parent, const std::string& text);
engine::Slider& AddSlider(engine::SceneObject& parent, const std::string& text);
engine::DropDown& AddDropDown(engine::SceneObject& parent, const std::string& text);
engine::TextField& AddTextField(engine::SceneObject& parent, std::string name, const std::string& placeholder);

// -- Arrangements

// These arrange their children one after the other, and are as high or wide as their contents.
engine::SceneObject& AddColumn(engine::SceneObject& parent, std::string name, float spacing = 8);
engine::SceneObject& AddRow(engine::SceneObject& parent, std::string name, float spacing = 8);
// A row of a store: an icon, a name with a note below it, and room for a button on the right.
struct StoreRow {
    engine::SceneObject& object;
    engine::Label &name, &note;
};
StoreRow AddStoreRow(engine::SceneObject& parent, const std::string& name, const std::string& note,
                     const engine::Sprite* icon);
// Places one line of a row: this far below the row's upper edge, and as wide as the row is between two margins.
void PlaceLine(engine::CanvasRect& line, float top, float height, float left, float right);
// Lets a row that begins with a name and ends with its amount run as the language does: in Arabic, from right to left.
void RunAsRead(engine::SceneObject& row);
void RunAsRead(engine::Label& label);   // for amounts with signs, such as "32× →"
// A name and its value, at the two ends of a row.
engine::Label& AddFact(engine::SceneObject& parent, const std::string& name, const std::string& value,
                       const Color& color = TEXT);
// A bar that fills from the left.
engine::Image& AddBar(engine::SceneObject& parent, const Color& color, float height = 8);
void SetBarColor(engine::Image& bar, const Color& color);
// A column that scrolls when it is higher than its view. New parts stand below the old ones.
engine::SceneObject& AddList(engine::SceneObject& parent, std::string name, float spacing = 8);
// A list on a panel: as high as its rows, as far as the window has room.
engine::SceneObject& AddPanelList(engine::SceneObject& panel, std::string name, float spacing = 8);

}   // namespace Look

// A panel of glass in the middle of its layer, as wide as it is told and as high as what stands on it:
//
//     Panel panel(layer, "Exit");
//     panel.Title("w_exit_header").Text("w_exit_body");
//     panel.Button("w_no", Look::DISMISS, [panel] { panel.Close(); });
//     panel.Button("w_yes", Look::BAD, [] { application().Quit(); });
class Panel {
public:
    Panel(engine::SceneObject& layer, std::string name, float width = 440);

    const Panel& Icon(const engine::Sprite* sprite, const Look::Color& color = Look::HIGHLIGHT) const;
    const Panel& Title(const std::string& text) const;
    const Panel& Text(const std::string& text) const;
    // Buttons stand side by side, the main one last.
    UIButtonBase& Button(const std::string& text, const Look::Color& color, std::function<void()> action) const;

    engine::SceneObject& object() const { return *panel; }
    void Close() const;   // the panel fades, then is gone

private:
    engine::Ref<engine::SceneObject> panel;
};

}   // namespace game
