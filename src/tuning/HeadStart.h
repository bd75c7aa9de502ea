#pragma once

namespace game {

// Brings a simulation that has just started to where the command line asks, so that one can look at it there:
//
//     deep-time --ahead 30 --shot after-half-an-hour.png
void TakeHeadStart();

}   // namespace game
