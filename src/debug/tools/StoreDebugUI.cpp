#include "debug/tools/StoreDebugUI.h"

#include "boosts/rules/SpecialOfferManager.h"
#include "debug/menu/DebugGates.h"
#include "debug/menu/DebugWidgets.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game {

void AddStoreDebugUI(SceneObject& column) {
    SceneObject& widget = Look::AddColumn(column, "store debug", 4);
    Label& curBundle = Look::AddPlain(widget);
    RefreshEvery(widget, {}, [&curBundle] {
        const Offer* offer = SpecialOfferManager::GetInstance().currentOffer;
        curBundle.SetText(offer ? offer->itemID + " (Offer)" : "No Active Offer");
    });
    DebugLook::AddButton(widget, "Skip 24 h", [] { SpecialOfferManager::SkipHoursMain(24); });
    PutBehind(DebugGates::DebugObject, widget);
}

}   // namespace game
