#pragma once

namespace game {

// The seconds between two messages, as the server wishes, but at least half a second.
constexpr double HeldRate(double seconds) { return seconds > 0.5 ? seconds : 0.5; }

// To be called once in each step. Tells when more than `length` seconds have passed.
struct Interval {
    double passed = 0;

    bool IsOver(double seconds, double length) {
        bool isOver = passed > length;
        passed = isOver ? 0 : passed + seconds;
        return isOver;
    }
};

// Taps that the server hasn't heard of yet.
class TapBatch {
public:
    void Add() { ++count; }
    int Count() const { return count; }
    void Subtract(int sent) { count -= sent; }
    // Empties the batch; taps beyond `most` are dropped.
    int Take(double most = std::numeric_limits<int>::max()) {
        return int(std::clamp<double>(most, 0, std::exchange(count, 0)));
    }

private:
    int count = 0;
};

// What one player knows of a goal that all players tap towards.
struct SharedTaps {
    int playerTotalClicks = 0;      // kept on this machine
    double totalGlobalClicks = 0;   // the total that the server last told
    double localTotalClicks = 0;    // the server's total and the player's own taps since
    TapBatch batch;

    void Click() {
        ++playerTotalClicks;
        ++localTotalClicks;
        batch.Add();
    }
};

}   // namespace game
