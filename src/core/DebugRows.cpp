/*
 * Builds the rows of the debug menu and keeps the register of its groups. The factories fill a
 * DebugRow, the options change that temporary and hand it on, and a DebugGroup enters itself in a
 * shared map when constructed. On then finds the groups of a page, and PresentRows makes a group's
 * rows afresh and drops those that the running simulation doesn't have.
 */
#include "core/DebugRows.h"

#include "core/GameScene.h"
#include "engine/base/Registrations.h"

using namespace engine;

namespace game {

const char* NameOf(DebugPage page) {
    static constexpr std::array NAMES = {"Money", "Progress", "Story",    "Beyond", "Events",
                                         "Shop",  "Saves",    "Services", "Play",   "Tools"};
    // The names stand in the order of the enum. This catches a missing or extra name, but not two
    // in the wrong order.
    static_assert(NAMES.size() == size_t(DebugPage::COUNT));
    return NAMES[size_t(page)];
}

DebugRow DebugRow::Button(std::string label, Action action) {
    return {.label = std::move(label), .action = std::move(action)};
}

// The row keeps a reference, so the flag must outlive it.
DebugRow DebugRow::Switch(std::string label, bool& flag) {
    return Switch(std::move(label), [&flag] { return flag; }, [&flag] { flag = !flag; });
}

DebugRow DebugRow::Switch(std::string label, std::function<bool()> isOn, Action toggle) {
    // The label itself stays without the state, so that `--press` finds the row whether it shows
    // ON or OFF.
    return Button(label, std::move(toggle)).Saying([label, isOn] { return label + (isOn() ? " ON" : " OFF"); });
}

DebugRow DebugRow::Line(Words words) { return {.kind = Kind::Line, .words = std::move(words)}; }

DebugRow DebugRow::Field(std::string label, std::string& text, Action onChange) {
    return {.kind = Kind::Field, .label = std::move(label), .action = std::move(onChange), .value = &text};
}

DebugRow DebugRow::Choice(std::string label, Options options, std::string& chosen, Action onChange) {
    return {.kind = Kind::Choice,
            .label = std::move(label),
            .action = std::move(onChange),
            .value = &chosen,
            .options = std::move(options)};
}

DebugRow DebugRow::Widget(std::function<void(SceneObject&)> build) {
    return {.kind = Kind::Widget, .build = std::move(build)};
}

DebugRow DebugRow::In(std::vector<SimulationOrigin> where) && {
    simulations = std::move(where);
    return std::move(*this);
}

DebugRow DebugRow::Closing() && {
    closesMenu = true;
    return std::move(*this);
}

DebugRow DebugRow::Saying(Words newWords) && {
    words = std::move(newWords);
    return std::move(*this);
}

bool DebugRow::IsPresent() const {
    return simulations.empty() || std::ranges::count(simulations, GameScene::Simulation()) > 0;
}

// A static inside a function is built when the first group at file scope asks for it, whatever the
// order in which files are initialized.
static auto& Groups() {
    static std::map<std::pair<DebugPage, std::string_view>, const DebugGroup*> groups;
    return groups;
}

DebugGroup::DebugGroup(DebugPage page, std::string_view heading, Rows (*rows)())
    : page(page), heading(heading), rows(rows) {
    if (!Groups().try_emplace({page, heading}, this).second) NoteRegisteredTwice("group of the debug menu", heading);
}

DebugGroup::~DebugGroup() {
    // Compares the pointer, not the key, so a group that was refused as a duplicate doesn't remove
    // the first one.
    std::erase_if(Groups(), [this](const auto& entry) { return entry.second == this; });
}

DebugGroup::Rows DebugGroup::PresentRows() const {
    Rows present = rows();
    std::erase_if(present, [](const DebugRow& row) { return !row.IsPresent(); });
    return present;
}

std::vector<const DebugGroup*> DebugGroup::On(DebugPage page) {
    std::vector<const DebugGroup*> found;
    for (auto& [place, group] : Groups()) {
        if (group->page == page) found.push_back(group);
    }
    return found;
}

}   // namespace game
