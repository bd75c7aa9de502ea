#pragma once

#include "authoring/rules/tree/PanZoom.h"
#include "engine/canvas/Graphic.h"

namespace game::AITreeGen {

// The ground of a canvas, as large as the window: dark, with a faint grid, and above it the layers that are panned and
// zoomed.
class Surface final : public engine::Graphic {
public:
    static Surface& AddTo(engine::SceneObject& container);

    engine::SceneObject& AddLayer(std::string name);   // above the existing layers
    void SetView(const PanZoom& view);
    engine::Vector2 WindowPointOf(engine::Vector2 screenPoint) const;   // the point as PanZoom measures it

    // Adds a thing to a layer. Place sets the position of its middle, with y downwards.
    static engine::CanvasRect& AddThing(engine::SceneObject& layer, std::string name);
    static void Place(engine::CanvasRect& thing, engine::Vector2 place) {
        thing.SetAnchoredPosition({place.x, -place.y});
    }

    void Draw(engine::Painter& painter) override;

private:
    PanZoom view;
    engine::Ref<engine::CanvasRect> panZoom;
};

// A line on a layer, with an arrowhead half way. Moving it starts no layout.
class LineView final : public engine::Graphic {
public:
    void SetEnds(engine::Vector2 from, engine::Vector2 to);
    void SetDashed(bool dashed);

    void Draw(engine::Painter& painter) override;

private:
    float length = 0;
    bool isDashed = false;
};

}   // namespace game::AITreeGen
