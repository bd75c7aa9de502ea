#include "tree/nodes/ComingSoonNode.h"

#include "engine/pictures/Sprite.h"
#include "text/LocalizedUiText.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/TileFace.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

static const Sprite* Sign() { return FindSprite("ui/icons/unknown"); }

void ComingSoonNode::OnCreate() {
    TileFace::AddTo(object(), {.state = TileState::ToCome, .icon = Sign(), .name = "???"});
}

void ComingSoonNode::TileClick() {
    auto* hud = dynamic_cast<Hud*>(ui().hud.Get());
    if (!interactable || !hud) return;
    hud->Tooltips->SetOverRideTooltip({.title = "???",
                                       .category = LocalizedUiText::Get("w_anomaly"),
                                       .icon = Sign(),
                                       .isIconGrey = true,
                                       .ring = Look::NOTE,
                                       .description = LocalizedUiText::Get("coming_soon_tooltip")});
}

}   // namespace game
