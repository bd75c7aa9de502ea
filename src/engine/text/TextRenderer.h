#pragma once

#include "engine/render/Renderer.h"
#include "engine/text/TextLayout.h"

namespace engine {

// A text in the world. Its sizes are in the units of its object's space. A text without a box is aligned to the place
// of its object.
class TextRenderer final : public FlatRenderer {
public:
    const std::string& Text() const { return layout.Text(); }
    void SetText(std::string_view text) { MarkIf(layout.SetText(text)); }

    const TextStyle& Style() const { return layout.Style(); }
    void SetStyle(const TextStyle& style) { MarkIf(layout.SetStyle(style)); }
    void SetColor(const Color& color);

    void SetBox(const Rect& box) { MarkIf(layout.SetBox(box)); }
    void Reveal(int characters) { MarkIf(layout.Reveal(characters)); }   // shows only the first so many characters

    // Lines, characters and sizes. After changes to single characters call Repaint().
    TextLayout& Layout() { return layout; }
    void Repaint() { MarkChanged(); }

    void CopyLookTo(SceneObject& copy) const override;
    bool HasWords() const override { return true; }

private:
    void MarkIf(bool isNew) {
        if (isNew) MarkChanged();
    }
    void Build(std::vector<Shape>& shapes) override;

    TextLayout layout;
};

}   // namespace engine
