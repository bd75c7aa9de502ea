#include "gallery/widgets/SpareDoors.h"

#include "chamber/view/ChamberEntry.h"
#include "core/Constants.h"
#include "items/ItemLiterals.h"
#include "simulations/hub/Doors.h"
#include "simulations/hub/Hub.h"
#include "text/LocalizedUiText.h"
#include "tree/nodes/NodeBase.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

void UIExitSceneBtn::Open() {
    if (bShowPopup) UI_Bubble_Select::Show();
    else UIExitLteButton::OnPressedJoin();
}

void GotoLoungeSceneBtn::Open() {
    ItemInfo& heart = *"a_ascension"_item;
    if (heart.lifeTile && heart.lifeTile->IsCurrentInfo()) UIManager::EnterLoungeScene();
    SelectItem(heart);
}

void BtnViewSimulation::ButtonPress() { ChamberEntry::ShowTerminusChamberWithoutState(); }

}   // namespace game
