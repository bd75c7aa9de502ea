// Purchases can be heard, wherever in the game they happen.

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/ItemUnlocks.h"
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
    // A kind of life that no universe has had before.
    if (purchase.isFirstEver && purchase.item->IsGenerator())
        AudioController::getSingleton().PlaySfx("newLife", 0.6f, 1, 0.7f);
});

void PlayLocked() { AudioController::getSingleton().PlaySfx("locked"); }

const engine::ScopedConnection refused = Calculator::OnRefusal.Connect([](const Purchase& purchase) {
    if (purchase.sound && !purchase.inBackground) PlayLocked();
});
const std::array closedGates = {engine::ScopedConnection(OnSimScoreUnlockFail.Connect(PlayLocked)),
                                engine::ScopedConnection(OnDinoRankUnlockFail.Connect(PlayLocked)),
                                engine::ScopedConnection(OnBeyondRankUnlockFail.Connect(PlayLocked))};

}   // namespace

}   // namespace game
