#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/text/TextLayout.h"

namespace engine {

// A text on a canvas. Setting the same text again costs only a comparison.
class Label final : public Graphic {
public:
    Label();

    const std::string& Text() const { return layout.Text(); }
    void SetText(std::string_view text);

    const TextStyle& Style() const { return layout.Style(); }
    void SetStyle(const TextStyle& style);   // the style's colour becomes the label's

    void SetPreprocessor(TextLayout::Preprocessor preprocessor);
    void Reveal(int characters);   // shows only the first so many characters

    // Lines, characters and sizes, laid out for the label's rectangle. After changes to single characters call
    // Repaint().
    TextLayout& Layout();
    void Repaint() { MarkChanged(); }

    void Draw(Painter& painter) override;
    Vector2 NaturalSize() override;
    float NaturalHeight(float width) override;
    void CopyLookTo(SceneObject& copy) const override;

private:
    void OnColorChanged() override;

    TextLayout layout;
};

}   // namespace engine
