#pragma once

#include "engine/base/Clocks.h"

namespace game {

// A loop that spreads over several calls: each call goes on where the last one stopped, round the list, until its time
// is spent or it is back where it began. Each call visits one element at least.
class TimedBoxedForLoop {
public:
    double (*nowMS)() = [] { return engine::clocks().WorkTime() * 1000; };

    explicit TimedBoxedForLoop(double maxMS) : maxMS(maxMS) {}

    void SetMaxMS(double ms) { maxMS = ms; }
    int GetNextIndex() const { return nextIndex; }

    struct Result {
        int visited = 0;
        bool finished = true;   // the stop index was reached
    };
    // Calls `visit` with indices below `count`. The loop stops before `altStopIndex`; with -1, before the index where
    // it began.
    template <class Visitor>
    Result For(int count, Visitor visit, int altStopIndex = -1) {
        Result result;
        if (count < 1) return result;
        nextIndex %= count;
        int stop = altStopIndex < 0 ? nextIndex : altStopIndex % count;
        double start = nowMS();
        do {
            visit(nextIndex);
            nextIndex = (nextIndex + 1) % count;
            result = {result.visited + 1, nextIndex == stop};
        } while (!result.finished && nowMS() - start < maxMS);
        return result;
    }

    // --- Called by nobody today

    void SetNextIndex(int index) { nextIndex = std::max(index, 0); }
    void ResetNextIndex() { nextIndex = 0; }
    // Visits the elements of a list. Answers how many were visited. The list must not get shorter meanwhile.
    template <class List, class Visitor>
    int ForEach(List& list, Visitor visit) {
        return For(int(list.size()), [&](int index) { visit(index, list[size_t(index)]); }).visited;
    }

private:
    double maxMS;
    int nextIndex = 0;
};

}   // namespace game
