/*
 * Shows a placeholder tile with an unknown icon and question marks, and answers a tap with a
 * localized text while interactable is set.
 */
#include "tree/nodes/ComingSoonNode.h"

#include "engine/pictures/Sprite.h"
#include "text/LocalizedUiText.h"
#include "tree/nodes/TileFace.h"

namespace game {

void ComingSoonNode::OnCreate() {
    TileFace::AddTo(object(),
                    {.state = TileState::ToCome, .icon = engine::FindSprite("ui/icons/unknown"), .name = "???"});
}

void ComingSoonNode::TileClick() {
    if (interactable) ShowAnomaly("???", LocalizedUiText::Get("coming_soon_tooltip"), "");
}

}   // namespace game
