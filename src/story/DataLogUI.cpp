#include "story/DataLogUI.h"

#include "core/SimulationTraits.h"
#include "economy/TimeManager.h"
#include "engine/pictures/Sprite.h"
#include "engine/scene/Template.h"
#include "presentation/effects/motion/Rotators.h"
#include "story/rules/DataLog.h"
#include "text/DurationTexts.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;
using Kind = DataLog::Block::Kind;

namespace {

constexpr float FOOTER_HEIGHT = 44;
constexpr float ENTRY_GAP = 28;   // wider than the empty line between two paragraphs

Label& AddParagraph(SceneObject& parent, const std::string& text) {
    Label& label = Look::AddText(parent, text);
    label.object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    return label;
}

SceneObject& AddFrame(SceneObject& list, const char* name, const Color& fill, const Color& line) {
    SceneObject& frame = Look::AddColumn(list, name, 6);
    frame.Get<VerticalLayout>()->SetPadding(Margins::All(12));
    frame.Add<Image>().SetStyle(
        {.top = fill, .bottom = fill, .radius = Look::CHIP_RADIUS, .border = line.WithAlpha(0.35f), .borderWidth = 1});
    return frame;
}

void AddHeader(SceneObject& list) {
    Look::Align(Look::AddNote(list, RunningTraits().dataLog.header), TextAlign::Center);
}

void AddChapter(SceneObject& list, const std::string& title) {
    SceneObject& chapter = Look::AddColumn(list, "chapter", 10);
    Look::AddLine(chapter);
    Label& heading = Look::AddTitle(chapter, title);
    TextStyle style = heading.Style();
    style.size = RunningTraits().dataLog.chapterSize;
    style.color = Look::LIFE;
    heading.SetStyle(style);
}

void AddEntry(SceneObject& list, const DataLog::Block& block) {
    SceneObject& row = Look::AddRow(list, "entry", 12);
    row.Get<HorizontalLayout>()->SetAlignment(TOP_LEFT);
    AddParagraph(row, block.text);
    if (!block.icon.empty()) Look::AddLens(row, "icon", FindSprite(block.icon), Look::NOTE, 48);
}

void AddWarning(SceneObject& list, const DataLog::Block& block) {
    constexpr Color YELLOW = Color::Hex(0xffd300);
    SceneObject& frame = AddFrame(list, "warning", Color::Hex(0x222222), YELLOW);
    SceneObject& title = Look::AddRow(frame, "title");
    if (!block.icon.empty()) Look::AddIcon(title, FindSprite(block.icon), 22, YELLOW);
    Look::AddName(title, LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("w_warning"))).SetColor(YELLOW);
    AddParagraph(frame, "<b>" + block.text).SetColor(YELLOW);
}

void AddBlock(SceneObject& list, const DataLog::Block& block) {
    constexpr Color SIGNAL = Color::Hex(0xb2e6ff);
    switch (block.kind) {
        case Kind::Header: return AddHeader(list);
        case Kind::Chapter: return AddChapter(list, block.text);
        case Kind::Text: return AddEntry(list, block);
        case Kind::Warning: return AddWarning(list, block);
        case Kind::Transmission:
            return AddParagraph(AddFrame(list, "transmission", Color::Hex(0x363d40), SIGNAL), block.text)
                .SetColor(SIGNAL);
        case Kind::Footing: return Look::Align(Look::AddNote(list, "log_footing"), TextAlign::Center);
    }
}

// The footer tells how the research goes, and for how long it has.
void AddStoryFooter(SceneObject& page) {
    SceneObject& footer = Look::AddRow(page, "footer", 10);
    RectOf(footer).SetAnchors(BOTTOM_LEFT, BOTTOM_RIGHT).SetPivot(BOTTOM).SetSizeDelta({0, FOOTER_HEIGHT});
    Look::AddIcon(footer, FindSprite("sprites/story/working"), 22, Look::NOTE).object().Add<RotationMotion>().speed =
        -40;
    SceneObject& lines = Look::AddColumn(footer, "lines", 0);
    lines.Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    Label &status = Look::AddPlain(lines), &duration = Look::AddPlain(lines, Look::NOTE_SIZE, Look::NOTE);
    Look::KeepToOneLine(status, Look::SMALLEST_SIZE);
    RefreshEvery(footer, 0.5_s, [&status, &duration] {
        status.SetText(Format("w_research_status", LocalizedUiText::Get(DataLog::StatusTerm())));
        duration.SetText(Format("w_playtime_stat", Utility::FormatTimeSpan(TimeManager::instance().totalTimePlayed)));
    });
}

const RegisterTemplate page("ui/DataLog",
                            [](SceneObject& parent) -> SceneObject& { return DataLogUI::AddTo(parent).object(); });

}   // namespace

DataLogUI& DataLogUI::AddTo(SceneObject& parent) {
    SceneObject& page = AddRect(parent, "data log").object();
    SceneObject& list = Look::AddList(page, "entries", ENTRY_GAP);
    bool hasFooter = RunningTraits().dataLog.hasFooter;
    RectOf(*list.Parent()).Fill({.bottom = hasFooter ? FOOTER_HEIGHT + 6 : 0});
    if (hasFooter) AddStoryFooter(page);
    return page.Add<DataLogUI>([&](DataLogUI& log) { log.contentMain = list; });
}

void DataLogUI::OnCreate() {
    localization().OnLanguageChanged.Connect(this, [this] {
        if (IsActive()) RefreshJournal();
    });
}

void DataLogUI::RefreshJournal() {
    ClearJournal();
    BuildScope building;
    for (const DataLog::Block& block : DataLog::OfThisSimulation()) AddBlock(*contentMain, block);
}

void DataLogUI::ClearJournal() {
    if (!contentMain) return;
    for (const auto& block : contentMain->Children()) {
        block->SetActive(false);
        block->Destroy();
    }
}

}   // namespace game
