#include "engine/base/Profiler.h"

namespace engine {

bool ProfileLabel::isOn = false;

namespace {

std::vector<ProfileLabel*>& Labels() {
    static std::vector<ProfileLabel*>& labels = *new std::vector<ProfileLabel*>;
    return labels;
}

}   // namespace

ProfileLabel::ProfileLabel(std::string name) : name(std::move(name)) { Labels().push_back(this); }

ProfileLabel::~ProfileLabel() { std::erase(Labels(), this); }

void ProfileLabel::Begin() {
    if (isOn) begun = std::chrono::steady_clock::now();
}

void ProfileLabel::End() {
    if (!isOn || begun == std::chrono::steady_clock::time_point()) return;
    total += std::chrono::steady_clock::now() - begun;
    begun = {};
    ++calls;
}

std::string ProfileLabel::Report() {
    std::vector<ProfileLabel*> labels = Labels();
    std::sort(labels.begin(), labels.end(), [](auto* a, auto* b) { return a->total > b->total; });
    std::string report = "   total ms     calls      µs each\n";
    for (ProfileLabel* label : labels) {
        if (label->calls == 0) continue;
        double ms = std::chrono::duration<double, std::milli>(label->total).count();
        report += fmt::format("{:11.2f} {:9} {:12.2f}  {}\n", ms, label->calls, ms * 1000 / static_cast<double>(label->calls), label->name);
    }
    return report;
}

}   // namespace engine
