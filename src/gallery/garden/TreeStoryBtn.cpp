#include "gallery/garden/TreeStoryBtn.h"

#include "economy/Calculator.h"
#include "events/hub/EventEntry.h"
#include "items/ItemLiterals.h"
#include "save/SaveSystem.h"
#include "text/LocalizedUiText.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/TileFace.h"
#include "tree/views/GameViewTechTree.h"

using namespace engine;

namespace game {

using enum LteServer::EventServerState;

void TreeStoryBtn::OnCreate() { face = &TileFace::AddTo(object(), {}); }

void TreeStoryBtn::OnFrame() {
    bool isSelected = GameViewTechTree::CurrentInfo() == "a_ascension"_item.OrNull();
    delta += float(clocks().DeltaTime());
    face->SetContent(
        {.state = TileState::Complete, .isSelected = isSelected, .icon = FindSprite("ui/icons/explorations")});
    object().SetScale(isSelected ? 1 + 0.08f * std::sin(12 * delta) : 1);
}

void TreeStoryBtn::OnPointerClick(PointerEvent& event) {
    if (!event.IsPrimary()) return;
    if (GameViewTechTree::CurrentInfo() == "a_ascension"_item.OrNull()) OnPressedJoin();
    SelectItem(*"a_ascension"_item);
    delta = 0;
}

void TreeStoryBtn::OnPressedJoin() {
    constexpr double GIFT = 500;
    if (!"achievement_explore_fix"_item->OwnsAnyAmountOf()) {
        "achievement_explore_fix"_item->SetOwned(1);
        if (!"achievement_first_life"_item->OwnsAnyAmountOf()) "achievement_first_life"_item->SetOwned(1);
        Calculator::GivePayment(Cry::MakeC(GIFT));
        SaveSystem::SaveGame();
    }
    LteServer::loadedData() ? EventEntry::DisplayLteStatus() : EventEntry::DisplayYouNeedToUpdate();
}

}   // namespace game
