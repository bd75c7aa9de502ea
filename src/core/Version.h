#pragma once

namespace game {

// A version such as "1.10.2", or "1_10_2" as it is stored: compared part by part, so 1.10 is newer than 1.9.
class Version {
public:
    // A text that is no version counts as the oldest, and is reported.
    static Version Parse(std::string_view text);

    auto operator<=>(const Version&) const = default;

private:
    std::vector<int> parts;   // without zeros at the end: 2.0 is 2
};

}   // namespace game
