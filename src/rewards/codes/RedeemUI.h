#pragma once

#include "rewards/rules/RedeemCodes.h"

// The panel in which a code is typed, and those that tell what came of it.
namespace game::RedeemCode {

void OpenRedeemUI();
void CloseRedeemUI();
void ShowOutcome(const RedeemCodes::Outcome& outcome);

}   // namespace game::RedeemCode
