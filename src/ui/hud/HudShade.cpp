#include "ui/hud/HudShade.h"

#include "core/GameController.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

bool HudShade::Covers(Vector2 screenPoint) {
    return current && std::ranges::any_of(current->patches, [&](const Image* patch) {
               return patch->object().IsActiveInScene() && patch->rect().AreaOnScreen().Contains(screenPoint);
           });
}

void HudShade::OnAfterFrame() {
    constexpr float BEYOND_EDGE = 7;   // how far the shade reaches beyond the parts: more than half a gap
    GameViewID view = GameController::currentViewID;
    std::vector<Rect> covered =
        view == GameViewID::TREE || view == GameViewID::ASCENSION ? places() : std::vector<Rect>();
    while (patches.size() < covered.size()) {
        Image& patch = AddRect(*this, "patch").SetAnchors(BOTTOM_LEFT).SetPivot(CENTER).object().Add<Image>();
        Color night = Look::NIGHT.WithAlpha(0.95f);
        patch.SetStyle({.top = night, .bottom = night, .radius = Look::BUTTON_RADIUS, .glow = night, .glowWidth = 30});
        patch.takesPointer = false;
        patches.push_back(&patch);
    }
    const CanvasRect& layer = RectOf(object());
    for (size_t i = 0; i < patches.size(); ++i) {
        patches[i]->object().SetActive(i < covered.size());
        if (i >= covered.size()) continue;
        Rect area = Rect{layer.ToLocal(covered[i].min), layer.ToLocal(covered[i].max)}.Grown(BEYOND_EDGE);
        patches[i]->rect().SetAnchoredPosition(area.Center() - layer.Area().min).SetSize(area.Size());
    }
}

}   // namespace game
