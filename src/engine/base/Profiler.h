#pragma once

namespace engine {

// Measures where the time of a run goes. Costs a comparison while it is off.
//
//     void Tree::Cull() {
//         static ProfileLabel label("tree culling");
//         ProfileScope scope(label);
class ProfileLabel {
public:
    explicit ProfileLabel(std::string name);
    ~ProfileLabel();
    ProfileLabel(const ProfileLabel&) = delete;

    void Begin();
    void End();

    // Turned on by the program's option --profile; Report() lists the labels by the time they took.
    static bool isOn;
    static std::string Report();

private:
    // Time that passed, and what all processors together spent on this program meanwhile.
    struct Times {
        std::chrono::nanoseconds passed{}, spent{};
        static Times Now();
    };

    std::string name;
    std::chrono::nanoseconds total{};
    std::vector<std::chrono::nanoseconds> spent;   // one for each call
    std::optional<Times> begun;
};

class ProfileScope {
public:
    explicit ProfileScope(ProfileLabel& label) : label(label) { label.Begin(); }
    ~ProfileScope() { label.End(); }
    ProfileScope(const ProfileScope&) = delete;

private:
    ProfileLabel& label;
};

}   // namespace engine
