/*
 * Draws placeholders for items that are still closed and answers the taps on them. Both kinds of
 * node look their item up by itemID in OnCreate, so the id has to be set by then. One of them
 * selects the item itself or tells, with a text and a sound, what it waits for; the other selects
 * a synthetic copy of its item. The lock marker is separate: a small tile laid over another one.
 */
#include "gallery/widgets/GhostNodes.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/physics/Collider.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Renderer.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemSearches.h"
#include "items/ItemUnlocks.h"
#include "presentation/audio/AudioController.h"
#include "prestige/engine/AscensionUI.h"
#include "simulations/rules/Worlds.h"
#include "text/LocalizedUiText.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/TileFace.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/navigation/GamepadNavExperiment.h"

namespace game {

using namespace engine;
using LocalizedUiText::Format;

namespace {

const std::string& Text(std::string_view term) { return LocalizedUiText::Get(term); }

void AddShadow(SceneObject& object, const ItemInfo& item) {
    TileFace::AddTo(object, {.state = TileState::ToCome, .radius = 0.9f, .icon = item.icon(), .name = "???"});
}

// Takes the first condition that fits. A world gate of level 0 counts as no gate, so such an item
// goes on to its linked glitch node; without a node, or without a dino rank on it, the general
// term at the end remains.
std::string RankText(const ItemInfo& item) {
    if (item.type == "t_android" || item.type == "m_rover" || item.type == "item_cyborg")
        return Text("tech_singularity");
    if (const WorldGate* gate = WorldGate::OfRock(item.type); gate && gate->RequiredLevel() > 0)
        return Format("ghost_sim_score", gate->RequiredLevel());
    const ItemInfo* glitch = FindLinkedGlitchNode(item);
    bool hasRank = glitch && glitch->HasDinoRankRequirement();
    return hasRank ? Format("glitch_dino_rank", glitch->GetRequiredDinoRank()) : Text("w_mesozoic");
}

}   // namespace

void GhostNode::OnCreate() { AddShadow(object(), ItemInfo::FindItem(itemID)); }

std::string GhostNode::GetEffectTxt() const {
    const ItemInfo& item = ItemInfo::FindItem(itemID);
    if (!item.HasRequiredRank())
        return Format("ghost_requires", fmt::format("{} {}", Text("tech_singularity"), item.GetRequiredRank()));
    // RankText has this type in none of its fixed cases, so without this line it would go on to
    // the gate and glitch checks there.
    if (item.type == "item_mammal") return Format("ghost_requires", Text("tech_singularity"));
    return Format("ghost_requires", RankText(item));
}

void GhostNode::TileClick() {
    ItemInfo& item = ItemInfo::FindItem(itemID);
    // Both conditions must hold for the item's card; in another simulation, or with a rank of 0,
    // the tap ends in the text and the sound below.
    if (GameScene::IsMainSim() && item.GetRequiredRank() > 0) return SelectItem(item);
    ShowAnomaly("<sprite=14> " + Text("w_glitch"), Text("w_glitch_desc"), GetEffectTxt());
    AudioController::getSingleton().PlaySfx("glitchNode"_sound);
}

void GhostNode::ShowConfirmationMenu(const ItemInfo& itemInfo) {
    // Keeps a copy of the id and looks the item up again at the press, since the reference may no
    // longer be valid by then.
    auto open = [id = itemInfo.type] { AscensionUI::ShowTerminusReq(ItemInfo::FindItem(id)); };
    ui().ShowDecisionPanel(
        {.headerText = itemInfo.DisplayName(),
         .subheaderText = "d_locked",
         .sprite = itemInfo.icon(),
         .spriteColor = Look::NOTE,
         .spriteHeight = 160,
         .buttonParams =
             {{.color = Look::MAIN, .text = "ghost_open_engine", .onButtonDown = open, .closePanelOnButtonDown = true}},
         .showCloseButton = true,
         .dismissOnBackgroundTouch = true});
}

void GhostMammalNode::OnCreate() {
    // Without an id there is no shadow and no copy, and TileClick then does nothing.
    if (itemID.empty()) return;
    const ItemInfo& item = ItemInfo::FindItem(itemID);
    // The copy needs an id of its own beside the real item. For "item_mammal", the id is made from
    // "ghost_item_mammal".
    info = ItemInfo::MakeSynthetic(ItemDefs::CreateUniqueifiedId("ghost_" + item.type), &item);
    info->triggerable_tree = this;
    AddShadow(object(), item);
}

// A controller's selection goes along, so that its next step begins here.
bool GhostMammalNode::TryTriggerItem(int verb, bool byGamepad) {
    if (!Trigger::IsAllowed(verb, GetTriggerMask())) return false;
    // If the controller's selection can't move here, the press falls back to a plain tap, so the
    // card is still selected. The result is true either way.
    if (byGamepad && info && Tarn::Quill::Gamepad::GamepadNavExperiment::TrySelectPan(*info))
        AudioController::getSingleton().PlaySfx("selectNode"_sound);
    else TileClick();
    return true;
}

void GhostMammalNode::TileClick() {
    if (info) SelectItem(*info);
}

// Each call adds another child with a face of its own and leaves the tile's face as it is, so call
// it once for a tile. The level is shown through the face's price text.
GlitchLockMarker& GlitchLockMarker::AddTo(SceneObject& tile, int level) {
    SceneObject& marker = tile.AddChild("lock marker");
    marker.Add<TileFace>([](TileFace& face) { face.order = 3; })
        .SetContent({.state = TileState::BehindLevel,
                     .radius = 0.6f,
                     .icon = FindSprite("ui/icons/locked"),
                     .price = LocalizedUiText::Format("tile_level", level)});
    return marker.Add<GlitchLockMarker>();
}

}   // namespace game
