// Purchases can be heard, wherever in the game they happen.

#include "economy/Calculator.h"
#include "game/GameScene.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"

namespace game {

namespace {

const engine::ScopedConnection bought = Calculator::OnPurchase.Connect([](const Purchase& purchase) {
    if (!purchase.sound || purchase.inBackground) return;
    bool isAscension = purchase.item->category == CategoryType::ASCENSION;
    AudioController::getSingleton().PlaySfx(purchase.isCardLevel
                                                ? GameScene::IsDinosaurSim() ? "cardUpgradeDino" : "cardUpgrade"
                                            : isAscension              ? "unlockRealityEngine"
                                            : purchase.ownedBefore < 2 ? "buy"
                                                                       : "upgrade");
});

const engine::ScopedConnection refused = Calculator::OnRefusal.Connect([](const Purchase& purchase) {
    if (purchase.sound && !purchase.inBackground) AudioController::getSingleton().PlaySfx("locked");
});

}   // namespace

}   // namespace game
