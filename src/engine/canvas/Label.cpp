/*
 * Shows text by keeping a TextLayout and handing its shapes to the painter. Text, style and reveal
 * changes go to the layout first, and the label is marked only if the layout reports a difference.
 * The colour is held by both the graphic and the text style, and OnColorChanged() carries it from
 * the first to the second.
 */
#include "engine/canvas/Label.h"
#include "engine/text/MissingGlyphReporter.h"

namespace engine {

Label::Label() { takesPointer = false; }

void Label::SetText(std::string_view text) {
    if (layout.SetText(text)) MarkResized();
}

void Label::SetStyle(const TextStyle& style) {
    if (!layout.SetStyle(style)) return;
    SetColor(style.color);
    MarkResized();
}

void Label::OnColorChanged() {
    TextStyle style = layout.Style();
    style.color = GetColor();
    layout.SetStyle(style);
    // A colour leaves the size of the text alone, so no new layout of the surroundings is
    // requested.
    MarkChanged();
}

void Label::SetPreprocessor(TextLayout::Preprocessor preprocessor) {
    layout.SetPreprocessor(std::move(preprocessor));
    MarkResized();
}

void Label::Reveal(int characters) {
    if (layout.Reveal(characters)) MarkChanged();
}

TextLayout& Label::Layout() {
    // The box is set on each access, so that lines are laid out for the rectangle as it is now.
    layout.SetBox(rect().Area());
    return layout;
}

void Label::Draw(Painter& painter) {
    MissingGlyphReporter::At here(object());
    painter.Add(Layout().Shapes());
}

Vector2 Label::NaturalSize() {
    MissingGlyphReporter::At here(object());
    return layout.PreferredSize();
}

float Label::NaturalHeight(float width) {
    MissingGlyphReporter::At here(object());
    return layout.PreferredHeight(width);
}

// The preprocessor and the number of revealed characters are not passed on.
void Label::CopyLookTo(SceneObject& copy) const {
    Label& label = copy.Add<Label>();
    label.SetStyle(Style());
    label.SetText(Text());
}

}   // namespace engine
