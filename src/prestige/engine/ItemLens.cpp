#include "prestige/engine/ItemLens.h"

#include "presentation/audio/AudioController.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/TileFace.h"
#include "tree/views/GameViewAscension.h"
#include "tree/views/GameViewTechTree.h"

using namespace engine;

namespace game {

void ItemLens::Show(ItemInfo& item, float radius, const Color& glass) {
    info = item;
    item.triggerable_tree = this;
    TileFace::Content content;
    content.state = TileState::Complete;
    content.radius = radius;
    content.icon = item.icon();
    content.glass = glass;
    face = TileFace::AddTo(object(), std::move(content));
}

bool ItemLens::IsSelected() const {
    return info && (GameViewTechTree::CurrentInfo() == info.Get() || GameViewAscension::CurrentInfo() == info.Get());
}

void ItemLens::OnFixedStep() {
    if (!face || face->GetContent().isSelected == IsSelected()) return;
    TileFace::Content content = face->GetContent();
    content.isSelected = IsSelected();
    face->SetContent(std::move(content));
}

void ItemLens::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary()) TryTriggerItem(Trigger::PRIMARY, false);
}

bool ItemLens::TryTriggerItem(int verb, bool) {
    if (!Accepts(verb) || !info) return false;
    bool wasSelected = IsSelected();
    if (wasSelected) AudioController::getSingleton().PlaySfx("selectAscensionTile");
    SelectItem(*info);
    OnTap(wasSelected);
    return true;
}

}   // namespace game
