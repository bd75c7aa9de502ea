#include "stores/details/LifeTileDetailUI.h"

#include "core/ConstantColors.h"
#include "economy/Garden.h"
#include "items/ItemUnlocks.h"
#include "items/NamesOfEvents.h"
#include "missions/rules/MissionUnlocks.h"
#include "stores/rules/ProductionBreakdown.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "text/TextEdits.h"
#include "tree/hud/BankGroupUI.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/kit/Collapsible.h"
#include "ui/kit/Look.h"
#include "ui/navigation/GamepadNavExperiment.h"

using namespace engine;

namespace game {

namespace {

using LocalizedUiText::Get;

std::string Times(BigNumber factor) {
    return TimesText(
        MakeReadableNumber(factor, {.compact = true, .showDecimalTens = factor < 1000, .omitsZeros = true}));
}
std::string Rate(const Cry& income) { return MakeReadableCry(income) + LocalizedTime::PerSecond(); }

std::string GardenLine(Garden garden) {
    using namespace Constants;
    constexpr std::pair<const char*, const char*> GARDENS[] = {
        {"d_primordial", COLOR_SOUP_HEX}, {"d_ocean", COLOR_OCEAN_HEX},   {"d_land", COLOR_LAND_HEX},
        {"d_ancient", COLOR_ANCIENT_HEX}, {"d_modern", COLOR_MODERN_HEX}, {"d_future", COLOR_FUTURE_HEX}};
    auto [term, color] = GARDENS[size_t(garden)];
    return fmt::format("<sprite={}> <color=#{}>{}</color>", 88 + int(garden), color,
                       Utility::CapitalizeFirstLetter(Get(term)));
}

void AddHead(SceneObject& column, const ItemInfo& item, const ProductionBreakdown& figures) {
    SceneObject& head = Look::AddRow(column, "head", 16);
    head.Get<HorizontalLayout>()->SetPadding({.left = 10, .top = 10, .bottom = 6});
    Look::AddLens(head, "lens", item.icon(), Look::LIFE, 64);
    SceneObject& words = Look::AddColumn(head, "words", 4);
    words.Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    Look::AddPlain(words, 20, BankGroupUI::ColorOf(figures.base), true).SetText(Rate(figures.income));
    if (std::optional<Garden> garden = GardenOf(item)) Look::AddNote(words, GardenLine(*garden));
}

void AddSources(SceneObject& column, const std::vector<ProductionBreakdown::Source>& sources) {
    for (const auto& source : sources) {
        SceneObject& row = *Look::AddFact(column, source.name, Times(source.factor)).object().Parent();
        row.Get<HorizontalLayout>()->SetPadding({.left = 16, .right = 16});
    }
}

void AddProduct(SceneObject& column, const ProductionBreakdown& figures, const std::string& base) {
    Look::AddFact(column, "a_base_production", base);
    Look::AddFact(column, "a_total_levels", Times(figures.owned));
}

void AddSections(SceneObject& column, const ProductionBreakdown& figures) {
    AddProduct(column, figures, MakeReadableCry(figures.base));
    if (figures.sections.empty()) {
        Look::AddFact(column, "store_total_multiplier", Times(figures.total));
        return;
    }
    SceneObject& total = *Collapsible::Add(column, "store_total_multiplier", Times(figures.total)).body;
    for (const auto& section : figures.sections) {
        SceneObject& lines = *Collapsible::Add(total, section.term, Times(section.factor)).body;
        if (section.total) AddSources(lines, {{section.total, section.factor}});
        AddSources(lines, section.sources);
    }
}

void AddCompactList(SceneObject& column, const ItemInfo& item, const ProductionBreakdown& figures) {
    Look::AddText(column, fmt::format("{}  {}  {}  =  <b>{}</b>", MakeReadableCry(figures.base), Times(figures.owned),
                                      Times(figures.total), MakeReadableCry(figures.income)));
    Look::AddNote(column, fmt::format("{} × {} × {}", Get("a_base_production"),
                                      Utility::CapitalizeFirstLetter(Get("d_generator")), Get("d_multipliers")));
    AddSources(column, figures.sources);
    if (std::optional<Garden> garden = GardenOf(item))
        Look::AddName(column, EarnsIdeas(*garden) ? "<sprite=103> " + Get("w_civ") : "<sprite=102> " + Get("w_life"));
}

}   // namespace

void LifeTileDetailUI::Fill(SceneObject& column, const ItemInfo& item, Presentation presentation) {
    ProductionBreakdown figures = ProductionBreakdown::Of(item);
    AddHead(column, item, figures);
    switch (presentation) {
        case Presentation::Sections: AddSections(column, figures); break;
        case Presentation::CompactList: AddCompactList(column, item, figures); break;
        case Presentation::FullList:
            AddProduct(column, figures, Rate(figures.base));
            Look::AddFact(column, "d_multipliers", Times(figures.total), Look::HIGHLIGHT);
            AddSources(column, figures.sources);
            break;
    }
    Look::AddLine(column);
    Look::AddNote(column, item.Description());
}

void LifeTileDetailUI::ShowPopup(ItemInfo& item, bool bGamepadTriggered) {
    Template body("ui/LifeTileDetailUI", [&item](SceneObject& panel) -> SceneObject& {
        SceneObject& list = Look::AddPanelList(panel, "breakdown", 10);
        Fill(list, item, Presentation::Sections);
        return *list.Parent();
    });
    UIDecisionPanelParams request{.headerText = item.DisplayName(),
                                  .objParams = {{.made = body}},
                                  .pause = false,
                                  .showCloseButton = true,
                                  .dismissOnBackgroundTouch = true};
    if (!item.tags.empty()) request.subheaderText = NamesOfEvents::SOURCES_OF_INCOME;
    if (NeedsMissionUnlock(item)) {
        bool isReady = IsReadyForMissionUnlock(item);
        request.headerText = "<sprite=104> " + Get("w_unknown");
        request.buttonParams = {
            {.color = isReady ? Look::MAIN : Constants::COLOR_GREY24, .text = isReady ? "w_unlock" : "d_locked"}};
    }
    ui().ShowDecisionPanel(request);
    if (!bGamepadTriggered || !Tarn::Quill::Gamepad::GamepadNavExperiment::TrySelectPan(item))
        GameViewTechTree::SetCurrentInfo(&item);
}

SceneObject& AddDetailView(SceneObject& parent, const ItemInfo& item) {
    SceneObject& view = Look::AddColumn(parent, "detail view");
    Look::AddIcon(view, item.icon(), 48);
    Look::AddTitle(view, item.DisplayName());
    Look::AddText(view, item.incomeRate().ToString() + " per/sec");
    Look::AddText(view, fmt::format("{} owned", item.owned()));
    Look::AddNote(view, item.Description());
    return view;
}

}   // namespace game
