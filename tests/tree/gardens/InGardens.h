#pragma once

#include "core/GameController.h"
#include "core/NewLife.h"
#include "economy/Calculator.h"
#include "game/GameControllerBase.h"
#include "items/ItemLiterals.h"
#include "support/Goods.h"
#include "support/WholeGame.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/gardens/loading/GardenLoader.h"
#include "tree/gardens/reveal/UINewLifeController.h"
#include "tree/views/GameView.h"
#include "ui/panels/UnaskedPanels.h"

namespace game {

// The main simulation, for a player who goes from garden to garden.
class InGardens : public WholeGame {
protected:
    static GardenLoader& Loader() { return *GameController::instance()->Get<GardenLoader>(); }
    static GameView& GardenView(GameViewID id) {
        Loader().LoadGardenNow(id);
        return *GameController::GetView(id);
    }
    GameView& Visit(GameViewID id) {
        GameView& garden = GardenView(id);
        GameController::LoadView(id);
        Pass(0.5);
        return garden;
    }
    // Gives the item and goes to see it.
    template <class Part = GardenObject>
    Part& See(GameViewID garden, const char* id) {
        GameController::LoadView(GameViewID::TREE);
        ItemInfo::FindItem(id).SetOwned(1);
        return *Visit(garden).spawnerDict.at(id)->object().GetInChildren<Part>();
    }

    static void Buy(ItemInfo& item, int count = 1) {
        MeetNeeds(item);
        Calculator::GivePayment(Calculator::PriceOf(item, count) * 2.0);
        ASSERT_TRUE(Calculator::BuyItem(item, count));
    }
    // The purchase is made for a player who watches; the stories that it earns stay away.
    static void BuyWatched(ItemInfo& item, int count = 1) {
        opensUnaskedPanels = true;
        Buy(item, count);
        opensUnaskedPanels = false;
    }
    void WaitForCard() {
        PassUntil([] { return bool(UINewLifeController::newLifeInstance); });
    }
    void ConfirmReveal() {
        PassUntil(
            [] { return UINewLifeController::newLifeInstance && UINewLifeController::newLifeInstance->TryClickOK(); });
        PassUntil([] { return !newLifeInProgress; });
    }
};

}   // namespace game
