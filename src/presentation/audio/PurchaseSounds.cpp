#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "items/ItemUnlocks.h"
#include "presentation/audio/AudioController.h"
#include "presentation/audio/GameSounds.h"

namespace game {

namespace {

void PlayBought(const Purchase& purchase) {
    if (!purchase.sound || purchase.inBackground) return;
    bool isAscension = purchase.item->category == CategoryType::ASCENSION;
    AudioController::getSingleton().PlaySfx(purchase.isCardLevel       ? RunningTraits().cards.levelSound
                                            : isAscension              ? "unlockRealityEngine"_sound
                                            : purchase.ownedBefore < 2 ? "buy"_sound
                                                                       : "upgrade"_sound);
}

void PlayLocked() { AudioController::getSingleton().PlaySfx("locked"_sound); }

void PlayRefused(const Purchase& purchase) {
    if (purchase.sound) PlayLocked();
}

}   // namespace

void SoundPurchases(const engine::Mortal& owner) {
    Calculator::OnPurchase.Connect(&owner, PlayBought);
    Calculator::OnRefusal.Connect(&owner, PlayRefused);
    for (auto* gate : {&OnSimScoreUnlockFail, &OnDinoRankUnlockFail, &OnBeyondRankUnlockFail})
        gate->Connect(&owner, PlayLocked);
}

}   // namespace game
