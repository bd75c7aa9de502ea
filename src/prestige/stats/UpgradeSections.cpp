/*
 * Builds the statistics page and its sections about upgrades. A table lists the subjects with
 * their parts and the condition for showing them, and AddUpgradeSections makes an expander with a
 * UIRealityEngineStatsSection for each. That component adds one row per part and fills it with
 * texts from UpgradeStatsStrings. Purchases and a timer only mark it as stale, and the texts are
 * rewritten after the frame. Opening or closing a section rewrites them at once.
 */
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "engine/base/EnumNames.h"
#include "nanobots/rules/AutomationManager.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/rules/UpgradeStatsStrings.h"
#include "prestige/stats/MegaResetStore.h"
#include "prestige/stats/StatSections.h"
#include "prestige/stats/UIRealitySectionExpander.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

using namespace EngineLook;

namespace {

using Type = UpgradeStatsStrings::upgradeType;
using Part = UpgradeStatsStrings::upgradeSubType;

struct Subject {
    Type type;
    std::vector<Part> parts;
    // A subject that names no condition is shown from the start.
    Gate isMet = [] { return true; };
};

std::span<const Subject> Subjects() {
    using enum Part;
    // Static because every section keeps a pointer to its subject. The order here is the order on
    // the page.
    static const Subject SUBJECTS[] = {
        {Type::entropyGen, {soup, ocean, land, multiple}},
        {Type::ideaGen, {civilization, atomic, mars, multiple}, Calculator::HasUnlockedIdeasBefore},
        {Type::entropyTap, {flat, multiple, critical}},
        {Type::ideaTap, {flat, multiple, critical}, Calculator::HasUnlockedIdeasBefore},
        {Type::compilers,
         {entrobitMultiple, entropyCompilerReduction, ideabitMultiple, ideaCompilerReduction},
         [] { return AscensionCanisters::LifetimeBits(AscensionCanisters::Type::Entropy) > 0; }},
        {Type::nanobots,
         {nanobotOwned, nanobotTapping, nanobotBuying},
         [] { return AutomationManager::GetTotalNanobots() > 0; }},
        {Type::globalBoosts, {speed, offlineEfficiency, timeFlux, maxBoost}},
        {Type::currentSimStats, {levels, simStats, timeStats}},
    };
    return SUBJECTS;
}

// All lines are equally high, whatever script they have: those of two columns stand beside each other.
std::string Column(std::string_view lines) {
    // Drops a single line break at the end, which would add an empty line: "a\nb\n" becomes
    // "a\nb". An empty text passes through without underflow, since nothing is subtracted from its
    // size.
    return fmt::format("<line-height=115%>{}", lines.substr(0, lines.size() - lines.ends_with('\n')));
}

// A heading with a total, and rows of two columns whose lines belong together. The section remembers whether it was
// open.
class UIRealityEngineStatsSection final : public Component {
public:
    // OnCreate uses this without a check, so it has to be set in the callback given to Add, as
    // AddUpgradeSections does.
    const Subject* subject = nullptr;

    void OnCreate() override {
        UIRealitySectionExpander& expander = *Get<UIRealitySectionExpander>();
        Restyle(expander.Title(), 13, Look::TEXT);
        Restyle(expander.Value(), 13, Look::TEXT);
        expander.Body().Get<VerticalLayout>()->SetPadding({.top = 6, .bottom = 4});
        for (size_t i = 0; i < subject->parts.size(); ++i) AddRow(expander.Body());
        // The key contains the enumerator's name, so renaming a value of upgradeType makes the
        // game forget whether that section was open.
        std::string key = fmt::format("UI_STAT_PANEL_{}", NameOf(subject->type));
        // The remembered state is restored before the handler below is connected, so restoring it
        // doesn't write the preference again. It is applied at once, without unfolding the rows.
        expander.SetExpanded(PlayerPrefsUtil::GetInt(key) == 1, true);
        expander.OnExpandOrShrink.Connect(this, [this, key](bool isOpen) {
            PlayerPrefsUtil::SetInt(key, isOpen);
            // The rows of a closed section are out of date, and opening it must fill them now
            // rather than at the next tick.
            UpdateAll();
        });
        Calculator::OnItemBought.Connect(this, [this](ItemInfo&) { isStale = true; });
        // Catches what changes without a purchase, such as times.
        RefreshEvery(object(), 1_s, [this] { isStale = true; });
    }

