#include "tree/nodes/NodeClicker.h"

#include "core/GameController.h"
#include "engine/base/Clocks.h"
#include "events/hub/EventEntry.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "simulations/hub/Doors.h"
#include "text/Localization.h"
#include "tree/nodes/ItemTree.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/TileFace.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

struct Destination {
    const char* item;
    void (*go)();
};
// The destinations in the order of NodeClicker::NodeType.
constexpr Destination DESTINATIONS[] = {
    {"w_primary_sim"_id, UIManager::ExitCurrentSceneAndLoadMain},
    {"item_the_rock_after"_id, UIEnterLteButton::OnPressedJoin},
    {"item_the_blackhole_after"_id, UIExitLteButton::OnJoinBeyond},
    {"item_exploration_hub"_id, UIEnterLteButton::AskToEnterExploreEvent},
};

}   // namespace

void NodeClicker::OnCreate() {
    info = ItemInfo::FindItem(DESTINATIONS[int(type)].item);
    face = &TileFace::AddTo(object(), {});
    GameViewTechTree::OnInfoChanged.Connect(this, [this](ItemInfo*) { Refresh(); });
    localization().OnLanguageChanged.Connect(this, [this] { Refresh(); });
    Refresh();
}

// Until the way is open, the item's node may be the rock in front of it.
void NodeClicker::OnEnable() { info->triggerable_tree = this; }

void NodeClicker::Refresh() {
    face->SetContent({.state = TileState::Complete,
                      .isSelected = GameViewTechTree::CurrentInfo() == info.Get(),
                      .icon = info->icon(),
                      .name = isNear ? info->DisplayName() : ""});
}

bool NodeClicker::IsOpen() const {
    using enum LteServer::EventServerState;
    return type != NodeType::EXPLORATION || LteServer::state() == PROMO || LteServer::state() == ACTIVE;
}

void NodeClicker::DoClick() {
    if (GameController::changesScene || !IsOpen()) return;
    delta = 0;
    // Who frames a photo goes nowhere.
    if (GameViewTechTree::CurrentInfo() == info.Get() && !PhotoManager::IsLoaded()) {
        // The panel of a prize that waits has a sound of its own.
        if (type == NodeType::EXPLORATION && EventEntry::TryOpenWaitingPrize()) return;
        AudioController::getSingleton().PlaySfx("selectAscensionTile"_sound);
        DESTINATIONS[int(type)].go();
    } else {
        SelectItem(*info, "selectAscensionTile"_sound);
    }
}

void NodeClicker::OnFrame() {
    // How long a breath takes, in seconds, and how deep it goes, as a part of the node's size.
    constexpr float BREATH = 4, DEPTH = 0.045f;
    bool wasNear = std::exchange(isNear, ItemTree::SeenDetail() == TileDetail::Words);
    if (isNear != wasNear) Refresh();
    delta = face->GetContent().isSelected ? delta + clocks().DeltaTime() : 0;
    object().SetScale(1 + DEPTH * float(std::sin(delta * 2 * std::numbers::pi / BREATH)));
}

void NodeClicker::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary()) DoClick();
}

bool NodeClicker::TryTriggerItem(int, bool) {
    if (GameController::changesScene) return false;
    DoClick();
    return true;
}

}   // namespace game
