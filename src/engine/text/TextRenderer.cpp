/*
 * Joins a text's layout to a renderer: the setters mark it changed only when the layout reports a
 * new value, and building copies the layout's shapes.
 */
#include "engine/text/TextRenderer.h"
#include "engine/text/MissingGlyphReporter.h"

namespace engine {

// The whole style goes through SetStyle, so setting the same colour again marks nothing changed.
void TextRenderer::SetColor(const Color& color) {
    TextStyle style = Style();
    style.color = color;
    SetStyle(style);
}

void TextRenderer::Build(std::vector<Shape>& shapes) {
    MissingGlyphReporter::At here(object());
    std::span<const Shape> letters = layout.Shapes();
    shapes.assign(letters.begin(), letters.end());
}

void TextRenderer::CopyLookTo(SceneObject& copy) const {
    copy.Add<TextRenderer>([&](TextRenderer& renderer) {
        CopyRendererTo(renderer);
        renderer.facesCamera = facesCamera;
        renderer.SetStyle(Style());
        renderer.SetText(Text());
        renderer.SetBox(layout.Box());
    });
}

}   // namespace engine
