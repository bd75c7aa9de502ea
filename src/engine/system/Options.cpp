#include "engine/system/Options.h"

#include <charconv>

namespace engine {

namespace {

struct Option {
    std::string value, help;   // no name for the value: the option takes none
    Options::Take take;
};

std::map<std::string, Option>& All() {
    static std::map<std::string, Option> options;
    return options;
}

}   // namespace

void Options::Add(std::string name, std::string value, std::string help, Take take) {
    All()[std::move(name)] = {std::move(value), std::move(help), std::move(take)};
}

bool Options::Read(const std::vector<std::string>& arguments, std::string& fault) {
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        auto option = All().find(name);
        if (option == All().end()) {
            fault = fmt::format("unknown option \"{}\"; --help lists them", name);
            return false;
        }
        std::string value;
        if (!option->second.value.empty()) {
            if (++i == arguments.size()) {
                fault = fmt::format("{} needs {}", name, option->second.value);
                return false;
            }
            value = arguments[i];
        }
        std::string wrong = option->second.take(value);
        if (!wrong.empty()) {
            fault = fmt::format("{} {}: {}", name, value, wrong);
            return false;
        }
    }
    return true;
}

std::string Options::Help() {
    std::string help;
    for (auto& [name, option] : All()) help += fmt::format("  {:<24}{}\n", name + ' ' + option.value, option.help);
    return help;
}

std::optional<int> ReadWholeNumber(std::string_view text, int least) {
    int value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size() || value < least) return std::nullopt;
    return value;
}

}   // namespace engine
