#pragma once

namespace game {

// Brings a simulation that has just started to where the command line asks, so that one can look at it there:
//
//     deep-time --data /tmp/try --ahead 30 --wait 2 --shot after-half-an-hour.png
void TakeHeadStart();

// Marks the tutorials as read that don't notice by themselves that the player is past them.
void PassTutorials();

// Gives the player so many items of the running event, and money for the next ones.
void OwnEventItems(int count);

}   // namespace game
