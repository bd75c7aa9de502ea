// What a shop would offer for a while.

#include "ads/rules/SpecialOfferManager.h"
#include "ads/sale/SaleButton.h"
#include "core/Room.h"
#include "ui/hud/Hud.h"

namespace game {

static const RegisterRoom offersRoom("offers",
                                     {.start = [](Simulation&) { SpecialOfferManager::GetInstance().SwitchSim(); },
                                      .step = [](double) { SpecialOfferManager::GetInstance().Step(); },
                                      .end = SpecialOfferManager::End,
                                      .addToHud = [](Hud& hud) { SaleButton::AddTo(*hud.left); },
                                      .addToSettings = PromotionButton::AddTo});

}   // namespace game
