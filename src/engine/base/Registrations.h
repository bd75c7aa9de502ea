#pragma once

namespace engine {

// Templates, scenes and the like register themselves before `main` runs, in an order that the linker chooses. Their
// faults are collected here, a line each, and stop the start of the program.
inline std::vector<std::string>& RegistrationFaults() {
    static std::vector<std::string> faults;
    return faults;
}

inline void NoteRegisteredTwice(std::string_view kind, std::string_view name) {
    RegistrationFaults().push_back(fmt::format("the {} \"{}\" is registered twice", kind, name));
}

}   // namespace engine
