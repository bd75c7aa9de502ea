#include "tree/nodes/Ghost.h"

#include "engine/pictures/Sprite.h"
#include "text/LocalizedUiText.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/hud/Hud.h"
#include "tree/photo/PhotoManager.h"
#include "ui/UIManager.h"
#include "ui/hud/HudShade.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void Ghost::ShowAnomaly(const std::string& title, const std::string& description, const std::string& explanation) {
    auto* hud = dynamic_cast<Hud*>(ui().hud.Get());
    if (!hud) return;
    hud->Tooltips->SetOverRideTooltip({.title = title,
                                       .category = LocalizedUiText::Get("w_anomaly"),
                                       .icon = FindSprite("sprites/atlases/SimulationShared/glitch"),
                                       .isIconGrey = true,
                                       .ring = Look::BEYOND,
                                       .explanation = explanation,
                                       .description = description});
}

bool Ghost::TryTriggerItem(int verb, bool) {
    if (!Accepts(verb)) return false;
    TileClick();
    return true;
}

void Ghost::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary() && !HudShade::Covers(event.position) && !PhotoManager::IsLoaded()) TileClick();
}

}   // namespace game