    void OnAfterFrame() override {
        // However many purchases fall into one frame, they cost a single rewrite.
        if (std::exchange(isStale, false)) UpdateAll();
    }

private:
    static Label& AddColumnOfLines(SceneObject& row, TextAlign align) {
        Label& label = Look::AddNote(row, "");
        TextStyle style = label.Style();
        style.size = 13;
        style.color = align == TextAlign::Left ? Look::NOTE : Look::TEXT;
        style.align = align;
        // A line that wrapped in one column would push the lines below it out of step with the
        // other column.
        style.wraps = false;
        label.SetStyle(style);
        return label;
    }

    void AddRow(SceneObject& body) {
        SceneObject& row = AddRect(body, "row").object();
        row.Add<Image>().SetStyle(Look::RowGlass());
        row.Add<PileLayout>().SetPadding(Margins::All(10));
        rows.emplace_back(AddColumnOfLines(row, TextAlign::Left), AddColumnOfLines(row, TextAlign::Right));
    }

    void UpdateAll() {
        UIRealitySectionExpander& expander = *Get<UIRealitySectionExpander>();
        auto [title, total] = UpgradeStatsStrings::GetUpgradeStrings(subject->type, Part::total);
        expander.Title().SetText(Trim(title));
        expander.Value().SetText(Trim(total));
        // The heading stays visible on a closed section and is therefore updated above. The rows
        // can wait until it is opened.
        if (!expander.IsExpanded()) return;
        for (size_t i = 0; i < rows.size(); ++i) {
            auto [left, right] = UpgradeStatsStrings::GetUpgradeStrings(subject->type, subject->parts[i]);
            rows[i].first->SetText(Column(left));
            rows[i].second->SetText(Column(right));
            SceneObject& row = *rows[i].first->object().Parent();
            // A part that has nothing to tell at present loses its row, and gets it back as soon
            // as there is text.
            row.SetActive(!left.empty());
            // The break at the end counts too: "a\n" has one and goes without glass, "a\nb\n" has
            // two and gets it.
            row.Get<Image>()->SetEnabled(std::ranges::count(left, '\n') > 1);   // a single line needs no glass
        }
    }

    std::vector<std::pair<Ref<Label>, Ref<Label>>> rows;
    // Starts as true so that the texts are written after the first frame, before the timer or a
    // purchase asks for it.
    bool isStale = true;
};

const RegisterTemplate page("ui/UIStatPanel", [](SceneObject& parent) -> SceneObject& {
    SceneObject& panel = AddRect(parent, "statistics").object();
    panel.Add<DashboardPanel>();
    SceneObject& list = Look::AddList(panel, "sections", 6);
    AddUpgradeSections(list);
    AddPrestigeFigures(list);
    Look::AddLine(list);
    AddRespecSection(list);
    MegaResetStore::AddTo(list);
    return panel;
});

}   // namespace

void AddUpgradeSections(SceneObject& list) {
    for (const Subject& subject : Subjects()) {
        SceneObject& section = UIRealitySectionExpander::AddTo(list, std::string(NameOf(subject.type))).object();
        section.Add<UIRealityEngineStatsSection>([&](UIRealityEngineStatsSection& added) { added.subject = &subject; });
        // The condition is watched from outside the component, so a hidden section needs no logic
        // of its own.
        ShowWhile(section, subject.isMet);
    }
}

}   // namespace game
