#include "tree/nodes/TrophyMarble.h"

#include "core/HSBColor.h"
#include "presentation/effects/materials/RealityMarble.h"
#include "tree/nodes/TileFace.h"

using namespace engine;

namespace game {

// A bright colour with the same hue as the glass of an age.
static Color Lit(const Color& glass) { return HSBColor{.H = HSBColor::From(glass).H, .S = 0.72f, .B = 0.7f}.ToColor(); }

void TrophyMarble::OnCreate() { face = Get<TileFace>(); }

void TrophyMarble::OnAfterFrame() {
    constexpr float INSIDE_RING = 0.06f;
    const TileFace::Content& tile = face->GetContent();
    bool isShown = IsOpen(tile.state) && tile.detail == TileDetail::Words, isNew = isShown && !marble;
    if (isNew) {
        marble = RealityMarble_SpriteLoader::AddTo(object(), tile.icon, 1, Lit(tile.glass));
        marble->Get<Renderer>()->order = face->order + 1;
        marble->object().SetLayer(object().Layer());
    }
    if (!marble) return;
    marble->object().SetActive(isShown);
    marble->object().SetScale(2 * (tile.radius - INSIDE_RING));
    marble->SetButtonEnabled(IsOwned(tile.state) || (tile.canPay && shinesOnceAffordable), isNew);
    if (isNew) marble->ForceSyncSprite();
}

}   // namespace game
