#pragma once

namespace game {

// The breach divides the main simulation in two: what lies behind it stays hidden until the experiment is finished.
class FutureBreach {
public:
    // How far the experiment is, in percent. It stops at 99 until every chapter before the breach is complete.
    static int GetFutureBreachProgress();

    static bool IsPostFutureBreach();
    static bool IsFutureBreachPt1Finished() { return IsPostFutureBreach(); }
    static bool IsFutureBreachPt2Finished();   // the rock of the future is open, too
};

}   // namespace game
