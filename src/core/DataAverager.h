#pragma once

namespace Quill::Util {

// The mean of the last few samples, for something that is measured every frame and shown calmly.
class DoubleDataAverager {
public:
    explicit DoubleDataAverager(size_t maxSamples) : samples(std::max<size_t>(maxSamples, 1)) {}

    double UpdateAndSolve(double sample) {
        samples[next] = sample;
        next = (next + 1) % samples.size();
        used = std::min(used + 1, samples.size());
        return Average();
    }
    double Average() const {
        double sum = 0;
        for (size_t i = 0; i < used; ++i) sum += samples[i];
        return used > 0 ? sum / double(used) : 0;
    }
    bool IsReady() const { return used == samples.size(); }   // there are as many samples as it can hold
    void Reset() { used = next = 0; }

private:
    std::vector<double> samples;
    size_t used = 0, next = 0;
};

}   // namespace Quill::Util
