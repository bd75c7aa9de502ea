#pragma once

#include "rewards/rules/RedeemCodes.h"

// The panel in which a code is typed, and the panels that tell what the code has brought.
namespace game::RedeemCode {

void OpenRedeemUI();
void CloseRedeemUI();
void ShowOutcome(const RedeemCodes::Outcome& outcome);

}   // namespace game::RedeemCode
