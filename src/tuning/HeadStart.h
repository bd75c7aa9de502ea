#pragma once

namespace game {

// Brings a simulation that has just started to where the command line asks, so that one can look at it there:
//
//     deep-time --ahead 30 --shot after-half-an-hour.png
void TakeHeadStart();

// Somebody who has played all along has read these. The other tutorials notice by themselves that the player is past
// them.
void PassTutorials();

// Fills the tree of the event that runs, and the banks for what comes next.
void OwnEventItems(int count);

}   // namespace game
