/*
 * Adds up the time of labelled stretches of code and prints a table. Each label enters itself into
 * a shared list when it is made; Begin and End then record the calls, and Report reads them
 * through that list.
 */
#include "engine/base/Profiler.h"

#include <ctime>

namespace engine {

bool ProfileLabel::isOn = false;

namespace {

std::vector<ProfileLabel*>& Labels() {
    // Never deleted, so that static labels can still take themselves out when the program ends, in
    // whatever order statics die.
    static std::vector<ProfileLabel*>& labels = *new std::vector<ProfileLabel*>;
    return labels;
}

}   // namespace

ProfileLabel::ProfileLabel(std::string name) : name(std::move(name)) { Labels().push_back(this); }

ProfileLabel::~ProfileLabel() { std::erase(Labels(), this); }

ProfileLabel::Times ProfileLabel::Times::Now() {
    timespec spent{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &spent);
    return {std::chrono::steady_clock::now().time_since_epoch(),
            std::chrono::seconds(spent.tv_sec) + std::chrono::nanoseconds(spent.tv_nsec)};
}

void ProfileLabel::Begin() {
    if (isOn) begun = Times::Now();
}

void ProfileLabel::End() {
    // `begun` is empty if profiling was turned on after Begin; that call is not counted.
    if (!isOn || !begun) return;
    Times now = Times::Now();
    total += now.passed - begun->passed;
    spent.push_back(now.spent - begun->spent);
    begun.reset();
}

std::string ProfileLabel::Report() {
    std::vector<ProfileLabel*> labels = Labels();
    std::sort(labels.begin(), labels.end(), [](auto* a, auto* b) { return a->total > b->total; });
    // On a busy machine others make most calls slower, so the tenth that was quickest tells more than their mean.
    std::string report = "   total ms     calls      µs each  quick µs of processor time\n";
    for (ProfileLabel* label : labels) {
        if (label->spent.empty()) continue;
        // Rounds down: of 25 calls this is place 2, the third quickest, and below 10 calls the
        // quickest.
        auto quick = label->spent.begin() + ptrdiff_t(label->spent.size() / 10);
        std::ranges::nth_element(label->spent, quick);
        auto microseconds = [](auto time) { return std::chrono::duration<double, std::micro>(time).count(); };
        double total = microseconds(label->total);
        report += fmt::format("{:11.2f} {:9} {:12.2f} {:12.2f}  {}\n", total / 1000, label->spent.size(),
                              total / double(label->spent.size()), microseconds(*quick), label->name);
    }
    return report;
}

}   // namespace engine
