/*
 * Keeps Saturn's ring in step with what the player owns, and lets a point text rise and fade away.
 */
#include "gallery/garden/SceneProps.h"

#include "economy/Calculator.h"
#include "engine/motion/Turns.h"
#include "engine/motion/Tween.h"
#include "engine/render/Renderer.h"
#include "engine/text/TextRenderer.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "missions/rules/MissionController.h"

using namespace engine;

namespace game {

void RingofSaturn::OnCreate() {
    MissionController::OnRankReset.Connect(this, [this] { ShowRing(); });
    Calculator::OnItemBought.Connect(this, [this](ItemInfo&) { ShowRing(); });
}

void RingofSaturn::ShowRing() const {
    // Ownership is asked anew after each purchase, reset or enabling, so the ring also goes if the
    // item is no longer owned then.
    const ItemInfo* bought = ItemInfo::FindItemOrNull("s_ring_saturn");
    if (ring) ring->SetActive(bought && bought->OwnsAnyAmountOf());
}

void Point_Text_Updater::textSetUp(const std::string& setText) const { Get<TextRenderer>()->SetText(setText); }

void Point_Text_Updater::OnCreate() {
    object().Parent()->Destroy(2_s);
    MoveWorldTo(object(), object().WorldPosition() + Y_AXIS * 5.f, 1.5_s);
    TextRenderer& text = *Get<TextRenderer>();
    // The fade waits 1 s and takes 0.5 s, so it ends with the rise at 1.5 s, half a second before
    // the parent goes.
    DriveTo(
        *this, 0.f, 0.5_s, [&text] { return text.Style().color.a; },
        [&text](float alpha) { text.SetColor(text.Style().color.WithAlpha(alpha)); })
        .Delay(1_s);
}

}   // namespace game
