#pragma once

#include "engine/base/Log.h"

namespace Quill::Util {

// The mean of the last few samples, for something that is measured every frame and shown calmly. A sample has one value
// for each axis.
template <class T>
class DataAverager {
public:
    explicit DataAverager(size_t maxSamples, size_t numAxes = 1) { Resize(maxSamples, numAxes); }

    void SubmitSample(std::span<const T> sample) {
        isStale = true;
        if (sample.size() != averages.size()) {
            engine::LogError("SubmitSample: wrong axis count. got: {}, expected: {}", sample.size(), averages.size());
            return;
        }
        samples[next].assign(sample.begin(), sample.end());
        next = (next + 1) % samples.size();
        used = std::min(used + 1, samples.size());
    }
    void Solve() {
        ClearSolution();
        isValid = used > 0;
        isReady = used == samples.size();
        for (size_t axis = 0; isValid && axis < averages.size(); ++axis) {
            for (size_t i = 0; i < used; ++i) averages[axis] += samples[i][axis];
            averages[axis] /= T(used);
        }
    }
    void UpdateAndSolve(std::span<const T> sample) {
        SubmitSample(sample);
        Solve();
    }
    T UpdateAndSolve(const T& sample) {   // for a single axis
        UpdateAndSolve(std::span(&sample, 1));
        return averages[0];
    }

    T GetAxisAveraged(size_t axis) const { return averages[axis]; }
    bool IsReady() const { return isReady; }   // the last Solve had as many samples as are kept
    void Reset() {
        used = next = 0;
        ClearSolution();
    }
    void ClearSolution() {
        isStale = isValid = isReady = false;
        std::ranges::fill(averages, T());
    }
    void Resize(size_t maxSamples, size_t numAxes) {   // forgets all samples
        samples.assign(std::max<size_t>(maxSamples, 1), {});
        averages.assign(numAxes, T());
        Reset();
    }

    // --- For tests and tools

    bool IsValid() const { return isValid; }   // the last Solve had a sample to work with
    bool IsStale() const { return isStale; }   // a sample has come after the last Solve
    bool HasAtLeastXDatums(size_t x) const {
        if (x > samples.size())
            engine::LogError("INVALID: HasAtLeastXDatums for x({}) > maxSamples({})!", x, samples.size());
        return used >= x;
    }

    // --- Called by nobody today

    const std::vector<T>& GetAverages() const { return averages; }
    size_t GetSamplesAvailable() const { return used; }
    size_t GetMaxSamples() const { return samples.size(); }
    size_t GetNumAxes() const { return averages.size(); }

private:
    std::vector<std::vector<T>> samples;
    std::vector<T> averages;
    size_t used = 0, next = 0;
    bool isValid = false, isReady = false, isStale = false;
};

using DoubleDataAverager = DataAverager<double>;

}   // namespace Quill::Util
