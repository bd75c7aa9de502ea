/*
 * Builds the table of controller parts, bindings, trees and tap rules from a text file, line by
 * line. Get reads the file on its first call and returns the same object from then on. An element
 * must stand above the bindings that name it, since a binding is resolved to its buttons at once.
 */
#include "ui/navigation/rules/GamepadConfig.h"

#include "engine/base/EnumNames.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

using namespace engine;

namespace Tarn::Quill::Gamepad {

static std::optional<PadButton> ButtonNamed(const std::string& name) {
    if (auto button = MemberNamed<ControllerButton>(name)) return PadButtonOf(*button);
    if (name == "LeftTrigger") return PadButton::LeftTrigger;
    return name == "RightTrigger" ? std::optional(PadButton::RightTrigger) : std::nullopt;
}

const GamepadConfig& GamepadConfig::Get() {
    static const GamepadConfig config = Read(DataFile::Load(ContentFolder() / "tables/gamepad.txt"));
    return config;
}

GamepadConfig GamepadConfig::Read(const DataFile& file) {
    GamepadConfig config;
    auto bind = [&](const DataNode& line) {
        auto action = MemberNamed<Action>(line.Word(1));
        if (!action) return line.Report("there is no such action");
        // Buttons bound to one action add up, over several lines too, and GamepadNavUtil wants
        // them together, not just one of them.
        for (size_t i = 2; i < line.Size(); ++i) {
            auto element = std::ranges::find(config.elements, line.Word(i), &Element::name);
            if (element == config.elements.end() || !element->button) line.Report("no such button stands above");
            else config.bindings[size_t(*action)].push_back(*element->button);
        }
    };
    for (const DataNode& line : file) {
        if (line.Key() == "element") {
            // The button, word 3, may be absent. A name that ButtonNamed doesn't know also leaves
            // the element without one, and a binding to it is then reported.
            config.elements.push_back({line.Word(1), "ui/gamepad/" + line.Word(2),
                                       line.Size() > 3 ? ButtonNamed(line.Word(3)) : std::nullopt});
        } else if (line.Key() == "bind") {
            bind(line);
        } else if (line.Key() == "tree") {
            config.trees.push_back({line.Word(1), line.Word(2)});
        } else if (auto currency = MemberNamed<game::CurrencyType>(line.Word(2)); currency && line.Key() == "tap") {
            // A tap line with an unknown currency doesn't get here but is reported below.
            config.tapOverrides.push_back({line.Word(1), *currency, line.Number(3)});
        } else {
            line.Report("a line is an element, a binding, a tree, or a tap with its currency");
        }
    }
    return config;
}

const std::string& GamepadConfig::SpriteOf(PadButton button) const {
    // Callers ask only about buttons with an action, and all of those are elements.
    return std::ranges::find(elements, button, &Element::button)->sprite;
}

std::string_view GamepadConfig::DefaultNodeOf(std::string_view tree) const {
    auto found = std::ranges::find(trees, tree, &Tree::name);
    // The view points into this config's own strings, so it must not outlive the config.
    return found == trees.end() ? std::string_view() : found->defaultNode;
}

}   // namespace Tarn::Quill::Gamepad
