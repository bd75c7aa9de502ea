/*
 * Draws a selectable lens and turns clicks and triggers into a selection followed by the
 * subclass's OnTap. A subclass calls Show once to tie the lens to its item. From then on the fixed
 * step compares the views' current item with what the face shows, and each frame lets the ring
 * pulse while it is active. The views own the selection; the lens only mirrors it.
 */
#include "prestige/engine/ItemLens.h"

#include "engine/render/Renderer.h"
#include "presentation/audio/AudioController.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/TileFace.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/GameViewAscension.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void ItemLens::Show(ItemInfo& item, float radius, const Color& glass, const Pulse& pulseWhenSelected) {
    info = item;
    pulse = pulseWhenSelected;
    item.triggerable_tree = this;
    TileFace::Content content;
    content.state = TileState::Complete;
    content.radius = radius;
    content.icon = item.icon();
    content.glass = glass;
    face = TileFace::AddTo(object(), std::move(content));
    highlight = object().AddChild("highlight");
    // The ring is 0.5 wider than the lens, so it stands 0.25 outside the edge: a radius of 0.6
    // gives a ring 1.7 across.
    highlight->Add<ShapeRenderer>().SetShapes({{.rect = Rect::Around({0, 0}, Vector2(radius * 2 + 0.5f)),
                                                .color = CLEAR,
                                                .border = Look::HIGHLIGHT.WithAlpha(0.5f),
                                                .radius = 99,
                                                .borderWidth = 0.05f}});
    highlight->SetActive(false);
}

bool ItemLens::IsSelected() const {
    return info && (GameViewTechTree::CurrentInfo() == info.Get() || GameViewAscension::CurrentInfo() == info.Get());
}

void ItemLens::OnFixedStep() {
    // The face gets new content only when the selection has changed, not on each step.
    if (!face || face->GetContent().isSelected == IsSelected()) return;
    TileFace::Content content = face->GetContent();
    content.isSelected = IsSelected();
    highlight->SetActive(content.isSelected);
    face->SetContent(std::move(content));
}

void ItemLens::OnFrame() {
    if (!highlight || !highlight->IsActive()) return;
    delta += clocks().DeltaTime();
    // The scale swings around 1: an amount of 0.06 takes it from 0.94 to 1.06.
    highlight->SetScale(1 + pulse.amount * float(std::sin(pulse.speed * delta)));
}

void ItemLens::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary() && !PhotoManager::IsLoaded()) TryTriggerItem(Trigger::PRIMARY, false);
}

bool ItemLens::TryTriggerItem(int verb, bool) {
    if (!Accepts(verb) || !info) return false;
    // Must be read before SelectItem, which would make the first tap look like a repeated one to
    // OnTap.
    bool wasSelected = IsSelected();
    if (wasSelected) AudioController::getSingleton().PlaySfx("selectAscensionTile"_sound);
    SelectItem(*info, "selectAscensionTile"_sound);
    if (pulse.beginsAtTap) delta = 0;
    OnTap(wasSelected);
    return true;
}

}   // namespace game
